/*
 * Measures three costs of drawing: long brush strokes, bucket fills, and the opening of a saved
 * drawing. Strokes and bucket share one table, which is closed before MeasureOpening writes its
 * own drawing and opens it in a second table. The timed work ends with the device's Finish, so
 * that drawing still under way counts too.
 */
using System.Diagnostics;
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Engine.Input;
using Pelmora.Engine.Values;

namespace Pelmora.Bench;

/// <summary>A child who draws as fast as it can, with the largest tools.</summary>
internal static class DrawingFigures
{
    private const string Page = "CatYarn";

    public static void Measure(Report report)
    {
        using (var table = new DrawingTable(Page, width: 1280, height: 800))
        {
            foreach (var brush in Managers.DataHub.GetData<BrushesData>()!.Brushes.Where(
                brush => brush.StrokeMaterial.Length > 0 && brush.Size > 1))
                MeasureStroke(report, table, brush);
            MeasureBucket(report, table);
        }

        MeasureOpening(report);
    }

    private static void MeasureStroke(Report report, DrawingTable table, BrushData brush)
    {
        table.Use(brush.Id, "F2487F", 2.5f);
        var turn = 0f;
        table.Finger(TouchPhase.Began, Vector2.Zero);
        void Draw()
        {
            // The finger swings within 600 sideways and 400 up and down, at two speeds, so that it
            // keeps crossing fresh places. The first move goes to about (78, 398).
            turn += 0.13f;
            table.Finger(TouchPhase.Moved, new(MathF.Sin(turn) * 600, MathF.Cos(turn * 0.7f) * 400));
            Renderer.Current.DrawWindow();
            Renderer.Current.Device!.Finish();
        }

        // Milliseconds become a rate here: 4 ms a picture gives 250 pictures a second.
        report.Add($"stroke with the largest {brush.Name.ToLowerInvariant()}",
            1000 / Report.MillisecondsOf(Draw), "pictures a second");
        // The finger lifts only now, so the timed pictures belong to one stroke that keeps
        // growing.
        table.Finger(TouchPhase.Ended, Vector2.Zero);
        table.Game.Step(3);
    }

    private static void MeasureBucket(Report report, DrawingTable table)
    {
        var pageSize = table.Canvas.Size;
        // A grid of 39 by 29 points, 40 apart, from (-760, -560) to (760, 560). The region that
        // holds the most of them counts as the largest, and its first point is where the bucket is
        // put.
        var points = from x in Enumerable.Range(1, 39) from y in Enumerable.Range(1, 29) select new Vector2(x - 20, y - 15) * 40;
        var largest = points.GroupBy(table.RegionAt).MaxBy(region => region.Count())!.First();
        table.Use("22", "86C8FF");
        void Fill()
        {
            table.Canvas.Coloring!.StartStroke(largest);
            table.Canvas.Coloring.EndingStroke(largest);
            table.Canvas.Coloring.FinishStroke();
            Renderer.Current.Device!.Finish();
        }

        report.Add("bucket in the largest region", Report.MillisecondsOf(Fill), "ms");
    }

    private static void MeasureOpening(Report report)
    {
        // A fixed seed gives the same drawing in each run, so that figures can be compared.
        var random = new Random(5);
        var drawing =
            new ColoringSaveData { LinesData = { ColoringLinesAsset = Page, ColoringRegionsAsset = Page + "_Regions" } };
        for (var i = 0; i < 500; i++)
        {
            var place = new Vector2(random.Next(-750, 750), random.Next(-550, 550));
            var stroke = new StrokeData { ToolId = new[] { "1", "3", "4", "12", "16" }[i % 5],
                StrokeColor = Color.FromHsv(i * 0.37f, 0.8f, 1) };
            // The point wanders on from where the last one was, by at most 18 each way.
            for (var point = 0; point < 40; point++)
                stroke.StrokePoints.Add(place += new Vector2(MathF.Sin(i + point * 0.2f), MathF.Cos(i * 3 + point * 0.3f)) * 18);
            drawing.Strokes.Add(stroke);
        }

        var folder = Directory.CreateTempSubdirectory("pelmora-bench-").FullName;
        var path = Path.Combine(folder, "ColoringSaves", "FreeDraw", "fd_test.gz");
        using (var app = new HeadlessApp())
            ColoringSerialization.WriteJsonToDisk(RecordJson.Write(drawing), path);

        // The table is set up before the clock starts, so only the opening is timed.
        using var table = new DrawingTable(dataFolder: folder, goesOn: true, width: 1280, height: 800);
        var start = Stopwatch.GetTimestamp();
        table.Open();
        Renderer.Current.Device!.Finish();
        report.Add("opening a drawing of 500 strokes", Stopwatch.GetElapsedTime(start).TotalSeconds, "s");
    }
}
