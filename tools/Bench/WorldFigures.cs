using System.Diagnostics;
using Pelmora.Engine.Drawing;
using Pelmora.Frame;
using Pelmora.Testing;

namespace Pelmora.Bench;

/// <summary>The child's way home, where as many pets live as ever will.</summary>
internal static class WorldFigures
{
    private const int OwnPets = 14;

    public static void Measure(Report report)
    {
        using var game = new HeadlessGame();
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
        Managers.PetBuilder.BuildDefaultPets();
        for (var i = 0; i < OwnPets; i++)
            Managers.PetBuilder.AddUserPet(Managers.PetBuilder.GenerateRandomPet(), save: false);

        var start = Stopwatch.GetTimestamp();
        Managers.LocationManager.GoTo("World");
        game.Until(() => Managers.LocationManager.IsReady && Launch.IsShowing("World"));
        report.Add("going to the world, without the curtain", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms");

        game.Advance(5);
        report.Add("a step in the world", Report.MillisecondsOf(() => game.Step()), "ms");
        report.Add("garbage of a step in the world", Report.BytesOf(() => game.Step()), "bytes");
        report.Add("the world, drawn", 1000 / Report.MillisecondsOf(() =>
        {
            Renderer.Current.DrawWindow();
            Renderer.Current.Device!.Finish();
        }), "pictures a second");
    }
}
