using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Guidance;

/// <summary>
/// Says the last instruction again when a child sits before something that it does not know yet.
/// Where there are several screens, each has its own, which only says what was said there.
/// </summary>
public sealed class Reminder : Component
{
    /// <summary>A hand that shows what to do mostly says it too, after a while. Some have no words.</summary>
    private const float MoreSecondsBesideHand = 10;

    /// <summary>What a touch sets off is heard by then.</summary>
    private const float SecondsToAnswer = 0.5f;

    private float _silentSeconds;
    private float _fingerWay;
    private int _soundsBefore;
    private SoundId _latestLine;
    private bool _isPointing;
    private DialogController? _dialog;

    public float PatienceSeconds { get; set; } = 25;

    /// <summary>Needed where praise or a joke may be the last thing said, which would make no sense later.</summary>
    public IReadOnlyList<SoundId> Instructions { get; set; } = [];

    /// <summary>A button that is shown as soon as the instruction has been followed.</summary>
    public Node? GivesWayTo { get; set; }

    /// <summary>All that is left to do is to tap its node, so the hand points there and no reminder says anything.</summary>
    public bool PointsHere { get; set; }

    /// <summary>
    /// Asks once more what the game wants now. A child that knows the game still has to hear that.
    /// </summary>
    public BoundEvent Asked { get; } = new();

    protected override void OnStart() => _dialog = Node.FindInParents<DialogController>();
    protected override void OnEnabled() => _silentSeconds = 0;

    protected override void OnDisabled() => TakeHandAway();

    protected override void Update()
    {
        var sounds = Managers.SoundManager;
        // The question asks itself again, and makes no sense once it has been answered.
        if (sounds.IsBehindQuestion(Node))
        {
            _silentSeconds = 0;
            return;
        }

        if (sounds.IsSpeaking && IsInstruction(sounds.LineNow))
            _latestLine = sounds.LineNow;
        if (GivesWayTo is { IsActive: true })
        {
            TakeHandAway();
            _silentSeconds = 0;
            return;
        }

        var isHandSeen = Managers.OnboardingManager.IsSeen;
        var isAlone = !IsGettingOn() && !sounds.IsSpeaking && !(isHandSeen && PointsHere) && Managers.LocationManager.IsReady;
        _silentSeconds = isAlone ? _silentSeconds + Clock.DeltaSeconds : 0;
        if (_silentSeconds < PatienceSeconds + (isHandSeen ? MoreSecondsBesideHand : 0)
            || Rest.Current.Seconds() < SecondsToAnswer)
            return;
        _silentSeconds = 0;
        if (PointsHere ? OnboardingManager.IsCovered(Node) : IsWayOnShown())
            return;
        if (Asked.IsBound)
            Asked.Invoke();
        else if (Managers.OnboardingManager.KnowsLocation)
            return;
        else if (PointsHere)
            Point();
        else if (!_latestLine.IsNone)
            sounds.PlaySound(_latestLine);
    }

    /// <summary>Where only one button is left to tap, its own reminder points there, and no earlier task holds.</summary>
    private static bool IsWayOnShown() => SceneTree.Current.FindAll<Reminder>()
        .Any(reminder => reminder is { PointsHere: true, IsRunning: true } && !OnboardingManager.IsCovered(reminder.Node));

    /// <summary>
    /// A finger drags, or something sounds when it taps. Whoever taps a mere picture needs help like one who does nothing.
    /// </summary>
    private bool IsGettingOn()
    {
        var sounds = Managers.SoundManager;
        if (Rest.Current.Seconds() >= SecondsToAnswer)
            (_fingerWay, _soundsBefore) = (0, sounds.SoundsBegun);
        else
            _fingerWay += InputState.Current.Leading?.Movement.Length() ?? 0;

        return _fingerWay > PointerRouter.LongestSlip || sounds.SoundsBegun != _soundsBefore;
    }

    private bool IsInstruction(SoundId line)
    {
        for (var i = 0; i < Instructions.Count; i++)
        {
            if (Instructions[i] == line)
                return true;
        }

        return Instructions.Count == 0 && !line.IsNone;
    }

    private void Point()
    {
        _isPointing = true;
        Managers.OnboardingManager.Play(Node.FindInParents<Canvas>()?.ShownBy,
            new OnboardingGesturePrompt(OnboardingGesture.TAP, [Node.Position], Delay: 0.5f) { Target = Node },
            _dialog?.Canvas);
    }

    private void TakeHandAway()
    {
        if (_isPointing)
            Managers.GetManager<OnboardingManager>()?.Stop();
        _isPointing = false;
    }
}
