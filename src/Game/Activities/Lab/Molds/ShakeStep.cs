/*
 * Turns the dragging of the closed tank into progress on the bar. OnDragStart marks the tank as
 * dragged, and the other drag methods do nothing without that mark. OnDragUpdate adds up the
 * distance of all drags since Start, so letting go early loses nothing. OnDragEnd decides by the
 * dialog's CurrentProgress: below the threshold the tank goes back and the hint is asked for
 * again, otherwise EndShake puts the tank away and moves to the next step.
 */
using MoldMakerOnboardingStep = Pelmora.Activities.Lab.Molds.MoldMakerLocation.MoldMakerOnboardingStep;

namespace Pelmora.Activities.Lab.Molds;

/// <summary>The child takes the closed tank and shakes it until the bar is full.</summary>
public sealed class ShakeStep(MoldMakerLocation works) : MoldMakerStep(works)
{
    private const float LeastPixels = 10;
    private const float ShakePerPixel = 0.01f;
    private const float EnoughShaken = 0.99f;

    private float _tankShakeDelta;
    private float _shakePercent;
    private double _lastShakeSFXTime;
    /// <summary>
    /// Blocks new drags and hints while EndShake waits for the tank to be back.
    /// </summary>
    private bool _shakeEnded;

    public override void Start()
    {
        Works.Tank.CloseLid();
        (_tankShakeDelta, _shakePercent) = (0, 0);
        Works.ToggleButtons(restart: false, done: false);
        ShowOnboardingStep(1);
    }

    public override void OnTap(Vector2 position) => Works.TapTank(position);

    public override void OnDragStart(Vector2 position)
    {
        if (_shakeEnded || Works.FindTank(position) is not { } tank)
            return;
        tank.IsDragging = true;
        Managers.InputManager.Hold();
        Managers.SoundManager.PlaySound("General_ObjectPickUp");
        Works.Dialog?.ToggleBar(true);
        Managers.OnboardingManager.Stop();
    }

    public override void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (!Works.Tank.IsDragging)
            return;
        Works.EnvCamera.Carry(Works.Tank.Container, position, delta, Works.ShakeZ, -Works.ShakeDeltaRotation);
        var movement = delta.Length();
        if (movement <= float.Epsilon)
        {
            Works.Tank.OnStopShake();
            return;
        }

        // Only moves longer than this rattle the tank and sound; shorter ones still count below.
        if (movement > LeastPixels)
        {
            Works.Tank.OnStartShake();
            PlayShakeSound();
        }

        _tankShakeDelta += movement * ShakePerPixel;
        // With a ShakeDeltaAmount of 20, 500 pixels add up to 5 and fill a quarter of the bar.
        _shakePercent = Math.Clamp(_tankShakeDelta / Works.ShakeDeltaAmount, 0, 1);
        Works.Dialog?.ToggleBar(true);
        Works.Dialog?.SetShakeProgress(_shakePercent, animate: false);
    }

    public override void OnDragEnd(Vector2 position)
    {
        if (!Works.Tank.IsDragging)
            return;
        Works.Tank.IsDragging = false;
        Works.Tank.OnStopShake();
        Works.Hints.Complete(MoldMakerOnboardingStep.Shake);
        // A missing dialog counts as not shaken enough.
        if (_shakeEnded || Works.Dialog is not { CurrentProgress: >= EnoughShaken })
        {
            Works.Tank.ResetContainerPosition(animate: true);
            ShowOnboardingStep(SecondsBeforeHintAgain);
            return;
        }

        _shakeEnded = true;
        Works.Run(EndShake());
    }

    public IEnumerator<Step> EmptyBar()
    {
        yield return Step.Seconds(1);
        Works.Dialog?.ToggleBar(false);
        // Emptied after it is hidden, so the jump back is not seen.
        Works.Dialog?.SetShakeProgress(0, animate: false);
    }

    public override void ShowHint()
    {
        if (!Works.Tank.IsDragging && !_shakeEnded)
            Play("MoldMaker_Step3_Shake", OnboardingGesture.SHAKE, [Works.Tank.Node.Position], 0.75f, 0.5f);
    }

    private void PlayShakeSound()
    {
        var now = App.Current.Clock.Seconds;
        // The sound is dropped until more than ShakeMaxSFXTime seconds have passed since the last
        // one, so quick moves do not pile it up.
        if (now - _lastShakeSFXTime <= Works.ShakeMaxSFXTime)
            return;
        _lastShakeSFXTime = now;
        Managers.SoundManager.PlaySound("MoldMaker_Shake");
    }

    private IEnumerator<Step> EndShake()
    {
        Works.Dialog?.ToggleBar(false);
        // The tank cannot be picked up again on its way home, and the wait below gives it the time
        // to get there.
        Works.Tank.ColliderRef.Enabled = false;
        Works.Tank.ResetContainerPosition(animate: true);
        yield return Step.Seconds(Works.Tank.AnimateContainerTime);
        Works.NextStep();
    }
}
