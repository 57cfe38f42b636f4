/*
 * Lets the child drag tiles from the drawer to the board, from slot to slot, or away. OnDragStart
 * sets the tile in hand, OnDragUpdate moves it, and OnDragEnd takes it back through TakeDragTile
 * and either places or drops it. The drawer's own tiles never leave: a copy is dragged while the
 * original is hidden, and the original returns when the drag ends. One tile at a time can be in
 * hand.
 */
namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>The drawer, which never runs out, and the way of a tile from there to the board.</summary>
public sealed partial class RoboLogicLocation
{
    private static readonly RoboLogicInputType[] DrawerKinds =
        [RoboLogicInputType.Right, RoboLogicInputType.Up, RoboLogicInputType.Down, RoboLogicInputType.Spring];

    private readonly List<RoboLogicInputTile> _drawerTiles = [];
    private RoboLogicInputTile? _dragTile;
    /// <summary>
    /// Tells whether a hidden tile in the drawer has to come back when the drag ends; only means
    /// something while a tile is in hand.
    /// </summary>
    private bool _dragFromDrawer;

    public required Node InputDrawer { get; set; }
    public float DrawerSpacing { get; set; } = 2;

    // A tile that was taken comes back smaller and higher, and settles.
    public float DrawerTileAnimateScale { get; set; } = 0.75f;
    public float DrawerTileAnimateY { get; set; } = 1;
    public float DrawerTileAnimateTime { get; set; } = 0.5f;
    public EaseType DrawerTileAnimateEase { get; set; } = EaseType.EaseOutQuad;

    /// <summary>Where a tile vanishes.</summary>
    public Template? DropTileFX { get; set; }

    public RoboLogicInputTile? GetDrawerTile(RoboLogicInputType type) => _drawerTiles.Find(tile => tile.InputType == type);

    public void OnDragStart(Vector2 position)
    {
        if (!IsPlaying || _dragTile != null
            || EnvCamera.CheckRay<RoboLogicInputTile>(position)
                is not { State: RoboLogicInputTileState.InDrawer or RoboLogicInputTileState.Placed } touched)
            return;
        _dragFromDrawer = touched.State == RoboLogicInputTileState.InDrawer;
        // A tile from the board is moved itself, so its old slot becomes empty in OnDragged.
        _dragTile = _dragFromDrawer ? SpawnTile(touched.InputType) : touched;
        if (_dragFromDrawer)
            touched.ToggleVisible(false);
        _dragTile.Node.SetParent(null);
        // Set after the parent is gone, so that the tile starts exactly where it was touched.
        _dragTile.Node.Position = touched.Node.Position;
        _dragTile.OnDragged();
        Managers.InputManager.Hold();
        Managers.SoundManager.PlaySound("RoboLogic_TilePickUp");
        Managers.OnboardingManager.Stop();
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (_dragTile != null)
            EnvCamera.Carry(_dragTile.Node, position, delta);
    }

    public void OnDragEnd(Vector2 position)
    {
        // Nothing is in hand after this, so a second end of the same drag does nothing.
        if (TakeDragTile() is not { } tile)
            return;
        if (SlotAt(position) is not { } slot)
        {
            SpawnEffect(DropTileFX, tile.Node.Position);
            Managers.SoundManager.PlaySound("General_ObjectDrop");
            tile.OnDropped();
            return;
        }

        // Has to come before Place, which sends the former tile away.
        if (slot.Tile != null)
            SpawnEffect(DropTileFX, slot.Tile.Node.Position);
        Place(tile, slot);
        Managers.SoundManager.PlaySound("RoboLogic_TileDrop");
        EndDragHint();
    }

    protected override void Drop(Vector2 position)
    {
        // An interrupted drag ends like any other, and may still place the tile; the button is let
        // go without a shot.
        OnDragEnd(position);
        ShowButton(isPressed: false);
    }

    /// <summary>The youngest tap before they think of dragging, and must see that the tile is loose.</summary>
    private void OnTap(Vector2 position)
    {
        if (!IsPlaying || _dragTile != null || EnvCamera.CheckRay<RoboLogicInputTile>(position) is not { } tile)
            return;
        tile.PopIn.Pop();
        Managers.SoundManager.PlaySound("RoboLogic_TilePickUp");
    }

    /// <summary>
    /// Where a placed tile is hit instead of its slot, the tile names the slot. One in the drawer
    /// has none, so letting go over it counts as a miss.
    /// </summary>
    private RoboLogicInputSlot? SlotAt(Vector2 position) =>
        EnvCamera.CheckRay<RoboLogicInputSlot>(position) ?? EnvCamera.CheckRay<RoboLogicInputTile>(position)?.Slot;

    /// <summary>Takes it out of the child's hand, and fills its gap in the drawer.</summary>
    private RoboLogicInputTile? TakeDragTile()
    {
        if (_dragTile is not { } tile)
            return null;
        _dragTile = null;
        tile.Node.Rotation = Quaternion.Identity;
        // The drawer holds one tile of each kind, so the kind is enough to find the hidden one.
        if (_dragFromDrawer && GetDrawerTile(tile.InputType) is { } drawerTile)
            ResetDrawerTile(drawerTile);
        return tile;
    }

    private void LoadDrawer()
    {
        _drawerTiles.Clear();
        foreach (var (index, kind) in DrawerKinds.Index())
        {
            // Centres the row on the drawer: four kinds at a spacing of 2 stand at -3, -1, 1 and
            // 3.
            var place = new Vector3(DrawerSpacing * (index - (DrawerKinds.Length - 1) / 2f), 0, 0);
            // SpawnSlot switches the collider on; off again, the slot can't receive a tile and
            // only marks the place.
            SpawnSlot(kind, InputDrawer, place).ColliderRef.Enabled = false;
            var tile = SpawnTile(kind);
            tile.Node.SetParent(InputDrawer);
            tile.Node.LocalPosition = place;
            _drawerTiles.Add(tile);
        }
    }

    private void ResetDrawerTile(RoboLogicInputTile tile)
    {
        // It may be taken again before it has settled, and must not creep upwards.
        var home = tile.Node.LocalPosition with { Y = 0 };
        (tile.Node.LocalPosition, tile.Node.LocalScale) = (home with { Y = DrawerTileAnimateY }, new(DrawerTileAnimateScale));
        // Shown only after it was made small and raised, so that it isn't seen at its full size
        // first.
        tile.ToggleVisible(true);
        var set = Tween.CreateSet("AnimateDrawerTile");
        set.AddTrack(0).AddScaleTo(tile.Node, 1, DrawerTileAnimateTime, DrawerTileAnimateEase);
        set.AddTrack(1).AddLocalMoveTo(tile.Node, home, DrawerTileAnimateTime, DrawerTileAnimateEase);
        set.Play();
    }
}
