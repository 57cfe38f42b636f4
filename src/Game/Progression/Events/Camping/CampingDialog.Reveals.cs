namespace Pelmora.Progression.Events.Camping;

// What was earned since the last visit shows itself, one thing after the other. The child has it all from the start, so that
// nothing is lost when the game ends in between.
public sealed partial class CampingDialog
{
    private const float FirstRevealDelay = 1.5f;

    /// <summary>Those still to be shown, the current one first.</summary>
    private readonly List<Reward> _rewardSequence = [];

    /// <summary>The child has touched what is revealed.</summary>
    public void OnTap()
    {
        if (_rewardSequence is not [{ CanClose: true } first, ..])
            return;
        RewardEffect.IsSwitchedOn = RewardPlacedEffect.IsSwitchedOn = false;
        first.Close(this, Land);
        if (first.EventRewards is { } day)
        {
            SaveUtil.Events.ReceiveReward(day.KeyIn(EventId));
            EventManager.Save();
        }

        _rewardSequence.RemoveAt(0);
    }

    /// <summary>False when there is nothing new.</summary>
    private bool DisplayRewards()
    {
        // A child who left before the last reveal still gets the sticker.
        var isFinal = Rewards.All(day => day.IsEarned) && !SaveUtil.Quests.HasSticker(EventId);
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
        BackButton.IsSwitchedOn = CompletePopup.IsSwitchedOn = false;

        for (var i = 0; i < Rewards.Count; i++)
        {
            var day = Rewards[i];
            if (!day.ShouldReward)
                continue;
            day.Badge.IsSwitchedOn = day.Accessory.IsSwitchedOn = false;
            if (day.RewardType is Reward.Type.Sticker or Reward.Type.Accessory)
                PetDressupButton.IsSwitchedOn = day.RewardType == Reward.Type.Accessory;
            _rewardSequence.Add(new(day.Rewards, day.RevealBadgeIcon, day.Badge, Reward.Type.Badge, PositionOf(i)));
            day.UnlockRewards();
            _rewardSequence.Add(new(null, day.RevealAccessoryIcon, day.Accessory, day.RewardType, PositionOf(i)));
        }

        if (isFinal)
            _rewardSequence.Add(new(null, CompletePopup, null, Reward.Type.Final, 0, () => EventManager.EarnSticker(EventId)));
        PlayRewardSequence(FirstRevealDelay);
        return true;
    }

    /// <summary>How far up the days must be scrolled to see this one.</summary>
    private float PositionOf(int day) => 1 - 1.1f * day / Rewards.Count;

    private void PlayRewardSequence(float delay)
    {
        var set = Tween.CreateSet("delay");
        set.AddTrack(0).AddWait(delay, OpenNext);
        if (_rewardSequence is [{ RewardType: not (Reward.Type.Final or Reward.Type.Sticker) } first, ..])
            AddScrollTo(set.AddTrack(1), first.Position);
        set.Play();
    }

    private void AddScrollTo(KivTween.Track track, float position) =>
        track.AddUIScrollTo(ScrollRect, new(0, position), 0.5f, EaseType.EaseInOutCubic);

    private void OpenNext()
    {
        if (_rewardSequence is not [var first, ..])
        {
            BackButton.IsSwitchedOn = true;
            RewardPopup.IsSwitchedOn = false;
            Invite();
            return;
        }

        RewardEffect.IsSwitchedOn = first.RewardType != Reward.Type.Final;
        first.Open(this, PlayVO);
    }

    private void Land(Vector3 place)
    {
        Managers.SoundManager.PlaySound("General_Button_Press");
        PlayRewardSequence(0);
        RewardPlacedEffect.Position = place with { Z = RewardPlacedEffect.Position.Z };
        RewardPlacedEffect.IsSwitchedOn = true;
    }

    /// <summary>One thing that pops up and, after a tap, flies to its place.</summary>
    public sealed class Reward(
        EventRewards? reward, Node rewardObject, Node? rewardDestination, Reward.Type type,
        float position, Action? callback = null)
    {
        private const float ShortestSeconds = 1;

        private double _openTime;
        private bool _isPlaying;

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

        /// <summary>The day that the child has seen with it.</summary>
        public EventRewards? EventRewards => reward;
        public float Position => position;

        /// <summary>Each can be seen for a while, however wildly the child taps. The last one has a button of its own.</summary>
        public bool CanClose => _isPlaying && type != Type.Final && Clock.Seconds - _openTime > ShortestSeconds;

        private static Clock Clock => App.Current.Clock;

        private SoundId Voice => type switch
        {
            Type.Badge => "Camping_Earned_A_Badge",
            Type.Accessory => "Camping_Unlocked_Outfit",
            Type.Memory => "Camping_New_Memory",
            Type.Final => "Camping_Complete",
            Type.Sticker => "Camping_Unlocked_Sticker",
            Type.FinalSticker => "Quests_Look_Youve_Earned",
            _ => "",
        };

        internal void Open(Component dialog, Action<SoundId> speak)
        {
            (_isPlaying, _openTime) = (true, Clock.Seconds);
            RevealSteps.PopUp(dialog, rewardObject);
            Managers.SoundManager.PlaySound("Camping_Reward");
            if (!Voice.IsNone)
                speak(Voice);
            callback?.Invoke();
        }

        internal void Close(Component dialog, Action<Vector3> landed) =>
            RevealSteps.FlyTo(dialog, rewardObject, rewardDestination!, landed);
    }
}
