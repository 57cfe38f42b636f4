namespace Pelmora.Frame.Modes;

public enum GameModeState
{
    eNotActive,
    ePreparing,
    eActive,
    eUnloading,
}

/// <summary>The scenes of a mode: one that takes the place of all others, and some beside it.</summary>
public sealed record SceneManifest
{
    /// <summary>A name, or a path that ends with it.</summary>
    public string MainScene { get; set; } = "";
    public IReadOnlyList<string> AdditiveScenes { get; set; } = [];
}

/// <summary>A way to play the game that brings its own scenes, on the root of its template.</summary>
public class GameMode : Component
{
    public string CodeName { get; set; } = "";
    public string DisplayName { get; set; } = "";
    public SceneManifest? Scenes { get; set; }
    public GameModeState GameModeState { get; private set; }

    protected virtual void OnNotActive() { }
    protected virtual void OnActive() { }
    protected virtual void OnPreparing() { }
    protected virtual void OnUnloading() { }

    internal void Enter(GameModeState state)
    {
        GameModeState = state;
        Action tell = state switch
        {
            GameModeState.ePreparing => OnPreparing,
            GameModeState.eActive => OnActive,
            GameModeState.eUnloading => OnUnloading,
            _ => OnNotActive,
        };
        tell();
    }
}

/// <summary>Chooses the mode that the game starts with, by the name of its template.</summary>
public sealed class GameModeDebugData : Component
{
    [NamesAsset<Template>] public string GameModeOverride { get; set; } = "";
}

/// <summary>Covers the change from one mode to another.</summary>
public abstract class LoadingScreenBase : Component
{
    public abstract IEnumerator<Step> StartShow();
    public abstract IEnumerator<Step> StartHide();
}
