namespace Pelmora.Content.DataFiles;

/// <summary>How the drawing tools paint.</summary>
public sealed class BrushesData : DataFile
{
    public List<BrushData> Brushes = [];
    public List<ReplacementBrushData> ReplacementBrushes = [];
}

/// <summary>A stroke is a row of dabs. Assets may be given as paths, of which only the last part counts.</summary>
public sealed class BrushData : BaseData
{
    public string Name = "";
    public string Icon = "";

    /// <summary>What the dabs are painted with.</summary>
    [NamesAsset<Material>(MayBeEmpty = true)] public string BrushMaterial = "";

    /// <summary>A template with a model, when a dab is no square.</summary>
    [NamesAsset<Template>(MayBeEmpty = true)] public string BrushMesh = "";
    [NamesAsset<Texture>(MayBeEmpty = true)] public string Tip = "";
    [NamesAsset<Texture>(MayBeEmpty = true)] public string Pattern = "";
    [NamesAsset<Texture>(MayBeEmpty = true)] public string ExtraImage = "";

    /// <summary>What the whole stroke is laid onto the picture with; none when the dabs go straight onto it.</summary>
    [NamesAsset<Material>(MayBeEmpty = true)] public string StrokeMaterial = "";

    /// <summary>Of a dab, in units of the page.</summary>
    public float Size;

    /// <summary>From dab to dab, as a share of the size.</summary>
    public float Spacing;
    public float AlphaMultiplier;
    public float PatternScale;

    /// <summary>How far the ends get thinner, in sizes.</summary>
    public float TaperLength;
    public EaseType TaperEaseType;

    /// <summary>In degrees.</summary>
    public float Rotation;
    public float StrokeOpacity = 1;

    /// <summary>More dabs for a mere tap, so that it shows.</summary>
    public int ExtraDotDabs;
    public bool RandomRotation;
    public bool GlitterMask;

    /// <summary>What is heard while it paints.</summary>
    [NamesSound(MayBeEmpty = true)] public string SoundId = "";
}

/// <summary>Another brush for a graphics interface that one does not work on.</summary>
public sealed class ReplacementBrushData
{
    public string GraphicsDeviceType = "";
    [NamesEntry(nameof(BrushesData.Brushes))] public string BrushId = "";
    [NamesEntry(nameof(BrushesData.Brushes))] public string ReplacementBrushId = "";
}
