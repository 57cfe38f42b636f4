namespace Pelmora.Content.DataFiles;

/// <summary>What the patterns are made from.</summary>
public sealed class RoughPatternsData : DataFile
{
    public List<RoughPatternData> Patterns = [];
}

public sealed class RoughPatternData : BaseData
{
    /// <summary>The picture that repeats.</summary>
    [NamesAsset<Texture>] public string PatternId = "";

    /// <summary>The brush that paints it.</summary>
    [NamesEntry<BrushesData>(nameof(BrushesData.Brushes))] public string BushPresetId = "";

    /// <summary>As RRGGBB.</summary>
    [NamesColor] public string BaseColor = "";
    public float PatternScale;
    public List<ColorMapData> ColorMap = [];
}

/// <summary>Which greys of a pattern take one of its colours.</summary>
public sealed class ColorMapData : BaseData
{
    public float Point;
    public float Range;
}
