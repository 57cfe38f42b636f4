namespace Pelmora.Progression.Events.LockerRocker;

// What has been earned since the last visit comes up, one after another, and is put into the locker by a tap.
public sealed partial class LockerRockerDialog
{
    private readonly List<Reward> _rewardSequence = [];

    /// <summary>Lies over all the rest while something is revealed.</summary>
    public required Node RewardPopup { get; set; }
    public required Sprite RewardPopupBackground { get; set; }

    /// <summary>The end of it all; its button leads to the sticker book.</summary>
    public required Node CompletePopup { get; set; }

    /// <summary>Behind what is revealed.</summary>
    public required Node RewardEffect { get; set; }

    /// <summary>Where it has landed.</summary>
    public required Node RewardPlacedEffect { get; set; }

    /// <summary>The child has tapped what is revealed.</summary>
    public void AdvanceRewardSequence()
    {
        if (_rewardSequence is not [{ CanClose: true } shown, ..])
            return;
        (RewardEffect.IsSwitchedOn, RewardPlacedEffect.IsSwitchedOn) = (false, false);
        shown.Close(place =>
        {
            Managers.SoundManager.PlaySound("General_Button_Press");
            PlayRewardSequence(0);
            RewardPlacedEffect.Position = RewardPlacedEffect.Position with { X = place.X, Y = place.Y };
            RewardPlacedEffect.IsSwitchedOn = true;
        });
        if (shown.EventRewards is { } day)
        {
            SaveUtil.Events.ReceiveReward(day.KeyIn(EventId));
            EventManager.Save();
        }

        _rewardSequence.Remove(shown);
    }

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
            _rewardSequence.Add(new(this, day.Rewards, day.EarnedObject, day.CompleteObject, Reward.Type.Activity));
            day.UnlockRewards();
        }

        if (allEarned)
            _rewardSequence.Add(
                new(this, null, CompletePopup, null, Reward.Type.Final, callback: () => EventManager.EarnSticker(EventId)));
        PlayRewardSequence(1.5f);
        return true;
    }

    private void PlayRewardSequence(float delay) => Tween.Wait(delay, () =>
    {
        if (_rewardSequence is not [var next, ..])
        {
            RewardPopup.IsSwitchedOn = false;
            return;
        }

        RewardEffect.IsSwitchedOn = next.RewardType != Reward.Type.Final;
        next.Open(PlayVO);
    }, "delay");

    /// <summary>Something that pops up.</summary>
    /// <param name="reward">the day that has been received when it is dismissed</param>
    /// <param name="callback">when it opens</param>
    public sealed class Reward(
        LockerRockerDialog dialog, EventRewards? reward, Node rewardObject, Node? rewardDestination,
        Reward.Type type, float position = 0,
        Action? callback = null)
    {
        private const double LeastSeconds = 1;

        private double _openTime;
        private bool _isPlaying;

        public enum Type
        {
            Activity,
            Final,
        }

        public Type RewardType => type;
        public EventRewards? EventRewards => reward;

        /// <summary>Of no meaning here, since a locker does not scroll.</summary>
        public float Position => position;

        /// <summary>Small hands tap on before they have seen what it is.</summary>
        public bool CanClose => _isPlaying && type != Type.Final && Clock.Seconds - _openTime > LeastSeconds;

        public void Open(Action<SoundId> playVO)
        {
            (_isPlaying, _openTime) = (true, Clock.Seconds);
            RevealSteps.PopUp(dialog, rewardObject);
            Managers.SoundManager.PlaySound("Camping_Reward");
            playVO(type == Type.Final ? "LockerRockerCompletedEveryActivity"
                : Chance.Value > 0.6f ? "LockerRockerWow"
                : Chance.Value > 0.5f ? "LockerRockerGreatJobYourLocker"
                : "LockerRockerYouveAddedDecoration");
            callback?.Invoke();
        }

        public void Close(Action<Vector3> landed)
        {
            if (rewardDestination != null)
                RevealSteps.FlyTo(dialog, rewardObject, rewardDestination, landed);
        }
    }
}
