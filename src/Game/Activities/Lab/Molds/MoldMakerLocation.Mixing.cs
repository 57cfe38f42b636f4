/*
 * Runs the mixing, modifying, shaking and draining of the wax, each opened by its own Start
 * method. Taps on hoses colour the tank, a drag carries a jar or moves the belt, and shaking fills
 * a bar until the tank may be let go. The colour and the jar's id are written to MoldCastData,
 * which must exist before StopMix or PourModifier runs. Shaking goes on through EndShake and
 * draining through OnTankDrainDone, both by way of NextStep.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.Molds;

/// <summary>The first floor: hoses, jars, and the tank that is shaken and runs out.</summary>
public sealed partial class MoldMakerLocation
{
    private const float SecondsBetweenPrompts = 10;
    /// <summary>
    /// Pixels in a single move. Slower moves still fill the bar, but neither start the tank's shake
    /// effect nor make a sound.
    /// </summary>
    private const float ShakeStart = 10;
    /// <summary>
    /// With ShakeDeltaAmount at 100 the bar is full after 100 / 0.01 = 10,000 pixels, and
    /// EnoughShaken is reached at 9,900.
    /// </summary>
    private const float ShakePerPixel = 0.01f;
    private const float EnoughShaken = 0.99f;

    private FrameTask? _promptStep1;
    private int _step1SoundIndex;
    /// <summary>
    /// The jar under the finger; while it is null, a drag moves the belt instead.
    /// </summary>
    private MoldMakerModifier? _targetModifier;
    private MoldMakerModifier? _onboardingDragTarget;
    private float _tankShakeDelta;
    private float _shakePercent;
    private double _lastShakeSFXTime;
    private bool _shakeEnded;

    /// <summary>Seen from the camera.</summary>
    public float ModifierDragZ { get; set; } = 20;

    /// <summary>In hundreds of pixels that the finger has gone.</summary>
    public float ShakeDeltaAmount { get; set; } = 100;
    public float ShakeZ { get; set; } = 20;

    /// <summary>In degrees for each pixel.</summary>
    public float ShakeDeltaRotation { get; set; } = 0.4f;
    public float ShakeMaxSFXTime { get; set; } = 0.5f;

    public required MoldMakerTank Tank { get; set; }
    public required Node MixGrp { get; set; }
    public required Animator MixAnimator { get; set; }

    /// <summary>The one that the first hint taps.</summary>
    public required MoldMakerHose RedHose { get; set; }
    public required Node ModifyGrp { get; set; }
    public required Animator ModifyAnimator { get; set; }
    public required Template ModifierPoofFX { get; set; }
    public required MoldMakerBelt ModifiersBelt { get; set; }

    /// <summary>The hoses have gone up.</summary>
    public void OnMixAnimationDone()
    {
        // While mixing is still the current step the hoses are in use, so a call that comes then
        // must leave them alone.
        if (CurrentStep != MoldMakerGameStep.MIX)
            MixGrp.IsSwitchedOn = false;
    }

    public void OnMixerAnimationEndComplete()
    {
        if (CurrentStep != MoldMakerGameStep.MIX)
            MixGrp.Destroy();
    }

    /// <summary>The belt with the jars has gone.</summary>
    public void OnModifyAnimationDone()
    {
        if (CurrentStep != MoldMakerGameStep.MODIFY)
            ModifyGrp.Destroy();
    }

    public void OnShakeCloseLidDone()
    {
        if (CurrentStep == MoldMakerGameStep.SHAKE)
            Run(EmptyBar());
    }

    /// <summary>The tank has run out, and the child follows its colour down.</summary>
    public void OnTankDrainDone()
    {
        // NextStep below leaves DRAIN, so a second call stops here and cannot skip a step.
        if (CurrentStep != MoldMakerGameStep.DRAIN)
            return;
        GoToSecondFloor(animate: true);
        NextStep();
    }

    public void DestroyDanglingMoldMakerModifiers()
    {
        if (Tank.Exists())
            Tank.DestroyDanglingMoldMakerModifiers();
    }

    private void StartMix()
    {
        ToggleButtons(restart: true, done: true);
        MixGrp.IsSwitchedOn = true;
        Tank.Reset();
        (Tank.ColliderRef.Enabled, Tank.SprayCollider.Enabled) = (false, true);
        Say("MoldMaker_Intro");
        _step1SoundIndex = 0;
        _promptStep1 = Run(PromptStep1());
        ShowOnboardingStepIfDue(MoldMakerOnboardingStep.TapMix, SecondsBetweenPrompts);
    }

    private void StopMix()
    {
        MixAnimator.SetTrigger("Hide");
        MoldCastData!.CastColor = Tank.CurrentColor;
        (Tank.ColliderRef.Enabled, Tank.SprayCollider.Enabled) = (true, false);
        Managers.SoundManager.PlaySound("MoldMaker_MixExit");
        _promptStep1?.Stop();
    }

    /// <summary>
    /// Runs until StopMix stops it. The sound index goes 0, 1, 2, 3 and then 0 again. With an empty
    /// tank it keeps silent while the TapMix hint is due, for ShowHint speaks the same line after
    /// the same ten seconds and both would be heard at once.
    /// </summary>
    private IEnumerator<Step> PromptStep1()
    {
        while (true)
        {
            yield return Step.Seconds(SecondsBetweenPrompts);
            // They praise what is in the tank.
            if (!Tank.IsEmpty)
                Managers.SoundManager.PlaySound("MoldMaker_Step1", _step1SoundIndex++ % 4);
            else if (!Hints.IsDue(MoldMakerOnboardingStep.TapMix))
                Say("MoldMaker_TapNozzles");
        }
    }

    private void TapHose(Vector2 position)
    {
        if (EnvCamera.CheckRay<MoldMakerHose>(position) is not { } hose)
            return;
        hose.OnTap();
        Tank.AddColor(hose.ColorKind);
        Managers.SoundManager.PlaySound("MoldMaker_MixColor");
        _dialog?.InviteToGoOn();
        Hints.Complete(MoldMakerOnboardingStep.TapMix);
    }

    /// <summary>It is not for tapping, but wobbles kindly.</summary>
    private void TapTank(Vector2 position)
    {
        if (Tank.Fill.Bounds.Contains(EnvCamera.ScreenToWorld(new(position, ShakeZ))))
            Tank.Container.FindOrAdd<Hop>().Play();
    }

    private void StartModify()
    {
        ToggleButtons(restart: true, done: true);
        // The button stays off while the jars load; LoadModifers turns it on after filling the
        // belt.
        _dialog?.DoneButton.IsInteractable = false;
        ModifyGrp.IsSwitchedOn = true;
        Tank.ColliderRef.Enabled = false;
        DestroyAllEffects();
        Run(LoadModifers());
    }

    private void StopModify()
    {
        // A jar still in the hand goes back before the belt leaves. ReturnModifier also asks for a
        // hint, but ShowHint drops it once the step is no longer MODIFY.
        if (_targetModifier != null)
            ReturnModifier(_targetModifier);
        ModifyAnimator.SetTrigger("Hide");
        _dialog?.DoneButton.IsInteractable = true;
        Managers.SoundManager.PlaySound("MoldMaker_Modifiers_Exit");
    }

    private void PickUpModifier(Vector2 position)
    {
        _targetModifier = EnvCamera.CheckRay<MoldMakerModifier>(position);
        // In this step the tank can be hit only while a jar is carried, so it does not catch the
        // touches meant for the belt.
        Tank.ColliderRef.Enabled = _targetModifier != null;
        if (_targetModifier == null)
        {
            ModifiersBelt.OnDragStart(position);
            return;
        }

        _targetModifier.OnDrag();
        Managers.InputManager.Hold();
        Managers.SoundManager.PlaySound("General_ObjectPickUp");
        Managers.OnboardingManager.Stop();
    }

    private void DragModifier(Vector2 position, Vector2 delta)
    {
        // Set anew on each move, because StopModify can take the jar away in the middle of a drag;
        // what is left of the drag then moves the belt.
        Tank.ColliderRef.Enabled = _targetModifier != null;
        if (_targetModifier != null)
            EnvCamera.Carry(_targetModifier.Node, position, delta, ModifierDragZ);
        else
            ModifiersBelt.OnDragUpdate(position, delta);
    }

    private void DropModifier(Vector2 position)
    {
        if (_targetModifier == null)
            ModifiersBelt.OnDragEnd();
        else if (FindTank(position) != null)
            PourModifier(_targetModifier);
        else
            ReturnModifier(_targetModifier);
        // ReturnModifier has cleared this already, but PourModifier does not.
        _targetModifier = null;
        Tank.ColliderRef.Enabled = false;
    }

    private void PourModifier(MoldMakerModifier modifier)
    {
        Tank.OnDropModifier(modifier);
        SpawnEffect(ModifierPoofFX, Tank.ModifiersPos.Position);
        Managers.SoundManager.PlaySound("MoldMaker_Modifiers_DropBurst");
        // A later jar overwrites the id of an earlier one, so the last one poured counts.
        MoldCastData!.ModifierId = modifier.Id;
        Managers.UnlocksManager.UseUnlockable(InvType.MoldModifier, modifier.Id);
        // Pouring completes the hint only if ShowHint has shown it since the last completion. Any
        // jar will do, not just the one it pointed to.
        if (_onboardingDragTarget == null)
            return;
        Hints.Complete(MoldMakerOnboardingStep.DragDropModifier);
        _onboardingDragTarget = null;
    }

    private void ReturnModifier(MoldMakerModifier modifier)
    {
        _targetModifier = null;
        modifier.OnDropped();
        ShowOnboardingStepIfDue(MoldMakerOnboardingStep.DragDropModifier, SecondsBeforeHintAgain);
    }

    private void TakeOutModifier()
    {
        if (MoldCastData!.ModifierId.Length > 0)
            SpawnEffect(ModifierPoofFX, Tank.ModifiersPos.Position);
        Tank.ClearModifier(fadeOut: false);
        Tank.SpawnTankRippleFX(Tank.CurrentColor);
        MoldCastData.ModifierId = "";
    }

    private void StartShake()
    {
        Tank.CloseLid();
        (_tankShakeDelta, _shakePercent) = (0, 0);
        ToggleButtons(restart: false, done: false);
        // Not asked of Hints first, so the shake is shown even to a child who has done it before.
        ShowOnboardingStep(MoldMakerOnboardingStep.Shake, 1);
    }

    private IEnumerator<Step> EmptyBar()
    {
        yield return Step.Seconds(1);
        _dialog?.ToggleBar(false);
        _dialog?.SetShakeProgress(0, animate: false);
    }

    private void PickUpTank(Vector2 position)
    {
        // After _shakeEnded the tank cannot be taken up again, which keeps it still while EndShake
        // waits.
        if (_shakeEnded || FindTank(position) is not { } tank)
            return;
        tank.IsDragging = true;
        Managers.InputManager.Hold();
        Managers.SoundManager.PlaySound("General_ObjectPickUp");
        _dialog?.ToggleBar(true);
        Managers.OnboardingManager.Stop();
    }

    private void ShakeTank(Vector2 position, Vector2 delta)
    {
        if (!Tank.IsDragging)
            return;
        EnvCamera.Carry(Tank.Container, position, delta, ShakeZ, -ShakeDeltaRotation);
        var movement = delta.Length();
        // The finger is down but resting, so the shake effect stops while the drag itself goes on.
        if (movement <= float.Epsilon)
        {
            Tank.OnStopShake();
            return;
        }

        if (movement > ShakeStart)
        {
            Tank.OnStartShake();
            if (Clock.Seconds - _lastShakeSFXTime > ShakeMaxSFXTime)
            {
                _lastShakeSFXTime = Clock.Seconds;
                Managers.SoundManager.PlaySound("MoldMaker_Shake");
            }
        }

        // A move of (30, 40) is 50 pixels long and adds 0.5, which is 0.005 of the bar when
        // ShakeDeltaAmount is 100. The sum itself is not clamped, only the share shown.
        _tankShakeDelta += movement * ShakePerPixel;
        _shakePercent = Math.Clamp(_tankShakeDelta / ShakeDeltaAmount, 0, 1);
        _dialog?.ToggleBar(true);
        _dialog?.SetShakeProgress(_shakePercent, animate: false);
    }

    private void DropTank()
    {
        if (!Tank.IsDragging)
            return;
        Tank.IsDragging = false;
        Tank.OnStopShake();
        Hints.Complete(MoldMakerOnboardingStep.Shake);
        // The progress is read from the dialog, so without a dialog the shaking is never enough.
        // The sum is kept when the tank goes back, and the next drag carries on from there.
        if (_shakeEnded || _dialog is not { CurrentProgress: >= EnoughShaken })
        {
            Tank.ResetContainerPosition(animate: true);
            ShowOnboardingStep(MoldMakerOnboardingStep.Shake, SecondsBeforeHintAgain);
            return;
        }

        // Set before the coroutine starts, so that no new drag can begin while the tank glides
        // back.
        _shakeEnded = true;
        Run(EndShake());
    }

    private IEnumerator<Step> EndShake()
    {
        _dialog?.ToggleBar(false);
        Tank.ColliderRef.Enabled = false;
        Tank.ResetContainerPosition(animate: true);
        // Waits as long as the tank takes to return, so the next step finds it in its place.
        yield return Step.Seconds(Tank.AnimateContainerTime);
        NextStep();
    }

    private void StartDrain()
    {
        ToggleButtons(restart: false, done: false);
        ToggleNavigation(false);
        Tank.Drain();
        Managers.SoundManager.PlaySound("MoldMaker_Drain_Pipes");
    }

    /// <summary>
    /// Looks upward from the collider that was hit, so touching a part of the tank counts as
    /// touching the tank. Gives null when nothing is hit or the hit belongs to something else.
    /// </summary>
    private MoldMakerTank? FindTank(Vector2 position) => EnvCamera.CheckTouch(position, Layers.All, 150)?.Collider.Node.FindInParents<MoldMakerTank>();
}
