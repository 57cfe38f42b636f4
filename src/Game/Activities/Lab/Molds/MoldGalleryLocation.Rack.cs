/*
 * Builds the rack from the saved casts, from the lowest shelf up, and sizes its sides and collider
 * to match. LoadMolds loads the inventory types, has FillShelves spawn shelves and casts, and then
 * works out how far the finished rack may be dragged. Casts and shelves are listed in the order in
 * which they were placed, so a place's number alone gives its shelf and slot. DestroyMolds clears
 * both lists and the count together, so that the rack can be built afresh.
 */
namespace Pelmora.Activities.Lab.Molds;

/// <summary>Builds the rack, as high as the child's casts need it.</summary>
public sealed partial class MoldGalleryLocation
{
    private const float XWhileBuilding = 100;
    private const int FirstCastLayer = 3;
    private const int LayersPerCast = 5;
    private const int EmptyShelvesAbove = 2;
    private const int SidesAbove = 4;

    private readonly List<MoldMakerMoldCast> _molds = [];
    private readonly List<MoldGalleryShelf> _shelves = [];
    private int _shelfCount;

    public int MoldsPerShelf { get; set; } = 3;
    public float MoldsXSpacing { get; set; } = 3;
    public float MoldsScale { get; set; } = 0.5f;
    public float ShelfYSpacing { get; set; } = 3.7f;
    public int MinShelves { get; set; } = 3;

    /// <summary>How high the sides of the rack are for each shelf.</summary>
    public float SidesSizePerShelf { get; set; } = 5;
    public int LayersPerShelf { get; set; } = 10;

    /// <summary>Each shelf has the next one.</summary>
    public IReadOnlyList<Color> WallColors { get; set; } = [Color.White];

    public required Template ShelfPrefab { get; set; }
    public required Template MoldCastPrefab { get; set; }
    public required Node Shelves { get; set; }
    public required Sprite ShelfFront { get; set; }
    public required Sprite ShelfBack { get; set; }
    public required Canvas BGCanvas { get; set; }

    private IEnumerator<Step> LoadMolds()
    {
        if (_molds.Count > 0)
            yield break;
        // A run that found no casts still leaves empty shelves, and the test above lets it
        // through, so they must go first.
        DestroyMolds();
        _rackStart = Rack.LocalPosition;
        Rack.LocalPosition = _rackStart with { X = XWhileBuilding };
        var casts = SaveUtil.Trophies.GetTrophies();
        if (casts.Count == 0)
        {
            Log.Message("No user saved molds found!");
        }
        else
        {
            Log.Message($"Found {casts.Count} user saved mold(s)!");
            yield return Step.After(Run(Managers.Inventory.LoadType(InvType.Mold, [.. casts.Select(cast => cast.MoldId)])));
            yield return Step.After(
                Run(Managers.Inventory.LoadType(InvType.MoldModifier, [.. casts.Select(cast => cast.ModifierId)])));
        }

        FillShelves(casts);
        // With 5 shelves of 10 layers this is -50, while the top shelf lies at -40; the back then
        // gets -100 and the canvas -101.
        var behindAll = -_shelves.Count * LayersPerShelf;
        (ShelfBack.Order, BGCanvas.Order) = (behindAll - 50, behindAll - 51);
        yield return Step.EndOfFrame;
        Rack.LocalPosition = _rackStart;
        // Read once the rack is back in its place. With 5 filled shelves and a minimum of 3, the
        // rack may sink by 3 spacings, 11.1 by default; with 2 or fewer the clamp gives 0 and both
        // edges meet.
        var upper = Rack.Position.Y;
        _dragEdges =
            new(upper - ShelfYSpacing * Math.Clamp(_shelfCount - MinShelves + 1, 0, _shelfCount), upper, DragShelfEdgeElastic);
    }

    private void FillShelves(List<MoldMakerCastData> casts)
    {
        var layer = 0;
        for (var i = 0; i < casts.Count; i++)
        {
            var slot = i % MoldsPerShelf;
            // Slot 0 opens a new shelf and restarts the layers from that shelf's order: shelf 1
            // lies at -10, so its three casts get -2, 3 and 8.
            if (slot == 0)
                layer = AddShelf(holdsCasts: true).CurrentSpriteOrder + FirstCastLayer;
            var cast = MoldMakerMoldCast.Exhibit(MoldCastPrefab, casts[i], layer += LayersPerCast, _shelves[^1].Molds);
            (cast.Node.LocalPosition, cast.Node.LocalScale) = (new(MoldsXSpacing * slot, 0, 0), new(MoldsScale));
            _molds.Add(cast);
            _shelves[^1].OnMoldAdded(cast);
        }

        // By default 4 casts fill two shelves and get 1 more to reach the minimum, 7 casts fill
        // three and get 2 empty ones above, and no casts give 3 empty ones.
        for (var missing = Math.Max(MinShelves - _shelves.Count, casts.Count > 0 && _shelves.Count >= MinShelves
            ? EmptyShelvesAbove
            : 0); missing > 0; missing--)
            AddShelf(holdsCasts: false);
    }

    private MoldGalleryShelf AddShelf(bool holdsCasts)
    {
        var number = _shelves.Count;
        var shelf = ShelfPrefab.Spawn<MoldGalleryShelf>(Shelves, new(0, ShelfYSpacing * number, 0));
        shelf.ShelfLayerAboveAmount = LayersPerShelf;
        shelf.SetSpriteOrder(-LayersPerShelf * number);
        shelf.Wall.Color = WallColors[number % WallColors.Count];
        shelf.Setup(EnvCamera);
        _shelves.Add(shelf);
        if (holdsCasts)
            _shelfCount++;
        // The first shelf gives 5 * (0 + 1 + 4) = 25, the fifth 45. With its centre at half the
        // height, the collider grows upward from its node.
        var height = SidesSizePerShelf * (number + 1 + SidesAbove);
        ShelfFront.Size = ShelfFront.Size with { Y = height };
        ShelfBack.Size = ShelfFront.Size;
        (ShelfCollider.Size, ShelfCollider.Center) =
            (ShelfCollider.Size with { Y = height }, ShelfCollider.Center with { Y = height / 2 });
        return shelf;
    }

    /// <param name="place">where the rack is touched</param>
    private bool IsOnFreePlace(Vector3 place)
    {
        // Casts leave no gaps, so the free places begin at their count: with 4 casts, place 4 is
        // slot 1 of shelf 1. By default a touch counts less than 1.5 to either side and less than
        // 2.59 above the stand.
        for (var number = _molds.Count; number < _shelves.Count * MoldsPerShelf; number++)
        {
            var stand = _shelves[number / MoldsPerShelf].Molds.ToWorld(new(MoldsXSpacing * (number % MoldsPerShelf), 0, 0));
            if (MathF.Abs(place.X - stand.X) < MoldsXSpacing / 2 && place.Y > stand.Y && place.Y < stand.Y + ShelfYSpacing * 0.7f)
                return true;
        }

        return false;
    }

    private void DestroyMolds()
    {
        foreach (var cast in _molds.Where(cast => cast.Exists()))
            cast.Node.Destroy();
        _molds.Clear();
        foreach (var shelf in _shelves.Where(shelf => shelf.Exists()))
            shelf.Node.Destroy();
        _shelves.Clear();
        _shelfCount = 0;
    }
}
