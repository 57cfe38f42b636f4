/*
 * Finds the value at a place by walking the keys to the first one not yet passed and blending it
 * with the key before. Colour and alpha are searched separately, and the alpha from its own keys
 * replaces the blended colour's. Both lists have to rise by At and hold a key.
 */
namespace Pelmora.Engine.Values;

/// <summary>Colours along a line from 0 to 1; alpha has keys of its own.</summary>
public sealed class Gradient(IReadOnlyList<(float At, Color Color)> colors, IReadOnlyList<(float At, float Alpha)>? alphas = null)
{
    public static readonly Gradient White = new([(0, Color.White)]);

    public IReadOnlyList<(float At, Color Color)> Colors => colors;
    public IReadOnlyList<(float At, float Alpha)> Alphas { get; } = alphas ?? [.. colors.Select(key => (key.At, key.Color.A))];

    public Color At(float place)
    {
        // Stays when the place lies beyond the last key.
        var color = colors[^1].Color;
        for (var i = 0; i < colors.Count; i++)
        {
            if (place > colors[i].At)
                continue;
            color = i == 0
                ? colors[0].Color
                : Color.Lerp(colors[i - 1].Color, colors[i].Color, Share(colors[i - 1].At, colors[i].At, place));
            break;
        }

        return color.WithAlpha(AlphaAt(place));
    }

    private float AlphaAt(float place)
    {
        for (var i = 0; i < Alphas.Count; i++)
        {
            if (place > Alphas[i].At)
                continue;
            if (i == 0)
                return Alphas[0].Alpha;
            var (from, to) = (Alphas[i - 1], Alphas[i]);
            return from.Alpha + (to.Alpha - from.Alpha) * Share(from.At, to.At, place);
        }

        return Alphas[^1].Alpha;
    }

    /// <summary>
    /// With keys at 0.2 and 0.6, the place 0.3 gives 0.1 / 0.4 = 0.25.
    /// </summary>
    private static float Share(float from, float to, float place) => to <= from ? 1 : (place - from) / (to - from);
}
