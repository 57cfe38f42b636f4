namespace Pelmora.Presentation.Motion;

/// <summary>The way of something that is shaken: here and there, softer towards the end, and back to its place.</summary>
internal static class ShakePath
{
    /// <param name="frequency">how many times it moves in a tenth of a second; with 0 there is no shake</param>
    /// <param name="strength">the farthest that it goes along each axis</param>
    public static IEnumerable<(Vector3 Offset, float Seconds)> Plan(float seconds, float frequency, Vector3 strength)
    {
        if (frequency <= 0)
            yield break;
        var step = 0.1f / frequency;
        // A division that just misses a whole number must not make another move.
        var count = (int)MathF.Ceiling(seconds / step - 0.001f);
        var there = Random(0.5f, 1) * strength;
        var back = Random(-1, -0.5f) * strength;
        switch (count)
        {
            case 1:
                yield return (there / 2, step / 2);
                yield return (Vector3.Zero, step / 2);
                yield break;
            case 2:
                yield return (there / 2, step);
                break;
            case 3:
                yield return (there, step);
                yield return (back / 2, step);
                break;
            default:
                for (var i = 0; i < count - 3; i++)
                {
                    var side = App.Current.Get<Chance>().Value > 0.5f ? 0.5f : -0.5f;
                    yield return ((i % 2 == 0 ? Random(side, 1) : Random(-side, -1)) * strength, step);
                }

                var isEven = count % 2 != 0;
                yield return ((isEven ? there : back) / 2, step);
                yield return ((isEven ? back : there) / 2, step);
                break;
        }

        yield return (Vector3.Zero, step);
    }

    private static Vector3 Random(float from, float to)
    {
        var chance = App.Current.Get<Chance>();
        return new(chance.Range(from, to), chance.Range(from, to), chance.Range(from, to));
    }
}
