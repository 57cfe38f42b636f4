namespace Pelmora.World.Maps;

/// <summary>What the colliders of a map are for, as masks for rays.</summary>
public static class MapLayers
{
    /// <summary>Rooms that notice who comes in.</summary>
    public const int Triggers = 1 << 0;
    public const int Floor = 1 << 11;
    public const int Walls = 1 << 12;
    public const int Objects = 1 << 13;

    /// <summary>Scenery in which nothing comes to rest.</summary>
    public const int Obstacles = 1 << 14;
    public const int Stacks = 1 << 15;
    public const int Intercepts = 1 << 16;
    public const int Touchables = 1 << 17;
    public const int Platforms = 1 << 21;
    public const int Water = 1 << 22 | 1 << 23;
    public const int Targets = 1 << 26;

    /// <summary>All that can be stood on.</summary>
    public const int Ground = Floor | Platforms;
}
