/*
 * Turns a film into the bytes of a video. Write first works out what is in sight in each frame,
 * because a picture can be drawn only once its largest use is known. AddCel then draws each
 * picture once, and the frames only say where it lies. The sound is mixed in a task meanwhile and
 * joined at the end.
 */
using System.Numerics;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Video;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Videos;

/// <summary>A film as it was written: things from back to front, and what is heard.</summary>
internal sealed record Film(IReadOnlyList<Thing> Things, Soundtrack Sound, float Seconds, float ThumbSeconds);

/// <summary>Writes a film: every picture once, as large as it is ever seen, and for every frame where they lie.</summary>
internal static class Reel
{
    public const int Width = 1280;
    public const int Height = 720;

    private const int FramesPerSecond = 30;
    private const int LongestCel = 2048;

    /// <summary>
    /// ToBounds leads from the cel's pixels back to the picture's own measure: with bounds from -50
    /// to 50 and 300 pixels, pixel 300 lands on 50. An OrderNumber of 0 means that there is no draw
    /// order.
    /// </summary>
    private sealed record Cel(ushort Number, ushort OrderNumber, Vector2 Size, Matrix3x2 ToBounds);

    public static byte[] Write(Film film)
    {
        Shown[][] frames = [.. Enumerable.Range(0, (int)MathF.Ceiling(film.Seconds * FramesPerSecond))
            .Select(frame => film.Things.SelectMany(thing => thing.At(frame / (float)FramesPerSecond))
                .Where(IsInSight).ToArray())];

        // The length comes from the whole frames and not from the film's seconds, so that sound
        // and picture end together: 2.01 seconds make 61 frames.
        var sound = Task.Run(() => film.Sound.Mix(frames.Length / (float)FramesPerSecond));
        using var output = new MemoryStream();
        var writer = new VideoWriter(output, Width, Height, FramesPerSecond);
        var cels = frames.SelectMany(frame => frame).GroupBy(shown => shown.Picture)
            .ToDictionary(uses => uses.Key, uses => AddCel(writer, uses));
        // The first frame has none before it and is compared with itself, so all in it counts as
        // resting.
        foreach (var (i, frame) in frames.Index())
        {
            if (i > 0 && frame.SequenceEqual(frames[i - 1]))
                writer.AddSame();
            else
                writer.Add([.. frame.Select(shown => Place(shown, cels[shown.Picture], i == 0 ? frame : frames[i - 1]))]);
        }

        writer.Finish(sound.Result);
        return output.ToArray();
    }

    private static bool IsInSight(Shown shown)
    {
        var place = new SKMatrix(shown.Place.M11, shown.Place.M21, shown.Place.M31, shown.Place.M12, shown.Place.M22,
            shown.Place.M32, 0, 0, 1);
        // What is less than a pixel wide or tall is dropped too. A picture that is never in sight
        // gets no cel.
        return place.MapRect(shown.Picture.Bounds) is { Width: >= 1, Height: >= 1 } area
            && area.IntersectsWith(SKRect.Create(Width, Height));
    }

    private static Cel AddCel(VideoWriter writer, IGrouping<Artwork, Shown> uses)
    {
        var (picture, bounds) = (uses.Key, uses.Key.Bounds);
        // The two lengths tell how far a step of 1 along each side reaches on the screen, however
        // it is turned. Bounds of 100 by 50, shown at 3 at most, give 300 by 150 pixels.
        var scale = uses.Max(
            shown => MathF.Max(float.Hypot(shown.Place.M11, shown.Place.M12), float.Hypot(shown.Place.M21, shown.Place.M22)));
        scale = MathF.Min(scale, LongestCel / MathF.Max(bounds.Width, bounds.Height));
        var (width, height) =
            (Math.Max(1, (int)MathF.Round(bounds.Width * scale)), Math.Max(1, (int)MathF.Round(bounds.Height * scale)));

        // The size belongs to the key, since a change in the film can ask for the same picture at
        // another size.
        var packed = picture.Recipe == null
            ? Pack()
            : BuildCache.KeepPiece(typeof(Reel), [picture.Recipe, $"{width} {height}"], Pack);
        using var order = picture.DrawOrder?.Invoke(width, height);
        // More than 65535 cels must fail here, or a number would wrap round to that of another
        // cel.
        return new(
            checked((ushort)writer.AddCel(packed)),
            checked((ushort)(order == null ? 0 : writer.AddCel(PictureFile.Exact(order)))),
            new(width, height),
            Matrix3x2.CreateScale(bounds.Width / width, bounds.Height / height)
            * Matrix3x2.CreateTranslation(bounds.Left, bounds.Top));

        byte[] Pack()
        {
            using var pixels = picture.Draw(width, height);
            return PictureFile.Small(pixels);
        }
    }

    private static PlacedCel Place(Shown shown, Cel cel, Shown[] frameBefore)
    {
        var place = cel.ToBounds * shown.Place;
        // What lies pixel on pixel is sharper, and is painted many times as fast. Slow moves would stutter so, though.
        var rests = Array.Exists(frameBefore, before => before.Picture == shown.Picture && before.Place == shown.Place);
        // Only an upright picture within a pixel of its cel's size is moved: 300 pixels shown as
        // 299.4 become 300. A mirrored one has a negative M11 or M22 and stays as it is.
        if (rests && place is { M12: 0, M21: 0 } && Vector2.Distance(cel.Size * new Vector2(place.M11, place.M22), cel.Size) < 1)
            place = Matrix3x2.CreateTranslation(Vector2.Round(place.Translation));
        return new(place, cel.Number, (byte)MathF.Round(shown.Opacity * 255), cel.OrderNumber,
            (byte)(shown.Drawn * PlacedCel.Whole));
    }
}
