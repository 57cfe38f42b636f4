namespace Pelmora.World;

/// <summary>What comes up by itself, in the order in which it gets the child's attention.</summary>
public enum Moment
{
    /// <summary>A pet that comes home for the first time, or what the child was sent to the world for.</summary>
    Arrival,

    /// <summary>The event from which the child was sent to play.</summary>
    Event,
    Prize,
    Quest,
}

/// <summary>
/// Knows who has the child's attention, and who waits for it, so that one thing at a time is on the screen. What a child opens
/// first asks whether it <see cref="IsTaken"/>, and takes it while it opens. What comes up by itself asks for its turn; news,
/// lessons and questions for grown-ups, which can as well come another time, only come when it <see cref="IsFree"/>.
/// </summary>
public sealed class Attention
{
    private readonly List<Turn> _turns = [];
    private int _openings;
    private FrameTask? _afterTheWay;

    /// <summary>A sign or button is at work, or has led somewhere already.</summary>
    public static bool IsOpening =>
        Current._openings > 0 || WorldEnvironment.S_World_Environment is { CameraMovementDisabled: true }
            || IsLeaving || Managers.DialogManager.IsActiveUI("PetSelectionDialog");

    /// <summary>Something is opening, or lies over the world.</summary>
    public static bool IsTaken => IsOpening || IsWorldCovered;

    /// <summary>
    /// Nothing is on the screen that a child should see to first, and nothing waits. It may also be asked while the curtain still
    /// covers a new location.
    /// </summary>
    public static bool IsFree =>
        Current is { _turns.Count: 0, _openings: 0 } && !IsWorldCovered && !Managers.TutorialManager.TutorialRunning;

    /// <summary>Something has its turn, or waits for it.</summary>
    public static bool IsAwaited => Current._turns.Count > 0;

    public static bool IsLeaving => Managers.LocationManager is { IsReady: false, CurrentLocation: not { IsActive: true } };

    private static Attention Current => App.Current.Get<Attention>();
    private static bool IsWorldCovered => WorldEnvironment.S_World_Environment is { IsDialogShowing: true };

    /// <summary>
    /// Ends what a tutorial is saying. Until the hold ends, the camera stays still, and nothing opens that asks
    /// <see cref="IsTaken"/> first.
    /// </summary>
    public static Hold Take()
    {
        Managers.TutorialManager.FallSilent();
        var (attention, camera) = (Current, WorldEnvironment.S_World_Environment?.HoldCamera());
        attention._openings++;
        return new(() =>
        {
            attention._openings--;
            camera?.End();
        });
    }

    /// <summary>
    /// Does what a button on the screen stands for. While the camera is on its way somewhere, that waits until it is there, and
    /// of several buttons only the last one counts.
    /// </summary>
    public static void OnArrival(Action open)
    {
        Current._afterTheWay?.Stop();
        if (WorldEnvironment.S_World_Environment is { IsTravelling: true } world)
            Current._afterTheWay = world.Run(OpenLater());
        else
            open();

        IEnumerator<Step> OpenLater()
        {
            yield return Step.Until(() => !world.IsTravelling);
            Current._afterTheWay = null;
            open();
        }
    }

    /// <summary>In a task, <c>using</c> gives it back however the task ends.</summary>
    public static Turn Ask(Moment moment) => new(Current, moment);

    /// <summary>
    /// A place in the queue for the child's attention. Once its turn has come, it lasts until this is disposed of.
    /// </summary>
    public sealed class Turn : IDisposable
    {
        private readonly Attention _attention;
        private readonly Moment _moment;
        private bool _hasCome;

        internal Turn(Attention attention, Moment moment)
        {
            (_attention, _moment) = (attention, moment);
            attention._turns.Add(this);
        }

        public bool HasCome =>
            _hasCome = _hasCome || !IsWorldCovered && _attention._openings == 0 && !Managers.TutorialManager.TutorialRunning
                && !_attention._turns.Exists(other => other != this && (other._hasCome || other._moment < _moment));

        public void Dispose() => _attention._turns.Remove(this);
    }
}
