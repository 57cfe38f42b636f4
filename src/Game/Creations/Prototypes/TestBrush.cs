/*
 * Breaks pointer moves into closely spaced points and remembers the last one that lay on the page,
 * while two small density stamps are filled for a brush. Reset fills the stamps and looks up the
 * page's rectangle in the scene. StartDraw must come before ContinueDraw, which measures from the
 * last accepted point and picks a single point, a line or a curve by the distance. All of them
 * pass their points through Offer, which drops what is off the page.
 */
using Pelmora.Creations.Prototypes.PhotoFilter;

namespace Pelmora.Creations.Prototypes;

/// <summary>How dense each pixel of a brush's print is.</summary>
public sealed class Stamp(IntVec2 size)
{
    public IntVec2 Size { get; } = size;
    public float[,] Shape { get; } = new float[size.X, size.Y];
}

/// <summary>Follows a stroke over the page of the photo bench, point by point. It paints nothing yet.</summary>
public sealed class TestBrush
{
    private const int Margin = 10;
    private const float LineGap = 4;
    private const float CurveGap = 16;

    /// <summary>
    /// Indexed by the position along a side of CircleBrush, so it needs as many entries as that
    /// side has pixels.
    /// </summary>
    private static readonly float[] RoundEdge = [0, 0, 0.36f, 0.67f, 0.9f, 0.9f, 0.67f, 0.36f, 0, 0];

    private ArtCanvas? _page;

    public TestBrush() => Reset();

    public IntVec2 RectPos { get; private set; }
    public IntVec2 RectSize { get; private set; }
    public bool IsDrawing { get; private set; }

    /// <summary>The latest point on the page.</summary>
    public Vector2 LastScreenPos { get; private set; }
    public IntVec2 LastIntPos { get; private set; }
    public Vector2 LastDirection { get; private set; }
    public Stamp CircleBrush { get; } = new(new(10, 10));
    public Stamp FadedCircle { get; } = new(new(7, 7));

    public void Reset()
    {
        DefineCircle();
        DefineFadedCircle();
        _page = SceneTree.Current.All().Where(node => node.Name == "Canvas").Select(node => node.Find<ArtCanvas>())
            .FirstOrDefault(page => page != null);
        _page?.Initialize();
        if (_page?.PageRect is { } page)
            (RectPos, RectSize) = (Whole(page.FindInParents<Canvas>()!.ScreenPoint(page)), Whole(page.UseBox().Size));
    }

    public void StartDraw(Vector2 point)
    {
        IsDrawing = true;
        Offer(point);
    }

    public void ContinueDraw(Vector2 point)
    {
        // Movement within one whole pixel is ignored.
        if (Whole(point) == LastIntPos)
            return;
        var way = Vector2.Abs(point - LastScreenPos);
        // The longer axis counts: a move of (3, 12) has a gap of 12 and becomes a line.
        var gap = MathF.Max(way.X, way.Y);
        if (gap < LineGap)
            Offer(point);
        else if (gap >= CurveGap && LastDirection.LengthSquared() >= 1e-10f)
            DrawCurve(point, gap);
        else
            DrawLine(point, gap);
    }

    public void EndDraw() => IsDrawing = false;
    public void ClearArtCanvas() => (LastScreenPos, LastDirection) = (default, default);

    private void DrawLine(Vector2 point, float gap)
    {
        // Offer moves LastScreenPos, so the start is kept for the whole loop.
        var start = LastScreenPos;
        for (var i = 0; i <= (int)gap; i++)
            Offer(Vector2.Lerp(start, point, Math.Clamp(i / gap, 0, 1)));
        LastDirection = Direction(start, point);
    }

    private void DrawCurve(Vector2 point, float gap)
    {
        var samples = new Vector2[(int)gap];
        // The middle control point lies ahead along the last direction, so the curve leaves the
        // way the stroke arrived. A gap of 20 puts it 8 pixels out.
        BezierCurve.Bezier2D([LastScreenPos, LastScreenPos + LastDirection * (0.4f * gap), point], samples);
        foreach (var sample in samples.AsSpan(1))
            Offer(sample);
        LastDirection = Direction(samples[^2], samples[^1]);
    }

    /// <summary>Takes the point if it is on the page.</summary>
    private void Offer(Vector2 point)
    {
        var place = Whole(point);
        // With no page found yet the size is zero, the end lies before the start, and no point is
        // accepted.
        var end = RectPos + RectSize - new IntVec2(Margin, Margin);
        if (place.X >= RectPos.X && place.Y >= RectPos.Y && place.X <= end.X && place.Y <= end.Y)
            (LastScreenPos, LastIntPos) = (point, place);
    }

    private void DefineCircle()
    {
        var (shape, last) = (CircleBrush.Shape, CircleBrush.Size.X - 1);
        for (var i = 0; i <= last; i++)
        {
            for (var j = 0; j <= last; j++)
            {
                var isEdge = i == 0 || j == 0 || i == last || j == last;
                var isCorner = (i == 1 || i == last - 1) && (j == 1 || j == last - 1);
                // Row 0 reads the table by j and column 0 by i, so [0, 4] and [4, 0] are both 0.9.
                shape[i, j] = isEdge ? RoundEdge[i is 0 || i == last ? j : i] : isCorner ? 0.5f : 1;
            }
        }
    }

    private void DefineFadedCircle()
    {
        for (var i = 0; i < FadedCircle.Size.X; i++)
        {
            // Density is 1 at [3, 3] and falls by 0.25 per pixel of distance, to 0.25 at [0, 3].
            for (var j = 0; j < FadedCircle.Size.Y; j++)
                FadedCircle.Shape[i, j] = 1 - 0.25f * new Vector2(3 - i, 3 - j).Length();
        }
    }

    private static IntVec2 Whole(Vector2 point) => new((int)point.X, (int)point.Y);

    /// <summary>
    /// Zero for points that nearly coincide, as normalizing no length gives NaN; ContinueDraw then
    /// draws a line.
    /// </summary>
    private static Vector2 Direction(Vector2 from, Vector2 to) =>
        Vector2.Distance(from, to) > 1e-5f ? Vector2.Normalize(to - from) : Vector2.Zero;
}
