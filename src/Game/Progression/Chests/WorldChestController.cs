namespace Pelmora.Progression.Chests;

/// <summary>Puts out one chest a day somewhere in the world, and after a while shows the way to it.</summary>
public sealed class WorldChestController : Component
{
    private const float SecondsToFindIt = 30;

    private FrameTask? _routine;

    public IReadOnlyList<ChestBehavior> Chests { get; set; } = [];

    private static bool IsDue =>
        TutorialManager.ForcedTutorialComplete && !Managers.AccountManager.IsEducationAccount
        && WorldEnvironment.IsNextDay(SaveUtil.Rewards.LastWorldRewardTime);

    private static bool MayPoint =>
        Managers.LocationManager.CurrentLocationName is var name
        && name.Contains("World", StringComparison.Ordinal) && !name.Contains("neighborhood", StringComparison.OrdinalIgnoreCase);

    /// <summary>Looks again whether a chest is due.</summary>
    public void Reset()
    {
        _routine?.Stop();
        _routine = Run(PutOut());
    }

    protected override void OnStart() => Reset();

    private IEnumerator<Step> PutOut()
    {
        foreach (var one in Chests)
            one.Node.IsSwitchedOn = false;
        if (Chests.Count == 0 || !IsDue)
            yield break;

        var choice = App.Current.Get<Choice>();
        if (choice.ChestIndex == -1)
            choice.ChestIndex = Chance.Range(0, Chests.Count);
        var chest = Chests[choice.ChestIndex % Chests.Count];
        chest.Node.IsSwitchedOn = true;

        yield return Step.Seconds(SecondsToFindIt);
        yield return Step.Until(() => Attention.IsFree && WorldEnvironment.S_World_Environment is not { MayShowTheWay: false });
        // Only the chest takes the hand away again, so one that has been found must not get it.
        if (!chest.IsTaken && MayPoint)
            Managers.DialogManager.ShowAsync<PointerDialog>("PointerDialog",
                setUp: hand => hand.Setup(chest.TransformTarget, ChestBehavior.PointerSource));
    }

    /// <summary>It holds for as long as the game runs, so that a chest does not move while the child is in an activity.</summary>
    private sealed class Choice
    {
        public int ChestIndex { get; set; } = -1;
    }
}
