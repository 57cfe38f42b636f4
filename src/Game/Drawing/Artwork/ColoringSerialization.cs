using System.IO.Compression;
using Pelmora.Engine.Files;

namespace Pelmora.Drawing.Artwork;

/// <summary>
/// Where the drawings of a child lie, and how they are written and read. The id of a drawing tells by its beginning what kind
/// it is, and so in which folder it lies.
/// </summary>
public static class ColoringSerialization
{
    private const string ColoringSaveLocation = "ColoringSaves";
    private const string SpellAndSprayFolder = "SpellAndSpray";
    private const string Extension = ".gz";
    private const string FreeDrawPrefix = "fd_";
    private const string FreeDrawGlowPrefix = "fdg_";
    private const string PixelPrefix = "pix_";
    private const string CraftablePrefix = "craft_";
    private const string SpellAndSprayPrefix = "spell_";
    private const string UserCreatedPagePrefix = "ucp_";
    private const string ThumbnailSuffix = "_thumb";
    private const int ThumbnailWidth = 640;
    private const int ThumbnailHeight = 480;
    private const int ThumbnailQuality = 90;
    private const int LongestBlankFile = 2000;

    /// <summary>Farther out, no finger can ever have been.</summary>
    private const float FarthestPoint = 100_000;

    private static readonly (string Prefix, string Folder)[] Kinds =
    [
        (FreeDrawPrefix, "FreeDraw"), (FreeDrawGlowPrefix, "FreeDrawGlow"), (PixelPrefix, "Pixel"),
        (CraftablePrefix, "Craftable"),
        (SpellAndSprayPrefix, SpellAndSprayFolder),
    ];

    public static string GetColoringSavePath(string coloringSaveId) =>
        SafeFile.PathOf(FolderOf(coloringSaveId), coloringSaveId + Extension);

    public static string GetThumbnailPath(string coloringSaveId) =>
        SafeFile.PathOf(FolderOf(coloringSaveId),
            coloringSaveId + ThumbnailSuffix + (IsCreatedPixelId(coloringSaveId) ? ".png" : ".jpg"));

    public static string GetUserCreatedPagePath(string pageId, ColoringType type) =>
        SafeFile.PathOf(PageFolderOf(type), pageId + (type == ColoringType.Pixel ? ".png" : ".jpg"));

    public static string GetUserCreatedPageThumbnailPath(string pageId, ColoringType type) => SafeFile.PathOf(
        PageFolderOf(type),
        pageId + ThumbnailSuffix + (type == ColoringType.Pixel && IsCreatedPixelId(pageId) ? ".png" : ".jpg"));

    public static string GetUserCreatedPageFolderName(ColoringType type) =>
        type == ColoringType.Tracing ? "TracingPages" : "UserCreatedPages";

    public static string GetFreeDrawFolder() => FolderOf(FreeDrawPrefix);
    public static string GetFreeDrawGlowFolder() => FolderOf(FreeDrawGlowPrefix);
    public static string GetPixelFolder() => FolderOf(PixelPrefix);
    public static string GetCraftableDrawingFolder() => FolderOf(CraftablePrefix);
    public static string GetSpellAndSprayFolder() => FolderOf(SpellAndSprayPrefix);

    public static string? FindColoringSaveFile(string coloringSaveId) => IfThere(GetColoringSavePath(coloringSaveId));
    public static string? FindColoringThumbnail(string coloringSaveId) => IfThere(GetThumbnailPath(coloringSaveId));

    // Each adds full paths to the list, the newest file first.
    public static void GetColoringFiles(List<string> files) => List(FolderOf(""), Extension, files);
    public static void GetFreeDrawFiles(List<string> files) => List(GetFreeDrawFolder(), Extension, files);
    public static void GetFreeDrawGlowFiles(List<string> files) => List(GetFreeDrawGlowFolder(), Extension, files);
    public static void GetPixelFiles(List<string> files) => List(GetPixelFolder(), Extension, files);
    public static void GetCraftableDrawingPageFiles(List<string> files) => List(GetCraftableDrawingFolder(), Extension, files);

    /// <summary>Pictures and their thumbnails.</summary>
    public static void GetSpellAndSprayFiles(List<string> files) => List(GetSpellAndSprayFolder(), ".jpg", files);

    public static void GetUserCreatedPageFiles(List<string> files, ColoringType type)
    {
        var ending = type == ColoringType.Pixel ? ".png" : ".jpg";
        List(Path.Combine(Data.PDP_PATH, GetUserCreatedPageFolderName(type)), ending, files, except: ThumbnailSuffix + ending);
    }

    public static string GenerateFreeDrawId() => FreeDrawPrefix + Guid.NewGuid();
    public static string GenerateFreeDrawGlowId() => FreeDrawGlowPrefix + Guid.NewGuid();
    public static string GenerateCreatedPixelId() => PixelPrefix + Guid.NewGuid();
    public static string GenerateUserCreatedPageId() => UserCreatedPagePrefix + Guid.NewGuid();

    public static bool IsFreeDrawId(string id) => id.StartsWith(FreeDrawPrefix, StringComparison.Ordinal);
    public static bool IsFreeDrawGlowId(string id) => id.StartsWith(FreeDrawGlowPrefix, StringComparison.Ordinal);
    public static bool IsCreatedPixelId(string id) => id.StartsWith(PixelPrefix, StringComparison.Ordinal);
    public static bool IsCraftableDrawingId(string id) => id.StartsWith(CraftablePrefix, StringComparison.Ordinal);
    public static bool IsSpellAndSpray(string id) => id.StartsWith(SpellAndSprayPrefix, StringComparison.Ordinal);
    internal static bool IsThumbnailName(string name) => name.EndsWith(ThumbnailSuffix, StringComparison.Ordinal);
    public static bool IsUserCreatedPageId(string pageId) =>
        IsFreeDrawId(pageId) || IsFreeDrawGlowId(pageId) || IsCreatedPixelId(pageId);

    public static void CaptureThumbnail(Camera camera, string path) =>
        ImageCapturer.WriteJPG(ThumbnailOf(camera), path, ThumbnailQuality);

    public static void CapturePNGThumbnail(Camera camera, int width, int height, string path) =>
        ImageCapturer.CapturePNG(camera, width, height, path);

    /// <summary>
    /// Writes a drawing and its thumbnail, and then tells whether both are safe, and where. What is not stays in memory for now.
    /// </summary>
    public static void Serialize(ISurfaceManager surface, string coloringSaveId,
        Action<bool, string, string> finished, bool doSaveAsPNG) =>
        surface.StartCanvasTask(Write(surface, coloringSaveId, finished, doSaveAsPNG));

    /// <summary>There is a drawing of this id, but a child has only looked at the sheet.</summary>
    public static bool IsBlank(string coloringSaveId)
    {
        var path = GetColoringSavePath(coloringSaveId);
        // Whoever asks may ask for thousands, and only short files need to be read.
        return (SafeFile.Holds(path) || new FileInfo(path) is { Exists: true, Length: > 0 and < LongestBlankFile })
            && SafeFile.Peek(path, Decode) is { Strokes: [], Stickers: [], Effects: [] };
    }

    /// <summary>Draws a saved drawing on a canvas, and then tells whether there was one.</summary>
    public static void Deserialize(SurfaceManager surface, string coloringSaveId, Action<bool> finished) =>
        surface.StartCanvasTask(Read(surface, coloringSaveId, finished));

    /// <summary>
    /// Keeps a drawing while the child goes on with it, in case that the game does not come to its end. Another thread makes the
    /// files, and tells whether the drawing is safe, if only in memory for now.
    /// </summary>
    /// <param name="picture">The thumbnail, of a canvas that needs no camera for it. Nobody may change it any more.</param>
    public static Task<bool> SerializeMeanwhile(ISurfaceManager surface, string coloringSaveId, Texture? picture = null)
    {
        var artwork = new ColoringSaveData();
        // All at one moment: in the next one the child may have begun something new.
        foreach (var layer in Collect(surface, artwork))
        {
            while (layer.MoveNext())
                continue;
        }

        var pixels = surface.CameraCapture is { } camera ? ThumbnailOf(camera).GetPixels() : [];
        var path = GetThumbnailPath(coloringSaveId);
        var thumbnail = picture != null ? WriteLater(path, picture.EncodePng)
            : pixels.Length == 0 ? Task.FromResult(true)
            : WriteLater(path, () => Texture.FromPixels(ThumbnailWidth, ThumbnailHeight, pixels).EncodeJpeg(ThumbnailQuality));
        return WriteLater(GetColoringSavePath(coloringSaveId), () =>
        {
            // The drawing is written after its thumbnail, as in Write.
            Task.WaitAny(thumbnail);
            return Compress(RecordJson.Write(artwork));
        });
    }

    /// <summary>Writes a page that a child has made, and its thumbnail. False when the disk does not take it.</summary>
    /// <param name="camera">sees the thumbnail</param>
    /// <param name="mayWait">Nothing else is left of the page, so it stays in memory for now.</param>
    public static bool WritePage(string pageId, ColoringType type, Texture page, Camera camera, bool mayWait)
    {
        var (picture, thumbnail) = (GetUserCreatedPagePath(pageId, type), GetUserCreatedPageThumbnailPath(pageId, type));
        // What was kept meanwhile is not thrown away for want of room for the rest.
        mayWait |= SafeFile.Exists(picture);
        var isWritten = TryToWrite(picture, () => ImageCapturer.WriteJPG(page, picture, 100))
            & TryToWrite(thumbnail, () => CaptureThumbnail(camera, thumbnail));
        if (isWritten || mayWait)
            return true;
        DeleteColoringPageTemplate(pageId, type);
        return false;
    }

    /// <summary>Writes it while the child goes on with it, in case that the game does not come to its end. What the disk
    /// does not take is not held.</summary>
    public static void WritePageMeanwhile(string pageId, ColoringType type, Texture page, Camera camera)
    {
        var (pixels, thumbnail) = (page.GetPixels(), ThumbnailOf(camera).GetPixels());
        _ = WriteLater(GetUserCreatedPageThumbnailPath(pageId, type),
            () => Texture.FromPixels(ThumbnailWidth, ThumbnailHeight, thumbnail).EncodeJpeg(ThumbnailQuality), holds: false);
        _ = WriteLater(GetUserCreatedPagePath(pageId, type),
            () => Texture.FromPixels(page.Width, page.Height, pixels).EncodeJpeg(100), holds: false);
    }

    public static void WriteJsonToDisk(string json, string savePath) => SafeFile.Write(savePath, Compress(json), holds: true);

    /// <summary>All edges of a drawing lie in its pictures, where more samples would only cost time and memory.</summary>
    private static Texture ThumbnailOf(Camera camera) =>
        ImageCapturer.CaptureImage(camera, ThumbnailWidth, ThumbnailHeight, isSmooth: false);

    private static byte[] Compress(string json)
    {
        using var compressed = new MemoryStream();
        using (var gzip = new GZipStream(compressed, CompressionLevel.Optimal, leaveOpen: true))
            gzip.Write(System.Text.Encoding.UTF8.GetBytes(json));
        return compressed.ToArray();
    }

    private static async Task<bool> WriteLater(string path, Func<byte[]> makeBytes, bool holds = true)
    {
        try
        {
            await SafeFile.WriteLater(path, makeBytes, holds).ConfigureAwait(false);
            return true;
        }
        catch (Exception exception)
        {
            Log.Error($"{path} is not written: {exception.Message}");
            return SafeFile.Holds(path);
        }
    }

    /// <summary>Each layer writes down what it holds.</summary>
    private static IEnumerable<IEnumerator<Step>> Collect(ISurfaceManager surface, ColoringSaveData artwork)
    {
        if (surface.ColoringSurface is { } paint)
            yield return paint.Serialize(artwork);
        if (surface.StickerSurface is { } stickers)
            yield return stickers.Serialize(artwork);
        if (surface.LineSurface is { } lines)
            yield return lines.Serialize(artwork);
        if (surface.EffectSurface is { } effects)
            yield return effects.Serialize(artwork);
    }

    public static void DeleteColoringSaveFiles(string coloringSaveId)
    {
        var (file, thumbnail) = (FindColoringSaveFile(coloringSaveId), FindColoringThumbnail(coloringSaveId));
        Log.Message($"[TEST] Deleting Coloring Save File at: {file}\n    And Thumbnail File at: {thumbnail}");
        SafeFile.Delete(GetColoringSavePath(coloringSaveId));
        SafeFile.Delete(GetThumbnailPath(coloringSaveId));
    }

    /// <summary>Deletes a page that a child has made, and what was coloured on it.</summary>
    public static void DeleteColoringPageTemplate(string pageId, ColoringType type)
    {
        SafeFile.Delete(GetUserCreatedPagePath(pageId, type));
        SafeFile.Delete(GetUserCreatedPageThumbnailPath(pageId, type));
        DeleteColoringSaveFiles(pageId);
    }

    private static IEnumerator<Step> Write(ISurfaceManager surface, string id, Action<bool, string, string> finished, bool asPng)
    {
        var artwork = new ColoringSaveData();
        foreach (var layer in Collect(surface, artwork))
            yield return Step.Through(layer);

        var (path, thumbnail) = (GetColoringSavePath(id), GetThumbnailPath(id));
        // No list shows a drawing without its thumbnail, should the game end between the two.
        var hasThumbnail = TryToWrite(thumbnail, () => surface.CaptureThumbnail(thumbnail, asPng));
        var isWritten = TryToWrite(path, () => WriteJsonToDisk(RecordJson.Write(artwork), path));
        finished(hasThumbnail && isWritten, path, thumbnail);
    }

    /// <summary>False, and a line in the log, when the disk does not take a picture. Then it stays in memory for now.</summary>
    public static bool TryToWrite(string path, Action write)
    {
        try
        {
            write();
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path}: it is not saved: {exception.Message}");
            return false;
        }
    }

    private static IEnumerator<Step> Read(SurfaceManager surface, string id, Action<bool> finished)
    {
        if (ReadFile(GetColoringSavePath(id), surface.OnlyShows) is not { } artwork)
        {
            finished(false);
            yield break;
        }

        if (surface.Lines is { } lines)
            yield return Step.Through(lines.Deserialize(artwork));
        yield return Step.Through(surface.Coloring.Deserialize(artwork));
        if (surface.Stickers is { } stickers)
            yield return Step.Through(stickers.Deserialize(artwork));
        if (surface.Effects is { } effects)
            yield return Step.Through(effects.Deserialize(artwork));
        finished(true);
    }

    /// <summary>
    /// None when there is no drawing. A damaged one is set aside, unless it is only looked at. Of one that another program holds,
    /// the copy is shown: on a blank page the child would draw something that cannot be saved.
    /// </summary>
    private static ColoringSaveData? ReadFile(string path, bool isOnlyShown) =>
        isOnlyShown ? SafeFile.Peek(path, Decode) : SafeFile.ReadOrCopy(path, Decode);

    /// <summary>Throws <see cref="InvalidDataException"/> for what is no drawing.</summary>
    private static ColoringSaveData Decode(byte[] file)
    {
        using var gzip = new GZipStream(new MemoryStream(file), CompressionMode.Decompress);
        using var json = new MemoryStream();
        gzip.CopyTo(json);
        var artwork = RecordJson.Read<ColoringSaveData>(json.GetBuffer().AsMemory(0, (int)json.Length));
        if (artwork.Strokes.Exists(stroke => !stroke.StrokePoints.TrueForAll(IsOnTable)))
            throw new InvalidDataException("a stroke leads out of the world");
        return artwork;
    }

    private static bool IsOnTable(Vector2 point) => MathF.Abs(point.X) < FarthestPoint && MathF.Abs(point.Y) < FarthestPoint;

    private static string FolderOf(string id) => Path.Combine(
        Data.PDP_PATH, ColoringSaveLocation,
        Kinds.FirstOrDefault(kind => id.StartsWith(kind.Prefix, StringComparison.Ordinal)).Folder ?? "");

    internal static string PageFolderOf(ColoringType type) => type == ColoringType.SpellAndSpray
        ? GetSpellAndSprayFolder()
        : Path.Combine(Data.PDP_PATH, GetUserCreatedPageFolderName(type));

    private static string? IfThere(string path) => SafeFile.Exists(path) ? path : null;

    private static void List(string folder, string ending, List<string> files, string except = "/") =>
        files.AddRange(SafeFile.FilesIn(folder)
            .Where(file => file.EndsWith(ending, StringComparison.Ordinal) && !file.EndsWith(except, StringComparison.Ordinal))
            .OrderByDescending(SafeFile.TimeOf));
}
