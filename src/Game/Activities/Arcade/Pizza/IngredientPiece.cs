using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>One kind of cheese or topping in its tray: dragged onto the pizza, or chosen and then sprinkled.</summary>
public abstract class IngredientPiece : CosmicPizzaModule
{
    /// <summary>A finger that moves up less than this, in pixels, means the tray.</summary>
    private const float LeastPull = 5;

    private readonly Collider[] _found = new Collider[8];
    private Vector3 _originalIconScale;

    /// <summary>The finger that moves the tray instead, though it came down here.</summary>
    private PointerEvent? _passingDrag;
    private int _currentImage;

    /// <summary>What lies in the tray.</summary>
    public required Node Icon { get; set; }
    public required Node SelectedIcon { get; set; }

    /// <summary>What it may look like on the pizza.</summary>
    public IReadOnlyList<Sprite> Images { get; set; } = [];

    /// <summary>Half the size of the box that has to touch the pizza, in the world.</summary>
    public Vector3 CollisionCheckSize { get; set; } = new(50, 7.5f, 3);

    /// <summary>The number of its kind.</summary>
    public abstract int Kind { get; }

    protected abstract IngredientStation Station { get; }

    /// <summary>How far the icon shrinks and grows when it is tapped.</summary>
    protected abstract (float Small, float Large) Bounce { get; }

    protected override bool MayDrag => base.MayDrag && Station.Location.IsStationReady;

    public void SetSelected(IngredientPiece? piece) => SelectedIcon.IsSwitchedOn = piece?.Kind == Kind;

    /// <summary>Puts it back into the tray. When that has gone meanwhile, nobody tells that the finger let go.</summary>
    public void Reset()
    {
        if (_passingDrag != null)
            Station.ScrollRect.OnEndDrag(_passingDrag);
        (_passingDrag, IsDragging) = (null, false);
        Node.LocalPosition = OriginalPosition;
        HideImages();
    }

    /// <summary>Lays one down, if there is pizza at this place of the world.</summary>
    /// <param name="randomise">it takes another of its looks</param>
    protected internal bool Place(float x, float y, bool randomise)
    {
        if (randomise)
            ChooseImage();
        var isPlaced = CanPlace(x, y);
        if (isPlaced)
        {
            var placed = Copy(Images[_currentImage], new(x, y, Node.Position.Z));
            Station.Add(this, placed);
            var (scale, plop) = (placed.LocalScale, placed.Find<Sprite>()!.Tween.CreateSet("plop"));
            plop.AddTrack(0).AddScaleTo(placed, scale * 0.8f, 0.07f, EaseType.EaseInQuad);
            plop.AddTrack(0).AddScaleTo(placed, scale, 0.07f, EaseType.EaseOutQuad);
            plop.Play();
            Managers.SoundManager.PlaySound("CosmicPizza_Drop_Item");
            if (!IsDragging)
                Node.LocalPosition = OriginalPosition;
        }

        // One that is sprinkled on its way stays in the hand.
        if (!IsDragging)
            HideImages();
        return isPlaced;
    }

    protected internal bool CanPlace(float x, float y)
    {
        var count = PhysicsWorld.Current.OverlapBox(new(x, y, Node.Position.Z), CollisionCheckSize * 2, Node.Rotation, _found,
            Layers.Mask("EnvTarget"));
        for (var i = 0; i < count; i++)
        {
            if (_found[i].Node.Tag == KitchenView.InterestArea)
                return true;
        }

        return false;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _originalIconScale = Icon.LocalScale;
        HideImages();
    }

    protected override void OnBeginDrag(PointerEvent pointer)
    {
        if (pointer.Position.Y - pointer.PressPosition.Y < LeastPull)
        {
            _passingDrag = pointer;
            Station.ScrollRect.OnBeginDrag(pointer);
            return;
        }

        if (!MayDrag)
            return;
        Station.Select(this);
        ChooseImage();
        Grab(pointer);
    }

    protected override void OnDrag(PointerEvent pointer)
    {
        if (_passingDrag != null)
            Station.ScrollRect.OnDrag(pointer);
        else
            base.OnDrag(pointer);
    }

    protected override void OnEndDrag(PointerEvent pointer)
    {
        if (_passingDrag != null)
        {
            _passingDrag = null;
            Station.ScrollRect.OnEndDrag(pointer);
        }
        else if (IsDragging)
        {
            var place = Node.Position;
            IsDragging = false;
            var image = _currentImage;
            if (Place(place.X, place.Y, randomise: false))
                return;
            Images[image].Node.IsSwitchedOn = true;
            IsDragging = true;
            Return(HideImages);
        }
    }

    protected override void OnClick(PointerEvent pointer)
    {
        Station.Select(this);
        Hop();
    }

    protected internal void Hop()
    {
        var (small, large) = Bounce;
        var bounce = Tween.CreateSet("bounce");
        bounce.AddTrack(0).AddScaleTo(Icon, _originalIconScale * small, 0.08f, EaseType.EaseOutQuad);
        bounce.AddTrack(0).AddScaleTo(Icon, _originalIconScale * large, 0.1f, EaseType.EaseOutQuad);
        bounce.AddTrack(0).AddScaleTo(Icon, _originalIconScale, 0.06f, EaseType.EaseInQuad);
        bounce.Play();
    }

    private void ChooseImage()
    {
        HideImages();
        _currentImage = Chance.Range(0, Images.Count);
        Images[_currentImage].Node.IsSwitchedOn = true;
    }

    private void HideImages()
    {
        foreach (var image in Images)
            image.Node.IsSwitchedOn = false;
    }

    private static Node Copy(Sprite image, Vector3 place)
    {
        var copy = new Node(image.Node.Name) { Layer = image.Node.Layer };
        copy.Add(new Sprite { Picture = image.Picture, Size = image.Size, FlipX = image.FlipX, Color = image.Color });
        (copy.Position, copy.LocalScale) = (place, image.Node.WorldScale);
        return copy;
    }
}
