/*
 * Builds and plays the queue of reveals for days that were earned but not yet shown.
 * DisplayRewards hides what each such day has won, queues its badge and then its accessory, and
 * adds the closing popup once the whole camp is earned. The queue calls back into ScrollTo and
 * EndRewards, which the constructor has hooked up, and taps push it on through OnTap.
 */
namespace Pelmora.Progression.Events.Camping;

// What was earned since the last visit.
public sealed partial class CampingDialog
{
    private readonly RevealQueue<CampingDialog> _rewardSequence;

    /// <summary>The child has touched what is revealed.</summary>
    public void OnTap() => _rewardSequence.Advance();

    /// <summary>False when there is nothing new.</summary>
    private bool DisplayRewards()
    {
        // A child who left before the last reveal still gets the sticker.
        var isFinal = Rewards.All(day => day.IsEarned) && !SaveUtil.Quests.HasSticker(EventId);
        // With every day earned and no sticker yet, the popup opens even if no single day has
        // news.
        if (!isFinal && !Rewards.Any(day => day.ShouldReward))
        {
            RewardPopup.IsSwitchedOn = false;
            return false;
        }

        RewardPopupBackground.SetAlpha(0);
        var fade = Tween.CreateSet("fadein");
        fade.AddTrack(0).AddWait(0.3f);
        fade.AddTrack(0).AddUIFadeTo(RewardPopupBackground, 0.5f, 0.5f, EaseType.EaseInOutCubic);
        fade.Play();
        RewardPopup.IsSwitchedOn = true;
        // The way back stays hidden until EndRewards or a failed trip to the sticker book brings
        // it back.
        BackButton.IsSwitchedOn = CompletePopup.IsSwitchedOn = false;

        for (var i = 0; i < Rewards.Count; i++)
        {
            var day = Rewards[i];
            if (!day.ShouldReward)
                continue;
            // Setup has switched these on for an earned day; they go off again so that the reveal
            // comes first.
            day.Badge.IsSwitchedOn = day.Accessory.IsSwitchedOn = false;
            // The last day that brings a sticker or an accessory decides; other kinds leave the
            // button as it is.
            if (day.RewardType is Reward.Type.Sticker or Reward.Type.Accessory)
                PetDressupButton.IsSwitchedOn = day.RewardType == Reward.Type.Accessory;
            _rewardSequence.Add(new Reward(day.Rewards, day.RevealBadgeIcon, day.Badge, Reward.Type.Badge, PositionOf(i)));
            // Unlocking does not wait for the reveal to play. ShouldReward rests on a flag read in
            // the day's Setup, so it does not change here.
            day.UnlockRewards();
            _rewardSequence.Add(new Reward(null, day.RevealAccessoryIcon, day.Accessory, day.RewardType, PositionOf(i)));
        }

        if (isFinal)
            _rewardSequence.Add(
                new Reward(null, CompletePopup, null, Reward.Type.Final, 0, () => EventManager.EarnSticker(EventId)));
        _rewardSequence.Play();
        return true;
    }

    /// <summary>How far up the days must be scrolled to see this one.</summary>
    private float PositionOf(int day) => 1 - 1.1f * day / Rewards.Count;

    private void ScrollTo(EventReveal next)
    {
        // These two kinds leave the days where they are scrolled.
        if (next is Reward { RewardType: Reward.Type.Final or Reward.Type.Sticker })
            return;
        var set = Tween.CreateSet("delay");
        AddScrollTo(set.AddTrack(0), next.Position);
        set.Play();
    }

    /// <summary>
    /// Positions come from PositionOf, where 1 is the first day: with five days, the third (index
    /// 2) gives 1 - 1.1 * 2 / 5 = 0.56.
    /// </summary>
    private void AddScrollTo(KivTween.Track track, float position) =>
        track.AddUIScrollTo(ScrollRect, new(0, position), 0.5f, EaseType.EaseInOutCubic);

    private void EndRewards()
    {
        BackButton.IsSwitchedOn = true;
        Invite();
    }

    /// <summary>A badge, or what comes with it.</summary>
    public sealed class Reward(
        EventRewards? reward, Node rewardObject, Node? rewardDestination, Reward.Type type, float position,
        Action? callback = null) : EventReveal(reward, rewardObject, rewardDestination, position, callback)
    {
        /// <summary>Templates name the kinds.</summary>
        public enum Type
        {
            None,
            Badge,
            Accessory,
            Memory,
            Final,
            Sticker,
            FinalSticker,
        }

        public Type RewardType => type;
        public override bool IsFinal => type == Type.Final;

        /// <summary>
        /// A kind without a line of its own, such as None, gives an empty id.
        /// </summary>
        protected override SoundId Voice => type switch
        {
            Type.Badge => "Camping_Earned_A_Badge",
            Type.Accessory => "Camping_Unlocked_Outfit",
            Type.Memory => "Camping_New_Memory",
            Type.Final => "Camping_Complete",
            Type.Sticker => "Camping_Unlocked_Sticker",
            Type.FinalSticker => "Quests_Look_Youve_Earned",
            _ => "",
        };
    }
}
