using System.Diagnostics;
using System.Numerics;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Bench;

/// <summary>The world with as many pets as ever live there. BENCH_PICTURES names a folder for a picture of each screenful.</summary>
internal static class WorldFigures
{
    private const float Screenful = 20;

    public static void AddPets()
    {
        Managers.PetBuilder.BuildDefaultPets();
        for (var i = 0; i < WorldEnvironment.PetMaxCount; i++)
            Managers.PetBuilder.AddUserPet(Managers.PetBuilder.GenerateRandomPet(), save: false);
    }

    /// <summary>The way there, and the logic of each district.</summary>
    public static void Measure(Report report)
    {
        using var game = Begin();
        var start = Stopwatch.GetTimestamp();
        var world = GoToWorld(game);
        report.Add("going to the world, without the curtain", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms");

        // As in the program, sound is decoded on other threads from here on.
        App.Current.Get<SoundDevice>().Open();
        foreach (var district in District.All)
        {
            Gather(game, world, district.Landing with { Z = District.ViewDepth });
            game.Advance(5);
            report.Add($"a step in {district.Scene} with 18 pets", Report.MillisecondsOf(() => game.Step(), repeats: 300), "ms");
            report.Add($"garbage of a step in {district.Scene}", Report.BytesOf(() => game.Step()), "bytes");
        }
    }

    /// <summary>Every screenful at its busiest, with all pets in it.</summary>
    public static void MeasureScreenfuls(Report report)
    {
        using var game = Begin();
        var world = GoToWorld(game);
        game.Look();
        Renderer.Current.Quality = PictureQuality.Light;
        foreach (var district in District.All)
        {
            var sides = world.GetBound(district.Landing).XBoundsBottom;
            var steps = (int)MathF.Ceiling((sides.Y - sides.X) / Screenful);
            for (var i = 0; i <= steps; i++)
            {
                var x = MathF.Round(float.Lerp(sides.X, sides.Y, (float)i / steps));
                Gather(game, world, new(x, district.Landing.Y, District.ViewDepth));
                var models = SceneTree.Current.FindAll<Model>().Count(model => model.IsRunning && world.EnvCam.Sees(model.Bounds));
                report.Add($"{district.Scene} at {x}, {models} models in view", 1000 / Report.MillisecondsOf(Draw, repeats: 12), "pictures a second");
                report.Add($"{district.Scene} at {x}, a picture, all threads at work", Report.ProcessorMillisecondsOf(Draw, repeats: 6), "ms");
                if (Environment.GetEnvironmentVariable("BENCH_PICTURES") is { Length: > 0 } folder)
                    File.WriteAllBytes(Path.Combine(folder, $"{district.Scene}-{i:00}.png"), game.Look().EncodePng());
            }
        }
    }

    private static HeadlessGame Begin()
    {
        Environment.SetEnvironmentVariable("SDL_AUDIO_DRIVER", "dummy");
        var game = new HeadlessGame();
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
        AddPets();
        return game;
    }

    private static WorldEnvironment GoToWorld(HeadlessGame game)
    {
        Managers.LocationManager.GoTo("World");
        game.Until(() => Managers.LocationManager.IsReady && Launch.IsShowing("World"));
        return WorldEnvironment.S_World_Environment!;
    }

    /// <summary>Three rows of pets before the camera.</summary>
    private static void Gather(HeadlessGame game, WorldEnvironment world, Vector3 camera)
    {
        game.LookAt(camera);
        foreach (var (i, pet) in world.Characters.Index())
        {
            pet.ReleaseConstrained(reset: false, enableBehavior: true);
            pet.PutAt(world.NearestNavPosition(new(camera.X + (i % 6 - 2.5f) * 2.4f + i / 6 * 0.6f, camera.Y - 5, 2.5f + i / 6 * 3)));
        }

        game.Advance(0.5f);
    }

    private static void Draw()
    {
        Renderer.Current.DrawWindow();
        Renderer.Current.Device!.Finish();
    }
}
