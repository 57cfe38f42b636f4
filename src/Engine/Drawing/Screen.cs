using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// The window as the game sees it: always 1536 high at 320 dots per inch, so that play feels the same in every window.
/// Only render targets use real pixels.
/// </summary>
public sealed class Screen
{
    public const float Height = 1536;
    public const float Dpi = 320;

    public int PixelWidth { get; private set; } = 1280;
    public int PixelHeight { get; private set; } = 800;
    public float Width => Height * Aspect;
    public float Aspect => (float)PixelWidth / PixelHeight;
    public Vector2 Size => new(Width, Height);

    public Listeners<Action> Resized { get; } = new();

    public void Resize(int pixelWidth, int pixelHeight)
    {
        if (pixelWidth <= 0 || pixelHeight <= 0 || (pixelWidth, pixelHeight) == (PixelWidth, PixelHeight))
            return;
        (PixelWidth, PixelHeight) = (pixelWidth, pixelHeight);
        Resized.Tell();
    }
}
