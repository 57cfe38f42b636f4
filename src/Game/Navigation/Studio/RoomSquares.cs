namespace Pelmora.Navigation.Studio;

/// <summary>
/// The chequered pattern on one surface of a room. Each square has a colour for the station on the left, and one for that on the
/// right.
/// </summary>
public sealed class RoomSquares
{
    private readonly List<Square> _squares = [];

    /// <summary>The lower middle of the surface. Its sprite is the sample that all squares are copies of.</summary>
    public Sprite? Sample { get; set; }
    public int Columns { get; set; }
    public int Rows { get; set; }
    public float Spacing { get; set; } = 1;

    public IEnumerable<Sprite> LightSquares => _squares.Where(square => square.IsLight).Select(square => square.Sprite);
    public IEnumerable<Sprite> DarkSquares => _squares.Where(square => !square.IsLight).Select(square => square.Sprite);

    private static Chance Chance => App.Current.Get<Chance>();

    public void Lay()
    {
        if (Sample is not { } sample)
            return;
        sample.Enabled = false;
        for (var row = 0; row < Rows; row++)
        {
            for (var column = 0; column < Columns; column++)
            {
                var node = new Node("Square",
                    sample.Node) { LocalPosition = new Vector3(column - (Columns - 1) / 2f, row, 0) * Spacing };
                var sprite = node.Add(new Sprite
                {
                    Picture = sample.Picture,
                    Size = sample.Size,
                    Order = sample.Order,
                    Color = sample.Color,
                    Materials = sample.Materials,
                });
                _squares.Add(new(sprite, isLight: (row + column) % 2 == 0));
            }
        }
    }

    /// <summary>Both sides get the colours, so that a blend to either begins with what is shown.</summary>
    public void SetColor(IReadOnlyList<Color> lights, IReadOnlyList<Color> darks)
    {
        SetTargetColors(lights, darks, leftSide: true);
        SetToLeftColor();
    }

    /// <summary>Without colours to choose from, a square keeps the one that it shows.</summary>
    public void SetTargetColors(IReadOnlyList<Color> lights, IReadOnlyList<Color> darks, bool leftSide)
    {
        foreach (var square in _squares)
        {
            var colors = square.IsLight ? lights : darks;
            var color = colors.Count > 0 ? Chance.Pick(colors) : square.Sprite.Color;
            (square.Left, square.Right) = leftSide ? (color, square.Right) : (square.Left, color);
        }
    }

    public void SetToLeftColor() => _squares.ForEach(static square => square.Sprite.Color = square.Right = square.Left);
    public void SetToRightColor() => _squares.ForEach(static square => square.Sprite.Color = square.Left = square.Right);
    public void EndChangeColor() => _squares.ForEach(static square => square.Left = square.Right);

    public void ChangeColor(float fraction)
    {
        foreach (var square in _squares)
            square.Sprite.Color = Color.Lerp(square.Left, square.Right, Math.Clamp(fraction, 0, 1));
    }

    public void SetSpritePatterns(IReadOnlyList<Picture> sprites, bool flip, float minScale, float maxScale)
    {
        if (sprites.Count == 0)
            return;
        foreach (var sprite in _squares.Select(square => square.Sprite))
        {
            sprite.Picture = Chance.Pick(sprites);
            sprite.Node.LocalScale = new(Chance.Range(minScale, maxScale));
            if (flip)
                (sprite.FlipX, sprite.FlipY) = (Chance.Value < 0.5f, Chance.Value < 0.5f);
        }
    }

    private sealed class Square(Sprite sprite, bool isLight)
    {
        public Sprite Sprite => sprite;
        public bool IsLight => isLight;
        public Color Left { get; set; } = sprite.Color;
        public Color Right { get; set; } = sprite.Color;
    }
}
