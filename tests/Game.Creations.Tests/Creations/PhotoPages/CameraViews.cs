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

    /// <summary>What a camera sees that looks at the child: each row from the right.</summary>
    public static Texture Photo(Func<int, int, int> greyAt, bool isRed = false) => Texture.FromPixels(640, 480,
        [.. Enumerable.Range(0, 640 * 480).Select(i => (byte)greyAt(i % 640, i / 640))
            .SelectMany(grey => isRed ? new byte[] { grey, 20, 20, 255 } : [grey, grey, grey, 255])]);
}
