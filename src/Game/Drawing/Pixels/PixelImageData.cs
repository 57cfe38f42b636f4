namespace Pelmora.Drawing.Pixels;

/// <summary>A page of little squares as the child colours it: what each square is, and the picture that shows them all.</summary>
public sealed class PixelImageData
{
    /// <summary>A square with less alpha than this is not there.</summary>
    public const float EmptyAlpha = 0.1f;

    /// <summary>The squares that the stroke has changed, as they were before.</summary>
    private readonly Stack<(int X, int Y, Color Shown, Color Chosen)> _stroke = [];

    public PixelImageData(Texture source)
    {
        (Width, Height) = (source.Width, source.Height);
        Image = Texture.Create(Width, Height);
        (Image.Filter, Image.HasSmallCopies) = (Filter.Pixels, false);
        for (var x = 0; x < Width; x++)
        {
            Pixels.Add([]);
            for (var y = 0; y < Height; y++)
            {
                Pixels[x].Add(Pixel.From(source.GetPixel(x, y)));
                Image.SetPixel(x, y, Pixels[x][y].Color);
            }
        }
    }

    public Texture Image { get; }

    /// <summary>By column from the left, then by row from the bottom.</summary>
    public List<List<Pixel>> Pixels { get; } = [];
    public int Height { get; }
    public int Width { get; }

    /// <summary>The child has put a colour on it that is still there.</summary>
    public bool HasColor => Pixels.Exists(column => column.Exists(pixel => !pixel.IsBlank));

    public static bool AlmostWhite(Color color) => color is { R: >= 0.99f, G: >= 0.99f, B: >= 0.99f };

    /// <summary>None outside the page, and for outline and empty squares.</summary>
    public Pixel? FindColorable(int x, int y) =>
        x >= 0 && y >= 0 && x < Width && y < Height && Pixels[x][y] is { CanColor: true } pixel ? pixel : null;

    /// <summary>Lays a saved piece over the page that it was made from. One of another size changes nothing.</summary>
    public void SetColors(Texture saved)
    {
        if (saved.Width != Width || saved.Height != Height)
            return;
        for (var x = 0; x < Width; x++)
        {
            for (var y = 0; y < Height; y++)
            {
                // A file knows 256 shades, and the grey of a blank square lies between two of them.
                var color = saved.GetPixel(x, y);
                if (FindColorable(x, y) is { } pixel && color.ToBits() != pixel.Color.ToBits())
                    Show(x, y, color, color);
            }
        }
    }

    /// <summary>What is changed from here on can be taken back.</summary>
    public void BeginStroke() => _stroke.Clear();

    public void TakeStrokeBack()
    {
        while (_stroke.TryPop(out var before))
            Put(before.X, before.Y, before.Shown, before.Chosen);
    }

    /// <summary>Puts a colour on a square, as dark as its shade makes it.</summary>
    public void Paint(int x, int y, Color color) => Show(x, y, Darken(color, 1 - Pixels[x][y].ShadePercent), color);

    public void Erase(int x, int y) => Show(x, y, Pixels[x][y].DefaultColor, Color.Clear);

    /// <summary>Paints a square and all of its region that hang together with it and have its colour.</summary>
    public void Fill(int x, int y, Color color)
    {
        var start = Pixels[x][y];
        if (start.LooksLike(color))
            return;
        var (region, wasBlank, replaced, light) = (start.Region, start.IsBlank, start.Color, 1 - start.ShadePercent);
        var open = new Stack<(int X, int Y)>([(x, y)]);
        while (open.TryPop(out var at))
        {
            if (FindColorable(at.X, at.Y) is not { } pixel || !pixel.Region.IsSame(region) || pixel.IsBlank != wasBlank
                || !wasBlank && !pixel.LooksLike(replaced, light))
                continue;
            Paint(at.X, at.Y, color);
            open.Push((at.X + 1, at.Y));
            open.Push((at.X - 1, at.Y));
            open.Push((at.X, at.Y + 1));
            open.Push((at.X, at.Y - 1));
        }
    }

    private static Color Darken(Color color, float light) => new(color.R * light, color.G * light, color.B * light);

    private void Show(int x, int y, Color shown, Color chosen)
    {
        _stroke.Push((x, y, Pixels[x][y].Color, Pixels[x][y].BaseColor));
        Put(x, y, shown, chosen);
    }

    private void Put(int x, int y, Color shown, Color chosen)
    {
        (Pixels[x][y].Color, Pixels[x][y].BaseColor) = (shown, chosen);
        Image.SetPixel(x, y, shown);
    }

    /// <summary>One square.</summary>
    public sealed class Pixel
    {
        /// <summary>A stroke stays among the squares for which this is the same.</summary>
        public Color Region { get; private set; }

        /// <summary>As it is seen now.</summary>
        public Color Color { get; set; }

        /// <summary>What the child has put on it, without the shade; clear while it is blank.</summary>
        public Color BaseColor { get; set; }
        public Color DataColor { get; set; }

        /// <summary>As it is seen while it is blank.</summary>
        public Color DefaultColor { get; private set; } = new(0.78125f, 0.78125f, 0.78125f);
        public float ShadePercent { get; private set; }
        public bool CanColor { get; private set; }

        public bool IsBlank => BaseColor.A == 0;

        /// <summary>It becomes a block of the figure.</summary>
        public bool DoPrint { get; private set; } = true;

        /// <summary>
        /// Whether it has a colour, also when it comes from a saved piece, which knows only how dark its squares were, in 256
        /// shades.
        /// </summary>
        /// <param name="light">of a colour that was seen on a square with a shade</param>
        public bool LooksLike(Color color, float light = 1)
        {
            var own = 1 - ShadePercent;
            return !IsBlank
                && Vector4.Distance(Darken(Color, light).ToVector(), Darken(color, own).ToVector()) < (own + light) / 255;
        }

        /// <summary>On a page, full black is outline, and less alpha is a darker shade of the same region.</summary>
        public static Pixel From(Color source)
        {
            var isEmpty = source.A < EmptyAlpha;
            var pixel = new Pixel
                { CanColor = !isEmpty && !source.IsSame(Color.Black), DoPrint = !isEmpty, ShadePercent = 1 - source.A };
            pixel.DefaultColor = pixel.CanColor
                ? Darken(AlmostWhite(source) ? Color.White : pixel.DefaultColor, source.A)
                : source;
            pixel.Region = pixel.CanColor ? source.WithAlpha(1) : Color.Clear;
            pixel.Color = pixel.DefaultColor;
            return pixel;
        }
    }
}
