/*
 * Checks that the picture VideoPainter makes of a frame does not depend on the frames it painted
 * before. Write draws three cels and puts them with all the frames into a film in memory. One
 * painter then lives through the whole sequence, while a fresh one paints each frame from nothing
 * for comparison. Frames name their cels by number, so the order of the AddCel calls in Write must
 * match the constants.
 */
using System.Numerics;
using Pelmora.Engine.Video;
using SkiaSharp;

namespace Pelmora.Engine.Tests.Video;

public sealed class VideoPainterTests
{
    private const ushort Meadow = 0;
    private const ushort Cloud = 1;
    private const ushort Grey = 2;

    private static readonly PlacedCel Ground = new(Matrix3x2.Identity, Meadow);

    /// <summary>Each from back to front.</summary>
    private static readonly PlacedCel[][] Frames =
    [
        [Ground, At(5, 5), At(20, 12)],
        [Ground, At(5, 5), At(21.4f, 12.3f, 0.5f)],
        [Ground, At(21.4f, 12.3f, 0.5f), At(5, 5)],
        [Ground with { Opacity = 120 }, At(5, 5), At(5, 5)],
        [Ground, At(-8, 40, 1)],
        [Ground, At(30, 30) with { OrderCel = Grey, Drawn = 80 }, At(34, 25)],
        [Ground, At(30, 30) with { OrderCel = Grey, Drawn = 200 }, At(34, 25)],
        [],
        [Ground],
    ];

    /// <summary>Only what has changed is painted again, and nobody must see that.</summary>
    [Test]
    public void AFrameLooksTheSameWhateverWasSeenBefore()
    {
        using var film = VideoFile.Read(Write(), "Test");
        using var painter = new VideoPainter(film);
        // After 0 to 8 in order come jumps such as 8 to 3 and 1 to 0, so that changes are also
        // taken back and not just added.
        foreach (var frame in Enumerable.Range(0, Frames.Length).Concat([3, 5, 1, 0, 6, 2]))
        {
            using var fresh = new VideoPainter(film);
            // The last bit depends on how much is painted at once.
            Assert.That(painter.Paint(frame).ToArray(), Is.EqualTo(fresh.Paint(frame).ToArray()).Within(1), $"frame {frame}");
        }
    }

    /// <summary>
    /// The turn, in radians, comes before the shift, so the cel turns about its own origin and that
    /// origin lands on x, y.
    /// </summary>
    private static PlacedCel At(float x, float y, float turn = 0) =>
        new(Matrix3x2.CreateRotation(turn) * Matrix3x2.CreateTranslation(x, y), Cloud, 200);

    private static byte[] Write()
    {
        using var output = new MemoryStream();
        var writer = new VideoWriter(output, 64, 48, framesPerSecond: 30);
        writer.AddCel(Draw(64, 48, (x, y) => new((byte)(x * 4), (byte)(y * 5), 90)));
        // Alpha grows from 0 at the top and left edges to 240, so overlapping clouds blend and
        // their order matters.
        writer.AddCel(Draw(24, 16, (x, y) => new(255, (byte)(x * 10), 200, (byte)(Math.Min(x, y) * 16))));
        writer.AddCel(Draw(24, 16, (x, _) => new((byte)(x * 10), (byte)(x * 10), (byte)(x * 10))));
        foreach (var frame in Frames)
            writer.Add(frame);
        writer.Finish([]);
        return output.ToArray();
    }

    private static byte[] Draw(int width, int height, Func<int, int, SKColor> color)
    {
        using var picture = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
                picture.SetPixel(x, y, color(x, y));
        }

        return picture.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }
}
