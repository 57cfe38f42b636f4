using Pelmora.Engine.Animation;
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Guidance;

/// <summary>How long one of the hand's animations is shown.</summary>
public sealed class OnboardingGestureAnimSetting
{
    public string Animation { get; set; } = "";

    /// <summary>In seconds.</summary>
    public float Time { get; set; }
}

/// <summary>A hand that shows over the screen what can be done there. Its node stands where the finger tip is.</summary>
public sealed class OnboardingGesturePlayer_Ctrl : DialogController
{
    private const float GripSeconds = 0.25f;
    private const float PinchSeconds = 1.25f;

    /// <summary>Nearer to the lower edge than this, little more than a finger tip would be seen of a hand from below.</summary>
    private const float RoomForHand = 260;
    private const float FromAboveDegrees = 125;

    private KivTween.Set? _animateHand;
    private FrameTask? _startingPrompt;
    private OnboardingGesturePrompt[] _prompts = [];
    private int _promptIndex = -1;
    private bool _isShown;
    private bool _isCovered;
    private Node? _target;
    private Node? _carried;
    private float _nextPromptDelayTime;

    /// <summary>For "press", "release", "flip" and "shake".</summary>
    public IReadOnlyList<OnboardingGestureAnimSetting> AnimSettings { get; set; } = [];
    public required CanvasGroup CanvasGrp { get; set; }

    /// <summary>The hand. It knows "press", "release", "flip", "shake" and "pinch zoom".</summary>
    public required Skeleton SpineSkeleton { get; set; }

    /// <summary>Sees the places that the prompts name; none is the main camera.</summary>
    public Camera? CameraRef { get; set; }

    /// <summary>The canvas in whose units the hand is placed.</summary>
    public Canvas? CanvasRef { get; set; }
    public Node? RectRef => CanvasRef?.Node;

    public bool IsPlaying { get; private set; }

    /// <summary>What it shows, with places on the canvas.</summary>
    public IReadOnlyList<OnboardingGesturePrompt> Prompts => _prompts;

    /// <summary>
    /// Plays the prompts one after the other, round after round. They stay as they are, and may be played again.
    /// </summary>
    public void PlaySequence(IReadOnlyList<OnboardingGesturePrompt>? prompts)
    {
        StopSequence();
        _prompts =
            [.. (prompts ?? []).Select(prompt => prompt with { Positions = [.. prompt.Positions.Select(ConvertPosition)] })];
        _promptIndex = -1;
        NextPrompt();
    }

    public void StopSequence()
    {
        _startingPrompt?.Stop();
        _animateHand?.Kill();
        _animateHand = null;
        IsPlaying = false;
        LetGo();
        ClearAnimation();
    }

    public void ToggleShow(bool show)
    {
        // Something may have opened over it while the hand waited.
        (_isShown, _isCovered) = (show, _target.Exists() && OnboardingManager.IsCovered(_target));
        Update();
        if (!show)
            ClearAnimation();
    }

    public void ClearAnimation() => SpineSkeleton.Reset();

    public void PlayAnimation(string name)
    {
        ClearAnimation();
        SpineSkeleton.Play(name, loops: true);
    }

    public OnboardingGestureAnimSetting? GetAnimSetting(string name)
    {
        var setting = AnimSettings.FirstOrDefault(setting => setting.Animation == name);
        if (setting == null)
            Log.Error($"{this}: No animation setting found for: {name}");
        return setting;
    }

    /// <summary>A place of the world on the canvas, seen from its middle.</summary>
    public Vector3 ConvertPosition(Vector3 world)
    {
        if ((CameraRef ?? Camera.Main) is not { } camera || CanvasRef is not { ShownBy: { } canvasCamera } canvas)
            return Vector3.Zero;
        var onCanvas = canvasCamera.ViewportToWorld(camera.WorldToViewport(world) with { Z = canvas.Distance });
        return canvas.Node.ToLocal(onCanvas) with { Z = 0 };
    }

    /// <summary>A child that is at work does not look at the hand, which would only be in its way.</summary>
    protected override void Update()
    {
        // Only a hand that belongs to the question itself may show how to answer it.
        var sounds = Managers.SoundManager;
        var isBehindQuestion = _target.Exists() ? sounds.IsBehindQuestion(_target) : sounds.IsAsking;
        CanvasGrp.Alpha = _isShown && !_isCovered && !isBehindQuestion && !Rest.IsFingerBusy ? 1 : 0;
        if (_carried.Exists())
            TakeAlong(_carried);
    }

    private void TakeAlong(Node thing)
    {
        thing.IsSwitchedOn = CanvasGrp.Alpha > 0;
        if ((CameraRef ?? Camera.Main) is { } camera && CanvasRef?.ShownBy is { } canvasCamera)
            thing.Position = camera.ViewportToWorld(
                canvasCamera.WorldToViewport(Node.Position) with { Z = camera.WorldToViewport(thing.Position).Z });
    }

    private void LetGo()
    {
        if (_carried.Exists())
            _carried.IsSwitchedOn = false;
        _carried = null;
    }

    private void NextPrompt()
    {
        if (_prompts.Length == 0)
        {
            StopSequence();
            ToggleShow(false);
            return;
        }

        _promptIndex = (_promptIndex + 1) % _prompts.Length;
        _nextPromptDelayTime = _prompts[(_promptIndex + 1) % _prompts.Length].Delay;
        _startingPrompt = Run(PlayPrompt(_prompts[_promptIndex]));
    }

    private IEnumerator<Step> PlayPrompt(OnboardingGesturePrompt prompt)
    {
        IsPlaying = true;
        _target = prompt.Target;
        if (_promptIndex == 0)
        {
            Node.LocalPosition = new(2 * App.Current.Get<Screen>().Size.X, 0, 0);
            ClearAnimation();
        }

        ToggleShow(true);
        yield return Step.EndOfFrame;

        var set = _animateHand = Tween.CreateSet("AnimateHand");
        var track = set.AddTrack(0);
        if (prompt.Delay > 0)
        {
            ToggleShow(false);
            track.AddWait(prompt.Delay, () => ToggleShow(true));
        }

        TurnHand(prompt);
        if (!AddGesture(track, prompt))
        {
            Log.Error($"{this}: Not enough hand positions defined for {prompt.Gesture} gesture!");
            ToggleShow(false);
            yield break;
        }

        track.AddWait(0, () =>
        {
            prompt.Callback?.Invoke();
            // The callback may have stopped the hand, or given it something else to show.
            if (_animateHand == set)
                NextPrompt();
        });
        set.Play();
    }

    private void TurnHand(OnboardingGesturePrompt prompt)
    {
        var hand = SpineSkeleton.Node;
        var side = prompt.FlipHand ? -1 : 1;
        var lowest = RoomForHand - (CanvasRef?.Size.Y ?? Screen.Height) / 2;
        var isLow = prompt.Gesture is OnboardingGesture.TAP or OnboardingGesture.DRAG
            && prompt.Positions.Any(place => place.Y < lowest);
        hand.LocalScale = new(side * prompt.Size, prompt.Size, 1);
        hand.LocalAngles = new(0, 0, side * (prompt.Degrees ?? (isLow ? FromAboveDegrees : 0)));
    }

    /// <summary>False when the prompt names too few places for its gesture.</summary>
    private bool AddGesture(KivTween.Track track, OnboardingGesturePrompt prompt)
    {
        switch (prompt.Gesture, prompt.Positions.Count)
        {
            case (OnboardingGesture.DRAG, < 2) or (OnboardingGesture.FLIP or OnboardingGesture.SHAKE, 0):
                return false;
            case (OnboardingGesture.DRAG, _):
                AddJump(track, prompt.Positions[0], "press");
                track.AddWait(GripSeconds, () => _carried = prompt.Carried);
                foreach (var place in prompt.Positions.Skip(1))
                    track.AddLocalMoveTo(Node, place, prompt.Time / (prompt.Positions.Count - 1), EaseType.EaseInOutQuad);
                track.AddWait(0, () =>
                {
                    LetGo();
                    PlayAnimation("release");
                });
                track.AddWait(SecondsOf("release"));
                return true;
            default:
                foreach (var place in prompt.Positions)
                    AddGestureAt(track, prompt.Gesture, place);
                return true;
        }
    }

    private void AddGestureAt(KivTween.Track track, OnboardingGesture gesture, Vector3 place)
    {
        switch (gesture)
        {
            case OnboardingGesture.TAP:
                AddJump(track, place, "press");
                track.AddWait(SecondsOf("press"), () => PlayAnimation("release"));
                track.AddWait(SecondsOf("release"), HideBeforeDelay);
                break;
            case OnboardingGesture.FLIP or OnboardingGesture.SHAKE:
                var animation = gesture.ToString().ToLowerInvariant();
                AddJump(track, place, animation);
                track.AddWait(SecondsOf(animation), HideBeforeDelay);
                break;
            case OnboardingGesture.PINCH:
                AddJump(track, place, "pinch zoom");
                track.AddWait(PinchSeconds, HideBeforeDelay);
                break;
        }
    }

    private void AddJump(KivTween.Track track, Vector3 place, string animation) =>
        track.AddLocalMoveTo(Node, place, 0, EaseType.EaseInOutQuad, () =>
        {
            PlayAnimation(animation);
            ToggleShow(true);
        });

    private float SecondsOf(string animation) => GetAnimSetting(animation)?.Time ?? 0;

    private void HideBeforeDelay()
    {
        if (_nextPromptDelayTime > 0)
            ToggleShow(false);
    }
}
