using System.Reflection;
using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;

namespace Pelmora;

/// <summary>Starts the game: what the program, the snapshot player and the tests have in common.</summary>
public static class Launch
{
    /// <summary>True when the game waits for the child: nothing is on its way in or out.</summary>
    public static bool IsIdle =>
        Managers.GetManager<LocationManager>() is null or { IsReady: true, CurrentLocation: not null }
        && Managers.GetManager<DialogManager>() is null or { IsMoving: false };

    /// <summary>The engine's settings for this game.</summary>
    public static AppSettings Settings(string dataFolder) => new()
    {
        DataFolder = dataFolder,
        ContentFolder = GameFolders.Content,
        Version = typeof(Launch).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()!.InformationalVersion.Split(
            '+')[0],
        Assemblies = [typeof(Launch).Assembly],
#if DEBUG
        IsDevelopment = true,
#endif
    };

    /// <summary>
    /// Reads what the first moments need. The program lets this run beside the opening of its window, before anybody else asks
    /// for content.
    /// </summary>
    public static void Prepare()
    {
        Type[] saves = [typeof(AdminData), typeof(PelmoraSaveFile), typeof(DeviceSaveFile), typeof(WorldSaveFile)];
        var data = typeof(Launch).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(DataFile)) && !type.IsAbstract);
        Task.Run(() => RecordJson.Prepare([.. saves, .. data]));
        foreach (var scene in new[] { "Main", "InitialSetup" })
        {
            using var steps = Assets.Current.Prepare(scene, isForWindow: true);
            while (steps.MoveNext())
            {
                // There are no steps yet that it could wait for.
            }
        }
    }

    /// <summary>
    /// Begins with the title screen, or at once at a location. Throws <see cref="InvalidDataException"/> without content.
    /// </summary>
    /// <param name="details">What the location is told, by the names of a <see cref="DestinationKey"/>.</param>
    public static void Begin(string location = "", IReadOnlyDictionary<string, string>? details = null)
    {
        AnalyticsDisabler.OnRuntimeMethodLoad();
        GameLayers.NameAll();
        if (SceneTree.Current.Load("Main") == null)
            throw new InvalidDataException("The game's content is missing or damaged. Please install the game again.");
        Managers.EditorStart = location.Length > 0;
        Managers.Game.StartLocationOverride = location;
        foreach (var (key, value) in details ?? new Dictionary<string, string>())
        {
            var known = DestinationKey.Find(key) ?? throw new ArgumentException($"No location is ever told '{key}'.");
            known.Write(Managers.LocationManager.GetLocationStateSave(""), value);
        }
    }

    /// <summary>Builds up the location anew, as after a change of the content.</summary>
    public static void ShowAgain()
    {
        if (Managers.LocationManager is { IsReady: true, CurrentLocation: not null } locations)
            locations.GoTo(locations.CurrentLocationName, hideLoadingScreen: true);
    }

    /// <summary>Whether the child is at a location, or sees a dialog, by its name.</summary>
    public static bool IsShowing(string name) =>
        Managers.LocationManager.CurrentLocation is { IsActive: true } location && location.Name == name
        || Managers.DialogManager.GetDialog(name) is { IsEntered: true };
}
