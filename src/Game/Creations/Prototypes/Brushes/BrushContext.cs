namespace Pelmora.Creations.Prototypes.Brushes;

/// <summary>What a brush is made of.</summary>
public sealed class BrushInfo
{
    public Texture? Tip { get; set; }

    /// <summary>The width of a full dab, in pixels.</summary>
    public float Size { get; set; } = 30;

    /// <summary>From dab to dab, as a share of their size.</summary>
    public float Spacing { get; set; } = 0.1f;

    /// <summary>How soon a stroke reaches its full width, in multiples of the size.</summary>
    public float TaperLength { get; set; } = 3;
    public EaseType TaperEaseType { get; set; } = EaseType.EaseOutCubic;
}

/// <summary>One print of the brush.</summary>
/// <param name="Scale">as a share of the brush's size</param>
public readonly record struct DabInfo(Vector2 Pos, float Rot = 0, float Scale = 1);

/// <summary>A brush, and how far its stroke has come.</summary>
public sealed class BrushContext
{
    private const float Smallest = 0.25f;

    private Easing.Function? _taperEaseFunc;

    public BrushInfo Brush { get; } = new();

    /// <summary>Its tip, pattern and colour.</summary>
    public Material BrushMaterialInstance { get => field ?? Material.Flat; set; }

    /// <summary>The shape of a dab of size 1; a square when there is none.</summary>
    public Mesh? BrushMesh { get; set; }

    /// <summary>The way since the last dab; it is carried on from one piece of the stroke to the next.</summary>
    public float SegmentLeftOverDist { get; private set; }
    public float StrokeDist { get; private set; }

    /// <summary>Where the stroke ends, as soon as that is known.</summary>
    public Vector2? StrokeEndPoint { get; private set; }

    /// <summary>How far the brush had come by then.</summary>
    public Vector2? FirstEndingPoint { get; private set; }

    public void StartStroke()
    {
        (SegmentLeftOverDist, StrokeDist, StrokeEndPoint, FirstEndingPoint) = (0, 0, null, null);
        _taperEaseFunc = Easing.EaseFunction(Brush.TaperEaseType);
    }

    public void EndStroke(Vector2 endPoint) => (StrokeEndPoint, FirstEndingPoint) = (endPoint, null);

    /// <summary>Lays dabs along the next piece of the stroke, at even distances.</summary>
    public void CalculateDabs(IReadOnlyList<Vector2> points, List<DabInfo> dabs)
    {
        if (points.Count < 2)
            return;

        var place = points[0];
        for (var i = 0; i < points.Count;)
        {
            var size = SizeAt(place);
            var spacing = MathF.Max(size * Brush.Spacing, Smallest);
            var distance = Vector2.Distance(place, points[i]);
            if (SegmentLeftOverDist + distance < spacing)
            {
                SegmentLeftOverDist += distance;
                place = points[i++];
                continue;
            }

            if (distance > 0)
                place += (points[i] - place) * ((spacing - SegmentLeftOverDist) / distance);
            dabs.Add(new(place, Scale: Brush.Size == 0 ? 0 : size / Brush.Size));
            StrokeDist += spacing;
            SegmentLeftOverDist = 0;
        }
    }

    /// <summary>The stroke is thin at both ends.</summary>
    private float SizeAt(Vector2 place)
    {
        var taper = MathF.Max(Brush.Size * Brush.TaperLength, Smallest);
        var share = StrokeDist / taper;
        if (StrokeEndPoint is { } end)
        {
            FirstEndingPoint ??= place;
            var length = MathF.Min(taper, Vector2.Distance(end, FirstEndingPoint.Value));
            var left = Vector2.Distance(place, end);
            if (left < length)
                share = MathF.Min(share, left / length);
        }

        if (share >= 1)
            return Brush.Size;
        var eased = _taperEaseFunc?.Invoke(0, 1, share) ?? share;
        return MathF.Max(Math.Clamp(eased, 0, 1) * Brush.Size, Smallest);
    }
}
