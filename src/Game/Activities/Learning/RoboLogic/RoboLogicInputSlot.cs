namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>A place for a tile, on the board or in the drawer.</summary>
public sealed class RoboLogicInputSlot : Component
{
    public IReadOnlyList<RoboLogicInputSlotSetting> SlotSettings { get; set; } = [];
    public required Collider ColliderRef { get; set; }

    /// <summary>The kind that it shows; those of the board give nothing away.</summary>
    public RoboLogicInputType InputType { get; private set; }
    public RoboLogicInputTile? Tile { get; private set; }

    public void Setup(RoboLogicInputType type)
    {
        InputType = type;
        ColliderRef.Enabled = true;
        RoboLogicInputSetting.ShowOnly(SlotSettings, type);
    }

    /// <summary>The tile that was here before goes.</summary>
    public void OnDroppedTile(RoboLogicInputTile tile)
    {
        Tile?.Despawn();
        Tile = tile;
    }

    public void OnPickedUpTile() => (ColliderRef.Enabled, Tile) = (true, null);

    protected override void OnDisabled() => Tile = null;
}
