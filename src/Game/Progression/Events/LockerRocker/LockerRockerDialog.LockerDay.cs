namespace Pelmora.Progression.Events.LockerRocker;

public sealed partial class LockerRockerDialog
{
    /// <summary>A door of the locker, and what is behind it.</summary>
    public sealed class LockerDay
    {
        /// <summary>The id of a day of the event.</summary>
        public required string ID { get; set; }
        public required Node Check { get; set; }

        // One of them shows: until the day has begun, until its activity was played, and from then on.
        public required Node LockedBackground { get; set; }
        public required Node ActiveBackground { get; set; }
        public required Node CompleteBackground { get; set; }

        public IReadOnlyList<Node> CompleteObjects { get; set; } = [];

        /// <summary>Pops up when the day has been earned.</summary>
        public required Node EarnedObject { get; set; }

        /// <summary>Where that flies.</summary>
        public required Node CompleteObject { get; set; }

        [NamesLocation] public required string Activity { get; set; }

        /// <summary>The colour of the paper, in six digits; empty for what it is usually.</summary>
        public string ActivityColor { get; set; } = "";

        /// <summary>The library from which the child goes on to what it makes; empty when the activity itself makes it.</summary>
        [NamesLocation(MayBeEmpty = true)] public string ActivityInfoLocation { get; set; } = "";

        public EventRewards? Rewards { get; private set; }
        public bool IsEarned { get; private set; }

        /// <summary>Earned, and the child has not seen it yet.</summary>
        public bool ShouldReward { get => field && IsEarned; private set; }

        public void Setup(EventRewards day)
        {
            Rewards = day;
            var key = day.KeyIn(EventId);
            (IsEarned, ShouldReward) =
                (SaveUtil.Events.EarnedRewardIDs.Contains(key), SaveUtil.Events.UnawardedRewardIDs.Contains(key));
            Check.IsSwitchedOn = CompleteBackground.IsSwitchedOn = IsEarned;
            ActiveBackground.IsSwitchedOn = !IsEarned && day.Date.IsCurrent;
            LockedBackground.IsSwitchedOn = !IsEarned && !day.Date.IsCurrent;
            SetCompleteObjectsActive(IsEarned && !ShouldReward);
        }

        public void SetCompleteObjectsActive(bool isActive)
        {
            foreach (var thing in CompleteObjects)
                thing.IsSwitchedOn = isActive;
        }

        /// <summary>Gives the child the items that belong to the day.</summary>
        public void UnlockRewards() => Rewards?.Unlock();
    }
}
