namespace Pelmora.Drawing.Painting;

/// <summary>Lets glitter twinkle wherever it lies on the page, until something else covers it.</summary>
public sealed class GlitterMask : Component
{
    private const int Width = 400;
    private const int Height = 300;

    /// <summary>A full page would twinkle with more than a child can look at.</summary>
    private const float MostPerSecond = 45;
    private const float SpotsPerTwinkle = 160;

    private static readonly int[] Quad = [0, 1, 2, 0, 2, 3];

    private readonly List<int> _spots = [];
    private RenderTarget? _mask;
    private Material? _covering;
    private Material? _keeping;
    private bool _isStale;

    /// <summary>The twinkles, on a node that lies over the whole page.</summary>
    public required Particles Twinkles { get; set; }

    // Each gets the part of the page that has changed, in shares of it.

    /// <summary>There is glitter where this stroke went.</summary>
    public void AddGlitter(Texture stroke, Rect part) => Change(stroke, part, Material.Flat, isNew: true);

    /// <summary>The stroke lies on whatever was there.</summary>
    public void RemoveGlitter(Texture stroke, Rect part) => Change(stroke, part, _covering ??= new("Covered"));

    /// <summary>Glitter stays only where there is paint at all.</summary>
    public void UpdateTransparency(Texture picture, Rect part) => Change(picture, part, _keeping ??= new("Unpainted"));

    public void Clear()
    {
        _mask?.Clear(Color.Clear);
        _isStale = _mask != null;
    }

    /// <summary>A copy, or none when there was never any glitter.</summary>
    public Texture? GetSnapshot()
    {
        if (_mask == null)
            return null;
        var copy = new RenderTarget(Width, Height, hasDepth: false);
        copy.Blit(_mask);
        return copy;
    }

    public void SetMask(Texture? snapshot)
    {
        if (snapshot == null)
            return;
        (_mask ??= new(Width, Height, hasDepth: false)).Blit(snapshot);
        _isStale = true;
    }

    protected override void OnEnabled() => Twinkles.PlaceFinder = PickSpot;

    protected override void Update()
    {
        if (!_isStale)
            return;
        _isStale = false;
        FindSpots();
        Twinkles.PerSecond = MathF.Min(_spots.Count / SpotsPerTwinkle, MostPerSecond);
    }

    private void Change(Texture by, Rect part, Material through, bool isNew = false)
    {
        if (_mask == null && !isNew)
            return;
        if (_mask == null)
            (_mask = new(Width, Height, hasDepth: false)).Clear(Color.Clear);
        ReadOnlySpan<Vertex> corners =
            [
                CornerAt(part.Min), CornerAt(new(part.Min.X, part.Max.Y)), CornerAt(part.Max),
                CornerAt(new(part.Max.X, part.Min.Y)),
            ];
        _mask.Draw(through, by, corners, Quad, Matrix4x4.Identity);
        _isStale = true;
    }

    private static Vertex CornerAt(Vector2 share) => new(new(share * 2 - Vector2.One, 0), share, uint.MaxValue);

    private void FindSpots()
    {
        _spots.Clear();
        var pixels = _mask!.GetPixels();
        for (var i = 0; i < Width * Height; i++)
        {
            if (pixels[i * 4 + 3] > 127)
                _spots.Add(i);
        }
    }

    private Vector2 PickSpot()
    {
        var spot = Chance.Pick(_spots);
        var share = new Vector2(spot % Width + 0.5f, spot / Width + 0.5f) / new Vector2(Width, Height);
        return (share - new Vector2(0.5f)) * Twinkles.Node.UseBox().Size;
    }
}
