using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using Pelmora.Engine.Video;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Videos;

/// <summary>
/// Makes a film and its picture "Video_Name" out of a script; the README beside this file tells how one is written.
/// </summary>
public sealed class FilmBuilder : IBuilder
{
    public const string Kind = "video";

    private const int ThumbWidth = 640;
    private const int ThumbHeight = 360;
    private const int ThumbQuality = 90;
    private const int PreviewCount = 20;

    public IReadOnlyList<string> Endings => [".film"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var film = FilmReader.Read(source);
        var bytes = Reel.Write(film);
        using var frame = Look(VideoFile.Read(bytes, source.Path), film.ThumbSeconds);
        using var thumb = Scaling.Shrink(frame, ThumbWidth, ThumbHeight);
        using var jpeg = thumb.Encode(SKEncodedImageFormat.Jpeg, ThumbQuality);
        return [source.Asset(Kind, bytes), source.Asset("picture", jpeg.ToArray()) with { Name = "Video_" + source.Name }];
    }

    /// <summary>Moments from all over a film, named by their seconds.</summary>
    public static IEnumerable<PreviewPicture> Preview(BuiltSource built)
    {
        var asset = built.Load().Single(asset => asset.Kind == Kind);
        var film = VideoFile.Read(asset.Bytes, asset.Source);
        return Enumerable.Range(0, PreviewCount)
            .Select(i => film.Seconds * (i + 0.7) / PreviewCount)
            .Select(seconds => new PreviewPicture($"{asset.Name} {seconds:0.0}", Look(film, seconds)));
    }

    /// <summary>What is seen at a moment.</summary>
    public static SKBitmap Look(VideoFile film, double seconds)
    {
        var picture = new SKBitmap(film.Width, film.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var painter = new VideoPainter(film);
        painter.Paint(Math.Clamp((int)(seconds * film.FramesPerSecond), 0, film.FrameCount - 1)).CopyTo(picture.GetPixelSpan());
        return picture;
    }
}
