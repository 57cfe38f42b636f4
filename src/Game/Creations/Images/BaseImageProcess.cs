namespace Pelmora.Creations.Images;

/// <summary>What a process can be told; each has a kind of its own.</summary>
public abstract record FilterSettings;

/// <summary>Makes another picture of a picture. It walks through all pixels several times, so it is for still ones.</summary>
public abstract class BaseImageProcess
{
    public PixelArray Original { get; set; } = new(IntVec2.Zero);
    public PixelArray Filtered { get; protected set; } = new(IntVec2.Zero);

    public PixelArray ResultPixels => Filtered;
    public Texture ResultTexture => Filtered.CreateTexture();
    public int Width => Original.W;
    public int Height => Original.H;

    /// <summary>False while it works.</summary>
    public bool ProcessComplete { get; protected set; } = true;

    /// <param name="settings">none for its own</param>
    public abstract void RunProcess(FilterSettings? settings = null);

    public void Process(PixelArray image, FilterSettings? settings = null)
    {
        Original = image;
        RunProcess(settings);
    }

    /// <summary>How light a colour looks, from 0 to 1.</summary>
    protected static float Luminance(Color color) => 0.299f * color.R + 0.587f * color.G + 0.114f * color.B;

    protected static Color Grey(float light) => new(light, light, light);
}
