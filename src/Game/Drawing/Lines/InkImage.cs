namespace Pelmora.Drawing.Lines;

/// <summary>
/// Shows a page of lines. Most of such a page is empty, so only the tiles with ink are drawn: that is a third of the work for
/// machines without a graphics card.
/// </summary>
public sealed class InkImage : Graphic
{
    private const int Columns = 40;
    private const int Rows = 30;

    /// <summary>In pixels of the page: seen from afar, a line is blurred over what is beside it.</summary>
    private const int Reach = 14;

    private Texture? _texture;
    private bool[] _hasInk = [];

    public Texture? Texture
    {
        get => _texture;
        set
        {
            _hasInk = value == null ? [] : FindInk(value);
            Change(ref _texture, value);
        }
    }

    protected override void Populate(GraphicMesh mesh)
    {
        if (_texture == null)
            return;
        mesh.AddPage(_texture, Material ?? Material.Flat);
        var place = Node.Box!.Rect;
        for (var row = 0; row < Rows; row++)
        {
            for (var column = 0; column < Columns; column++)
            {
                var first = column;
                while (column < Columns && IsDrawn(row, column))
                    column++;
                if (column == first)
                    continue;
                var uv = Rect.Between(new Vector2(first, row) / new Vector2(Columns, Rows),
                    new Vector2(column, row + 1) / new Vector2(Columns, Rows));
                mesh.AddQuad(Rect.Between(place.Min + uv.Min * place.Size, place.Min + uv.Max * place.Size), uv,
                    Color.ToVertex());
            }
        }
    }

    /// <summary>A material lets the lines shine, and their light would end at the edge of a tile.</summary>
    private bool IsDrawn(int row, int column)
    {
        var around = Material == null ? 0 : 1;
        for (var y = Math.Max(row - around, 0); y <= Math.Min(row + around, Rows - 1); y++)
        {
            for (var x = Math.Max(column - around, 0); x <= Math.Min(column + around, Columns - 1); x++)
            {
                if (_hasInk[y * Columns + x])
                    return true;
            }
        }

        return false;
    }

    private static bool[] FindInk(Texture texture)
    {
        var hasInk = new bool[Columns * Rows];
        var pixels = texture.GetPixels();
        int Tile(int x, int y) =>
            Math.Clamp(y, 0, texture.Height - 1) * Rows / texture.Height * Columns
            + Math.Clamp(x, 0, texture.Width - 1) * Columns / texture.Width;
        for (var i = 0; i < texture.Width * texture.Height; i++)
        {
            if (pixels[i * 4 + 3] == 0)
                continue;
            var (y, x) = Math.DivRem(i, texture.Width);
            hasInk[Tile(x - Reach, y - Reach)] = hasInk[Tile(x + Reach, y - Reach)] = true;
            hasInk[Tile(x - Reach, y + Reach)] = hasInk[Tile(x + Reach, y + Reach)] = true;
        }

        return hasInk;
    }
}
