using System.Diagnostics;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;

namespace Pelmora.Bench;

/// <summary>The child's way home, where as many pets live as ever will.</summary>
internal static class WorldFigures
{
    public static void AddPets()
    {
        Managers.PetBuilder.BuildDefaultPets();
        for (var i = 0; i < WorldEnvironment.PetMaxCount; i++)
            Managers.PetBuilder.AddUserPet(Managers.PetBuilder.GenerateRandomPet(), save: false);
    }

    public static void Measure(Report report)
    {
        Environment.SetEnvironmentVariable("SDL_AUDIO_DRIVER", "dummy");
        using var game = new HeadlessGame();
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
        AddPets();

        var start = Stopwatch.GetTimestamp();
        Managers.LocationManager.GoTo("World");
        game.Until(() => Managers.LocationManager.IsReady && Launch.IsShowing("World"));
        report.Add("going to the world, without the curtain", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms");

        game.Advance(5);
        // As in the program, sound is decoded on other threads from here on.
        App.Current.Get<SoundDevice>().Open();
        report.Add("a step in the world", Report.MillisecondsOf(() => game.Step()), "ms");
        report.Add("garbage of a step in the world", Report.BytesOf(() => game.Step()), "bytes");
        report.Add("the world, drawn", 1000 / Report.MillisecondsOf(() =>
        {
            Renderer.Current.DrawWindow();
            Renderer.Current.Device!.Finish();
        }), "pictures a second");
    }
}
