namespace Pelmora.Drawing.Lines;

/// <summary>Tells how much is drawn where on a page of lines.</summary>
/// <param name="lines">the ink, on nothing or on white paper</param>
public sealed class InkMap(Texture lines, Vector2 pageSize, bool isOnPaper = false)
{
    private const int Columns = 40;
    private const int Rows = 30;

    private float[]? _weights;

    /// <summary>How much of the drawing would be missed if a part of the page were hidden.</summary>
    public float Under(Rect part)
    {
        // Few pages get stickers, so it is found out for the first one.
        var weights = _weights ??= Weigh();
        var (first, last) = (TileAt(part.Min), TileAt(part.Max));
        var sum = 0f;
        for (var row = Math.Max((int)first.Y, 0); row < MathF.Min(last.Y, Rows); row++)
        {
            for (var column = Math.Max((int)first.X, 0); column < MathF.Min(last.X, Columns); column++)
                sum += weights[row * Columns + column];
        }

        return sum;
    }

    private Vector2 TileAt(Vector2 point) => (point / pageSize + new Vector2(0.5f)) * new Vector2(Columns, Rows);

    private float[] Weigh()
    {
        var weights = new float[Columns * Rows];
        var pixels = lines.GetPixels();
        var fullTile = (float)byte.MaxValue * lines.Width * lines.Height / weights.Length;
        for (var i = 0; i < lines.Width * lines.Height; i++)
        {
            var (y, x) = Math.DivRem(i, lines.Width);
            var ink = isOnPaper ? byte.MaxValue - pixels[i * 4] : pixels[i * 4 + 3];
            weights[y * Rows / lines.Height * Columns + x * Columns / lines.Width] += ink / fullTile;
        }

        // Only eyes are solid, and a face without them is lost; so a full tile counts far more than one with a line.
        for (var i = 0; i < weights.Length; i++)
            weights[i] *= weights[i];
        return weights;
    }
}
