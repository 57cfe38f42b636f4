namespace Pelmora.Content.DataFiles;

/// <summary>A prize that was chosen for the child.</summary>
public sealed class Reward
{
    /// <summary>The content item; "Egg" for an egg.</summary>
    public string Id { get; set; } = "";
    public InvType Type { get; set; }
    public int Quantity { get; set; }
    public Picture? Icon { get; set; }

    /// <summary>Its place in the schedule; for the prize of a season, how many of those have been chosen with it.</summary>
    public int ScheduleIndex { get; set; }
    public UnlockType UnlockSource { get; set; }

    public InventoryKey InventoryKey => new(Type, Id);

    public override string ToString() =>
        $"Id: {Id}, Type: {Type}, Quantity: {Quantity}, Icon: {(Icon != null ? "loaded" : "none")}, ScheduleIndex: {ScheduleIndex}, UnlockSource: {UnlockSource}";
}

public delegate void RewardDelegate(Reward? reward);
