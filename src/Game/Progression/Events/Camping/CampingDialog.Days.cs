namespace Pelmora.Progression.Events.Camping;

public sealed partial class CampingDialog
{
    /// <summary>A day of the camp: its tent, and the board on which hangs what it has brought.</summary>
    public sealed class CampingReward
    {
        private bool _shouldReward;

        /// <summary>The id of a day of the event.</summary>
        public string ID { get; set; } = "";
        public required Node Badge { get; set; }
        public required Node PlayButton { get; set; }

        /// <summary>Shown until the day has come.</summary>
        public required Node Lock { get; set; }

        /// <summary>What the day brings besides its badge.</summary>
        public required Node Accessory { get; set; }

        /// <summary>Both as they pop up before everything else.</summary>
        public required Node RevealBadgeIcon { get; set; }
        public required Node RevealAccessoryIcon { get; set; }
        public Reward.Type RewardType { get; set; } = Reward.Type.Sticker;

        /// <summary>None when the event has no such day.</summary>
        internal EventRewards? Rewards { get; private set; }
        public bool IsEarned { get; private set; }

        /// <summary>Earned, and the child has not seen it yet.</summary>
        public bool ShouldReward => _shouldReward && IsEarned;

        internal void Setup(EventRewards day)
        {
            Rewards = day;
            IsEarned = day.IsComplete(EventId);
            _shouldReward = SaveUtil.Events.UnawardedRewardIDs.Contains(day.KeyIn(EventId));
            Badge.IsSwitchedOn = Accessory.IsSwitchedOn = IsEarned;
            PlayButton.IsSwitchedOn = day.Date.IsCurrent;
            Lock.IsSwitchedOn = !PlayButton.IsSwitchedOn;
        }

        internal void UnlockRewards() => Rewards?.Unlock();
    }
}
