namespace Pelmora.Drawing.Painting;

/// <summary>
/// The picture, and the stroke that is being painted on it. A stroke grows on a sheet of its own and is laid onto the picture
/// as it was before, so its material may mix both as it likes, and a stroke can be taken back at any time. Only the part of
/// the page that has changed is drawn.
/// </summary>
internal sealed class PaintLayers
{
    /// <summary>In units of the page: stroke materials look at what is beside a spot, too.</summary>
    private const float ReachOfMaterials = 12;

    private static readonly int[] Quad = [0, 1, 2, 0, 2, 3];

    private readonly RenderTarget _before;
    private readonly RenderTarget _underTail;
    private readonly Vector2 _pageSize;
    private readonly Matrix4x4 _view;
    private readonly Material _plain = new("PlainStroke");
    private readonly Material _outside = new("OutsideRegion");
    private PageArea _fresh = PageArea.Nothing;
    private PageArea _touched = PageArea.Nothing;
    private PageArea _tail = PageArea.Nothing;
    private bool _isConfined;
    private Vector4 _strokeExtra;

    public PaintLayers(int width, int height, Vector2 pageSize)
    {
        _pageSize = pageSize;
        _view = Matrix4x4.CreateScale(2 / pageSize.X, 2 / pageSize.Y, 1);
        Picture = new(width, height, hasDepth: false);
        Stroke = new(width, height, hasDepth: false);
        _before = new(width, height, hasDepth: false);
        _underTail = new(width, height, hasDepth: false);
    }

    /// <summary>What the child sees, with the stroke that is under way.</summary>
    public RenderTarget Picture { get; }

    /// <summary>The dabs of the stroke alone.</summary>
    public RenderTarget Stroke { get; }

    /// <summary>Where the stroke has been so far, in shares of the page.</summary>
    public Rect Touched => _touched.IsEmpty ? default : Share(_touched);

    /// <summary>Shows another picture instead.</summary>
    public void Show(Texture picture)
    {
        Picture.Blit(picture);
        _before.Blit(picture);
    }

    public void Clear(Color color)
    {
        Picture.Clear(color);
        _before.Clear(color);
        Stroke.Clear(Color.Clear);
        _fresh = _touched = _tail = PageArea.Nothing;
    }

    /// <summary>Begins a stroke. Materials find its start and then its width in the extra numbers of their corners.</summary>
    public void Start(Vector2 point, float width) => _strokeExtra = new(point, width, 0);

    /// <summary>Keeps the stroke within one region of a page; none frees it.</summary>
    public void Confine(RegionMap? map, Color region)
    {
        _isConfined = map != null;
        if (map == null)
            return;
        _outside.Set("_Regions", map.Texture);
        _outside.Set("_Region", region);
    }

    public void Add(DabBatch dabs, Material brush)
    {
        RemoveTail();
        var area = AreaOf(dabs);
        if (area.IsEmpty)
            return;
        Stroke.Draw(brush, brush.GetTexture("_MainTex") ?? Texture.White, dabs.Corners, dabs.Indices, _view);
        Clip(area);
    }

    /// <summary>Adds dabs that go again as soon as others come, or the stroke ends.</summary>
    public void AddTail(DabBatch dabs, Material brush)
    {
        RemoveTail();
        var area = AreaOf(dabs);
        Copy(Stroke, _underTail, area);
        Add(dabs, brush);
        _tail = area;
    }

    /// <summary>Adds a part of a picture that is as large as the page.</summary>
    /// <param name="part">in shares of the page</param>
    public void Add(Texture picture, PageArea part, Material brush)
    {
        var area = new PageArea((part.Min - new Vector2(0.5f)) * _pageSize, (part.Max - new Vector2(0.5f)) * _pageSize);
        Draw(Stroke, brush, picture, area);
        Clip(area);
    }

    /// <summary>Shows what was added since the last time.</summary>
    /// <param name="stroke">how the stroke lies on the picture; none just covers it</param>
    public void Lay(Material? stroke)
    {
        stroke ??= _plain;
        stroke.Set("_Before", _before);
        Draw(Picture, stroke, Stroke, _fresh);
        _fresh = PageArea.Nothing;
    }

    private PageArea AreaOf(DabBatch dabs) => dabs.Area.Grown(1).Within(PageArea.Whole(_pageSize));

    private void RemoveTail()
    {
        Copy(_underTail, Stroke, _tail);
        _fresh = _fresh.With(_tail.Grown(ReachOfMaterials));
        _tail = PageArea.Nothing;
    }

    /// <summary>Makes the stroke a part of the picture for good.</summary>
    public void Keep()
    {
        Copy(Picture, _before, _touched);
        End();
    }

    /// <summary>Takes the stroke back.</summary>
    public void Drop()
    {
        Copy(_before, Picture, _touched);
        End();
    }

    private void End()
    {
        if (!_touched.IsEmpty)
            Stroke.Clear(Color.Clear, Share(_touched));
        _fresh = _touched = _tail = PageArea.Nothing;
    }

    private void Clip(PageArea area)
    {
        if (_isConfined)
            Draw(Stroke, _outside, Texture.White, area);
        _fresh = _fresh.With(area.Grown(ReachOfMaterials));
        _touched = _touched.With(_fresh);
    }

    private void Copy(RenderTarget from, RenderTarget to, PageArea area)
    {
        if (!area.IsEmpty)
            to.Copy(from, Share(area));
    }

    private Rect Share(PageArea area)
    {
        area = area.Within(PageArea.Whole(_pageSize));
        return Rect.Between(area.Min / _pageSize + new Vector2(0.5f), area.Max / _pageSize + new Vector2(0.5f));
    }

    private void Draw(RenderTarget target, Material material, Texture picture, PageArea area)
    {
        if (area.IsEmpty)
            return;
        var (min, max) = (area.Min, area.Max);
        ReadOnlySpan<Vertex> corners = [Corner(min), Corner(new(min.X, max.Y)), Corner(max), Corner(new(max.X, min.Y))];
        target.Draw(material, picture, corners, Quad, _view);
    }

    private Vertex Corner(Vector2 place) =>
        new(new(place, 0), place / _pageSize + new Vector2(0.5f), uint.MaxValue, _strokeExtra);
}
