namespace Pelmora.Drawing.Lines;

/// <summary>
/// Shows a page of lines. Most of such a page is empty, so only the tiles with ink are drawn: that is a third of the work for
/// machines without a graphics card.
/// </summary>
public sealed class InkImage : Graphic
{
    private const int Columns = 40;
    private const int Rows = 30;

    /// <summary>In pixels of the page: what shines also lights up what is beside it.</summary>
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
                while (column < Columns && _hasInk[row * Columns + column])
                    column++;
                if (column == first)
                    continue;
                var uv = Rect.Between(new Vector2(first, row) / new Vector2(Columns, Rows), new Vector2(column, row + 1) / new Vector2(Columns, Rows));
                mesh.AddQuad(Rect.Between(place.Min + uv.Min * place.Size, place.Min + uv.Max * place.Size), uv, Color.ToVertex());
            }
        }
    }

    private static bool[] FindInk(Texture texture)
    {
        var hasInk = new bool[Columns * Rows];
        var pixels = texture.GetPixels();
        int Tile(int x, int y) =>
            Math.Clamp(y, 0, texture.Height - 1) * Rows / texture.Height * Columns + Math.Clamp(x, 0, texture.Width - 1) * Columns / texture.Width;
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
