using Pelmora.Bench;

// One line for each figure. Names on the command line choose among them; without any, all are measured.
(string Name, Action<Report> Measure)[] figures =
[
    ("sprites", SpriteFigures.Measure),
];

var report = new Report();
foreach (var (name, measure) in figures)
{
    if (args.Length == 0 || args.Contains(name))
        measure(report);
}
