namespace Pelmora.Content.Items;

/// <summary>A pattern that a child can roll onto a page.</summary>
public sealed class PatternItem : BaseInventoryData
{
    private readonly PatternData _data;
    private readonly RoughPatternData _template;

    public PatternItem(PatternData data, RoughPatternData template) => (Id, _data, _template) = (data.Id, data, template);

    public string Name => _data.TextureThumb;

    /// <summary>The brush that paints it.</summary>
    public string BrushId => _template.BushPresetId;

    /// <summary>As RRGGBB.</summary>
    public string BaseColor => _template.BaseColor;
    public float PatternScale => _template.PatternScale;
    public IReadOnlyList<ColorMapData> ColorMap => _template.ColorMap;
    public IReadOnlyList<Color> InputColors => _data.InputColors;

    /// <summary>It came with the game; no child has made it.</summary>
    public bool BasicType => !_data.UserGenerated;

    public Picture? Thumbnail { get; set; }
    public Picture? Roller { get; set; }

    /// <summary>What repeats.</summary>
    public Texture? TemplateImage { get; set; }

    /// <summary>Only of one that a child has made.</summary>
    public Texture? GradientImage { get; set; }

    public override string ToString() =>
        $"Pattern: {Name} - ID: {Id}{Environment.NewLine}    Brush: {BrushId}{Environment.NewLine}";
}
