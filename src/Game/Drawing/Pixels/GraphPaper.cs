namespace Pelmora.Drawing.Pixels;

/// <summary>
/// Rules the paper around and over a page of squares. Blank regions are all of one grey, so it also draws a line where one ends
/// and the crayon stops.
/// </summary>
public sealed class GraphPaper : Graphic
{
    private PixelImageData? _grid;
    private float _square;

    /// <summary>Holds the page, and is stretched so that its squares are square and as large as the paper allows.</summary>
    public required Node Sheet { get; set; }
    public Color BorderColor { get; set; } = Color.Black;

    /// <summary>As a share of a square.</summary>
    public float BorderWidth { get; set; } = 0.1f;

    public void Fit(PixelImageData grid, Node page)
    {
        var squares = new Vector2(grid.Width, grid.Height);
        var largest = Node.UseBox().Size / (squares + Vector2.One);
        (_grid, _square) = (grid, MathF.Min(largest.X, largest.Y));
        var box = page.UseBox();
        var scale = squares * _square / (box.Size * new Vector2(page.LocalScale.X, page.LocalScale.Y));
        Sheet.LocalScale = new(scale, 1);
        Sheet.UseBox().Place = -box.Place * scale;
        Refresh();
    }

    protected override void Populate(GraphicMesh mesh)
    {
        if (_grid == null)
            return;
        // The material rules a line at each whole number.
        var (paper, corner) = (Node.UseBox().Rect, new Vector2(_grid.Width, _grid.Height) * -_square / 2);
        var ruled = Rect.Between((paper.Min - corner) / _square, (paper.Max - corner) / _square);
        mesh.AddQuad(paper, ruled, Color.ToVertex(), mesh.AddPage(Texture.White, Material ?? Material.Flat));

        var borders = mesh.AddPage(Texture.White, Material.Flat);
        for (var x = 0; x < _grid.Width; x++)
        {
            for (var y = 0; y < _grid.Height; y++)
            {
                if (AreApart(_grid.FindColorable(x, y), _grid.FindColorable(x + 1, y)))
                    AddBorder(new(x + 1, y + 0.5f), new(BorderWidth, 1));
                if (AreApart(_grid.FindColorable(x, y), _grid.FindColorable(x, y + 1)))
                    AddBorder(new(x + 0.5f, y + 1), new(1, BorderWidth));
            }
        }

        void AddBorder(Vector2 middle, Vector2 size) =>
            mesh.AddQuad(Rect.Around(corner + middle * _square, size * _square), new(0, 0, 1, 1),
                BorderColor.ToVertex(), borders);
    }

    private static bool AreApart(PixelImageData.Pixel? one, PixelImageData.Pixel? other) =>
        one != null && other != null && !one.Region.IsSame(other.Region);
}
