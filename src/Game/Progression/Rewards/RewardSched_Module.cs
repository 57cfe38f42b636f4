using Pelmora.Engine.Texts;

namespace Pelmora.Progression.Rewards;

/// <summary>A dialog that lists schedules of prizes.</summary>
public interface IRewardScheduleList
{
    /// <summary>Adds its rows, as things stand now.</summary>
    void LoadSchedule();
}

/// <summary>
/// One place of a schedule of prizes, for those who try the game out. A tap makes it the one that was given last.
/// </summary>
public sealed class RewardSched_Module : DialogModule
{
    private int _awardIndex;
    private bool _worldReward;

    public required Image Background { get; set; }
    public required Text Label { get; set; }

    public void SetData(InvType type, int index, bool isLastAwarded, bool worldReward)
    {
        if (isLastAwarded)
            Background.Color = new(0, 1, 0);
        (Label.Content, _awardIndex, _worldReward) = (type.ToString(), index, worldReward);
    }

    public void Select()
    {
        var page = Parent;
        Managers.RewardManager.SetLastAwardIndex(_awardIndex, () =>
        {
            if (page.IsDestroyed || page is not IRewardScheduleList list)
                return;
            page.DestroyAllModules();
            list.LoadSchedule();
        }, _worldReward);
    }
}
