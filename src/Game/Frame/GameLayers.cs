namespace Pelmora.Frame;

/// <summary>The layers of nodes that the game tells apart.</summary>
public static class GameLayers
{
    public const int SpaceObjects = 3;

    /// <summary>The layers of interfaces, which no camera of a location shows.</summary>
    public const int InterfaceMask = 1 << 30 | 1 << 31;

    private static readonly (int Number, string Name)[] Names =
    [
        (2, "Characters"), (SpaceObjects, "SpaceObjects"), (4, "CameraController"), (5, "AccessoryDrag"), (7, "EggCapture"),
        (8, "BrushLayer"), (11, "EnvFloor"), (12, "EnvWall"), (13, "EnvObject"), (14, "EnvCollider"), (15, "EnvStack"),
        (16, "DragIntercept"), (17, "EnvTouchable"), (21, "EnvPlatform"), (26, "EnvTarget"),
    ];

    /// <summary>Lets content call them by name; before any of it is read.</summary>
    public static void NameAll()
    {
        foreach (var (number, name) in Names)
            Layers.Name(number, name);
    }
}
