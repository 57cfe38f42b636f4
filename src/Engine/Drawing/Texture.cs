using Pelmora.Engine.Content;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;
using SkiaSharp;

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

/// <summary>
/// A picture on the graphics card. Row 0 is the bottom; colours are not premultiplied for whoever reads or writes them.
/// </summary>
public class Texture : IAsset<Texture>
{
    private AssetFile? _file;
    private byte[]? _pixels;
    private Task<CardPicture?>? _unpacking;
    private TextureOnCard? _onCard;
    private bool _isChanged;
    private bool _isShownLarge;

    /// <summary>The frame in which only its small copies came to the card, while the whole picture waits for its turn.</summary>
    private long? _softSince;

    private protected Texture(int width, int height)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(width);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(height);
        (Width, Height) = (width, height);
    }

    public static string Kind => "picture";
    public static Texture Placeholder => CommonLooks.Current.Placeholder;

    /// <summary>One white pixel, for plain areas of colour.</summary>
    public static Texture White => CommonLooks.Current.White;

    public int Width { get; protected set; }
    public int Height { get; protected set; }
    public Wrap Wrap { get; set; }
    public Filter Filter { get; set; }

    /// <summary>
    /// Keeps smaller copies on the card, so that it looks calm when drawn small. Switch it off for what changes in every frame.
    /// </summary>
    public bool HasSmallCopies { get; set; } = true;

    /// <summary>Comes into view again and again, so it stays on the card meanwhile.</summary>
    public bool StaysOnCard { get; set; }

    public static Texture Read(AssetFile file) =>
        PictureSettings.Of(file) is { } settings
            ? settings.CutOut()
            : PictureFiles.SizeOf(file.Bytes.Span) is var (width, height)
            ? new(width, height) { _file = file.LeaveInBundle(), _isChanged = true }
            : throw new InvalidDataException("this is no packed, PNG, JPEG or WebP picture");

    /// <summary>An empty, clear picture.</summary>
    public static Texture Create(int width, int height) => FromPixels(width, height, new byte[width * height * 4]);

    /// <summary>From r, g, b, a bytes, bottom row first.</summary>
    public static Texture FromPixels(int width, int height, ReadOnlySpan<byte> rgba)
    {
        var texture = new Texture(width, height);
        texture.SetPixels(rgba);
        return texture;
    }

    /// <summary>
    /// From the bytes of a packed picture, PNG, JPEG or WebP, told by their content; none when they are damaged.
    /// </summary>
    public static Texture? Decode(ReadOnlySpan<byte> file) =>
        PictureFiles.Decode(file) is { } pixels && PictureFiles.SizeOf(file) is var (width, height)
            ? new(width, height) { _pixels = pixels, _isChanged = true }
            : null;

    /// <summary>Reads the picture back from the card when it was drawn there.</summary>
    public byte[] GetPixels() => _pixels == null ? Fetch() : [.. _pixels];

    public void SetPixels(ReadOnlySpan<byte> rgba)
    {
        if (rgba.Length != Width * Height * 4)
            throw new ArgumentException($"{rgba.Length} bytes do not fill {Width} x {Height} pixels.", nameof(rgba));
        if (_pixels == null)
            _pixels = rgba.ToArray();
        else
            rgba.CopyTo(_pixels);
        _file = null;
        _isChanged = true;
    }

    public Color GetPixel(int x, int y)
    {
        var place = PlaceOf(x, y);
        return Color.FromBytes(Pixels.AsSpan(place, 4));
    }

    /// <summary>Shows on screen with the next drawing; many changes cost one upload.</summary>
    public void SetPixel(int x, int y, Color color)
    {
        var place = PlaceOf(x, y);
        BitConverter.TryWriteBytes(Pixels.AsSpan(place, 4), color.ToVertex());
        _file = null;
        _isChanged = true;
    }

    public byte[] EncodePng() => PictureFiles.Encode(Pixels, Width, Height, SKEncodedImageFormat.Png, 100);

    /// <param name="quality">0 to 100</param>
    public byte[] EncodeJpeg(int quality) => PictureFiles.Encode(Pixels, Width, Height, SKEncodedImageFormat.Jpeg, quality);

    /// <summary>Larger than a PNG, but read ten times as quickly, and only by this game.</summary>
    public byte[] Pack() => PackedPicture.Write(Pixels, Width, Height);

    /// <summary>
    /// Unpacks the file beside the game, so that the picture is ready when it is drawn. What is not drawn soon is unpacked
    /// again when it is.
    /// </summary>
    public void Prepare()
    {
        if (!IsPacked || _file is not { } file)
            return;
        _unpacking = Task.Run(() => CardPicture.Decode(file.Bytes.Span, Width, Height));
        _ = ForgetLater(_unpacking);

        async Task ForgetLater(Task<CardPicture?> unpacking)
        {
            await Task.Delay(TimeSpan.FromSeconds(10)).ConfigureAwait(false);
            if (Interlocked.CompareExchange(ref _unpacking, null, unpacking) == unpacking)
                (await unpacking.ConfigureAwait(false))?.Dispose();
        }
    }

    /// <summary>To be called when the picture will not be drawn soon after all.</summary>
    public void ForgetUnpacked()
    {
        if (_softSince == null)
            Interlocked.Exchange(ref _unpacking, null)?.ContinueWith(
                static done => done.Result?.Dispose(), TaskScheduler.Default);
    }

    /// <summary>The frame in which it was used last, as <see cref="Renderer.WindowsDrawn"/> counts them.</summary>
    internal long ShownAt { get; private set; }
    internal bool IsBeingUnpacked => _unpacking is { IsCompleted: false };

    /// <summary>Drawing it now would have to wait until it is unpacked.</summary>
    internal bool IsPacked => _file != null && _isChanged && KeepsSmallCopies && _unpacking == null;

    /// <summary>Whether the card has it, though perhaps not all of its pixels.</summary>
    internal bool IsOnCard => _onCard != null;

    /// <summary>It was only shown small until now, so the card has it at half its size.</summary>
    internal bool IsHalved => _file != null && KeepsSmallCopies && !_isShownLarge;

    /// <summary>With its smaller copies.</summary>
    internal long BytesOnCard => Width * (long)Height * (IsHalved ? 4 : 16) / 3;

    /// <summary>From now on the card has all its pixels.</summary>
    internal void ShowLarge()
    {
        _isChanged |= IsHalved;
        _isShownLarge = true;
    }

    /// <summary>The picture on this card, with the latest changes.</summary>
    internal TextureOnCard OnCard(GraphicsDevice device)
    {
        var wasThere = _onCard?.Device == device;
        if (_onCard == null || !wasThere)
        {
            var canComeBack = _file != null && device.HasWindow && !StaysOnCard;
            _onCard = new(device, Width, Height, waitsForCollector: !canComeBack);
            if (canComeBack)
                Renderer.Current.Room.Add(this);
            _isChanged = true;
        }

        if (_isChanged && _softSince != Renderer.Current.WindowsDrawn
            && !(wasThere && device.Painter.LeavesOut && BeginsToCome()))
        {
            _softSince = null;
            if (IsBlank)
                _onCard.Reserve();
            else
                Upload(_onCard);
            _isChanged = _softSince != null;
        }

        return _onCard;
    }

    /// <summary>For whoever does not want to wait: whether it is still being unpacked, which begins now at the latest.</summary>
    internal bool BeginsToCome()
    {
        Prepare();
        return IsBeingUnpacked;
    }

    /// <param name="isMeasured">The caller has seen to <see cref="ShowLarge"/> where that is needed.</param>
    internal void Bind(GraphicsDevice device, int unit, bool isMeasured = false)
    {
        if (!isMeasured)
            ShowLarge();
        ShownAt = Renderer.Current.WindowsDrawn;
        OnCard(device).Bind(unit, Wrap, Filter);
    }

    internal void LeaveCard()
    {
        _onCard?.Dispose();
        (_onCard, _isChanged, _softSince) = (null, true, null);
    }

    /// <summary>The pixels here in memory; they are fetched on first use.</summary>
    internal byte[] Pixels => _pixels ??= Fetch();

    /// <summary>Nothing was ever put into it from here.</summary>
    private protected virtual bool IsBlank => _pixels == null && _file == null;

    private protected void PixelsChanged() => (_file, _isChanged) = (null, true);

    private protected virtual byte[] Fetch()
    {
        // The file of an asset is only unpacked when somebody looks at it.
        if (_file != null && PictureFiles.Decode(_file.Bytes.Span) is { } pixels)
            return pixels;
        if (_file != null)
            Log.Error($"{_file.Source}: the picture is damaged and stays empty");
        return new byte[Width * Height * 4];
    }

    private protected virtual void Upload(TextureOnCard onCard)
    {
        // The smaller copies after these have a sixteenth of the pixels.
        const int CopiesThatWait = 2;
        var prepared = Interlocked.Exchange(ref _unpacking, null)?.Result;
        // A picture that is only shown needs no second copy in memory.
        if (!KeepsSmallCopies)
        {
            onCard.Write(_pixels ?? Fetch());
            return;
        }

        var picture = (_file == null ? null : prepared ?? CardPicture.Decode(_file.Bytes.Span, Width, Height))
            ?? CardPicture.Of(_pixels ?? Fetch(), Width, Height);
        var first = IsHalved && picture.Copies.Count > 1 ? 1 : 0;
        if (_file == null || picture.Copies.Count <= first + CopiesThatWait || Renderer.Current.Room.HasShareFor(BytesOnCard))
        {
            onCard.Write(picture, first);
            picture.Dispose();
            return;
        }

        onCard.Write(picture, first + CopiesThatWait);
        (_softSince, _unpacking) = (Renderer.Current.WindowsDrawn, Task.FromResult<CardPicture?>(picture));
    }

    private bool KeepsSmallCopies => HasSmallCopies && Filter == Filter.Smooth;

    /// <summary>The card has drawn into the picture, so what was fetched before is old.</summary>
    private protected void ForgetPixels() => _pixels = null;

    private int PlaceOf(int x, int y)
    {
        if ((uint)x >= (uint)Width || (uint)y >= (uint)Height)
            throw new ArgumentOutOfRangeException(nameof(x), $"({x}, {y}) is outside of {Width} x {Height} pixels.");
        return (y * Width + x) * 4;
    }
}
