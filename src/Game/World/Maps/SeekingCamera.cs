namespace Pelmora.World.Maps;

/// <summary>Lets a flat camera follow something, and keeps its view from reaching far beyond walls and floors.</summary>
public sealed class SeekingCamera : Component
{
    private const float Depth = -10;

    private readonly DampenedVector2 _place = new();

    /// <summary>The orthographic one on its own node.</summary>
    public Camera Camera => field ??= Node.FindOrAdd<Camera>();
    public Node? Target { get; set; }

    /// <summary>How far walls may come into the view.</summary>
    public Vector2 Margin { get; set; } = Vector2.One;
    public float SmoothTime { get; set; } = 0.3f;
    public int TerrainMask { get; set; }

    public void Reset() => _place.Velocity = Vector2.Zero;

    protected override void PhysicsUpdate()
    {
        if (!Target.Exists())
            return;
        var goal =
            KeepClear(Target.Position.AsVector2(), Vector2.UnitX, Camera.Size * App.Current.Get<Screen>().Aspect - Margin.X);
        goal = KeepClear(goal, Vector2.UnitY, Camera.Size - Margin.Y);
        (_place.CurrentValue, _place.SmoothTime) = (Node.Position.AsVector2(), SmoothTime);
        Node.Position = new(_place.Update(goal), Depth);
    }

    /// <summary>
    /// Moves a place along an axis until it has this much room. Between two walls, the left or lower one has its way.
    /// </summary>
    private Vector2 KeepClear(Vector2 place, Vector2 axis, float room)
    {
        if (FlatWorld.Current.Ray(place, -axis, room, TerrainMask) is { } behind)
            return behind.Point.AsVector2() + axis * room;
        return FlatWorld.Current.Ray(place, axis, room, TerrainMask) is { } ahead ? ahead.Point.AsVector2() - axis * room : place;
    }
}
