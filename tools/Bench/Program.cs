/*
 * The table pairs a word with the method that measures it, and the loop runs the chosen ones one
 * after another with a single Report, which prints figures as they come. An exception from one of
 * them ends the run, and the later ones are not measured.
 */
using Pelmora.Bench;

// One line for each figure. Words on the command line choose among them; without any, all are measured.
(string Name, Action<Report> Measure)[] figures =
[
    ("data", DataFigures.Measure),
    ("start", StartFigures.Measure),
    ("program", ProgramFigures.Measure),
    ("memory", ProgramFigures.MeasureMemory),
    ("changes", ProgramFigures.MeasureChanges),
    ("pets", ProgramFigures.MeasurePets),
    ("flights", ProgramFigures.MeasureFlights),
    ("restart", ProgramFigures.MeasureRestart),
    ("scenes", SceneFigures.Measure),
    ("tasks", TaskFigures.Measure),
    ("tweens", FrameFigures.MeasureTweens),
    ("locations", FrameFigures.MeasureLocations),
    ("sprites", SpriteFigures.Measure),
    ("drawing", DrawingFigures.Measure),
    ("rows", RowFigures.Measure),
    ("floors", FloorFigures.Measure),
    ("particles", ParticleFigures.Measure),
    ("physics", PhysicsFigures.Measure),
    ("heap", PhysicsFigures.MeasureHeap),
    ("flat-physics", PhysicsFigures.MeasureFlat),
    ("world", WorldFigures.Measure),
    ("screenfuls", WorldFigures.MeasureScreenfuls),
    ("moments", MomentFigures.Measure),
    ("pixels", PixelFigures.Measure),
];

var report = new Report();
foreach (var (name, measure) in figures)
{
    // Words must match exactly, case included, and one that matches nothing is passed over. The
    // table sets the order: "heap data" measures data first.
    if (args.Length == 0 || args.Contains(name))
        measure(report);
}
