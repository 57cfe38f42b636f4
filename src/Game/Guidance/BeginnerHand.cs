namespace Pelmora.Guidance;

/// <summary>
/// Until a child has opened its first chest, the hand points at the way on whenever it does nothing. A step of a tutorial shows a
/// thing once; this comes back, wherever the child has strayed. It gives way to every other hand.
/// </summary>
public sealed class BeginnerHand : Component
{
    /// <summary>Who has opened the tool box means to go on, and looks for longer where to begin.</summary>
    private const float LongerBeforeStroke = 3;

    private double _shownAt;
    private double _countsFrom;
    private bool _wasTouched;
    private bool _isPointing;
    private bool _hasSpoken;
    private IDisposable? _hiddenHints;

    /// <summary>The id of what it points at; empty for its own node.</summary>
    public string Marker { get; set; } = "";

    // For how many seconds the child may do nothing: before its first touch since this node came on, and after any. 0 is for
    // ever.
    public float RestAtFirst { get; set; }
    public float RestLater { get; set; }

    /// <summary>Seconds in which there is something better to do.</summary>
    public float NotBefore { get; set; }

    /// <summary>There is something to be done first.</summary>
    public bool Waits { get; set; }

    /// <summary>A prize is counted before its chest is opened, and the chest hides what other hints are about.</summary>
    public bool IsOnChest { get; set; }

    /// <summary>Said the first time.</summary>
    public SoundId Words { get; set; }

    private bool IsNeeded =>
        Managers.TutorialManager.LeadsTheChild && Managers.SaveManager.SaveFile?.Rewards.TotalRewards <= (IsOnChest ? 1 : 0);

    protected override void OnEnabled() => (_shownAt, _countsFrom, _wasTouched) = (Clock.Seconds, Clock.Seconds, false);
    protected override void OnDisabled() => Withdraw();

    protected override void Update()
    {
        var now = Clock.Seconds;
        _wasTouched |= Rest.IsFingerBusy;
        // An open tool box wants an answer first, unless this shows how to close it.
        var tools = Node.FindInParents<ColoringTools_Ctrl>() == null
            ? Managers.DialogManager.GetActiveDialog<ColoringHud_Ctrl>("ColoringHud")
            : null;
        var waits = Waits || tools is { NeedsRoom: true };
        if (waits)
            _countsFrom = now;
        if (Rest.IsFingerBusy || waits)
            Withdraw();

        var rest = (_wasTouched ? RestLater : RestAtFirst) * (tools is { AwaitsStroke: true } ? LongerBeforeStroke : 1);
        if (rest > 0 && Rest.Current.Seconds(_countsFrom) >= rest && now - _shownAt >= NotBefore && IsNeeded
            && (!Managers.OnboardingManager.IsPlaying || IsOnChest && !_isPointing))
        {
            _countsFrom = now;
            Point();
        }
    }

    private void Point()
    {
        var target = Marker.Length == 0
            ? Node
            : Array.Find(TutorialManager.GetTutorialMarkers(Marker), marker => marker.Node.IsActive)?.Node;
        // The chest comes while a location is being left.
        if (target == null || Managers.TutorialManager.BlockerImage.Node.IsActive
            || !IsOnChest && !Managers.LocationManager.IsReady
            || (target.FindInParents<Canvas>()?.ShownBy ?? Camera.Main) is not { } camera)
            return;
        if (OnboardingManager.IsCovered(target))
            return;
        if (WorldEnvironment.S_World_Environment is { } world && target.FindInParents<Canvas>() == null)
        {
            if (!Attention.IsFree || (world.AreHintsHidden && _hiddenHints == null)
                || !TutorialManager.IsWellInView(target, camera))
                return;
            // They come back as soon as the child touches something.
            _hiddenHints ??= world.HideHints();
        }

        var tap = new OnboardingGesturePrompt(OnboardingGesture.TAP, [target.Position], Delay: 0.5f) { Target = target };
        Managers.OnboardingManager.Play(camera, tap, target.FindInParents<DialogController>()?.Canvas);
        if (!Words.IsNone && !_hasSpoken)
            this.PlayOwnSound(Words);
        _isPointing = _hasSpoken = true;
    }

    private void Withdraw()
    {
        if (_isPointing)
            Managers.GetManager<OnboardingManager>()?.Stop();
        _hiddenHints?.Dispose();
        (_isPointing, _hiddenHints) = (false, null);
    }
}
