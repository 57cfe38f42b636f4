namespace Pelmora.Creations.PhotoPages;

/// <summary>Makes a picture of what a rubber has left of a photo.</summary>
internal static class CutOutPicture
{
    /// <summary>Paper that was left standing beside the lines does not count.</summary>
    private const byte PalestInk = 200;
    private const float RimAroundInk = 12;

    /// <summary>The part of the paint that has lines; none when all were rubbed out.</summary>
    public static Picture? Of(Texture paint, Texture photo)
    {
        var (pixels, size) = (paint.GetPixels(), new Vector2(paint.Width, paint.Height));
        var dust = new PageDust(pixels, paint.Width);
        dust.Remove(photo);
        LineDrawing.RoundEnds(pixels, paint.Width);
        dust.CutAwayPaper();
        var (low, high) = (size, -Vector2.One);
        for (var i = 0; i < paint.Width * paint.Height; i++)
        {
            if (pixels[i * 4 + 3] < byte.MaxValue / 2 || pixels[i * 4] > PalestInk)
                continue;
            var place = new Vector2(i % paint.Width, i / paint.Width);
            (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
        }

        if (high.X < 0)
            return null;
        (low, high) =
            (Vector2.Max(low - new Vector2(RimAroundInk), Vector2.Zero), Vector2.Min(high + new Vector2(RimAroundInk), size));
        return new()
        {
            Texture = Texture.FromPixels(paint.Width, paint.Height, pixels),
            Uv = Rect.Between(low / size, high / size),
            Size = high - low,
        };
    }
}
