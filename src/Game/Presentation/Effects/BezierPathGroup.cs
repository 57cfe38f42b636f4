namespace Pelmora.Presentation.Effects;

/// <summary>Holds the control points of one curve, as nodes that an author can move.</summary>
public sealed class BezierPathGroup : Component
{
    public IReadOnlyList<Node> Points { get; set; } = [];
}

/// <summary>Whether the picture of a line spans it once or repeats along it.</summary>
public enum LineTextureMode
{
    Stretch,
    Tile,
}

/// <summary>What a path looks like: its line, the pictures at its ends, and how it is drawn before the child's eyes.</summary>
public sealed record BezierPathDisplayStyle
{
    public float LineWidth { get; set; } = 100;
    public int LineCapVertices { get; set; }
    public Color LineColor { get; set; } = Color.White;
    public int LineSortingOrder { get; set; } = 105;
    public Material? LineMaterial { get; set; }
    public LineTextureMode LineTextureMode { get; set; } = LineTextureMode.Tile;
    public Texture? StartCap { get; set; }
    public Texture? EndCap { get; set; }
    public int CapSortingOrder { get; set; } = 110;
    public float CapScale { get; set; } = 90;

    /// <summary>In degrees.</summary>
    public float CapRotationOffset { get; set; } = 90;
    public bool AnimateOnStart { get; set; }
    public bool AnimateLoop { get; set; }

    /// <summary>In seconds, for the whole path and for the pause at its end.</summary>
    public float AnimateTime { get; set; } = 1;
    public float AnimateHoldTime { get; set; } = 1;
    public float AnimateEndCapRotationEase { get; set; } = 10;
}
