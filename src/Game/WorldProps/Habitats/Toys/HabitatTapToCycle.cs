namespace Pelmora.WorldProps.Habitats.Toys;

/// <summary>Shows the next of its objects at each tap.</summary>
public sealed class HabitatTapToCycle : CyclingTouchable
{
    public IReadOnlyList<Node> Objects { get; set; } = [];

    /// <summary>After the last one it shows none.</summary>
    public bool AllowNone { get; set; }

    protected override int Count => Objects.Count;
    protected override int AfterLast => AllowNone ? None : 0;

    protected override void Show(int item)
    {
        foreach (var (i, node) in Objects.Index())
            node.IsSwitchedOn = i == item;
    }
}
