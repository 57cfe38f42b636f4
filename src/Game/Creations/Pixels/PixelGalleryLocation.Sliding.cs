namespace Pelmora.Creations.Pixels;

// A finger slides the shelf sideways. It glides on, and bounces softly at its ends.
public sealed partial class PixelGalleryLocation : IDragListener
{
    private const float RayLength = 150;
    private const float SlowestSlide = 0.01f;
    private const float Bounce = -0.1f;

    /// <summary>How many times its speed a gliding shelf would lose in a second.</summary>
    private const float Friction = 5;

    /// <summary>A finger that has rested for this long wants the shelf to stay.</summary>
    private const float RestSeconds = 0.25f;

    private bool _isDragging;
    private double _movedAt;
    private float _dragOffset;
    private float _slideSpeed;

    public required Camera EnvCamera { get; set; }

    /// <summary>Lies on the shelf, which carries the stands.</summary>
    public required BoxCollider StandCollider { get; set; }

    public (float Min, float Max) DragEdges { get; private set; }

    private Node Shelf => StandCollider.Node;

    public T? CheckRay<T>(Vector2 screenPoint) where T : class =>
        PhysicsWorld.Current.Ray(EnvCamera.ScreenRay(screenPoint), RayLength)?.Collider.Find<T>();

    public void OnDragStart(Vector2 position)
    {
        _isDragging = CheckRay<BoxCollider>(position) == StandCollider;
        _dragOffset = XAtShelf(position) - Shelf.Position.X;
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (!_isDragging)
            return;
        if (delta.X != 0)
            _movedAt = Clock.Seconds;
        MoveShelf(XAtShelf(position) - _dragOffset);
        if (MathF.Abs(delta.X) > MathF.Abs(_slideSpeed) / 2)
            _slideSpeed = delta.X;
    }

    public void OnDragEnd(Vector2 position)
    {
        if (_isDragging && Clock.Seconds - _movedAt >= RestSeconds)
            _slideSpeed = 0;
        _isDragging = false;
    }

    protected override void Update()
    {
        if (_isDragging || MathF.Abs(_slideSpeed) <= SlowestSlide)
            return;
        if (!MoveShelf(Shelf.Position.X + _slideSpeed * Clock.DeltaSeconds))
            _slideSpeed *= Bounce;
        _slideSpeed -= _slideSpeed * Friction * Clock.DeltaSeconds;
        if (MathF.Abs(_slideSpeed) < SlowestSlide)
            _slideSpeed = 0;
    }

    private float XAtShelf(Vector2 screen) =>
        EnvCamera.ScreenToWorld(new(screen, Shelf.Position.Z - EnvCamera.Node.Position.Z)).X;

    /// <summary>False when an edge was in the way.</summary>
    private bool MoveShelf(float x)
    {
        var before = NearestTo(0);
        Shelf.Position = Shelf.Position with { X = Math.Clamp(x, DragEdges.Min, DragEdges.Max) };
        if (NearestTo(0) != before)
        {
            InviteToMiddle();
            Managers.SoundManager.PlaySound("Library_Page");
        }

        return x >= DragEdges.Min && x <= DragEdges.Max;
    }
}
