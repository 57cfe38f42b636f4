/*
 * Lets the child squirt colours into the tank by tapping a hose or pulling down from it; both ways
 * end in TapHose. Start empties the tank and sets a spoken prompt going beside the input. Stop
 * hands the mixed colour to the cast data, which must exist by then.
 */
using MoldMakerOnboardingStep = Pelmora.Activities.Lab.Molds.MoldMakerLocation.MoldMakerOnboardingStep;

namespace Pelmora.Activities.Lab.Molds;

/// <summary>The child taps hoses, whose colours mix in the tank.</summary>
public sealed class MixStep(MoldMakerLocation works) : MoldMakerStep(works)
{
    private const float SecondsBetweenPrompts = 10;

    private FrameTask? _promptStep1;
    /// <summary>
    /// Grows with each praise; its remainder by 4 picks the clips 0, 1, 2, 3 and then 0 again.
    /// </summary>
    private int _step1SoundIndex;

    /// <summary>Where a finger came down that is now dragged.</summary>
    private Vector2? _pull;

    public override void Start()
    {
        Works.ToggleButtons(restart: true, done: true);
        Works.MixGrp.IsSwitchedOn = true;
        Works.Tank.Reset();
        (Works.Tank.ColliderRef.Enabled, Works.Tank.SprayCollider.Enabled) = (false, true);
        Works.Say("MoldMaker_Intro");
        _promptStep1 = Works.Run(PromptStep1());
        ShowOnboardingStepIfDue(MoldMakerOnboardingStep.TapMix, SecondsBetweenPrompts);
    }

    public override void Stop()
    {
        Works.MixAnimator.SetTrigger("Hide");
        // The colour is read on leaving, when no more taps of this step can change it.
        Works.MoldCastData!.CastColor = Works.Tank.CurrentColor;
        (Works.Tank.ColliderRef.Enabled, Works.Tank.SprayCollider.Enabled) = (true, false);
        Managers.SoundManager.PlaySound("MoldMaker_MixExit");
        // The prompt loops without end, so it has to be stopped here.
        _promptStep1?.Stop();
    }

    public override void OnTap(Vector2 position)
    {
        _pull = null;
        TapHose(position);
        Works.TapTank(position);
    }

    public override void OnDragStart(Vector2 position) => _pull = position;

    /// <summary>A glass that is pulled down to the tank squirts as well.</summary>
    public override void OnDragEnd(Vector2 position)
    {
        // A smaller Y is lower on the screen. The ray goes through the starting point, since the
        // finger has left the hose by now.
        if (_pull is { } start && position.Y < start.Y)
            TapHose(start);
        _pull = null;
    }

    public override void ShowHint()
    {
        // Once a colour is in the tank, the hint has nothing left to teach.
        if (Works.Tank.IsEmpty)
            Play("MoldMaker_TapNozzles", OnboardingGesture.TAP, [Works.RedHose.ChamberFill.Node.Position], 0.5f, 0.25f);
    }

    private IEnumerator<Step> PromptStep1()
    {
        while (true)
        {
            // Waiting comes first, so the introduction is not talked over at once.
            yield return Step.Seconds(SecondsBetweenPrompts);
            // They praise what is in the tank.
            if (!Works.Tank.IsEmpty)
                Managers.SoundManager.PlaySound("MoldMaker_Step1", _step1SoundIndex++ % 4);
            else if (!Works.Hints.IsDue(MoldMakerOnboardingStep.TapMix))
                Works.Say("MoldMaker_TapNozzles");
        }
    }

    private void TapHose(Vector2 position)
    {
        if (Works.EnvCamera.CheckRay<MoldMakerHose>(position) is not { } hose)
            return;
        hose.OnTap();
        Works.Tank.AddColor(hose.ColorKind);
        Managers.SoundManager.PlaySound("MoldMaker_MixColor");
        Works.Dialog?.InviteToGoOn();
        Works.Hints.Complete(MoldMakerOnboardingStep.TapMix);
    }
}
