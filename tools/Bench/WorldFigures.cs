using System.Diagnostics;
using System.Numerics;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Running;

namespace Pelmora.Bench;

/// <summary>The world with as many pets as ever live there.</summary>
internal static class WorldFigures
{
    private const float Screenful = 20;

    private static readonly string[] Habitats = ["HabitatBeach", "HabitatJungle", "HabitatCave"];

    public static void AddPets()
    {
        Managers.PetBuilder.BuildDefaultPets();
        for (var i = 0; i < WorldEnvironment.PetMaxCount; i++)
            Managers.PetBuilder.AddUserPet(Managers.PetBuilder.GenerateRandomPet(), save: false);
    }

    /// <summary>Three rows of pets before the camera.</summary>
    public static void Crowd(Habitat_Environment map)
    {
        var camera = map.EnvCam.Node.Position;
        foreach (var (i, pet) in map.Characters.Index())
        {
            pet.ReleaseConstrained(reset: false, enableBehavior: true);
            pet.PutAt(
                map.NearestNavPosition(new(camera.X + (i % 6 - 2.5f) * 2.4f + i / 6 * 0.6f, camera.Y - 5, 2.5f + i / 6 * 3)));
        }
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
            // Pets make plans now and then, and a sound that is first played needs room.
            var leaving = Enumerable.Range(0, 30).Select(_ => Report.BytesOf(() => game.Step())).Order().ToArray();
            report.Add($"garbage of a usual step in {district.Scene}", leaving[leaving.Length / 2], "bytes");
        }
    }

    /// <summary>Every screenful at its busiest, with all pets in it.</summary>
    public static void MeasureScreenfuls(Report report)
    {
        using var game = Begin();
        var world = GoToWorld(game);
        var watch = new FrameWatch();
        foreach (var district in District.All)
            Sweep(district.Scene, world, world.GetBound(district.Landing).XBoundsBottom,
                district.Landing with { Z = District.ViewDepth });
        foreach (var name in Habitats)
        {
            GoTo(game, name);
            var habitat = (Habitat_Environment)EnvironmentMap.OfHabitat!;
            Sweep(name, habitat, new(habitat.CamLeftEdge, habitat.CamRightEdge), habitat.EnvCam.Node.Position);
        }

        void Sweep(string name, Habitat_Environment map, Vector2 sides, Vector3 camera)
        {
            var steps = (int)MathF.Ceiling((sides.Y - sides.X) / Screenful);
            for (var i = 0; i <= steps && FrameWatch.IsWanted(name); i++)
            {
                camera.X = MathF.Round(float.Lerp(sides.X, sides.Y, (float)i / steps));
                Gather(game, map, camera);
                watch.Measure(report, $"{name} at {camera.X}", () => game.Advance(0.7f));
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
        GoTo(game, "World");
        return WorldEnvironment.S_World_Environment!;
    }

    private static void GoTo(HeadlessGame game, string location)
    {
        Managers.LocationManager.GoTo(location);
        game.Until(() => Managers.LocationManager.IsReady && Launch.IsShowing(location));
    }

    private static void Gather(HeadlessGame game, Habitat_Environment map, Vector3 camera)
    {
        game.LookAt(camera);
        Crowd(map);
        game.Advance(0.5f);
    }
}
