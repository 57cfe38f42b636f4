namespace Pelmora.Creations.Images;

/// <summary>Which light counts as shadow and which as highlight, and how grey they are drawn; all from 0 to 1.</summary>
public sealed record ShadowSettings : FilterSettings
{
    public bool EvaluateHighlights { get; init; }

    /// <summary>How many greys are left of the photo.</summary>
    public int PosterizeLevels { get; init; } = 32;

    /// <summary>What is lighter has no shadow.</summary>
    public float ShadWhitePoint { get; init; } = 0.19f;

    /// <summary>From here down, shadows are darkest.</summary>
    public float ShadBlackPoint { get; init; } = 0.1f;
    public float ShadBlackOutput { get; init; } = 0.29f;
    public float LightWhitePoint { get; init; } = 0.99f;

    /// <summary>What is darker has no highlight.</summary>
    public float LightBlackPoint { get; init; } = 0.59f;
    public float LightWhiteOutput { get; init; } = 0.7f;
}

/// <summary>Draws the shadows of a photo in a few greys on white, and its highlights on black.</summary>
public sealed class ShadowProcess : BaseImageProcess
{
    private readonly int[] _levelsHist = new int[256];
    private Color[,] _desaturated = new Color[0, 0];
    private Color[,] _posterized = new Color[0, 0];
    private Color[,] _levelsAdjusted = new Color[0, 0];
    private PixelArray? _highlights;
    private ShadowSettings _settings = new();

    /// <summary>None when the last run was not asked for them.</summary>
    public PixelArray? Highlights => _highlights;

    public override void RunProcess(FilterSettings? settings = null)
    {
        ProcessComplete = false;
        _settings = (ShadowSettings?)settings ?? new();
        _desaturated = Map(Original.Pixels, color => Luminance(color));
        var step = 1f / _settings.PosterizeLevels;
        _posterized = Map(_desaturated, grey => step * MathF.Floor(grey.R / step));
        _levelsAdjusted = Map(_posterized, grey => Shadow(grey.R));
        _highlights = _settings.EvaluateHighlights ? new(Map(_posterized, grey => Highlight(grey.R)), Original.Dims) : null;
        Filtered = new(_levelsAdjusted, Original.Dims);
        ProcessComplete = true;
    }

    /// <summary>Counts how often each light occurs in the photo.</summary>
    public void AnalyzeLevelsDistribution()
    {
        Array.Clear(_levelsHist);
        foreach (var grey in _desaturated)
            _levelsHist[Math.Clamp((int)(grey.R * 256), 0, 255)]++;
    }

    public Texture GetHistogram() => ImageUtil.GetHistogramAsTexture(_levelsHist, new(100, 256), Color.White, new(1, 0, 0));

    private float Shadow(float light) => light > _settings.ShadWhitePoint
        ? 1
        : _settings.ShadBlackOutput
            + (1 - _settings.ShadBlackOutput) * Share(light, _settings.ShadBlackPoint, _settings.ShadWhitePoint);

    private float Highlight(float light) => light < _settings.LightBlackPoint
        ? 0
        : _settings.LightWhiteOutput * Share(light, _settings.LightBlackPoint, _settings.LightWhitePoint);

    private static float Share(float light, float from, float to) =>
        from == to ? 0 : Math.Clamp((light - from) / (to - from), 0, 1);

    private Color[,] Map(Color[,] source, Func<Color, float> light)
    {
        var greys = new Color[Width, Height];
        for (var x = 0; x < Width; x++)
        {
            for (var y = 0; y < Height; y++)
                greys[x, y] = Grey(light(source[x, y]));
        }

        return greys;
    }
}
