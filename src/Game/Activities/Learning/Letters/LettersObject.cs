namespace Pelmora.Activities.Learning.Letters;

/// <summary>A letter, a digit or a sign: first a tile to place, then a large card to spray.</summary>
public sealed partial class LettersObject : Component
{
    private const string WiggleTag = "WiggleLetter";
    private const float WiggleDegrees = 10;
    private const float DragSize = 1000;

    public required string Letter { get; set; }
    public required Picture LetterImage { get; set; }

    /// <summary>What it is sprayed through.</summary>
    public required Picture LetterCard { get; set; }

    /// <summary>False for a sign: it has no tile, and is not sprayed.</summary>
    public bool DoColor { get; set; } = true;

    /// <summary>Its strokes, in the order in which they are written.</summary>
    public IReadOnlyList<BezierPathDisplay> StepPaths { get; set; } = [];
    public required Sprite Card { get; set; }
    public required FlatPolygon HitArea { get; set; }

    /// <summary>The shadow that a tile leaves at its home.</summary>
    public Sprite? GhostCard { get; private set; }
    public FlatBox? DragCollider { get; private set; }

    /// <summary>Makes it a tile, whose home is where it lies now.</summary>
    public void BecomeTile(int sortOrder)
    {
        Card.Order = sortOrder;
        var ghost = new Node("Ghost", Card.Node) { IsSwitchedOn = false };
        GhostCard =
            ghost.Add(new Sprite { Picture = Card.Picture, Size = Card.Size, Order = sortOrder - 1, Color = new(0, 0, 0, 0.1f) });
        ghost.SetParent(null);
        DragCollider = Node.Add(new FlatBox { Size = new(DragSize) });
    }

    public void OnDragged()
    {
        DragCollider?.Enabled = false;
        StopAnimatingWiggle();
        GhostCard?.Node.IsSwitchedOn = true;
    }

    /// <summary>Of two tiles that are alike, the other one may be the one that wiggles.</summary>
    public static void OnCorrectDropped() => KivTween.KillTweensWithTag(WiggleTag);

    public void OnDropped() => DragCollider?.Enabled = true;

    public void Wiggle()
    {
        StopAnimatingWiggle();
        var wiggle = Tween.CreateSet(WiggleTag);
        var track = wiggle.AddTrack(0).Loop();
        track.AddTiltTowards(Node, -WiggleDegrees, 0.5f, EaseType.EaseInQuad);
        track.AddTiltTowards(Node, WiggleDegrees, 0.5f, EaseType.EaseInQuad);
        wiggle.Play();
    }

    private void StopAnimatingWiggle() => Tween.Kill(WiggleTag);

    protected override void OnCreated()
    {
        Width = HitArea.Bounds.Size.X;
        TogglePaths(false);
    }

    /// <summary>Both may have left it by now.</summary>
    protected override void OnDestroyed()
    {
        GhostCard?.Node.Destroy();
        Card.Node.Destroy();
    }
}
