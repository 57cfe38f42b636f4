namespace Pelmora.Activities.Lab;

public enum CrayonSortCrayonState
{
    OnBelt,
    Dragging,
    Dropped,
    InBox,
}

/// <summary>What crayons ride on.</summary>
public interface ICrayonBelt
{
    /// <summary>Whether a place in the world lies beyond the end where crayons fall off.</summary>
    bool IsPastEnd(float x);
    void OnRemoveCrayonFromBelt(CrayonSortCrayon crayon);
}

/// <summary>Where crayons come from and go back to.</summary>
public interface ICrayonStore
{
    Camera EnvCamera { get; }
    void DespawnCrayon(CrayonSortCrayon crayon);
}

/// <summary>A crayon that rides on a belt, is carried, stands in a box, or falls.</summary>
public sealed class CrayonSortCrayon : Component
{
    private const float OutOfSightY = -12;

    /// <summary>The settings of a fall are given for each frame at this rate.</summary>
    private const float FramesPerSecond = 60;

    private ICrayonStore? _location;
    private ICrayonBelt? _belt;
    private bool _showShadow = true;
    private Vector3 _shadowLeftPos;
    private Vector3 _shadowRightPos;
    private float _randomFallZRotation;
    private float _startScale = 1;

    /// <summary>How far below a lying crayon its shadow is.</summary>
    public float ShadowSideSpacing { get; set; } = 0.25f;

    /// <summary>The height that a falling crayon gains in a sixtieth of a second.</summary>
    public float DroppedGravity { get; set; } = -0.2f;
    public int DragSpriteOrder { get; set; } = 30;
    public float DragScale { get; set; } = 1;
    public float DroppedZ { get; set; } = 5;
    public float DroppedScale { get; set; } = 1.5f;
    public int DroppedSpriteOrder { get; set; } = 19;

    /// <summary>Is made larger and smaller, with all that is seen.</summary>
    public required Node Scale { get; set; }
    public required Sprite Fill { get; set; }
    public required Sprite Shading { get; set; }
    public required Sprite ShadowStanding { get; set; }
    public required Sprite ShadowSide { get; set; }
    public required Collider ColliderRef { get; set; }

    public CrayonSortCrayonState State { get; private set; }
    public Color CurrentColor { get; private set; } = Color.White;

    public void Setup(ICrayonStore location) => _location = location;

    public void SetColor(Color color) => Fill.Color = CurrentColor = color;

    public void SetScale(float scale) => Scale.LocalScale = new(scale);

    public void SetSpriteOrder(int order)
    {
        (ShadowStanding.Order, ShadowSide.Order) = (order - 1, order - 1);
        (Fill.Order, Shading.Order) = (order, order + 1);
    }

    public void OnAddToBelt(ICrayonBelt belt)
    {
        (_belt, State, ColliderRef.Enabled) = (belt, CrayonSortCrayonState.OnBelt, true);
        ToggleShadow(true);
    }

    /// <summary>A finger has taken it.</summary>
    public void OnRemoveFromBelt()
    {
        _belt?.OnRemoveCrayonFromBelt(this);
        (_belt, State) = (null, CrayonSortCrayonState.Dragging);
        // The ray that looks for a box has to go through it.
        ColliderRef.Enabled = false;
        Node.Rotation = Quaternion.Identity;
        SetScale(DragScale);
        SetSpriteOrder(DragSpriteOrder);
        ToggleShadow(false);
    }

    public void OnDropInBox()
    {
        (State, ColliderRef.Enabled) = (CrayonSortCrayonState.InBox, false);
        ToggleShadow(false);
        SetScale(_startScale);
    }

    /// <summary>It falls out of the picture, nearer to the viewer.</summary>
    public void OnDropped()
    {
        (State, ColliderRef.Enabled) = (CrayonSortCrayonState.Dropped, false);
        _randomFallZRotation = Chance.Range(0.25f, 1) * (MathUtils.RandomChance(50) ? -1 : 1);
        if (_location?.EnvCamera is { } camera)
            Node.Position =
                camera.ScreenToWorld(camera.WorldToScreen(Node.Position) with { Z = DroppedZ - camera.Node.Position.Z });
        SetSpriteOrder(DroppedSpriteOrder);
        SetScale(DroppedScale);
    }

    public void ToggleShadow(bool isShown)
    {
        _showShadow = isShown;
        UpdateShadow();
    }

    /// <summary>One that lies casts its shadow along its side.</summary>
    public void UpdateShadow()
    {
        var turn = Node.WorldAngles.Z;
        var isLying = turn % 180 is > 0.01f and < 179.99f;
        ShadowStanding.Node.IsSwitchedOn = _showShadow && !isLying;
        ShadowSide.Node.IsSwitchedOn = _showShadow && isLying;
        ShadowSide.Node.LocalPosition = turn > 180 ? _shadowRightPos : _shadowLeftPos;
    }

    protected override void OnCreated()
    {
        _startScale = Scale.LocalScale.X;
        (_shadowLeftPos, _shadowRightPos) = (new(-ShadowSideSpacing, 0, 0), new(ShadowSideSpacing, 0, 0));
    }

    protected override void OnEnabled() => SetScale(_startScale);

    protected override void Update()
    {
        if (State == CrayonSortCrayonState.OnBelt && _belt is { } belt && _location != null && belt.IsPastEnd(Node.Position.X))
        {
            belt.OnRemoveCrayonFromBelt(this);
            _belt = null;
            _location.DespawnCrayon(this);
        }
        else if (State == CrayonSortCrayonState.Dropped)
        {
            Fall(Clock.DeltaSeconds * FramesPerSecond);
        }
    }

    private void Fall(float frames)
    {
        Node.Position += Vector3.UnitY * DroppedGravity * frames;
        Node.LocalAngles += Vector3.UnitZ * _randomFallZRotation * frames;
        if (Node.Position.Y <= OutOfSightY)
            _location?.DespawnCrayon(this);
    }
}
