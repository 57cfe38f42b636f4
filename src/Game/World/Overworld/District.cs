namespace Pelmora.World.Overworld;

/// <summary>One of the five scenes of the world, with what is heard there.</summary>
/// <param name="Landing">where the camera arrives, unless the world knows a nearer place</param>
/// <param name="Arrival">heard when the district is first asked for, after its delay in seconds</param>
public sealed record District(
    string Scene, MusicId Music, [NamesSoundBundle] string AudioBundle, Vector3 Landing,
    SoundId Arrival = default, float ArrivalDelay = 0)
{
    /// <summary>The depth of the camera that all districts are staged for.</summary>
    public const float ViewDepth = -15;

    /// <summary>Through the well, the only way between the street and the cave.</summary>
    private const float ShaftX = -13.75f;

    public Flight? Up { get; private init; }
    public Flight? Down { get; private init; }

    public static District Space { get; } =
        new("WorldSpace", MusicId.Music_World_Space, "audio/world/space_sounds", new(-10, 485, -6), "Space_Screen_Transition")
        {
            Down = new("WorldClouds", (world, _) => world.LoadSpaceHeight + 330,
                (world, _) => [new(new(-10, world.LoadSpaceHeight - 1, -5), 1.5f)], [], 2),
        };

    public static District Clouds { get; } =
        new("WorldClouds", MusicId.Music_World_Clouds, "audio/world/cloud_sounds", new(29.5f, 62, -6),
            "Open_Transition_To_Clouds", 1)
        {
            Up = new("WorldSpace", (world, _) => world.LoadSpaceHeight - 30,
                (_, _) => [new(new(-10, 120, -6), 1)], [new(new(-10, 485, -30), 3), new(new(-10, 485, -30), 0.5f)], 1),
            Down = new("WorldMainStreet", (world, x) => world.LoadCloudHeight + (WorldEnvironment.IsUnderLowClouds(x) ? -5 : 2),
                (_, middle) => [new(new(middle, 38, 0), 1)], [], 3),
        };

    public static District MainStreet { get; } =
        new("WorldMainStreet", MusicId.Music_World_Main_Street, "audio/world/main_street_sounds", new(15, 5, -15))
        {
            Up = new("WorldClouds", (world, _) => world.LoadCloudHeight - 20,
                (_, middle) => [new(new(middle, 51, -5), 1.5f)], [], 2),
            Down = new("WorldCave", (world, x) => x is > -20 and < -8 ? world.LoadCaveHeight + 6.1f : null,
                (_, _) => [new(new(ShaftX, -10, -10), 1.5f)], [], 2),
        };

    public static District Cave { get; } =
        new("WorldCave", MusicId.Music_World_Cave, "audio/world/cave_sounds", new(ShaftX, -35, -1), "Open_Transition_To_Cave")
        {
            Up = new("WorldMainStreet", (world, _) => world.LoadCaveHeight - 18,
                (world, _) => [new(new(ShaftX, -24, -10), 0.5f), new(new(ShaftX, world.LoadCaveHeight + 1, -10), 1)],
                [new(new(ShaftX, 4, -15), 2)], LandingSeconds: null),
        };

    public static District Neighborhood { get; } =
        new("WorldNeighborhood", MusicId.Music_World_Neighborhood, "audio/world/neighborhood_sounds", new(0, -2000, 0));

    /// <summary>From top to bottom.</summary>
    public static IReadOnlyList<District> All { get; } = [Space, Clouds, MainStreet, Cave, Neighborhood];

    public static District? Named(string scene) => All.FirstOrDefault(district => district.Scene == scene);
}
