namespace Pelmora.Progression.Events.LockerRocker;

// What has been earned since the last visit comes up, one after another, and is put into the locker by a tap.
public sealed partial class LockerRockerDialog
{
    private readonly RevealQueue<LockerRockerDialog> _rewardSequence;

    public required Node RewardPopup { get; set; }
    public required Sprite RewardPopupBackground { get; set; }

    /// <summary>The end of it all; its button leads to the sticker book.</summary>
    public required Node CompletePopup { get; set; }

    public required Node RewardEffect { get; set; }
    public required Node RewardPlacedEffect { get; set; }

    /// <summary>The child has tapped what is revealed.</summary>
    public void AdvanceRewardSequence() => _rewardSequence.Advance();

    /// <summary>On to the sticker book, where the sticker of the event waits.</summary>
    public void CloseCompletePopup()
    {
        CompletePopup.IsSwitchedOn = false;
        EventManager.EarnSticker(EventId);
        Managers.LocationManager.GoTo(StickerBook, success =>
        {
            if (success)
                Managers.DialogManager.Remove(OwnName);
        });
        RewardPopup.IsSwitchedOn = false;
    }

    /// <summary>False when there is nothing new.</summary>
    private bool DisplayRewards()
    {
        var earned = Rewards.Where(day => day.ShouldReward).ToArray();
        var allEarned = Rewards.All(day => day.IsEarned);
        CompletePopup.IsSwitchedOn = false;
        // Whoever stopped right before the last prize gets it now.
        if (earned.Length == 0 && (!allEarned || SaveUtil.Quests.HasSticker(EventId)))
        {
            RewardPopup.IsSwitchedOn = false;
            return false;
        }

        RewardPopupBackground.Color = RewardPopupBackground.Color with { A = 0 };
        Tween.StepFunction(
            share => RewardPopupBackground.Color = RewardPopupBackground.Color with { A = Math.Clamp(share, 0, 1) },
            0.5f, EaseType.EaseInOutCubic, delay: 0.3f, tag: "fadein");
        RewardPopup.IsSwitchedOn = true;
        foreach (var day in earned)
        {
            _rewardSequence.Add(new Reward(day.Rewards, day.EarnedObject, day.CompleteObject, Reward.Type.Activity));
            day.UnlockRewards();
        }

        if (allEarned)
            _rewardSequence.Add(
                new Reward(null, CompletePopup, null, Reward.Type.Final, callback: () => EventManager.EarnSticker(EventId)));
        _rewardSequence.Play();
        return true;
    }

    /// <summary>Something that was made, or the end of it all.</summary>
    public sealed class Reward(
        EventRewards? reward, Node rewardObject, Node? rewardDestination, Reward.Type type, float position = 0,
        Action? callback = null) : EventReveal(reward, rewardObject, rewardDestination, position, callback)
    {
        public enum Type
        {
            Activity,
            Final,
        }

        public Type RewardType => type;
        public override bool IsFinal => type == Type.Final;

        protected override SoundId Voice => type == Type.Final ? "LockerRockerCompletedEveryActivity"
            : Chance.Value > 0.6f ? "LockerRockerWow"
            : Chance.Value > 0.5f ? "LockerRockerGreatJobYourLocker"
            : "LockerRockerYouveAddedDecoration";
    }
}
