/*
 * Carries one arrow or spring tile through its life: Setup readies it for the drawer, OnDragged
 * lifts it, and then OnPlaced ties it to a slot or OnDropped sends it away. Each of these goes
 * through Become, which derives collider, shadow and sorting order from the state. The link to a
 * slot has two ends, Slot here and Tile in the slot, and whoever places a tile must set both.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>Where a tile is on its way from the drawer to the board.</summary>
public enum RoboLogicInputTileState
{
    InDrawer,
    Dragged,
    Placed,
    Dropped,
}

/// <summary>An arrow or a spring, which tells the ball how to go on.</summary>
public sealed class RoboLogicInputTile : Component
{
    private RoboLogicLocation? _location;

    public IReadOnlyList<RoboLogicInputTileSetting> TileSettings { get; set; } = [];
    public required Collider ColliderRef { get; set; }

    /// <summary>All that is seen of it.</summary>
    public required Node Grp { get; set; }
    public required PopIn PopIn { get; set; }
    public required Sprite Shadow { get; set; }
    public required Animator SpringAnimator { get; set; }
    public required SortingGroup Sorting { get; set; }
    public int RestingOrder { get; set; } = 5;
    public int DraggedOrder { get; set; } = 40;

    public RoboLogicInputType InputType { get; private set; }
    public RoboLogicInputTileState State { get; private set; }
    public RoboLogicInputSlot? Slot { get; private set; }

    public void Setup(RoboLogicLocation location, RoboLogicInputType type)
    {
        (_location, InputType) = (location, type);
        (Node.LocalScale, Node.LocalRotation) = (Vector3.One, Quaternion.Identity);
        Become(RoboLogicInputTileState.InDrawer);
        // Become touches only the collider and the shadow; Grp, which ToggleVisible can have
        // switched off, has to be switched on here.
        ToggleVisible(true);
        RoboLogicInputSetting.ShowOnly(TileSettings, type);
    }

    public void ToggleShadow(bool show) => Shadow.Enabled = show;
    public void ToggleVisible(bool show) => ColliderRef.Enabled = Grp.IsSwitchedOn = show;

    public void OnDragged()
    {
        Become(RoboLogicInputTileState.Dragged);
        // A tile fresh from the drawer has no slot; the slot of a placed one must forget it, or it
        // would still count as filled.
        Slot?.OnPickedUpTile();
        Slot = null;
    }

    public void OnPlaced(RoboLogicInputSlot slot)
    {
        Become(RoboLogicInputTileState.Placed);
        Slot = slot;
    }

    public void OnDropped()
    {
        Become(RoboLogicInputTileState.Dropped);
        Despawn();
    }

    public void OnHit()
    {
        if (State == RoboLogicInputTileState.Placed && InputType == RoboLogicInputType.Spring)
            SpringAnimator.SetTrigger("OnHit");
    }

    public void Despawn()
    {
        if (_location.Exists())
            _location.DespawnTile(this);
        else
            Node.Destroy();
    }

    protected override void OnDisabled() => (Slot, State) = (null, RoboLogicInputTileState.InDrawer);

    private void Become(RoboLogicInputTileState state)
    {
        State = state;
        var isResting = state is RoboLogicInputTileState.InDrawer or RoboLogicInputTileState.Placed;
        // Off while the tile is dragged, so that a ray at the finger reaches the slot or tile
        // beneath it.
        ColliderRef.Enabled = isResting;
        ToggleShadow(isResting);
        Sorting.Order = isResting ? RestingOrder : DraggedOrder;
    }
}
