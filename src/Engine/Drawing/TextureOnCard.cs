using System.Buffers;
using System.Runtime.InteropServices;
using Pelmora.Engine.Platform;
using Silk.NET.OpenGL;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// The copy of a picture that the graphics card draws from. There the colours are premultiplied, so that edges stay clean.
/// </summary>
internal sealed unsafe class TextureOnCard : IDisposable
{
    // Filling a texture must not take away one that is about to be drawn with.
    private const TextureUnit FillingUnit = TextureUnit.Texture14;

    private readonly long _pressure;
    private Wrap _wrap = (Wrap)(-1);
    private Filter _filter = (Filter)(-1);
    private bool _hasSmallCopies;
    private int _readAt = -1;
    private bool _isFilled;

    /// <param name="waitsForCollector">Nobody will dispose of it.</param>
    public TextureOnCard(GraphicsDevice device, int width, int height, bool waitsForCollector)
    {
        (Device, Width, Height) = (device, width, height);
        Id = device.Gl.GenTexture();
        // The collector only sees this small object, and would let the card fill up.
        _pressure = waitsForCollector ? Width * Height * 4L : 0;
        if (_pressure > 0)
            GC.AddMemoryPressure(_pressure);
    }

    ~TextureOnCard() => Dispose();

    public GraphicsDevice Device { get; }
    public uint Id { get; }
    public int Width { get; }
    public int Height { get; }

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        if (_pressure > 0)
            GC.RemoveMemoryPressure(_pressure);
        Device.Release(new(CardResourceKind.Texture, Id));
    }

    /// <summary>Makes room for a picture that only the card will draw into.</summary>
    public void Reserve()
    {
        StartWhole();
        Put(0, Width, Height, null);
    }

    /// <summary>Fills the picture without smaller copies, for what changes often.</summary>
    public void Write(ReadOnlySpan<byte> rgba)
    {
        // In strips, because the pool keeps whatever it has once lent.
        const int RowsAtOnce = 32;
        var multiplied = ArrayPool<byte>.Shared.Rent(RowsAtOnce * Width * 4);
        if (!_isFilled || _hasSmallCopies)
            Reserve();
        for (var row = 0; row < Height; row += RowsAtOnce)
        {
            var rows = Math.Min(RowsAtOnce, Height - row);
            Premultiply(rgba.Slice(row * Width * 4, rows * Width * 4), multiplied);
            fixed (byte* start = multiplied)
                Write(new(0, row, Width, rows), (uint*)start, Width);
        }

        ArrayPool<byte>.Shared.Return(multiplied);
    }

    /// <summary>Changes a part, with colours that are premultiplied already.</summary>
    public void Write(PixelArea area, uint* pixels, int pixelsInARow)
    {
        Start(hasSmallCopies: false);
        Device.Gl.PixelStore(PixelStoreParameter.UnpackRowLength, pixelsInARow);
        Device.Gl.TexSubImage2D(
            TextureTarget.Texture2D, 0, area.Left, area.Bottom, (uint)area.Width, (uint)area.Height, PixelFormat.Rgba,
            PixelType.UnsignedByte, pixels);
        Device.Gl.PixelStore(PixelStoreParameter.UnpackRowLength, 0);
    }

    public void Write(CardPicture picture, int firstCopy)
    {
        Start(hasSmallCopies: true);
        for (var i = firstCopy; i < picture.Copies.Count; i++)
            Put(i - firstCopy, picture.Copies[i].Width, picture.Copies[i].Height, (byte*)picture.Copies[i].GetPixels());
    }

    /// <summary>
    /// Fills a picture that is white wherever it is anything, with a quarter of the memory. Its width is a multiple of four.
    /// </summary>
    public void WriteAlpha(ReadOnlySpan<byte> values)
    {
        StartWhole();
        // Premultiplied, white is as strong as its alpha.
        foreach (var part in (ReadOnlySpan<TextureParameterName>)
            [TextureParameterName.TextureSwizzleR, TextureParameterName.TextureSwizzleG, TextureParameterName.TextureSwizzleB,
                TextureParameterName.TextureSwizzleA])
            Device.Gl.TexParameter(TextureTarget.Texture2D, part, (int)GLEnum.Red);
        fixed (byte* start = values)
            Device.Gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.R8, (uint)Width, (uint)Height, 0, PixelFormat.Red,
                PixelType.UnsignedByte, start);
    }

    /// <summary>
    /// Mesa's software renderer begins to draw into a texture while some of its threads still read from it for an earlier
    /// call. Whoever draws there waits for them.
    /// </summary>
    public void WaitForReaders()
    {
        if (Device.IsSoftware && _readAt == Device.FinishCount)
            Device.Finish();
    }

    public void Bind(int unit, Wrap wrap, Filter filter)
    {
        _readAt = Device.FinishCount;
        var gl = Device.Gl;
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        gl.BindTexture(TextureTarget.Texture2D, Id);
        if (_wrap != wrap)
        {
            _wrap = wrap;
            var mode = wrap switch
            {
                Wrap.Repeat => GLEnum.Repeat,
                Wrap.Mirror => GLEnum.MirroredRepeat,
                _ => GLEnum.ClampToEdge,
            };
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)mode);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)mode);
        }

        if (_filter != filter)
        {
            _filter = filter;
            var isSmooth = filter == Filter.Smooth;
            // A processor takes twice as long to mix two of the small copies. It takes one, and rather the sharper.
            var fromCopies = Device.IsSoftware ? GLEnum.LinearMipmapNearest : GLEnum.LinearMipmapLinear;
            var shrinking = !isSmooth ? GLEnum.Nearest : _hasSmallCopies ? fromCopies : GLEnum.Linear;
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureLodBias, Device.IsSoftware ? -0.3f : 0);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)shrinking);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter,
                (int)(isSmooth ? GLEnum.Linear : GLEnum.Nearest));
        }
    }

    private void Put(int copy, int width, int height, byte* pixels)
    {
        Device.Gl.TexImage2D(
            TextureTarget.Texture2D, copy, InternalFormat.Rgba8, (uint)width, (uint)height, 0, PixelFormat.Rgba,
            PixelType.UnsignedByte, pixels);
        _isFilled = true;
    }

    /// <summary>For a picture whose only copy comes next.</summary>
    private void StartWhole()
    {
        Start(hasSmallCopies: false);
        // Otherwise a processor that draws keeps room for small copies, too.
        Device.Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.Linear);
        _filter = (Filter)(-1);
    }

    private void Start(bool hasSmallCopies)
    {
        if (_readAt == Device.FinishCount)
            Device.Flush();
        Device.Gl.ActiveTexture(FillingUnit);
        Device.Gl.BindTexture(TextureTarget.Texture2D, Id);
        if (_hasSmallCopies != hasSmallCopies)
            _filter = (Filter)(-1);
        _hasSmallCopies = hasSmallCopies;
    }

    public static void Premultiply(ReadOnlySpan<byte> rgba, Span<byte> result)
    {
        var pixels = MemoryMarshal.Cast<byte, uint>(rgba);
        var multiplied = MemoryMarshal.Cast<byte, uint>(result);
        for (var i = 0; i < pixels.Length; i++)
        {
            var (pixel, alpha) = (pixels[i], pixels[i] >> 24);
            // Most pixels are opaque, and so is all of a film.
            multiplied[i] = alpha == byte.MaxValue
                ? pixel
                : Part(pixel, alpha) | Part(pixel >> 8, alpha) << 8 | Part(pixel >> 16, alpha) << 16 | alpha << 24;
        }

        // The same as dividing by 255 and rounding, without the division.
        static uint Part(uint part, uint alpha)
        {
            var product = (part & byte.MaxValue) * alpha + 128;
            return product + (product >> 8) >> 8;
        }
    }

    public static void Unpremultiply(Span<byte> rgba)
    {
        for (var i = 0; i + 3 < rgba.Length; i += 4)
        {
            var alpha = rgba[i + 3];
            if (alpha is 0 or 255)
                continue;
            for (var part = i; part < i + 3; part++)
                rgba[part] = (byte)Math.Min((rgba[part] * 255 + alpha / 2) / alpha, 255);
        }
    }
}
