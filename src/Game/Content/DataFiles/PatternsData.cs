namespace Pelmora.Content.DataFiles;

/// <summary>The patterns that a child can roll onto a page.</summary>
public sealed class PatternsData : DataFile
{
    public List<PatternData> Patterns = [];
}

public sealed class PatternData : BaseData
{
    /// <summary>
    /// Its pictures are called so, with "_Thumb", "_Roller" and, for one that a child has made, "_Grad" at the end.
    /// </summary>
    [NamesAsset<Picture>(Suffix = "_Thumb"), NamesAsset<Picture>(Suffix = "_Roller")] public string TextureThumb = "";

    /// <summary>An id of <see cref="RoughPatternsData"/>.</summary>
    [NamesEntry<RoughPatternsData>(nameof(RoughPatternsData.Patterns))] public string RoughPatternId = "";

    /// <summary>A child has made it.</summary>
    public bool UserGenerated;
    public List<Color> InputColors = [];

    /// <summary>A copy has colours of its own.</summary>
    internal override BaseData Clone()
    {
        var copy = (PatternData)base.Clone();
        copy.InputColors = [.. InputColors];
        return copy;
    }
}
