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

    public static District Space { get; } =
        new("WorldSpace", MusicId.Music_World_Space, "audio/world/space_sounds", new(-10, 485, -6), "Space_Screen_Transition");

    public static District Clouds { get; } =
        new("WorldClouds", MusicId.Music_World_Clouds, "audio/world/cloud_sounds", new(29.5f, 62, -6),
            "Open_Transition_To_Clouds", 1);

    public static District MainStreet { get; } =
        new("WorldMainStreet", MusicId.Music_World_Main_Street, "audio/world/main_street_sounds", new(15, 5, -15));

    public static District Cave { get; } =
        new("WorldCave", MusicId.Music_World_Cave, "audio/world/cave_sounds", new(-13.75f, -35, -1), "Open_Transition_To_Cave");

    public static District Neighborhood { get; } =
        new("WorldNeighborhood", MusicId.Music_World_Neighborhood, "audio/world/neighborhood_sounds", new(0, -2000, 0));

    /// <summary>From top to bottom.</summary>
    public static IReadOnlyList<District> All { get; } = [Space, Clouds, MainStreet, Cave, Neighborhood];

    public static District? Named(string scene) => All.FirstOrDefault(district => district.Scene == scene);
}
