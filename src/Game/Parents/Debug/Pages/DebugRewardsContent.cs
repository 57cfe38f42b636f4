using System.Globalization;

namespace Pelmora.Parents.Debug.Pages;

/// <summary>Counts the prizes, lists in which order their kinds come, and brings the next one.</summary>
public sealed class DebugRewardsContent : DebugContent_Controller, IRewardScheduleList
{
    private const string Row = "RewardSchedule_Module";
    private const float FieldStep = 80;

    public required Node ScheduleContainer { get; set; }
    public required Node RewardInfoContainer { get; set; }

    private static RewardManager Rewards => Managers.RewardManager;

    public void FillMeter()
    {
        Rewards.AddCreativityDust(CreativityRewardSize.TwoStepFill,
            outcome => Log.Message($"Completed Adding Creativity Dust: {outcome}"));
        CloseMenu();
    }

    /// <summary>Lets the chest of the day, and that of the fishing game, come once more.</summary>
    public void ResetWorldChest()
    {
        var record = SaveUtil.Rewards;
        record.LastWorldRewardTime = DayBefore(record.LastWorldRewardTime);
        record.LastFishingRewardTime = DayBefore(record.LastFishingRewardTime);
        if (WorldEnvironment.S_World_Environment != null)
            SceneTree.Current.Find<WorldChestController>()?.Reset();
    }

    public void Reset()
    {
        DestroyAllModules();
        Initialize();
    }

    /// <summary>A row that was chosen has taken all the others away, and the counts above them too.</summary>
    void IRewardScheduleList.LoadSchedule() => Initialize();

    protected override void Initialize()
    {
        var record = SaveUtil.Rewards;
        var lastTime = new DateTime(record.LastRewardTime);
        AddField("earned", "Rewards Earned",
            $"Total: {record.TotalRewards} - This Version: {record.RewardsThisVersion}", RewardInfoContainer, 0);
        AddField("theme", "Rewards This Theme",
            $"Saved: {record.CurrentThemeRewardCount} - Queued: {Rewards.RewardsEarnedThisTheme}",
            RewardInfoContainer, -FieldStep);
        AddField("time", "Last Time Earned", lastTime.ToString(CultureInfo.CurrentCulture), RewardInfoContainer, -2 * FieldStep);
        LoadSchedule();
    }

    // 0 stands for never, and an earlier time could not be read.
    private static long DayBefore(long ticks) => Math.Max(0, ticks - TimeSpan.TicksPerDay);

    private void LoadSchedule()
    {
        if (Managers.DataHub.GetData<RewardSchedule>() is not { } schedule)
            return;
        AddRows(schedule.RewardTypes, Rewards.LastAwardIndex, isWorld: false);
        AddModule<DebugFieldModule>("FieldModule", ScheduleContainer)!.SetUp("World Chest Rewards", "", copyable: false);
        AddRows(schedule.WorldRewardTypes, Rewards.LastWorldAwardIndex, isWorld: true);
    }

    private void AddRows(List<InvType> types, int last, bool isWorld)
    {
        foreach (var (index, type) in types.Index())
            AddModule<RewardSched_Module>(Row, ScheduleContainer)!.SetData(type, index, index == last, isWorld);
    }
}
