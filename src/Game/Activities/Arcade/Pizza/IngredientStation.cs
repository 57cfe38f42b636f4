namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>A tray of ingredients to scatter over the pizza. A kind counts as soon as two of it lie there.</summary>
public abstract class IngredientStation : Component
{
    private const int PiecesThatCount = 2;
    private const int EnoughPieces = 9;

    /// <summary>The squares of a finger's steps add up to this from piece to piece, in units of the tray.</summary>
    private const float SprinkleDistance = 3000;

    /// <summary>How dark the patch is that a piece throws on the pizza.</summary>
    private static readonly Color Shade = Color.Hex("4B2A5560");

    private readonly Dictionary<int, List<Node>> _placed = [];
    private readonly List<Node> _effects = [];
    private IngredientPiece? _current;
    private Vector3 _previousPointer;
    private float _dragDistance;
    private bool _wasDown;

    public required CosmicPizzaLocation Location { get; set; }
    public required Camera Camera { get; set; }
    public required Node Tray { get; set; }
    public required Node UndoButton { get; set; }
    public required CosmicPizzaContinueButton ContinueButton { get; set; }

    /// <summary>Moves the tray.</summary>
    public required ScrollView ScrollRect { get; set; }

    /// <summary>The lowest order of what lies on the pizza.</summary>
    public int FirstOrder { get; set; }

    protected CosmicPizzaOrder Order { get; private set; } = null!;
    protected int PlacedCount { get; private set; }

    protected abstract IReadOnlyList<IngredientPiece> Pieces { get; }
    protected abstract Node AttachPoint { get; }
    protected abstract float PieceScale { get; }

    public void Setup(CosmicPizzaOrder order)
    {
        Order = order;
        Node.IsSwitchedOn = false;
    }

    public virtual void Reset()
    {
        Select(null);
        foreach (var piece in Pieces)
            piece.Reset();
        _effects.ForEach(effect => effect.Destroy());
        _effects.Clear();
        PlacedCount = 0;
        foreach (var placed in _placed.Values.SelectMany(pieces => pieces))
            placed.Destroy();
        _placed.Clear();
    }

    protected internal void Select(IngredientPiece? piece)
    {
        _current = piece;
        if (piece != null)
            Managers.SoundManager.PlaySound("General_ObjectPickUp");
        foreach (var one in Pieces)
            one.SetSelected(piece);
    }

    protected internal void Add(IngredientPiece piece, Node placed)
    {
        UndoButton.IsSwitchedOn = true;
        placed.SetParent(AttachPoint);
        placed.LocalScale = new(PieceScale);
        placed.LocalPosition = placed.LocalPosition with { Z = 0 };
        placed.LocalAngles += new Vector3(0, 0, Chance.Range(0f, 360));
        Stack(placed);
        _effects.RemoveAll(effect => effect.IsDestroyed);
        _effects.Add(SpawnEffect(piece, placed));
        Managers.SoundManager.PlaySound("Open_Prop_Set_Down");

        if (!_placed.TryGetValue(piece.Kind, out var same))
            _placed.Add(piece.Kind, same = []);
        same.Add(placed);
        Write([.. _placed.Where(kind => kind.Value.Count >= PiecesThatCount).Select(kind => kind.Key)]);

        OnPlaced(piece);
        PlacedCount++;
        if (PlacedCount == EnoughPieces)
            OnEnough();
        if (PlacedCount >= EnoughPieces)
            ContinueButton.Display(show: true, immediate: false);
    }

    protected abstract Node SpawnEffect(IngredientPiece piece, Node placed);

    /// <summary>Writes down the kinds that are on the pizza now.</summary>
    protected abstract void Write(IReadOnlyList<int> kinds);

    /// <summary>Told before the piece is counted.</summary>
    protected virtual void OnPlaced(IngredientPiece piece) { }

    protected abstract void OnEnough();

    protected override void Update()
    {
        if (KitchenView.Finger is not { } finger)
        {
            _wasDown = false;
            return;
        }

        var place = Camera.PointAt(finger, Pieces[0].Node.Position.Z);
        var pointer = Node.ToLocal(place);
        var isFirst = !_wasDown;
        _dragDistance = isFirst ? 0 : _dragDistance + Vector2.DistanceSquared(pointer.AsVector2(), _previousPointer.AsVector2());
        (_previousPointer, _wasDown) = (pointer, true);
        if (!Location.IsStationReady || !isFirst && _dragDistance <= SprinkleDistance)
            return;
        if (_current is not { } piece)
        {
            if (isFirst && Pieces[0].CanPlace(place.X, place.Y))
                InviteToChoose();
            return;
        }

        _dragDistance = 0;
        if (piece.CanPlace(place.X, place.Y))
            piece.Place(place.X, place.Y, randomise: true);
    }

    private void InviteToChoose()
    {
        foreach (var piece in Pieces)
            piece.Hop();
        Managers.SoundManager.PlaySound("General_ObjectDrop");
    }

    /// <summary>Lays it over all that came before, with a patch of shade below.</summary>
    private void Stack(Node placed)
    {
        var sprite = placed.Get<Sprite>();
        sprite.Order = FirstOrder + PlacedCount * 2 + 1;
        var shade = new Node("Shade", placed) { Layer = placed.Layer };
        shade.Add(new Sprite { Picture = sprite.Picture, Size = sprite.Size, FlipX = sprite.FlipX, Color = Shade,
            Order = sprite.Order - 1 });
        // It falls to the lower right, however the piece is turned.
        shade.Position = placed.Position + new Vector3(0.06f, -0.09f, 0);
    }
}
