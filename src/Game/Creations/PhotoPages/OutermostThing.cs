namespace Pelmora.Creations.PhotoPages;

/// <summary>Finds what lies farthest from the middle of a photo: most likely no part of the toy that the child wants.</summary>
internal static class OutermostThing
{
    /// <summary>As a share of the photo.</summary>
    private const float LargestSpeck = 0.0005f;
    private const byte PalestInk = 128;

    /// <returns>a place on its lines, seen from the middle, in shares of the photo</returns>
    public static Vector2? Find(Texture photo)
    {
        var (pixels, size) = (photo.GetPixels(), new Vector2(photo.Width, photo.Height));
        var isInk = new bool[photo.Width * photo.Height];
        for (var i = 0; i < isInk.Length; i++)
            isInk[i] = pixels[i * 4] < PalestInk;
        var found = (Vector2?)null;
        var pieces = new InkPieces(isInk, photo.Width);
        while (pieces.TakeNext(out var piece))
        {
            if (piece.Length > LargestSpeck * isInk.Length && FindMiddle(piece) is var place
                && place.Length() >= (found?.Length() ?? 0))
                found = place;
        }

        return found;

        Vector2 FindMiddle(ReadOnlySpan<int> piece)
        {
            var sum = Vector2.Zero;
            foreach (var pixel in piece)
                sum += PlaceOf(pixel);
            var (middle, nearest) = (sum / piece.Length, new Vector2(float.MaxValue));
            // The middle of a ring is blank paper.
            foreach (var pixel in piece)
            {
                if (Vector2.DistanceSquared(PlaceOf(pixel), middle) < Vector2.DistanceSquared(nearest, middle))
                    nearest = PlaceOf(pixel);
            }

            return nearest;
        }

        Vector2 PlaceOf(int pixel) => new Vector2(pixel % photo.Width, pixel / photo.Width) / size - new Vector2(0.5f);
    }
}
