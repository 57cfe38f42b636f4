using System.Reflection;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora;

/// <summary>Starts the game: what the program, the snapshot player and the tests have in common.</summary>
public static class Launch
{
    /// <summary>The engine's settings for this game.</summary>
    public static AppSettings Settings(string dataFolder) => new()
    {
        DataFolder = dataFolder,
        ContentFolder = GameFolders.FindContent(),
        Version = typeof(Launch).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()!.InformationalVersion.Split('+')[0],
        Assemblies = [typeof(Launch).Assembly],
    };

    /// <summary>Goes to a location, or to where every play begins.</summary>
    public static void Begin(string location = "")
    {
        if (location.Length > 0)
            SceneTree.Current.Load(location);
    }
}
