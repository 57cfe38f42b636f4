using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Pelmora.Engine.Video;

/// <summary>
/// Paints the frames of a film, in any order, for one thread at a time. What lies as it did in the frame before is not painted
/// again, which is most of a scene.
/// </summary>
public sealed class VideoPainter(VideoFile film) : IDisposable
{
    /// <summary>Enough for all cels of a scene; those that were not seen for the longest time make room.</summary>
    private const long MostKeptBytes = 32 << 20;
    private const int MostCelsInFrame = 2000;

    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);

    private readonly SKBitmap _picture = new(film.Width, film.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
    private readonly OrderedDictionary<int, SKImage> _kept = [];
    private readonly SKPaint _paint = new();
    private readonly SKRegion _changed = new();
    private List<LaidCel> _shown = [];
    private List<LaidCel> _coming = [];
    private uint[] _drawnSoFar = [];
    private long _keptBytes;

    /// <summary>
    /// r, g, b, a bytes, top row first, until the next call. Throws <see cref="InvalidDataException"/> for a damaged frame.
    /// </summary>
    public ReadOnlySpan<byte> Paint(int frame)
    {
        var bytes = film.ReadFrame(frame).Span;
        if (bytes.StartsWith(PlacedCel.Mark))
            PaintCels(MemoryMarshal.Cast<byte, PlacedCel>(bytes[PlacedCel.Mark.Length..]));
        else
            UnpackWhole(bytes, frame);
        return _picture.GetPixelSpan();
    }

    public void Dispose()
    {
        ForgetDownTo(0);
        _paint.Dispose();
        _changed.Dispose();
        _picture.Dispose();
    }

    private void UnpackWhole(ReadOnlySpan<byte> jpeg, int frame)
    {
        _shown.Clear();
        using var data = SKData.CreateCopy(jpeg);
        using var codec = SKCodec.Create(data);
        if (codec?.Info.Size != _picture.Info.Size
            || codec.GetPixels(_picture.Info, _picture.GetPixels())
                is not (SKCodecResult.Success or SKCodecResult.IncompleteInput))
            throw new InvalidDataException($"picture {frame} is damaged");
    }

    private void PaintCels(ReadOnlySpan<PlacedCel> cels)
    {
        if (cels.Length > MostCelsInFrame)
            throw new InvalidDataException($"a frame has {cels.Length} cels");
        FindChanges(cels);
        // Should a cel be damaged, the next frame is painted whole.
        _shown.Clear();
        using var canvas = new SKCanvas(_picture);
        canvas.ClipRegion(_changed);
        canvas.Clear(SKColors.White);
        foreach (var (cel, area) in _coming)
        {
            ForgetDownTo(MostKeptBytes);
            // Also what need not be painted now is still in use.
            var picture = Find(cel.Cel);
            if (!_changed.Intersects(area))
                continue;
            canvas.SetMatrix(MatrixOf(cel));
            _paint.Color = SKColors.White.WithAlpha(cel.Opacity);
            // It takes half of the time, and upright edges need none.
            _paint.IsAntialias = cel.Place is not { M12: 0, M21: 0 };
            if (cel.Drawn == PlacedCel.Whole)
                canvas.DrawImage(picture, 0, 0, Smooth, _paint);
            else
                PaintUnfinished(canvas, picture, Find(cel.OrderCel), cel.Drawn);
        }

        (_shown, _coming) = (_coming, _shown);
    }

    /// <summary>
    /// Goes through both frames from back to front: what is only in one of them, or elsewhere in the order, has changed.
    /// </summary>
    private void FindChanges(ReadOnlySpan<PlacedCel> cels)
    {
        _coming.Clear();
        _changed.SetEmpty();
        if (_shown.Count == 0)
            _changed.SetRect(_picture.Info.Rect);
        var next = 0;
        foreach (var cel in cels)
        {
            var same = next;
            while (same < _shown.Count && _shown[same].Cel != cel)
                same++;
            if (same == _shown.Count)
            {
                _coming.Add(new(cel, AreaOf(cel)));
                _changed.Op(_coming[^1].Area, SKRegionOperation.Union);
                continue;
            }

            _coming.Add(_shown[same]);
            for (; next < same; next++)
                _changed.Op(_shown[next].Area, SKRegionOperation.Union);
            next++;
        }

        for (; next < _shown.Count; next++)
            _changed.Op(_shown[next].Area, SKRegionOperation.Union);
    }

    /// <summary>Where a cel may leave paint, its smooth edges included.</summary>
    private SKRectI AreaOf(in PlacedCel cel)
    {
        ForgetDownTo(MostKeptBytes);
        var area = MatrixOf(cel).MapRect(Find(cel.Cel).Info.Rect);
        area.Inflate(1, 1);
        return SKRectI.Ceiling(SKRect.Intersect(area, _picture.Info.Rect), outwards: true);
    }

    private static SKMatrix MatrixOf(in PlacedCel cel) =>
        new(cel.Place.M11, cel.Place.M21, cel.Place.M31, cel.Place.M12, cel.Place.M22, cel.Place.M32, 0, 0, 1);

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
        var done = 0;
        for (; done <= colors.Length - Vector<uint>.Count; done += Vector<uint>.Count)
        {
            var isDrawn = Vector.LessThanOrEqual(
                new Vector<uint>(greys[done..]) & new Vector<uint>(byte.MaxValue), new Vector<uint>(drawn));
            (new Vector<uint>(colors[done..]) & isDrawn).CopyTo(_drawnSoFar, done);
        }

        for (; done < colors.Length; done++)
            _drawnSoFar[done] = (byte)greys[done] <= drawn ? colors[done] : 0;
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
            ? SKBitmap.Decode(codec,
                new(info.Width, info.Height, SKColorType.Rgba8888, info.IsOpaque ? SKAlphaType.Opaque : SKAlphaType.Premul))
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

    private readonly record struct LaidCel(PlacedCel Cel, SKRectI Area);
}
