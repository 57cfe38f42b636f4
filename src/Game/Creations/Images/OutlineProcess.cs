namespace Pelmora.Creations.Images;

/// <summary>How strong an edge has to be, as one of the <see cref="OutlineProcess.ContrastValues"/>.</summary>
public sealed record EdgeSettings : FilterSettings
{
    /// <summary>Edges up to this one stay white.</summary>
    public int LowContrastCutOff { get; init; }

    /// <summary>Edges from this one on are black.</summary>
    public int BlackPoint { get; init; }
}

/// <summary>Draws the edges of a photo as dark lines on white.</summary>
public sealed class OutlineProcess : BaseImageProcess
{
    /// <summary>The grain of a photo stays below it.</summary>
    private const int WeakestNeighbor = 16;
    private const int LargestStep = 50;

    private static readonly EdgeSettings Usual = new() { LowContrastCutOff = 16, BlackPoint = 120 };

    private EdgeSettings _settings = Usual;

    /// <summary>How many strengths of an edge are told apart.</summary>
    public int ContrastValues { get; set; } = 200;

    /// <summary>Weakens edges that only a few pixels have.</summary>
    public bool AverageEdgeDirections { get; set; } = true;

    /// <summary>How strong the edge at each pixel is.</summary>
    public int[,] ContrastVariance { get; private set; } = new int[0, 0];

    /// <summary>A pixel that is marked in red, and explained in the log.</summary>
    public IntVec2 SelectedPixel { get; set; }

    public override void RunProcess(FilterSettings? settings = null)
    {
        ProcessComplete = false;
        _settings = (EdgeSettings?)settings ?? Usual;
        ContrastVariance = new int[Width, Height];
        FillGaps(FindEdges());
        Filtered = Draw();
        if (SelectedPixel.X >= 0 && SelectedPixel.X < Width && SelectedPixel.Y >= 0 && SelectedPixel.Y < Height)
            Filtered.Pixels[SelectedPixel.X, SelectedPixel.Y] = new(1, 0, 0);
        ProcessComplete = true;
    }

    /// <summary>The lines without the red mark.</summary>
    public Texture LumTexture() => Draw().CreateTexture();

    /// <summary>Where a value lies between two others, from 0 to 1.</summary>
    public static float GetNormalizedContrastValue(int value, int min, int max) =>
        max > min ? (float)(Math.Clamp(value, min, max) - min) / (max - min) : value > min ? 1 : 0;

    private PixelArray Draw()
    {
        var lines = new PixelArray(new IntVec2(ContrastVariance.GetLength(0), ContrastVariance.GetLength(1)));
        for (var x = 0; x < lines.W; x++)
        {
            for (var y = 0; y < lines.H; y++)
                lines.Pixels[x, y] = Grey(
                    1 - GetNormalizedContrastValue(ContrastVariance[x, y], _settings.LowContrastCutOff, _settings.BlackPoint));
        }

        return lines;
    }

    private int[,] FindEdges()
    {
        var light = new float[Width, Height];
        for (var x = 0; x < Width; x++)
        {
            for (var y = 0; y < Height; y++)
                light[x, y] = Luminance(Original.Pixels[x, y]);
        }

        var edges = new int[Width, Height];
        for (var x = 3; x < Width - 3; x++)
        {
            for (var y = 3; y < Height - 3; y++)
            {
                var across =
                    Edge(light[x - 3, y], light[x - 2, y], light[x - 1, y], light[x + 1, y], light[x + 2, y], light[x + 3, y]);
                var along =
                    Edge(light[x, y - 3], light[x, y - 2], light[x, y - 1], light[x, y + 1], light[x, y + 2], light[x, y + 3]);
                edges[x, y] = Math.Clamp((int)MathF.Round(ContrastValues * MathF.Max(across, along)), 0, ContrastValues - 1);
            }
        }

        return edges;
    }

    /// <summary>How much the light changes between three pixels and the next three.</summary>
    private float Edge(float a, float b, float c, float d, float e, float f)
    {
        var edge = MathF.Abs(c - d);
        var isNarrow = AverageEdgeDirections && edge < 0.5f && MathF.Abs(0.33f * (a + b + c) - 0.33f * (d + e + f)) < 0.075f;
        return isNarrow ? edge * (edge + 0.25f) : edge;
    }

    /// <summary>A thin line has an edge on both sides and none in its middle, which is as dark.</summary>
    private void FillGaps(int[,] edges)
    {
        for (var x = 2; x < Width - 2; x++)
        {
            for (var y = 2; y < Height - 2; y++)
            {
                var own = edges[x, y] + 5;
                var across = new Neighbors(edges[x - 1, y], edges[x + 1, y]);
                var along = new Neighbors(edges[x, y - 1], edges[x, y + 1]);
                ContrastVariance[x, y] = (across.Enclose(own), along.Enclose(own)) switch
                {
                    (true, true) => Math.Max(across.Average, along.Average),
                    (true, _) => across.Average,
                    (_, true) => along.Average,
                    _ when across.Average - own > LargestStep => Mean(across.Average, own),
                    _ when along.Average - own > LargestStep => Mean(along.Average, own),
                    _ => edges[x, y],
                };
                if (SelectedPixel == new IntVec2(x, y))
                    Explain(own, across, along);
            }
        }
    }

    private static void Explain(int own, Neighbors across, Neighbors along) => Log.Message(
        $"Selected Pixel: {own}" +
        $"\nLeft Px: {across.First} - Right Px: {across.Second}" +
        $"\nUseHorz: {across.Enclose(own)} Horz Val: {across.Average} Horz Diff: {across.Difference} Horz Lim: {across.Limit}" +
        $"\nBelow Px: {along.First} - Above Px: {along.Second}" +
        $"\nUseVert: {along.Enclose(own)} Vert Val: {along.Average} Vert Diff: {along.Difference} Vert Lim: {along.Limit}\n");

    private static int Mean(int one, int other) => (int)MathF.Round((one + other) * 0.5f);

    /// <summary>The edges on two sides of a pixel.</summary>
    private readonly record struct Neighbors(int First, int Second)
    {
        public int Average => Mean(First, Second);
        public int Difference => Math.Abs(First - Second);
        public float Limit => Average * 0.5f + 5;

        /// <summary>Both are strong and alike, and the pixel between them is weaker.</summary>
        public bool Enclose(int own) =>
            Math.Min(First, Second) >= WeakestNeighbor && Math.Min(First, Second) > own && Limit > Difference;
    }
}
