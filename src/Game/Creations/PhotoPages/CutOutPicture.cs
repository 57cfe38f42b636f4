namespace Pelmora.Creations.PhotoPages;

/// <summary>What a rubber has left of a photo.</summary>
/// <param name="Picture">the part of the photo that has lines</param>
/// <param name="MiddleOfInk">where most of them are, in shares of the photo</param>
internal sealed record CutOutPicture(Picture Picture, Vector2 MiddleOfInk)
{
    /// <summary>It is never laid down wider or higher than this, as a share of the page.</summary>
    private const float LargestShare = 0.88f;

    /// <summary>Paper that was left standing beside the lines does not count.</summary>
    private const byte PalestInk = 200;
    private const float RimAroundInk = 12;

    /// <summary>None when all lines were rubbed out.</summary>
    public static CutOutPicture? Of(Texture paint, Texture photo)
    {
        var (pixels, size) = (paint.GetPixels(), new Vector2(paint.Width, paint.Height));
        var dust = new PageDust(pixels, paint.Width);
        dust.Remove(photo);
        LineDrawing.RoundEnds(pixels, paint.Width);
        dust.CutAwayPaper();
        var (low, high) = (size, -Vector2.One);
        var (sumX, sumY, count) = (0.0, 0.0, 0);
        for (var i = 0; i < paint.Width * paint.Height; i++)
        {
            if (pixels[i * 4 + 3] < byte.MaxValue / 2 || pixels[i * 4] > PalestInk)
                continue;
            var place = new Vector2(i % paint.Width, i / paint.Width);
            (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
            (sumX, sumY, count) = (sumX + place.X, sumY + place.Y, count + 1);
        }

        if (high.X < 0)
            return null;
        (low, high) =
            (Vector2.Max(low - new Vector2(RimAroundInk), Vector2.Zero), Vector2.Min(high + new Vector2(RimAroundInk), size));
        var picture = new Picture
        {
            Texture = Texture.FromPixels(paint.Width, paint.Height, pixels),
            Uv = Rect.Between(low / size, high / size),
            Size = high - low,
        };
        return new(picture, new Vector2((float)(sumX / count), (float)(sumY / count)) / size);
    }

    /// <summary>Most of it is in the middle of the page then, and there is some air around it.</summary>
    /// <returns>the place from the middle, in shares of the page, and the scale</returns>
    public (Vector2 Place, float Scale) FitIntoPage()
    {
        var scale = MathF.Min(LargestShare / MathF.Max(Picture.Uv.Width, Picture.Uv.Height), 1);
        var room = (new Vector2(LargestShare) - Picture.Uv.Size * scale) / 2;
        return (Vector2.Clamp((Picture.Uv.Center - MiddleOfInk) * scale, -room, room), scale);
    }
}
