namespace Pelmora.Presentation.Motion;

/// <summary>Moves a node along its own right axis, and from one end of its way to the other.</summary>
public sealed class LoopingTranslate : Component
{
    /// <summary>The left and the right end, in the world.</summary>
    public Vector2 Bounds { get; set; }

    /// <summary>In units per second.</summary>
    public float Speed { get; set; }

    protected override void Update()
    {
        Node.Position += Node.Right * (Speed * Clock.DeltaSeconds);
        if (Node.Position.X > Bounds.Y)
            Node.XPositionSet(Bounds.X);
        else if (Node.Position.X < Bounds.X)
            Node.XPositionSet(Bounds.Y);
    }
}
