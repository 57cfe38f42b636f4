namespace Pelmora.Frame.Locations;

/// <summary>The way to what stays when the locations change.</summary>
public static class KeptSceneAccessor
{
    public static IReadOnlyList<Node> GetAllRootsOfKeptScene() => ManagerDirector.Inst?.Node.Scene.Roots ?? [];
}
