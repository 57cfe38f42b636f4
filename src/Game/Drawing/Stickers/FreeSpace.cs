namespace Pelmora.Drawing.Stickers;

/// <summary>Where a finger reaches buttons on the page, or on the table beside it. All have one size.</summary>
/// <param name="Part">what the columns and rows of tools around the page leave</param>
/// <param name="Covers">what reaches into that and catches fingers, such as the tool in hand</param>
public readonly record struct FreeSpace(Rect Part, IReadOnlyList<Rect> Covers)
{
    /// <summary>What is seen of a button, as a share of the room that it asks for.</summary>
    private const float Face = 0.8f;

    /// <summary>Whether a button there is wholly in reach.</summary>
    public bool Has(Vector2 place, float size) => PartFor(size).Contains(place) && !IsCovered(place, size);

    /// <summary>The wanted place, or else the nearest one beside, above or below whatever is there.</summary>
    /// <param name="others">places of other buttons</param>
    public Vector2 FindNearest(Vector2 wanted, float size, ReadOnlySpan<Vector2> others)
    {
        var part = PartFor(size);
        wanted = Vector2.Clamp(wanted, part.Min, part.Max);
        if (!IsCovered(wanted, size) && !IsTaken(wanted, size, others))
            return wanted;
        var (nearest, shortest) = (wanted, float.MaxValue);
        for (var i = 0; i < Covers.Count + others.Length; i++)
        {
            var obstacle = i < Covers.Count ? Covers[i] : Rect.Around(others[i - Covers.Count], new(size));
            var around = Rect.Around(obstacle.Center, obstacle.Size + new Vector2(size + 1));
            ReadOnlySpan<Vector2> places =
            [
                wanted with { X = around.X }, wanted with { X = around.Max.X },
                wanted with { Y = around.Y }, wanted with { Y = around.Max.Y },
            ];
            foreach (var place in places)
            {
                var way = Vector2.Distance(place, wanted);
                if (way < shortest && Vector2.Clamp(place, part.Min, part.Max) == place && !IsCovered(place, size)
                    && !IsTaken(place, size, others))
                    (nearest, shortest) = (place, way);
            }
        }

        return nearest;
    }

    private static bool IsTaken(Vector2 place, float size, ReadOnlySpan<Vector2> others)
    {
        foreach (var other in others)
        {
            if (Vector2.Distance(place, other) < size * Face)
                return true;
        }

        return false;
    }

    private Rect PartFor(float size) => Rect.Around(Part.Center, Part.Size - new Vector2(size));

    private bool IsCovered(Vector2 place, float size)
    {
        var button = Rect.Around(place, new(size));
        for (var i = 0; i < Covers.Count; i++)
        {
            if (Covers[i].Overlaps(button))
                return true;
        }

        return false;
    }
}
