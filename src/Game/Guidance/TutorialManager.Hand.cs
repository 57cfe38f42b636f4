using Pelmora.Engine.Interface.Pointers;
using static Pelmora.Content.DataFiles.TutorialData;

namespace Pelmora.Guidance;

// The steps in which the hand shows something, and the touches that end them.
public sealed partial class TutorialManager : IPinchListener, IPointerDown, IPointerUp
{
    private const float HintSeconds = 0.75f;
    private const float HintDelaySeconds = 0.5f;
    private const float SecondsUntilSaidAgain = 21;

    /// <summary>When a thing has moved by this share of the screen, the hand begins anew at its new place.</summary>
    private const float FarthestDrift = 0.03f;

    /// <summary>A thing that has come this far, in units of the world, was carried.</summary>
    private const float LeastCarried = 1;

    private Vector2? _lastTappedPosition;
    private bool _pointerUp;
    private bool _hasPinched;

    /// <summary>It wants one thing of the child, and shows it with the hand.</summary>
    public bool IsPointing { get; private set; }

    /// <summary>Until a new press comes this near to a thing, in units of the world, or the thing is gone.</summary>
    public IEnumerator<Step> WaitForTap(Node target, float threshold)
    {
        _lastTappedPosition = null;
        yield return Step.Until(() => !target.Exists() || IsTapped(target, threshold));
    }

    void IPinchListener.OnPinchStart(Vector2 first, Vector2 second) => _hasPinched = true;
    void IPinchListener.OnPinchUpdate(Vector2 first, Vector2 second) { }
    void IPinchListener.OnPinchEnd(Vector2 first, Vector2 second) { }
    void IPointerDown.OnPointerDown(PointerEvent pointer) => OnDownPress(pointer.Position);
    void IPointerUp.OnPointerUp(PointerEvent pointer) => OnPointerUp(pointer.Position);

    // A press on a button reaches neither the blocker nor the gestures.
    protected override void Update()
    {
        if (InputState.Current.Leading is { Phase: TouchPhase.Began } first)
            OnDownPress(first.Position);
    }

    private static OnboardingGesturePrompt Hint(OnboardingGesture gesture, TutorialStep step, params Vector3[] places) =>
        new(gesture, places, HintSeconds, HintDelaySeconds, FlipHand: step.BoolData);

    /// <summary>A marker that the main camera sees where a canvas shows the real one.</summary>
    private static Node? CopyIntoScene(TutorialMarker marker, string canvas)
    {
        if (Managers.DialogManager.GetCanvasControl(canvas)?.MyCamera is not { } canvasCamera || Camera.Main is not { } camera)
            return null;
        var copy =
            new Node("TutorialMarker") { Position = camera.ViewportToWorld(canvasCamera.WorldToViewport(marker.Node.Position)) };
        copy.Add(new TutorialMarker { Id = marker.Id });
        return copy;
    }

    private bool IsTapped(Node thing, float threshold) => _lastTappedPosition is { } press && Camera.Main is { } camera
        && Vector3.Distance(camera.ScreenToWorld(new(press, camera.WorldToScreen(thing.Position).Z)), thing.Position)
            <= threshold;

    private void OnDownPress(Vector2 position) => _lastTappedPosition = position;
    private void OnPointerUp(Vector2 position) => _pointerUp = true;

    private IEnumerator<Step> TapMarker(TutorialStep step)
    {
        if (GetCenteredTutorialMarker(step.StringData) is not { } marker)
            yield break;
        // While the child plays on, a button may be yet to come.
        if (step.DontBlockInput)
            yield return Step.Until(() => !marker.Exists() || marker.Node.IsActive);
        if (!marker.Exists())
            yield break;

        var copy = step.SecondStringData.Length > 0 ? CopyIntoScene(marker, step.SecondStringData) : null;
        try
        {
            if (copy != null)
            {
                WorldEnvironment.RemoveDialog("OnboardingGesturePlayer");
                yield return Step.NextFrame;
            }

            var target = copy ?? marker.Node;
            var gesture = step.UsePinch ? OnboardingGesture.PINCH : OnboardingGesture.TAP;
            var answer = step.UsePinch ? WaitForPinch() : WaitForTapOn(marker.Node, target, step.FloatData);
            yield return Step.Through(
                ShowHand(target, place => [Hint(gesture, step, place)], step.ThirdStringData ?? step.SecondStringData, answer));
        }
        finally
        {
            if (copy.Exists())
                copy.Destroy();
        }
    }

    /// <summary>
    /// A tool box that is open over a button takes the tap, and closes. The button is pressed all the same, as it was shown.
    /// </summary>
    /// <param name="target">what the main camera sees of the thing</param>
    private IEnumerator<Step> WaitForTapOn(Node thing, Node target, float threshold)
    {
        yield return Step.Through(WaitForTap(target, threshold));
        if (!thing.Exists() || thing.FindInChildren<Button>() is not { } button || !OnboardingManager.IsCovered(thing))
            yield break;
        yield return Step.Until(() => !button.Exists() || !OnboardingManager.IsCovered(thing));
        if (button.Exists())
            button.Clicked.Invoke();
    }

    /// <param name="way">of the first drag; the second goes the other way, unless the step has a way of its own</param>
    private IEnumerator<Step> ShowDragOnMarker(TutorialStep step, Vector3 way)
    {
        if (SceneTree.Current.FindAll<TutorialMarker>()
            .FirstOrDefault(marker => marker.Id == step.StringData) is not { Node: var thing })
            yield break;
        // A figure that was made before the game was closed may stand anywhere in the street.
        if (WorldEnvironment.S_World_Environment is { IsExiting: false } world && !IsWellInView(thing, world.EnvCam))
            yield return Step.After(
                world.PanCamera(world.CameraPosition with { X = thing.Position.X }, 1.5f, restartZoomHold: true, remember: true));

        yield return Step.Through(ShowHand(thing, place => ToAndFro(place + step.Vector3Data), "Standard", WaitForDrag()));

        OnboardingGesturePrompt[] ToAndFro(Vector3 start) =>
            step.WayData != default
                ? [Hint(OnboardingGesture.DRAG, step, start, start + step.WayData)]
                : [Hint(OnboardingGesture.DRAG, step, start, start + way),
                    Hint(OnboardingGesture.DRAG, step, start, start - way)];

        IEnumerator<Step> WaitForDrag()
        {
            yield return Step.Until(() => _lastTappedPosition != null || !thing.Exists());
            if (!thing.Exists())
                yield break;

            // A child who has carried it has done what it was shown. Others try first, and then take hold of it.
            var place = thing.Position;
            yield return Step.Until(() => _pointerUp || !thing.Exists());
            _lastTappedPosition = null;
            yield return Step.Until(() => !thing.Exists() || IsTapped(thing, step.FloatData)
                || InputState.Current.Leading == null && Vector3.Distance(thing.Position, place) >= LeastCarried);
        }
    }

    private IEnumerator<Step> WaitForPinch()
    {
        yield return Step.Until(() => _hasPinched);
        _hasPinched = false;
    }

    /// <summary>
    /// Whoever can do nothing else needs help, whatever they touch. What only introduces itself is said once.
    /// </summary>
    private static double SecondsLost(TutorialStep step, double start)
    {
        if (!step.DontBlockInput)
            return Rest.Current.UntoldSeconds(start);
        return ForcedTutorialComplete ? 0 : Rest.Current.SilentSeconds(start);
    }

    /// <summary>Until the child has answered or leaves, or the tutorial is stopped.</summary>
    private IEnumerator<Step> ShowHand(Node thing, Func<Vector3, OnboardingGesturePrompt[]> hintsAt,
        string canvas, IEnumerator<Step> answer)
    {
        var (hand, waiting) = (Managers.OnboardingManager, Run(answer));
        var (shownIn, shownAt, start) = (Vector2.Zero, Vector2.Zero, Clock.Seconds);
        IsPointing = true;
        try
        {
            while (waiting.Running && Managers.LocationManager.CurrentLocation is { IsActive: true } && thing.Exists()
                && Camera.Main is { } camera)
            {
                // A location takes the hand away with its own hints, and the child may move the thing, the view or the window.
                var (window, seenAt) = (App.Current.Get<Screen>().Size, camera.WorldToViewport(thing.Position).AsVector2());
                if (window != shownIn || Vector2.Distance(seenAt, shownAt) > FarthestDrift || !hand.IsPlaying)
                {
                    var hints = hintsAt(thing.Position);
                    hand.Play(camera, hints, canvas);
                    WorldEnvironment.S_World_Environment?.ShownPlace = hints[0].Positions[0];
                    (shownIn, shownAt) = (window, seenAt);
                }

                if (hand.IsSeen && _instruction is { } step && SecondsLost(step, start) > SecondsUntilSaidAgain)
                    Managers.SoundManager.PlayVoiceOver(step.SoundName, SpeakerOf(step), step.SoundLength);
                yield return Step.NextFrame;
            }
        }
        finally
        {
            WorldEnvironment.S_World_Environment?.ShownPlace = null;
            waiting.Stop();
            hand.Stop();
            (IsPointing, _instruction) = (false, null);
        }
    }
}
