namespace Pelmora.WorldProps.Crafts;

/// <summary>The child's planet turns, and goes on turning the way it was spun.</summary>
public class PlanetCraftable : Touchable
{
    private const float DegreesPerSecond = 10;
    private const float DegreesPerPixel = 0.5f;

    private bool _isDragging;

    /// <summary>What it turns about.</summary>
    public Vector3 CurrentDrag { get; private set; } = Vector3.UnitY;

    public override void StartDrag(Vector2 position)
    {
        _isDragging = true;
        base.StartDrag(position);
    }

    public override void Drag(Vector2 position, Vector2 delta)
    {
        if (delta.LengthSquared() >= 1e-10f)
        {
            CurrentDrag = Steer(CurrentDrag, delta * DegreesPerPixel);
            Turn(CurrentDrag);
        }

        base.Drag(position, delta);
    }

    public override void EndDrag(Vector2 position)
    {
        _isDragging = false;
        CurrentDrag = CurrentDrag.Length() < 1e-5f ? Vector3.Zero : Vector3.Normalize(CurrentDrag);
        base.EndDrag(position);
    }

    /// <summary>The degrees by which a finger turns it about each axis.</summary>
    protected virtual Vector3 Steer(Vector3 current, Vector2 way) => new(way.Y, -way.X, 0);

    protected override void Update()
    {
        if (!_isDragging)
            Turn(CurrentDrag * DegreesPerSecond * Clock.DeltaSeconds);
    }

    private void Turn(Vector3 degrees) => Node.Rotation = Quaternion.Normalize(Angles.Turn(degrees) * Node.Rotation);
}
