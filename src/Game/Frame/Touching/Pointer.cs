namespace Pelmora.Frame.Touching;

/// <summary>One finger and what has become of it.</summary>
public sealed class Pointer(int touchId, Vector2 position)
{
    public int TouchId { get; } = touchId;
    public Vector2 StartPosition { get; } = position;
    public Vector2 Position { get; private set; } = position;
    public Vector2 LastPosition => Position - Delta;
    public Vector2 Delta { get; private set; }

    /// <summary>Game time when it went down.</summary>
    public double TouchTime { get; } = App.Current.Clock.Seconds;

    /// <summary>False for a finger that belongs to the interface, or whose gesture has ended early.</summary>
    public bool Down { get; internal set; }
    public bool Drag { get; internal set; }

    internal void Update(Vector2 position) => (Delta, Position) = (position - Position, position);
}
