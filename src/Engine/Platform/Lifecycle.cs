using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Platform;

/// <summary>What the computer does to the running game: hides it, needs its memory, hands it a link, wants it to end.</summary>
public sealed class Lifecycle
{
    private const double LongestGoodbyeSeconds = 10;
    private const double LongestLookSeconds = 600;
    private const double SecondsToSeeQuestion = 1.5;

    private readonly List<Func<bool>> _lastWork = [];
    private double _closingSince;
    private double _usedAt;
    private double _askedAt = double.NegativeInfinity;

    public Listeners<Action> MemoryIsLow { get; } = new();

    /// <summary>A link was opened for the running game.</summary>
    public Listeners<Action<string>> LinkOpened { get; } = new();

    /// <summary>
    /// The game is about to end, after all components were told that it pauses, like one that is put away. Steps go on
    /// meanwhile, and whoever needs some says so with <see cref="StayOpenUntil"/>.
    /// </summary>
    public Listeners<Action> Closing { get; } = new();

    /// <summary>
    /// What has to be asked before somebody closes the game. Each says whether it asks now, and calls <see cref="Close"/> after
    /// the answer.
    /// </summary>
    public Listeners<Func<bool>> Questions { get; } = new();

    public static Lifecycle Current => App.Current.Get<Lifecycle>();

    /// <summary>Nobody can see the window: no step is played until it comes back.</summary>
    public bool IsPaused { get; private set; }

    /// <summary>False while another window is in front; the game goes on behind it.</summary>
    public bool HasFocus { get; private set; } = true;
    public bool IsInFront => HasFocus && !IsPaused;
    public bool IsClosing { get; private set; }

    /// <summary>Nobody has used the game for a while, so the screen may go to sleep.</summary>
    public bool IsLeftAlone => IsPaused || App.Current.Clock.UnscaledSeconds > _usedAt + LongestLookSeconds;

    /// <summary>The link that started the game, or nothing.</summary>
    public string LaunchLink { get; set; } = "";

    /// <summary>True when the game was asked to close and nothing holds it back any more.</summary>
    public bool HasEnded
    {
        get
        {
            if (!IsClosing)
                return false;
            _lastWork.RemoveAll(IsDone);
            if (_lastWork.Count == 0)
                return true;
            if (App.Current.Clock.UnscaledSeconds - _closingSince < LongestGoodbyeSeconds)
                return false;
            Log.Error("Something did not finish before the game closed.");
            return true;
        }
    }

    public void StayOpenUntil(Func<bool> isDone) => _lastWork.Add(isDone);
    public void StayOpenFor(params FrameTask[] work) => StayOpenUntil(() => !Array.Exists(work, task => task.Running));

    /// <summary>Somebody who can answer wants to close the game. False when there is nothing to ask.</summary>
    public bool AskFirst()
    {
        // Many people click twice on everything. The second click is no answer to a question that has just come.
        var now = App.Current.Clock.UnscaledSeconds;
        if (now - _askedAt < SecondsToSeeQuestion)
            return true;

        // One question at a time.
        foreach (var asks in Questions.All)
        {
            if (!asks())
                continue;
            _askedAt = now;
            return true;
        }

        return false;
    }

    public void Close()
    {
        if (IsClosing)
            return;
        Pause(true);
        IsClosing = true;
        _closingSince = App.Current.Clock.UnscaledSeconds;
        Closing.Tell();
    }

    /// <summary>Somebody touches the game or watches a film.</summary>
    public void TellOfUse() => _usedAt = App.Current.Clock.UnscaledSeconds;

    public void Pause(bool isPaused)
    {
        if (IsPaused == isPaused || IsClosing)
            return;
        IsPaused = isPaused;
        SceneTree.Current.Pause(isPaused);
    }

    public void Focus(bool hasFocus)
    {
        if (HasFocus == hasFocus)
            return;
        HasFocus = hasFocus;
        SceneTree.Current.Focus(hasFocus);
    }

    public void ReportLowMemory() => MemoryIsLow.Tell();
    public void OpenLink(string link) => LinkOpened.Tell(link);

    private static bool IsDone(Func<bool> isDone)
    {
        try
        {
            return isDone();
        }
        catch (Exception exception)
        {
            // Others still have something to save.
            Log.Error($"Something failed before the game closed: {exception}");
            return true;
        }
    }
}
