namespace Pelmora.Frame.Touching;

/// <summary>One finger and what has become of it.</summary>
public sealed class Pointer(int touchId, Vector2 position)
{
    public int TouchId { get; } = touchId;
    public Vector2 StartPosition { get; } = position;
    public Vector2 Position { get; private set; } = position;
    public Vector2 LastPosition => Position - Delta;
    public Vector2 Delta { get; private set; }

    /// <summary>From where it began, also when it has come back since.</summary>
    public float FarthestWay { get; private set; }

    /// <summary>Game time when it went down.</summary>
    public double TouchTime { get; } = App.Current.Clock.Seconds;

    /// <summary>It makes the gestures of one finger.</summary>
    public bool Down { get; internal set; }
    public bool Drag { get; internal set; }

    /// <summary>It came down on the scene, and not on the interface.</summary>
    internal bool IsOnScene { get; set; }

    /// <summary>It came down while another finger was at work.</summary>
    internal bool Waits { get; set; }

    /// <summary>It has taken hold of something, and does not give way to other fingers.</summary>
    internal bool Holds { get; set; }

    /// <summary>What it holds is let go of when two fingers pinch.</summary>
    internal bool MayPinch { get; set; }

    /// <summary>Another finger came while it only rested. It may go on as soon as it moves and that one does not drag.</summary>
    internal bool WasInterrupted { get; set; }

    internal void Update(Vector2 position)
    {
        (Delta, Position) = (position - Position, position);
        FarthestWay = MathF.Max(FarthestWay, Vector2.Distance(position, StartPosition));
    }
}
