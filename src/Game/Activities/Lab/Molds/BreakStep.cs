/*
 * Counts the taps that hit the target mould and cracks it further with each, until the count
 * reaches BreakMoldAmount and the location is told to go on. Start shows the group and plans a
 * hint; a tap that is not the last plans the hint anew.
 */
using MoldMakerOnboardingStep = Pelmora.Activities.Lab.Molds.MoldMakerLocation.MoldMakerOnboardingStep;

namespace Pelmora.Activities.Lab.Molds;

/// <summary>The child taps the mould until it has cracked all over.</summary>
public sealed class BreakStep(MoldMakerLocation works, MoldMotion motion) : MoldMakerStep(works)
{
    private const int LastBreakClip = 3;

    private int _moldBreakAmount;

    public override void Start()
    {
        Works.BreakGrp.IsSwitchedOn = true;
        Works.ToggleButtons(restart: false, done: false);
        Works.DestroyAllEffects();
        ShowOnboardingStep(0.5f);
    }

    public override void Stop()
    {
        motion.StopShaking();
        Works.DestroyAllEffects();
    }

    public override void OnTap(Vector2 position)
    {
        // Once the count is full, further taps are dropped, so NextStep is not called again by a
        // late tap.
        if (_moldBreakAmount >= Works.BreakMoldAmount || !Works.TargetMold.Exists()
            || Works.EnvCamera.CheckRay<MoldMakerMold>(position) != Works.TargetMold)
        {
            return;
        }

        if (_moldBreakAmount == 0)
            Works.Say("MoldMaker_Step5_KeepTapping");

        Works.Hints.Complete(MoldMakerOnboardingStep.TapBreak);
        // The clip gets the count before this tap, the crack the count after it: with an amount of
        // 4, the first tap plays clip 0 and cracks 0.25.
        Managers.SoundManager.PlaySound("MoldMaker_Molds_Break", _moldBreakAmount++);
        motion.ShakeMold(Works.TargetMold, Works.BreakMoldShakeTime);
        Works.SpawnEffect(Works.BreakFX, Works.TargetMold.Node.Position);
        Works.TargetMold.SetCrackAmount(_moldBreakAmount / (float)Works.BreakMoldAmount);
        if (_moldBreakAmount < Works.BreakMoldAmount)
        {
            ShowOnboardingStep(SecondsBeforeHintAgain);
            return;
        }

        Managers.SoundManager.PlaySound("MoldMaker_Molds_Break", LastBreakClip);
        Works.NextStep();
    }

    public override void ShowHint()
    {
        if (Works.TargetMold.Exists())
            Play("MoldMaker_Step5_TapToBreak", OnboardingGesture.TAP, [Works.TargetMold.Node.Position], 0.5f, 0.25f);
    }
}
