namespace Pelmora.Drawing.Lines;

/// <summary>A page that a child has made is kept with its paper, which would hide all paint below the lines.</summary>
internal static class PaperCutter
{
    // By how much the weakest of a pixel's three colours falls short of white.
    private const int DarkestPaper = 20;
    private const int PalestInk = 170;

    public static Texture KeepInk(Texture page)
    {
        var pixels = page.GetPixels();
        for (var i = 0; i < pixels.Length; i += 4)
        {
            var darkness = byte.MaxValue - Math.Min(pixels[i], Math.Min(pixels[i + 1], pixels[i + 2]));
            var alpha = Math.Clamp((darkness - DarkestPaper) * byte.MaxValue / (PalestInk - DarkestPaper), 0, byte.MaxValue);
            // The edge of a line is mixed with paper, and would be a white seam on paint.
            for (var channel = i; channel < i + 3 && alpha > 0; channel++)
                pixels[channel] = (byte)(Math.Max(0, pixels[channel] - (byte.MaxValue - alpha)) * byte.MaxValue / alpha);
            pixels[i + 3] = (byte)Math.Min(alpha, pixels[i + 3]);
        }

        return Texture.FromPixels(page.Width, page.Height, pixels);
    }
}
