/*
 * Lists the kinds of the meter's schedule with the last awarded place marked, and pays dust
 * through RewardManager, whose own task carries on after this dialog closes.
 */
namespace Pelmora.Progression.Rewards;

/// <summary>The schedule of the meter's prizes and a button that fills the meter, for those who try the game out.</summary>
public sealed class RewardSched_Ctrl : DialogController, IRewardScheduleList
{
    public required Node SchedContainer { get; set; }

    public void LoadSchedule()
    {
        var lastAwarded = Managers.RewardManager.LastAwardIndex;
        foreach (var (index, type) in (Managers.DataHub.GetData<RewardSchedule>()?.RewardTypes ?? []).Index())
            AddModule<RewardSched_Module>("RewardSchedule_Module", SchedContainer)?.SetData(type, index,
                index == lastAwarded, worldReward: false);
    }

    public void FillMeter()
    {
        // With a threshold of 100, a meter at 40 is paid 59 and stops at 99; the next press pays
        // 100 and brings the chest. The day's first dust fills it at once, and early or season
        // prizes alter the amount.
        Managers.RewardManager.AddCreativityDust(CreativityRewardSize.TwoStepFill,
            result => Log.Message($"Completed Adding Creativity Dust: {result}"));
        Close();
    }

    public void Close() => Managers.DialogManager.Remove(Name);

    protected override void OnInitialize() => LoadSchedule();

    protected override void OnEnter()
    {
        Managers.DialogManager.Hide(RewardManager.MeterDialog);
        Entered();
    }
}
