/*
 * Plays the truck scenes around the rounds, driven partly by coroutines and partly by the ends of
 * skeleton clips. The intro queues only the return clip. After a round, OnPlayCutscene stops the
 * game, queues the start and leave clips, empties the boxes and the pool, and gives the reward.
 * The truck comes back only when the leave clip and the reward are both over, in whichever order.
 * The end of the return clip leads to EndCutscene, which shows the game again and starts the next
 * round.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.CrayonSort;

// The truck backs in before the first round. After each round it drives away with the boxes, and comes back for more.
public sealed partial class CrayonSortLocation
{
    /// <summary>
    /// Cleared at the start of each cutscene; it tells the end of the leave clip whether the
    /// skeleton may run on or has to wait.
    /// </summary>
    private bool _givenReward;

    /// <summary>What is seen while crayons are sorted.</summary>
    public required CanvasGroup GameCanvas { get; set; }
    public required Node GameGrp { get; set; }

    /// <summary>What is seen while the truck drives.</summary>
    public required CanvasGroup CutsceneCanvas { get; set; }
    public required Animator CutsceneAnimator { get; set; }
    public required Skeleton CutsceneSpineAnim { get; set; }

    /// <summary>What the truck drives away with.</summary>
    public required Node TruckLoad { get; set; }

    /// <summary>Each has the colour of a box that was filled.</summary>
    public required IReadOnlyList<Sprite> TruckCrayons { get; set; }
    public required Node TruckTireSquealFX { get; set; }
    /// <summary>
    /// Counted from the end of CutsceneSpineStartDelay, so by default the squeal comes 2 + 1 = 3
    /// seconds after the scene is shown.
    /// </summary>
    public float CutsceneTruckTireSquealFXDelay { get; set; } = 1;
    public float CutsceneTruckTireSquealFXShowTime { get; set; } = 1;
    public float CutsceneSpineStartDelay { get; set; } = 2;
    [NamesClip] public string CutsceneSpineStartAnim { get; set; } = "stalled";
    [NamesClip] public string CutsceneSpineLeaveAnim { get; set; } = "driveOff";
    [NamesClip] public string CutsceneSpineReturnAnim { get; set; } = "backup";

    public bool IsIntro { get; private set; }

    public void PlayIntro()
    {
        if (IsIntro)
            return;
        if (IsDevelopment && EditorSkipIntro)
            StartGame();
        else
            Run(OnPlayIntro());
    }

    public void PlayCutscene()
    {
        if (!IsCutscene)
            Run(OnPlayCutscene());
    }

    /// <summary>A movement of the truck has come to its end.</summary>
    public void OnCutsceneSpineAnimComplete(SkeletonEntry entry)
    {
        if (!IsIntro && !IsCutscene || IsLeaving)
            return;
        // It comes back empty.
        if (entry.Animation == CutsceneSpineLeaveAnim)
            (TruckLoad.IsSwitchedOn, CutsceneSpineAnim.TimeScale) = (false, _givenReward ? 1 : 0);
        else if (entry.Animation == CutsceneSpineReturnAnim)
            EndCutscene();
    }

    /// <summary>
    /// If the reward is over first, the return clip is queued behind the leave clip and follows it.
    /// If the truck is gone first, the skeleton stands still at a time scale of 0 until this sets
    /// it going again.
    /// </summary>
    protected override void OnGiveRewardComplete()
    {
        _givenReward = true;
        if (!IsCutscene)
            return;
        CutsceneSpineAnim.TimeScale = 1;
        QueueCutsceneTruckAnimation(CutsceneSpineReturnAnim, 0);
        Managers.SoundManager.PlaySound("CrayonSort_Cutscene_Enter");
    }

    private void QueueCutsceneTruckAnimation(string animation, float delay) => CutsceneSpineAnim.Queue(animation, delay: delay);

    private IEnumerator<Step> OnPlayIntro()
    {
        IsIntro = true;
        CutsceneAnimator.Enabled = false;
        CutsceneSpineAnim.ClearTracks();
        QueueCutsceneTruckAnimation(CutsceneSpineReturnAnim, 0);
        yield return Step.EndOfFrame;
        Managers.SoundManager.PlaySound("CrayonSort_Cutscene_Enter");
        ToggleCutscene(true);
    }

    private IEnumerator<Step> OnPlayCutscene()
    {
        _givenReward = false;
        IsCutscene = true;
        OweDust(RewardSize);
        StopGame();
        CutsceneAnimator.Node.IsSwitchedOn = TruckTireSquealFX.IsSwitchedOn = false;
        if (_targetCrayon != null)
            DespawnCrayon(_targetCrayon);
        // OnUp does nothing once IsPlaying is false, so a crayon still in the hand has to be let
        // go here; otherwise OnDown would refuse every crayon of the next round.
        _targetCrayon = null;
        // FinishBox has just sent the last box down, and this lets it slide out before the scene
        // takes over.
        yield return Step.Seconds(Boxes[0].AnimateTime);
        CutsceneSpineAnim.ClearTracks();
        QueueCutsceneTruckAnimation(CutsceneSpineStartAnim, 0);
        QueueCutsceneTruckAnimation(CutsceneSpineLeaveAnim, CutsceneSpineStartDelay);
        yield return Step.EndOfFrame;
        // The boxes give their crayons back to the pool before it is destroyed. The belts drop
        // theirs when they next start, and skip those that no longer exist.
        ClearBoxes();
        DestroyAllCrayons();
        TruckLoad.IsSwitchedOn = true;
        ToggleCutscene(true);
        Managers.SoundManager.PlaySound("CrayonSort_Cutscene_Exit");
        yield return Step.Seconds(CutsceneSpineStartDelay + CutsceneTruckTireSquealFXDelay);
        GiveReward();
        Managers.SoundManager.PlaySound("CrayonSort_End");
        TruckTireSquealFX.IsSwitchedOn = true;
        yield return Step.Seconds(CutsceneTruckTireSquealFXShowTime);
        TruckTireSquealFX.IsSwitchedOn = false;
    }

    private void EndCutscene()
    {
        // Has to be read before the flags are cleared: the intro does not count as a round, and
        // StartGame below already needs the new CurrentRound.
        if (IsIntro)
            Managers.SoundManager.PlaySound("CrayonSort_Intro");
        else
            CurrentRound++;
        IsCutscene = IsIntro = false;
        ToggleCutscene(false);
        StartGame();
    }

    private void ToggleCutscene(bool isShown)
    {
        // Without an active dialog nothing at all is switched, neither the canvases nor the way
        // back.
        if (_dialog is not { IsActive: true } dialog)
            return;
        dialog.DialogGrp.ToggleCanvasGrp(!isShown, alpha: true, gameObj: true);
        GameCanvas.ToggleCanvasGrp(!isShown, alpha: true, gameObj: true);
        CutsceneCanvas.ToggleCanvasGrp(isShown, alpha: true, gameObj: true);
        (CutsceneAnimator.Node.IsSwitchedOn, GameGrp.IsSwitchedOn) = (isShown, !isShown);
        // Makes up for OnPlayIntro, which turns the animator off.
        if (!isShown)
            CutsceneAnimator.Enabled = true;
        HidesWayBack = isShown;
    }
}
