namespace Pelmora.Creations.PhotoPages;

/// <summary>Finds something on a photo that most likely is no part of the toy that the child wants.</summary>
internal static class ThingBesideToy
{
    /// <summary>As a share of the photo.</summary>
    private const float LargestSpeck = 0.0005f;
    private const byte PalestInk = 128;

    /// <summary>The button that leads on lies below it, and a hand that rubs there would hide it.</summary>
    private static readonly Vector2 WayOn = new(0.5f, -0.5f);

    /// <returns>where it is, seen from the middle, in shares of the photo; of a large thing only the part in its middle</returns>
    public static Rect? Find(Texture photo, Vector2 largestPart)
    {
        var (pixels, size) = (photo.GetPixels(), new Vector2(photo.Width, photo.Height));
        var isInk = new bool[photo.Width * photo.Height];
        for (var i = 0; i < isInk.Length; i++)
            isInk[i] = pixels[i * 4] < PalestInk;
        var things = new List<Thing>();
        var pieces = new InkPieces(isInk, photo.Width);
        while (pieces.TakeNext(out var piece))
        {
            if (piece.Length > LargestSpeck * isInk.Length)
                things.Add(Measure(piece));
        }

        if (things.Count == 0)
            return null;
        // Its eyes and buttons are pieces of their own.
        var toy = things.MaxBy(thing => thing.Box.Width * thing.Box.Height).Box;
        var others = things.FindAll(thing => !toy.Contains(thing.Place));
        var (place, box) = others.Count > 0
            ? others.MaxBy(thing => Vector2.Distance(thing.Place, WayOn)) : things.MaxBy(thing => thing.Place.Length());
        var part = Rect.Around(place, largestPart);
        return Rect.Between(Vector2.Max(box.Min, part.Min), Vector2.Min(box.Max, part.Max));

        Thing Measure(ReadOnlySpan<int> piece)
        {
            var (low, high, sum) = (Vector2.One, -Vector2.One, Vector2.Zero);
            foreach (var pixel in piece)
            {
                var at = PlaceOf(pixel);
                (low, high, sum) = (Vector2.Min(low, at), Vector2.Max(high, at), sum + at);
            }

            var (middle, nearest) = (sum / piece.Length, new Vector2(float.MaxValue));
            // The middle of a ring is blank paper.
            foreach (var pixel in piece)
            {
                if (Vector2.DistanceSquared(PlaceOf(pixel), middle) < Vector2.DistanceSquared(nearest, middle))
                    nearest = PlaceOf(pixel);
            }

            return new(nearest, Rect.Between(low, high));
        }

        Vector2 PlaceOf(int pixel) => new Vector2(pixel % photo.Width, pixel / photo.Width) / size - new Vector2(0.5f);
    }

    /// <param name="Place">on its lines, near its middle</param>
    private readonly record struct Thing(Vector2 Place, Rect Box);
}
