/*
 * Brings the prize out of the open chest and readies it for the child's next step. HopOut leads to
 * EggBurst, which ends in EggBurstEnd; there the hovering and the announcement begin, and
 * RewardReady soon lets a tap through. OpenQuickNav then takes over, by a tap or, once the queue
 * is empty, by itself after three seconds. QuickChange takes the next prize off the shared
 * _rewardQueue and joins the same path at the rise.
 */
namespace Pelmora.Progression.Rewards;

// The prize, whatever its kind, is called the egg: from the open chest to where it hovers.
public sealed partial class Reward_Ctrl
{
    private const float NextButtonRise = 400;
    private static readonly Vector3 InChest = new(-8, -45, -725);
    private static readonly Vector3 Risen = new(-8, 930, -725);

    public required Node EggContainer { get; set; }
    public required Node EggRotation { get; set; }

    /// <summary>Lies in <see cref="EggRotation"/>, and takes the display of the prize.</summary>
    public required Node DisplayHolder { get; set; }
    public required Node EggCelebration { get; set; }
    public required Node BurstAway { get; set; }
    public required Particles EggParticleTrail { get; set; }

    /// <summary>
    /// ReceiveNextReward takes a prize out of the queue as it is shown, so a lone prize leaves 0.
    /// Two prizes start at 2, which is true; the first QuickChange leaves 1, which is false
    /// although one still waits.
    /// </summary>
    private bool AreSeveralLeft => _rewardQueue.Count > 1;

    public void TapEgg()
    {
        Log.Message("Tap Egg");
        if (!_state.Is(RewardState.RewardReady))
            return;
        Tween.Kill(ChestTag);
        Log.Message("Egg Tap");
        OpenQuickNav();
    }

    private void HopOut()
    {
        var set = Tween.CreateSet(ChestTag, EggBurst);
        set.AddTrack(1).AddLocalMoveTo(EggContainer, InChest with { Y = 40 }, 0.15f, EaseType.EaseOutQuad);
        set.AddTrack(1).AddLocalMoveTo(EggContainer, InChest, 0.2f, EaseType.EaseInQuad);
        set.AddTrack(2).AddSquashes(EggContainer, EaseType.EaseOutQuad, (0.75f, 0.6f, 0.1f), (0.75f, 0.9f, 0.25f));
        set.Play();
    }

    private void EggBurst()
    {
        // Steps with the same track number follow one another, while the tracks run side by side
        // for 0.85, 1.08 and 1.1 seconds. The panel is thus the last to finish before EggBurstEnd.
        var set = Tween.CreateSet(ChestTag, EggBurstEnd);
        set.AddTrack(1).AddSquashes(EggContainer, EaseType.EaseInOutQuad, (0.75f, 0.5f, 0.35f), (0.75f, 1, 0.25f), (1, 1, 0.25f));
        set.AddTrack(1).AddWait(0, () => TryItContainer.IsSwitchedOn = !AreSeveralLeft);
        set.AddTrack(2).AddWait(0.48f);
        AddRise(set.AddTrack(2));
        set.AddTrack(3).AddWait(0.35f);
        set.AddTrack(3).AddStepFunction(LowerPanel, 0.75f, EaseType.EaseInOutQuad);
        set.Play();

        // With several prizes it is the only way on, so nothing may stop it half way.
        if (_action != null || AreSeveralLeft)
            Tween.UIMoveBy(NextButtonContainer, new(0, NextButtonRise), 0.4f, EaseType.EaseOutBack, delay: 0.5f);
    }

    private void LowerPanel(float share) => Panel.UseBox().Stretch(top: share * PanelTravel);

    private void AddRise(KivTween.Track track) =>
        track.AddLocalMoveTo(EggContainer, AreSeveralLeft ? Risen with { X = 0 } : Risen, 0.6f, EaseType.EaseOutQuad);

    private void EggBurstEnd()
    {
        if (!IsActive)
            return;
        EggCelebration.IsSwitchedOn = !AreSeveralLeft;
        Managers.SoundManager.PlaySound("TreasureChest_PrizeBurst");
        // KillTweens cancels this wait through its tag; otherwise it could set RewardReady over
        // the Animating that EggRemove has set.
        Tween.Wait(0.1f, () => _state.SetState(RewardState.RewardReady), ChestTag);
        if (_rewardQueue.Count == 0)
            Tween.Wait(3, OpenQuickNav, ZoomWaitTag);
        EggParticleTrail.IsEmitting = false;
        HoverEgg(EggContainer.LocalPosition);
        if (AreSeveralLeft)
        {
            EggContainer.IsSwitchedOn = false;
            Row.ShowFirst();
        }

        PlayRewardSound();
    }

    private void HoverEgg(Vector3 origin)
    {
        var set = Tween.CreateSet(HoverTag);
        var track = set.AddTrack(1).Loop();
        track.AddLocalMoveTo(EggContainer, origin + new Vector3(0, 50, 0), 1.5f, EaseType.EaseInOutSine);
        track.AddLocalMoveTo(EggContainer, origin, 1.5f, EaseType.EaseInOutSine);
        set.Play();
    }

    private void PlayRewardSound()
    {
        if (AreSeveralLeft)
            Managers.SoundManager.PlaySound("RewardsMore");
        else if (_currentReward != null)
            _voice.Say(_currentReward.Type);
    }

    /// <summary>Jumps to the next of several prizes.</summary>
    private void QuickChange()
    {
        _state.SetState(RewardState.AnimatingBlocked);
        (BurstAway.LocalPosition, BurstAway.IsSwitchedOn) = (Vector3.Zero, true);
        Tween.Wait(0.1f, () => EggRotation.IsSwitchedOn = false);
        Tween.Wait(0.5f, () =>
        {
            KillTweens();
            // A menu still being fetched would otherwise go on to ZoomToQuickNav and send the new
            // prize off too early.
            _takingQuickNav?.Stop();
            // Has to precede the lines below, as their AreSeveralLeft must count the queue without
            // this prize.
            ReceiveNextReward();
            (EggContainer.LocalScale, EggContainer.LocalPosition, EggRotation.LocalPosition) = (Vector3.One, InChest,
                Vector3.Zero);
            EggContainer.IsSwitchedOn = EggRotation.IsSwitchedOn = true;
            (BurstAway.IsSwitchedOn, Row.Node.IsSwitchedOn) = (false, AreSeveralLeft);
            // The chest does not open again, so the panel goes straight to the end of its travel,
            // 2000.
            LowerPanel(1);

            var set = Tween.CreateSet(ChestTag, EggBurstEnd);
            AddRise(set.AddTrack(1));
            set.Play();
        });
    }
}
