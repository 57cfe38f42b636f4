namespace Pelmora.World;

// Which districts are there.
public sealed partial class WorldEnvironment
{
    /// <summary>Unlike the location manager's, this one is false while the scene is still being put together.</summary>
    public static bool SceneLoaded(string sceneName) => SceneTree.Current.Find(sceneName) is { IsLoaded: true };
}
