namespace Pelmora.Drawing.Painting;

/// <summary>Lets glitter twinkle wherever it lies on the page, until something else covers it.</summary>
public sealed class GlitterMask : Component
{
    private const int Width = 400;
    private const int Height = 300;

    /// <summary>A full page would twinkle with more than a child can look at.</summary>
    private const float MostPerSecond = 45;
    private const float SpotsPerTwinkle = 160;

    private readonly List<int> _spots = [];
    private RenderTarget? _mask;
    private Material? _covering;
    private Material? _keeping;
    private bool _isStale;

    /// <summary>The twinkles, on a node that lies over the whole page.</summary>
    public Particles? Twinkles { get; set; }

    /// <summary>There is glitter where this stroke went.</summary>
    public void AddGlitter(Texture stroke) => Change(stroke, Material.Flat, isNew: true);

    /// <summary>The stroke lies on whatever was there.</summary>
    public void RemoveGlitter(Texture stroke) => Change(stroke, _covering ??= new("Covered"));

    /// <summary>Glitter stays only where there is paint at all.</summary>
    public void UpdateTransparency(Texture picture) => Change(picture, _keeping ??= new("Unpainted"));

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

    protected override void OnEnabled()
    {
        if (Twinkles != null)
            Twinkles.PlaceFinder = PickSpot;
    }

    protected override void Update()
    {
        if (!_isStale || Twinkles == null)
            return;
        _isStale = false;
        FindSpots();
        Twinkles.PerSecond = MathF.Min(_spots.Count / SpotsPerTwinkle, MostPerSecond);
    }

    private void Change(Texture by, Material through, bool isNew = false)
    {
        if (_mask == null && !isNew)
            return;
        if (_mask == null)
            (_mask = new(Width, Height, hasDepth: false)).Clear(Color.Clear);
        _mask.Blit(by, through);
        _isStale = true;
    }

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
        var spot = App.Current.Get<Chance>().Pick(_spots);
        var share = new Vector2(spot % Width + 0.5f, spot / Width + 0.5f) / new Vector2(Width, Height);
        return (share - new Vector2(0.5f)) * Twinkles!.Node.UseBox().Size;
    }
}
