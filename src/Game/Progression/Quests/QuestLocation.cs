namespace Pelmora.Progression.Quests;

/// <summary>
/// The sticker book: a sticker for every quest and event that the child has finished. A new one is stuck in while it looks on.
/// </summary>
public sealed class QuestLocation : LocationController
{
    private readonly List<QuestRewards> _earnedRewards = [];

    public ActivityAnalytics ActivityAnalytics { get; set; } = new();
    [NamesLocation] public string BackLocation { get; set; } = "World";

    /// <summary>All that the book can hold, in its order.</summary>
    public required IReadOnlyList<QuestRewards> Rewards { get; set; }
    public required QuestBook Book { get; set; }

    /// <summary>Those that are earned, in the order of the book. The newest may not have been seen yet.</summary>
    public IReadOnlyList<QuestRewards> EarnedRewards => _earnedRewards;

    /// <summary>What sticks in a place of the book: nothing yet when the child is still to see it being stuck in.</summary>
    public QuestRewards? StickerAt(int place) =>
        _earnedRewards.ElementAtOrDefault(place) is { } sticker && !SaveUtil.Quests.AwardedStickers.Contains(sticker.QuestID)
            ? sticker
            : null;

    public override bool ShowBars => false;
    public override string Parent => BackLocation;
    public override IReadOnlyList<string> SoundBundles => ["audio/arcade", "audio/quests/general"];

    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleLearningActivityReminderNotification();
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync() => LoadContent();

    protected override void Enter()
    {
        ActivityAnalytics.StartActivity();
        var record = SaveUtil.Quests;
        _earnedRewards.Clear();
        _earnedRewards.AddRange(Rewards.Where(reward => record.CompletedQuestIDs.Contains(reward.QuestID)
            || record.AwardedStickers.Contains(reward.QuestID)));
        Book.Setup();
        Entered();
    }

    protected override void Exit(bool back)
    {
        Exited();
        ActivityAnalytics.EndActivity();
    }
}
