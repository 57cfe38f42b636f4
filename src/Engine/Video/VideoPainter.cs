using System.Runtime.InteropServices;
using SkiaSharp;

namespace Pelmora.Engine.Video;

/// <summary>Makes the pixels of a film's frames, in any order, for one thread at a time.</summary>
public sealed class VideoPainter(VideoFile film) : IDisposable
{
    /// <summary>Enough for all cels of a scene; those that were not seen for the longest time make room.</summary>
    private const long MostKeptBytes = 32 << 20;
    private const int MostCelsInFrame = 2000;

    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);

    private readonly OrderedDictionary<int, SKImage> _kept = [];
    private readonly SKPaint _paint = new() { IsAntialias = true };
    private uint[] _drawnSoFar = [];
    private long _keptBytes;

    /// <summary>Fills in r, g, b, a bytes, top row first. Throws <see cref="InvalidDataException"/> for a damaged frame.</summary>
    public unsafe void Paint(int frame, Span<byte> pixels)
    {
        var info = new SKImageInfo(film.Width, film.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        ArgumentOutOfRangeException.ThrowIfLessThan(pixels.Length, info.BytesSize);
        var bytes = film.ReadFrame(frame).Span;
        fixed (byte* place = pixels)
        {
            if (bytes.StartsWith(PlacedCel.Mark))
            {
                using var surface = SKSurface.Create(info, (nint)place);
                PaintCels(surface.Canvas, MemoryMarshal.Cast<byte, PlacedCel>(bytes[PlacedCel.Mark.Length..]));
                return;
            }

            using var data = SKData.CreateCopy(bytes);
            using var codec = SKCodec.Create(data);
            if (codec?.Info.Size != info.Size || codec.GetPixels(info, (nint)place) is not (SKCodecResult.Success or SKCodecResult.IncompleteInput))
                throw new InvalidDataException($"picture {frame} is damaged");
        }
    }

    public void Dispose()
    {
        ForgetDownTo(0);
        _paint.Dispose();
    }

    private void PaintCels(SKCanvas canvas, ReadOnlySpan<PlacedCel> cels)
    {
        if (cels.Length > MostCelsInFrame)
            throw new InvalidDataException($"a frame has {cels.Length} cels");
        canvas.Clear(SKColors.White);
        foreach (var cel in cels)
        {
            ForgetDownTo(MostKeptBytes);
            canvas.SetMatrix(new SKMatrix(cel.Place.M11, cel.Place.M21, cel.Place.M31, cel.Place.M12, cel.Place.M22, cel.Place.M32, 0, 0, 1));
            _paint.Color = SKColors.White.WithAlpha(cel.Opacity);
            if (cel.Drawn == PlacedCel.Whole)
                canvas.DrawImage(Find(cel.Cel), 0, 0, Smooth, _paint);
            else
                PaintUnfinished(canvas, Find(cel.Cel), Find(cel.OrderCel), cel.Drawn);
        }
    }

    private unsafe void PaintUnfinished(SKCanvas canvas, SKImage picture, SKImage order, byte drawn)
    {
        if (picture.Info.Size != order.Info.Size)
            throw new InvalidDataException("a cel and its order differ in size");
        using var colorMap = picture.PeekPixels();
        using var greyMap = order.PeekPixels();
        var colors = colorMap.GetPixelSpan<uint>();
        var greys = greyMap.GetPixelSpan<uint>();
        if (_drawnSoFar.Length < colors.Length)
            _drawnSoFar = new uint[colors.Length];
        for (var i = 0; i < colors.Length; i++)
            _drawnSoFar[i] = (byte)greys[i] <= drawn ? colors[i] : 0;
        fixed (uint* place = _drawnSoFar)
        {
            using var unfinished = SKImage.FromPixels(picture.Info, (nint)place);
            canvas.DrawImage(unfinished, 0, 0, Smooth, _paint);
        }
    }

    private SKImage Find(int cel)
    {
        if (!_kept.Remove(cel, out var picture))
        {
            picture = Unpack(cel);
            _keptBytes += picture.Info.BytesSize;
        }

        _kept.Add(cel, picture);
        return picture;
    }

    private SKImage Unpack(int cel)
    {
        using var data = SKData.CreateCopy(film.ReadCel(cel).Span);
        using var codec = SKCodec.Create(data);
        using var bitmap = codec is { Info: { Width: <= VideoFile.LongestSide, Height: <= VideoFile.LongestSide } info }
            ? SKBitmap.Decode(codec, new(info.Width, info.Height, SKColorType.Rgba8888, info.IsOpaque ? SKAlphaType.Opaque : SKAlphaType.Premul))
            : null;
        if (bitmap == null)
            throw new InvalidDataException($"cel {cel} is damaged");
        bitmap.SetImmutable();
        return SKImage.FromBitmap(bitmap);
    }

    private void ForgetDownTo(long bytes)
    {
        while (_keptBytes > bytes)
        {
            using var oldest = _kept.GetAt(0).Value;
            _kept.RemoveAt(0);
            _keptBytes -= oldest.Info.BytesSize;
        }
    }
}
