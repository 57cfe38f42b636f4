using System.Numerics;
using Pelmora.Engine.Drawing;

namespace Pelmora.Tests.Creations.PhotoPages;

/// <summary>What a camera sees.</summary>
internal static class CameraViews
{
    /// <summary>Dark in the left quarter of what a page takes from it.</summary>
    public static Texture BarAtTheLeft(int width)
    {
        var height = width * 3 / 4;
        return Texture.FromPixels(width, height,
            [.. Enumerable.Range(0, width * height)
                .SelectMany(i => i % width < width / 4 ? new byte[] { 40, 40, 40, 255 } : [220, 220, 220, 255])]);
    }

    /// <summary>Places and radii are shares of the width, as seen on the page.</summary>
    public static Texture Discs(params (float X, float Radius)[] discs) =>
        Photo((x, y) => discs.Any(disc => Vector2.Distance(new(640 - x, y - 240), new(disc.X * 640, 0)) < disc.Radius * 640)
            ? 40 : 220);

    /// <summary>What a camera sees that looks at the child: each row from the right.</summary>
    public static Texture Photo(Func<int, int, int> greyAt) => Texture.FromPixels(640, 480,
        [.. Enumerable.Range(0, 640 * 480).Select(i => (byte)greyAt(i % 640, i / 640))
            .SelectMany(grey => new[] { grey, grey, grey, byte.MaxValue })]);
}
