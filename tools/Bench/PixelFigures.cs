/*
 * A HeadlessGame opens the pixel coloring, gets a picture of 30 rows with 40 pixels each, and lets
 * the printer work on it. After 25 of game time the same StepAndDraw is measured twice, by the
 * clock and by processor time.
 */
using Pelmora.Creations.Pixels;
using Pelmora.Engine.Drawing;

namespace Pelmora.Bench;

/// <summary>The printer at the largest piece that there can be.</summary>
internal static class PixelFigures
{
    public static void Measure(Report report)
    {
        using var game = new HeadlessGame();
        game.Start("PixelColoring");
        game.Until(() => Launch.IsShowing("PixelColoring") && Launch.IsIdle);
        game.Look();
        Renderer.Current.Quality = PictureQuality.Light;
        var table = Managers.LocationManager.GetCurrentLocation<PixelColoringLocation>()!;
        table.Surface.Coloring.SetData(new(PixelPictures.Draw(string.Join(' ', Enumerable.Repeat(new string('r', 40), 30)))));
        table.ActivatePixelPrinter();

        game.Advance(25);
        // Milliseconds for a picture are turned round into a rate: 20 ms would give 1000 / 20 =
        // 50.
        report.Add("near the end of that print", 1000 / Report.MillisecondsOf(StepAndDraw, repeats: 40), "pictures a second");
        report.Add("a picture of it, all threads at work", Report.ProcessorMillisecondsOf(StepAndDraw, repeats: 20), "ms");

        void StepAndDraw()
        {
            game.Step();
            game.Look();
        }
    }
}
