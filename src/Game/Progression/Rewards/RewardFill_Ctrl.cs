/*
 * Brings the meter and its chest in and out, and carries a reward from the full bar to the reveal
 * and back. GiveRewards makes the chest jump and has the RewardManager start the reveal;
 * afterwards Reset, or ResetInstant without the show, brings the meter back at its new level. Both
 * finish in MeterEmptyComplete, which tells the manager that the reward is over. Entering and
 * resetting start with ReInit, which puts everything above the screen, so whatever must be on,
 * such as the input block, is set after it.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Progression.Rewards;

/// <summary>
/// The meter: a tube of flowing rainbow with a chest at its end. What it has begun for the <see cref="RewardManager"/> it also
/// ends while it is hidden.
/// </summary>
public sealed partial class RewardFill_Ctrl : DialogController
{
    /// <summary>
    /// Covers the chest's moves and the wait that unblocks input after a fill. It is killed before
    /// a new chest move starts, so that two never pull at the same node.
    /// </summary>
    private const string ChestTag = "chest";
    private const string FillTag = "meterFill";
    private const float SlideDistance = 250;
    private static readonly Vector3 ChestAbove = new(305, 785, -41);
    private static readonly Vector3 ChestOnMeter = new(305, 585, -41);
    private static readonly Vector3 ChestAngles = new(28, 236, 27.7f);

    /// <summary>
    /// The chest's resting place as laid out, noted in OnInitialize before ReInit first moves the
    /// chest away.
    /// </summary>
    private Vector3 _chestDest1;

    public required Node Container { get; set; }
    public required Animator ChestAnim { get; set; }
    public required Node ChestContainer { get; set; }
    public required Node ChestRot { get; set; }
    public required Node InputBlock { get; set; }
    public required Node TapMeter { get; set; }

    /// <summary>Keeps the meter over the screen's own controls, where it is only a guest.</summary>
    public required Node Lift { get; set; }

    public void GiveReward(Reward reward) => GiveRewards([reward]);

    /// <summary>The chest jumps off the meter, and the reveal takes over.</summary>
    public void GiveRewards(IReadOnlyList<Reward> rewards)
    {
        // The jump waits 0.25 seconds and rises for 0.25, so the chest is at its highest when the
        // reveal is called at 0.5.
        PlayChestAnimation();

        // The manager waits for the reveal, which must come whatever becomes of the meter.
        Managers.RewardManager.Tween.Wait(0.5f,
            () => Managers.RewardManager.Reveal(rewards, worldChest: false, fishingChest: false));
    }

    /// <summary>Comes back after a reveal, and empties down to what is left.</summary>
    public void Reset()
    {
        ReInit();
        // Has to follow ReInit, which unblocks input; the block then holds until
        // MeterEmptyComplete.
        InputBlock.IsSwitchedOn = _active = true;
        _fillAnim = Tween.CreateSet(FillTag, MeterEmptyComplete);
        var panel = _fillAnim.AddTrack(1);
        panel.AddUIMoveTo(Container, Vector2.Zero, 0.5f, EaseType.EaseOutQuad);
        // Follows the slide on the same track, so the bar starts to empty only once the panel is
        // in place. The chest waits the same 0.5 seconds before it drops.
        panel.AddStepFunction(AnimateMeterEmpty, 1.5f, EaseType.EaseOutQuad);
        var chest = _fillAnim.AddTrack(2);
        chest.AddWait(0.5f);
        chest.AddLocalMoveTo(ChestContainer, ChestOnMeter, 0.25f, EaseType.EaseInQuad);
        chest.AddLanding(ChestRot);
        _fillAnim.Play();
    }

    public void ResetInstant()
    {
        _fillAnim?.Kill();
        ReInit();
        // Where the location shows no meter, or is not ready, the meter stays above the screen,
        // but the reward is still finished below.
        if (Managers.LocationManager is { IsReady: true, CurrentLocation.ShowRewardMeter: true })
            (Container.UseBox().Place, ChestContainer.LocalPosition, _active) = (Vector2.Zero, ChestOnMeter, true);
        MeterEmptyComplete();
    }

    /// <summary>With its chest, which hangs beside it.</summary>
    public void HideMeter()
    {
        Container.UseBox().Place = new(0, SlideDistance);
        ChestContainer.LocalPosition = ChestAbove;
        _active = false;
    }

    public void OnTapMeter() => Managers.SoundManager.PlaySound("MainMenu_PlayActivities");

    protected override void OnInitialize()
    {
        InputBlock.IsSwitchedOn = GlowTip.IsSwitchedOn = CreativityParticles.IsSwitchedOn = false;
        _chestDest1 = ChestContainer.LocalPosition;
        _shadowColor = FillShadow.Color;
        ResetRainbows();
    }

    protected override void OnEnter()
    {
        ReInit();
        RefreshFill();
        _active = true;
        SlideDown(Container, SlideDistance, 0.5f, Entered);
        // News may lie over it already.
        if (WorldEnvironment.S_World_Environment is not { IsDialogShowing: true })
            Managers.SoundManager.PlaySound("TreasureChest_MeterOpen");

        var drop = Tween.CreateSet(ChestTag);
        drop.AddTrack(1).AddLocalMoveTo(ChestContainer, _chestDest1, 0.35f, EaseType.EaseInCubic);
        drop.AddTrack(2).AddWait(0.32f);
        // Starts at 0.32 seconds, just before the fall ends at 0.35, so that the landing runs into
        // it without a pause.
        drop.AddTrack(2).AddLanding(ChestRot);
        drop.Play();

        TapMeter.IsSwitchedOn = Managers.LocationManager.CurrentLocationName == "ActivityMap";
        // Having no current location also counts as being a guest.
        Lift.IsSwitchedOn = Managers.LocationManager.CurrentLocation is not { ShowRewardMeter: true };
    }

    protected override void OnExit()
    {
        // Comes before the chest tag is killed, because MeterFillComplete starts a wait under that
        // tag.
        _fillAnim?.ForceEnd();
        Tween.Kill(ChestTag);
        InputBlock.IsSwitchedOn = GlowTip.IsSwitchedOn = false;
        SlideUp(Container, SlideDistance, 0.5f, () =>
        {
            // Only now, so that the rainbow flows on while the meter slides out of sight.
            _active = false;
            Exited();
        });
        var rise = Tween.CreateSet(ChestTag);
        // Moves by a distance and not to a place, so a chest caught in its drop rises from where
        // it is.
        rise.AddTrack(1).AddLocalMoveBy(ChestContainer, new(0, SlideDistance, 0), 0.5f, EaseType.EaseOutQuad);
        rise.Play();
    }

    /// <summary>Puts everything above the screen, ready to come in.</summary>
    private void ReInit()
    {
        Tween.Kill(ChestTag);
        InputBlock.IsSwitchedOn = GlowTip.IsSwitchedOn = false;
        ReadFill();
        ScrollSpeed = RestingSpeed;
        Container.UseBox().Place = new(0, SlideDistance);
        (ChestContainer.LocalPosition, ChestRot.LocalAngles) = (ChestAbove, ChestAngles);
        // A squash that was cut short may have left them out of shape.
        ChestContainer.LocalScale = ChestRot.LocalScale = Vector3.One;
        ChestContainer.IsSwitchedOn = true;
    }

    private void PlayChestAnimation()
    {
        Tween.Kill(ChestTag);
        // Stays on through the reveal: the kill above has also dropped the wait that would have
        // unblocked input after the fill.
        InputBlock.IsSwitchedOn = true;
        var set = Tween.CreateSet(ChestTag);
        var squash = set.AddTrack(1);
        squash.AddSquashes(ChestRot, EaseType.EaseOutQuad, (1.2f, 0.6f, 0.2f), (0.9f, 1.1f, 0.3f));
        squash.AddWait(0.3f);
        squash.AddSquashes(ChestContainer, EaseType.EaseOutQuad, (1.2f, 0.6f, 0.2f), (0.9f, 1.1f, 0.15f),
            (1, 0.9f, 0.1f), (1, 1, 0.1f));
        var jump = set.AddTrack(2);
        jump.AddWait(0.25f);
        jump.AddLocalMoveBy(ChestContainer, new(0, 30, 0), 0.25f, EaseType.EaseOutCubic);
        // Hides the meter 1.5 seconds after the start, when the reveal has been running for one.
        jump.AddWait(1, HideMeter);
        set.Play();
    }

    private void MeterEmptyComplete()
    {
        _fillAnim = null;
        // Reads the level again and restores the shadow, which AnimateMeterEmpty has faded out
        // even if something is left in the bar.
        RefreshFill();
        InputBlock.IsSwitchedOn = false;
        Managers.RewardManager.FinishGiveReward();
        Managers.DialogManager.Remove(RewardManager.RevealDialog);
    }
}
