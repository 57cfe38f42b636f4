namespace Pelmora.Drawing.Painting;

/// <summary>What one painter holds in its hand, and how far its stroke has come.</summary>
public sealed class BrushContext
{
    private ulong _chance;
    private (float LeftOver, float Dist, ulong Chance) _mark;

    /// <summary>A copy, so that a child's wishes never change the brush for everybody.</summary>
    public BrushItem Brush { get; } = new();
    public Material? BrushMaterialInstance { get; set; }

    /// <summary>Lays the finished stroke onto the picture; none for brushes that just cover what is there.</summary>
    public Material? StrokeMaterialInstance { get; set; }
    public Color Color { get; private set; }

    /// <summary>The way since the last dab.</summary>
    public float SegmentLeftOverDist { get; set; }
    public float StrokeDist { get; set; }

    /// <summary>The piece of line that is to be painted next.</summary>
    public List<Vector2> StrokeSegmentPoints { get; } = [];
    public bool StrokeEnding { get; private set; }
    public Vector2 StrokeEndPoint { get; private set; }

    /// <summary>How far the brush had come when the end became known.</summary>
    public Vector2? FirstEndingPoint { get; set; }
    public Easing.Function? TaperEaseFunc { get; private set; }

    /// <summary>What the next stroke will be remembered with.</summary>
    public StrokeData PlaceholderStrokeData { get; } = new();
    public float PatternScaleAdjustment { get; set; } = 1;

    /// <summary>The size that the child has chosen for the tool.</summary>
    public float BrushSizeModifier { get; set; } = 1;

    /// <summary>The width of a full dab.</summary>
    public float DabSize => Brush.Size * BrushSizeModifier;

    /// <summary>Takes another brush, or the same one as it comes from the box.</summary>
    public void SetBrush(BrushItem brush)
    {
        Brush.ApplyItem(brush);
        BrushMaterialInstance = brush.BrushMaterial?.Copy();
        StrokeMaterialInstance = brush.StrokeMaterial?.Copy();
        ReapplyAll();
    }

    public void SetTool(BrushItem brush)
    {
        SetScale(1);
        SetBrush(brush);
        // The colour of a pattern goes with the tool that had it.
        ApplyBrushColor(PlaceholderStrokeData.StrokeColor);
        PlaceholderStrokeData.SetTool(brush.Id);
        PlaceholderStrokeData.StrokeSize = brush.Size;
    }

    public void SetScale(float scale) => PlaceholderStrokeData.ScaleModifier = BrushSizeModifier = scale;

    public void SetSize(float size) => PlaceholderStrokeData.StrokeSize = Brush.Size = size;

    public void SetColor(Color color)
    {
        ApplyBrushColor(color);
        PlaceholderStrokeData.StrokeColor = color;
    }

    /// <summary>The pattern brings its own colours, so that of the stroke stays what the child has chosen.</summary>
    /// <param name="brush">as it comes from the box, without an earlier pattern or stamp</param>
    public void SetPattern(PatternItem pattern, BrushItem brush)
    {
        SetBrush(brush);
        (Brush.Pattern, Brush.ExtraImage, Brush.PatternScale) =
            (pattern.TemplateImage, pattern.GradientImage, pattern.PatternScale);
        if (Color.TryParse(pattern.BaseColor, out var color))
            ApplyBrushColor(color);
        PlaceholderStrokeData.PatternId = pattern.Id;
    }

    public void SetStamp(StampItem stamp)
    {
        Brush.Tip = stamp.Stamp?.Texture;
        PlaceholderStrokeData.StampId = stamp.Id;
    }

    public void StartStroke(Vector2 point)
    {
        StrokeDist = 0;
        (StrokeEnding, StrokeEndPoint, FirstEndingPoint) = (false, default, null);
        // A little more than a full step, so that the first dab falls on the first point.
        SegmentLeftOverDist = Brush.Spacing * DabSize + 0.1f;
        TaperEaseFunc = Easing.EaseFunction(Brush.TaperEaseType);
        // The same stroke must fall out the same each time it is drawn anew.
        _chance = BitConverter.SingleToUInt32Bits(point.X) | (ulong)BitConverter.SingleToUInt32Bits(point.Y) << 32;
        ApplyBrush();
    }

    public void EndStroke(Vector2 point) => (StrokeEndPoint, StrokeEnding, FirstEndingPoint) = (point, true, null);

    /// <summary>What is painted after this is only tried out, until <see cref="GoBackToMark"/>.</summary>
    public void Mark() => _mark = (SegmentLeftOverDist, StrokeDist, _chance);

    public void GoBackToMark() => (SegmentLeftOverDist, StrokeDist, _chance) = _mark;

    /// <summary>From 0 up to 1, always in the same order for the same stroke.</summary>
    public float NextChance()
    {
        _chance = _chance * 6364136223846793005 + 1442695040888963407;
        return (_chance >> 40) / (float)(1 << 24);
    }

    /// <summary>Gives the materials what the brush says.</summary>
    public void ApplyBrush()
    {
        var tiling = new Vector2(Brush.PatternScale * PatternScaleAdjustment);
        if (BrushMaterialInstance is { } dabs)
        {
            if (Brush.Tip != null)
                dabs.Set("_MainTex", Brush.Tip);
            SetPattern(dabs, tiling);
            SetIfKnown(dabs, "_ExtraTex", Brush.ExtraImage);
            if (dabs.Has("_AlphaScale"))
                dabs.Set("_AlphaScale", Brush.AlphaMultiplier);
        }

        if (StrokeMaterialInstance is { } stroke)
        {
            if (stroke.Has("_Opacity"))
                stroke.Set("_Opacity", Brush.StrokeOpacity);
            SetPattern(stroke, tiling);
            SetIfKnown(stroke, "_ExtraTex", Brush.ExtraImage);
        }
    }

    public void ApplyBrushColor(Color color)
    {
        Color = color;
        BrushMaterialInstance?.Set("_Color", color);
        StrokeMaterialInstance?.Set("_Color", color);
    }

    public void ReapplyAll()
    {
        ApplyBrush();
        ApplyBrushColor(Color);
    }

    private void SetPattern(Material material, Vector2 tiling)
    {
        if (Brush.Pattern == null || !material.Has("_PatternTex"))
            return;
        material.Set("_PatternTex", Brush.Pattern);
        material.SetTiling("_PatternTex", tiling);
    }

    private static void SetIfKnown(Material material, string property, Texture? texture)
    {
        if (material.Has(property))
            material.Set(property, texture);
    }
}
