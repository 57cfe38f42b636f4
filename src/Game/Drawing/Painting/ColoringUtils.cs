namespace Pelmora.Drawing.Painting;

/// <summary>Puts one dab on the page.</summary>
/// <param name="scale">as a share of the brush's full size</param>
/// <param name="rotation">in degrees</param>
public delegate void DabPainter(float scale, Vector2 position, float rotation, BrushContext brush);

/// <summary>Lays out a stroke as a row of dabs.</summary>
public static class ColoringUtils
{
    private const float SmallestStep = 0.25f;
    private const float LongestDot = 10;
    private const int MostDabs = 5_000_000;

    /// <summary>
    /// Walks along the next piece of a stroke and gives the number of dabs that it has laid. The way since the last one is
    /// carried over from piece to piece.
    /// </summary>
    public static int CalculateDabs(IReadOnlyList<Vector2> strokePoints, BrushContext context, DabPainter painter)
    {
        if (strokePoints.Count < 2)
            return 0;

        var brush = context.Brush;
        var walked = context.SegmentLeftOverDist;
        var place = strokePoints[0];
        var count = 0;
        for (var i = 0; i < strokePoints.Count && count <= MostDabs;)
        {
            var dab = TaperedSize(context, place);
            var spacing = MathF.Max(dab * brush.Spacing, SmallestStep);
            var distance = Vector2.Distance(place, strokePoints[i]);
            if (walked + distance < spacing)
            {
                walked += distance;
                place = strokePoints[i++];
                continue;
            }

            if (distance > 0)
                place += (strokePoints[i] - place) * ((spacing - walked) / distance);
            painter(context.DabSize > 0 ? dab / context.DabSize : 0, place, Rotation(context), context);
            context.StrokeDist += spacing;
            walked = 0;
            count++;
        }

        context.SegmentLeftOverDist = walked;
        return count + LayDot(context, place, painter);
    }

    /// <summary>A mere tap would hardly show with most brushes.</summary>
    private static int LayDot(BrushContext context, Vector2 place, DabPainter painter)
    {
        // With a large brush even the first step is long.
        var longest = MathF.Max(LongestDot, context.DabSize * context.Brush.Spacing);
        if (!context.StrokeEnding || context.StrokeDist > longest || context.DabSize <= 0)
            return 0;
        var rotation = Rotation(context);
        for (var i = 0; i < context.Brush.ExtraDotDabs; i++)
            painter(1, place, rotation, context);
        return Math.Max(context.Brush.ExtraDotDabs, 0);
    }

    private static float Rotation(BrushContext context) =>
        context.Brush.RandomRotation ? context.NextChance() * 360 : context.Brush.Rotation;

    /// <summary>The width of the stroke at a place; towards both ends it gets thinner.</summary>
    private static float TaperedSize(BrushContext context, Vector2 place)
    {
        var full = context.DabSize;
        if (context.Brush.TaperLength <= 0)
            return full;

        var taper = MathF.Max(context.Brush.TaperLength * full, SmallestStep);
        var share = MathF.Min(context.StrokeDist / taper, 1);
        if (context.StrokeEnding)
        {
            context.FirstEndingPoint ??= place;
            var toEnd = Vector2.Distance(place, context.StrokeEndPoint);
            var length = MathF.Min(taper, Vector2.Distance(context.StrokeEndPoint, context.FirstEndingPoint.Value));
            if (toEnd < length)
                share = MathF.Min(share, toEnd / length);
        }

        if (share >= 1)
            return full;
        var eased = context.TaperEaseFunc?.Invoke(0, 1, share) ?? share;
        return MathF.Max(Math.Clamp(eased, 0, 1) * full, SmallestStep);
    }
}
