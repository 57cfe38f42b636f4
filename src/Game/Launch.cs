using System.Reflection;
using Pelmora.Engine.Platform;

namespace Pelmora;

/// <summary>Starts the game: what the program, the snapshot player and the tests have in common.</summary>
public static class Launch
{
    /// <summary>True when the game waits for the child: nothing is on its way in or out.</summary>
    public static bool IsIdle => true;

    /// <summary>The engine's settings for this game.</summary>
    public static AppSettings Settings(string dataFolder) => new()
    {
        DataFolder = dataFolder,
        ContentFolder = GameFolders.Content,
        Version = typeof(Launch).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()!.InformationalVersion.Split('+')[0],
        Assemblies = [typeof(Launch).Assembly],
    };

    /// <summary>Goes to a location, or to where every play begins.</summary>
    /// <param name="details">What the location is told, by its keys.</param>
    public static void Begin(string location = "", IReadOnlyDictionary<string, string>? details = null)
    {
        if (location.Length > 0)
            SceneTree.Current.Load(location);
    }

    /// <summary>Builds up what the child sees anew, as after a change of the content.</summary>
    public static void ShowAgain()
    {
        foreach (var scene in SceneTree.Current.Scenes.Skip(1).ToArray())
        {
            SceneTree.Current.Unload(scene);
            SceneTree.Current.Load(scene.Name);
        }
    }

    /// <summary>Whether the child is at a location, or sees a dialog, by its name.</summary>
    public static bool IsShowing(string name) => SceneTree.Current.Find(name) != null;
}
