using Pelmora.Engine.Content;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

public enum Wrap
{
    Clamp,
    Repeat,
    Mirror,
}

public enum Filter
{
    Smooth,
    Pixels,
}

/// <summary>A picture on the graphics card. Row 0 is the bottom; colours are not premultiplied for whoever reads or writes them.</summary>
public class Texture : IAsset<Texture>
{
    public static string Kind => "picture";

    public int Width { get; protected set; }
    public int Height { get; protected set; }
    public Wrap Wrap { get; set; }
    public Filter Filter { get; set; }

    public static Texture Read(AssetFile file) => throw new NotImplementedException();

    /// <summary>An empty, clear picture.</summary>
    public static Texture Create(int width, int height) => throw new NotImplementedException();

    /// <summary>From r, g, b, a bytes, bottom row first.</summary>
    public static Texture FromPixels(int width, int height, ReadOnlySpan<byte> rgba) => throw new NotImplementedException();

    /// <summary>From the bytes of a PNG, JPEG or WebP, told by their content; none when they are damaged.</summary>
    public static Texture? Decode(ReadOnlySpan<byte> file) => throw new NotImplementedException();

    /// <summary>Reads the picture back from the card when it was drawn there.</summary>
    public byte[] GetPixels() => throw new NotImplementedException();
    public void SetPixels(ReadOnlySpan<byte> rgba) => throw new NotImplementedException();
    public Color GetPixel(int x, int y) => throw new NotImplementedException();

    /// <summary>Shows on screen with the next drawing; many changes cost one upload.</summary>
    public void SetPixel(int x, int y, Color color) => throw new NotImplementedException();

    public byte[] EncodePng() => throw new NotImplementedException();

    /// <param name="quality">0 to 100</param>
    public byte[] EncodeJpeg(int quality) => throw new NotImplementedException();
}

/// <summary>A texture that cameras and materials draw into.</summary>
public sealed class RenderTarget : Texture
{
    /// <param name="samples">0, 2 or 4 for smooth edges</param>
    public RenderTarget(int width, int height, int samples = 0, bool hasDepth = true) => throw new NotImplementedException();

    public void Clear(Color color) => throw new NotImplementedException();

    /// <summary>Draws a picture over the whole target through a material, which gets it as "_MainTex".</summary>
    public void Blit(Texture source, Material? through = null) => throw new NotImplementedException();
}
