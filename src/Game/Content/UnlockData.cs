namespace Pelmora.Content;

/// <summary>Items of one kind that are unlocked together.</summary>
public sealed class UnlockData : BaseData
{
    public InvType Type;
    [NamesItem(nameof(Type))] public List<string> Unlocked = [];

    /// <summary>Adds the ids that are missing; true when there were any.</summary>
    public bool Merge(IEnumerable<string> ids)
    {
        var before = Unlocked.Distinct().Count();
        Unlocked = [.. Unlocked.Union(ids)];
        return Unlocked.Count > before;
    }
}
