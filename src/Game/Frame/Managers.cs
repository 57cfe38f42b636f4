using Pelmora.Content;
using Pelmora.Save;

namespace Pelmora.Frame;

/// <summary>
/// The way to every manager. Each is none when the game runs without it, so callers say what then. Whoever adds a manager
/// adds its property here.
/// </summary>
public static class Managers
{
    public static AssetBundleHelperManager? AssetBundleHelperManager => GetManager<AssetBundleHelperManager>();
    public static SaveManager? SaveManager => GetManager<SaveManager>();
    public static TimeManager? TimeManager => GetManager<TimeManager>();

    /// <summary>The manager of exactly this class.</summary>
    public static T? GetManager<T>() where T : ManagerBase => App.Current.Get<ManagerTable>().Find<T>();
}
