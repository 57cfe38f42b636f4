namespace Pelmora.Drawing.Lines;

/// <summary>
/// Shows a page of lines. Most of such a page is empty, so only the tiles with ink are drawn: that is a third of the work for
/// machines without a graphics card.
/// </summary>
public sealed class InkImage : Graphic
{
    private const int Columns = 40;
    private const int Rows = 30;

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
        for (var y = 0; y < texture.Height; y++)
        {
            var row = y * Rows / texture.Height * Columns;
            for (var x = 0; x < texture.Width; x++)
            {
                if (pixels[(y * texture.Width + x) * 4 + 3] > 0)
                    hasInk[row + x * Columns / texture.Width] = true;
            }
        }

        return hasInk;
    }
}
