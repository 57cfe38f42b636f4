namespace Pelmora.Progression.Rewards;

/// <summary>
/// Notes which prizes the child has been given and has not seen yet. When the game is closed before their chests are open, they
/// wait in the meter of the next one.
/// </summary>
internal sealed class UnseenPrizes
{
    private const string Key = "UnseenPrizes";

    private readonly Queue<Reward> _waiting = [];

    /// <summary>Some are left from an earlier game.</summary>
    public bool AreWaiting => _waiting.Count > 0;

    private static List<string> Notes
    {
        get => [.. (SaveUtil.Misc.DataSet.GetValue(Key) ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries)];
        set => SaveUtil.Misc.DataSet.SetValue(Key, string.Join(';', value));
    }

    /// <summary>To be called before the prize is saved, so that no save holds one without the other.</summary>
    public static void Add(Reward prize) => Notes = [.. Notes, prize.InventoryKey.ToString()];

    /// <summary>Its chest is open.</summary>
    public static void Remove(Reward prize)
    {
        var notes = Notes;
        if (!notes.Remove(prize.InventoryKey.ToString()))
            return;
        Notes = notes;
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Misc, force: true);
    }

    /// <summary>Takes in those of earlier games, with their pictures.</summary>
    public IEnumerator<Step> Load(RewardIcons icons, Picture? eggSprite)
    {
        _waiting.Clear();
        foreach (var note in Notes)
        {
            if (note.Split(',', 2) is [var kind, var id] && Enum.TryParse<InvType>(kind, out var type))
                yield return Step.Through(icons.LoadRewardIcon(new() { Id = id, Type = type }, eggSprite, Take));
        }

        void Take(Reward? prize)
        {
            if (prize is { Icon: not null })
                _waiting.Enqueue(prize);
        }
    }

    public Reward? TakeNext() => _waiting.TryDequeue(out var prize) ? prize : null;
}
