/*
 * Replaces the current game mode with another and loads the scenes it names. A switch by template
 * name spawns the mode under this manager's node and passes it on to a task, which shows the
 * loading screen if asked, changes scenes, retires the old mode and activates the new one.
 * ManagerDirector runs the initialization first and calls OnFullyInitialized after the assets are
 * loaded.
 */
namespace Pelmora.Frame.Modes;

/// <summary>
/// Switches between modes of the game. It does so only where a scene has put it; the child's way leads through locations.
/// </summary>
public sealed class GameModeManager : ManagerBase
{
    public Template? InitialLoadingScreenPrefab { get; set; }
    public GameMode? CurrentGameMode { get; private set; }
    public LoadingScreenBase? LoadingScreen { get; set; }

    public override IEnumerator<Step> RunInitialization()
    {
        InitState = InitState.Initialized;
        Log.Message($"GameModeManager: Initialized: {Clock.Seconds}");
        yield break;
    }

    public override void OnFullyInitialized()
    {
        Log.Message("Game Manager: Fully Initiailized");
        // The director's second half may run again, so a loading screen that is already set is
        // kept.
        LoadingScreen ??= InitialLoadingScreenPrefab?.Spawn(Node).Find<LoadingScreenBase>();
        if (SceneTree.Current.Find<GameModeDebugData>() is { GameModeOverride: { Length: > 0 } mode })
            SwitchToGameMode(mode, withLoading: false);
    }

    public void SwitchToGameMode(string template, bool withLoading)
    {
        if (Assets.Current.Find<Template>(template)?.Spawn(Node).Find<GameMode>() is { } mode)
            SwitchToGameMode(mode, withLoading);
        else
            Log.Error($"GameModeManager.SwitchToGameMode: Could not find GameMode with Resource path: {template}");
    }

    public void SwitchToGameMode(GameMode? mode, bool withLoading) => Run(Switch(mode, withLoading ? LoadingScreen : null));

    private IEnumerator<Step> Switch(GameMode? next, LoadingScreenBase? curtain)
    {
        if (curtain != null)
            yield return Step.Through(curtain.StartShow());
        if (next != null)
        {
            if (next.Scenes is { } scenes)
                LoadScenes(next, scenes);
            // The old mode hears eNotActive before its node is destroyed, and CurrentGameMode
            // changes before eActive, so OnActive already finds the new mode there.
            CurrentGameMode?.Enter(GameModeState.eNotActive);
            CurrentGameMode?.Node.Destroy();
            CurrentGameMode = next;
            next.Enter(GameModeState.eActive);
        }

        if (curtain != null)
            yield return Step.Through(curtain.StartHide());
    }

    private void LoadScenes(GameMode next, SceneManifest scenes)
    {
        var tree = SceneTree.Current;
        // Keeps what follows the last slash: "Modes/Garden" gives "Garden". An empty MainScene
        // stays empty, and nothing is unloaded.
        var main = scenes.MainScene.Split('/')[^1];
        if (main.Length > 0 && main != tree.Active.Name)
        {
            next.Enter(GameModeState.ePreparing);
            CurrentGameMode?.Enter(GameModeState.eUnloading);
            // The managers stay, this one among them.
            foreach (var old in tree.Scenes.Where(scene => scene != tree.Permanent && scene != Node.Scene).ToArray())
                tree.Unload(old);
            if (tree.Load(main) is { } scene)
                tree.Activate(scene);
        }

        // These load even when the main scene was already active.
        foreach (var name in scenes.AdditiveScenes)
            tree.Load(name);
    }
}
