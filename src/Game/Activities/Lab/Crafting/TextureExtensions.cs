namespace Pelmora.Activities.Lab.Crafting;

/// <summary>Tells which colours a drawing is made of.</summary>
public static class TextureExtensions
{
    private const int PixelsPerSample = 50;
    private const int MostClusters = 20;
    private const float Likeness = 0.1f;

    /// <summary>How many of the smallest groups count as specks.</summary>
    private const int Specks = 4;

    /// <summary>The two main colours of a drawing; both are the same in one that has only one.</summary>
    public static Color[] SampleColorFromTexture(this Texture texture)
    {
        var clusters = FindClusters(Sample(texture));
        clusters.Sort((one, other) => other.HsvColors.Count.CompareTo(one.HsvColors.Count));
        var primary = clusters[0].AverageColors();
        return [primary.ToColor(), (FindSecondary(clusters) ?? primary).ToColor()];
    }

    private static List<HSVColor> Sample(Texture texture)
    {
        var pixels = texture.GetPixels();
        var samples = new List<HSVColor>(texture.Width * texture.Height / PixelsPerSample + 1);
        for (var i = 0; i < texture.Width * texture.Height; i += PixelsPerSample)
        {
            // The lowest row comes first.
            var (row, column) = Math.DivRem(i, texture.Width);
            var place = ((texture.Height - 1 - row) * texture.Width + column) * 4;
            samples.Add(HSVColor.Of(Color.FromBytes(pixels.AsSpan(place, 4))));
        }

        return samples;
    }

    private static List<ColorCluster> FindClusters(List<HSVColor> rest)
    {
        var clusters = new List<ColorCluster>();
        while (rest.Count > 0 && clusters.Count < MostClusters)
        {
            var cluster = new ColorCluster(rest[0]);
            clusters.Add(cluster);
            var others = new List<HSVColor>(rest.Count);
            foreach (var color in rest.Skip(1))
                (color.IsLike(cluster.Seed) ? cluster.HsvColors : others).Add(color);
            rest = others;
        }

        return clusters;
    }

    /// <summary>The colour that stands out most from the main one.</summary>
    private static HSVColor? FindSecondary(List<ColorCluster> clusters)
    {
        var main = clusters[0].AverageColors();
        HSVColor? found = null;
        var farthest = 0f;
        for (var i = 1; i < clusters.Count - Specks; i++)
        {
            var color = clusters[i].AverageColors();
            var difference = MathF.Abs(main.H + main.V - (color.H + color.V));
            if (clusters[i].HsvColors.Count > 0 && difference > farthest)
                (found, farthest) = (color, difference);
        }

        return found ?? (clusters.Count > 1 && clusters[1].HsvColors.Count > 0 ? clusters[1].AverageColors() : null);
    }

    /// <summary>Hue, saturation and value, each from 0 to 1.</summary>
    public readonly record struct HSVColor(float H, float S, float V)
    {
        public static HSVColor Of(Color color)
        {
            var (r, g, b) = (color.R, color.G, color.B);
            var (most, least) = (MathF.Max(r, MathF.Max(g, b)), MathF.Min(r, MathF.Min(g, b)));
            var range = most - least;
            var hue = range == 0 ? 0 : most == r ? (g - b) / range : most == g ? 2 + (b - r) / range : 4 + (r - g) / range;
            return new((hue / 6 + 1) % 1, most == 0 ? 0 : range / most, most);
        }

        public bool IsLike(HSVColor other) =>
            MathF.Abs(H - other.H) < Likeness && MathF.Abs(S - other.S) < Likeness && MathF.Abs(V - other.V) < Likeness;

        /// <summary>As it would be written down.</summary>
        public Color ToColor() => Color.Hex(Color.FromHsv(H, S, V).WithAlpha(1).ToHex());
    }

    /// <summary>Samples that look alike.</summary>
    public sealed class ColorCluster(HSVColor seed)
    {
        public HSVColor Seed => seed;

        /// <summary>All but the seed.</summary>
        public List<HSVColor> HsvColors { get; } = [];

        /// <summary>A group of one has the colour of its seed.</summary>
        public HSVColor AverageColors() => HsvColors.Count == 0
            ? seed
            : new(HsvColors.Average(color => color.H), HsvColors.Average(color => color.S), HsvColors.Average(color => color.V));
    }
}
