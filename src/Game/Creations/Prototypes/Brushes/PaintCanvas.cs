/*
 * Turns pieces of a stroke into dabs and draws them in one go on a render target that Sheet shows.
 * PaintStroke has the brush context work out the dabs, and PaintDabs batches them. The setters
 * change the context's brush and its copy of the material, which OnCreated makes.
 */
namespace Pelmora.Creations.Prototypes.Brushes;

/// <summary>A sheet as large as the screen. A brush prints its dabs on it.</summary>
public sealed class PaintCanvas : Component
{
    private readonly List<DabInfo> _dabs = [];
    private readonly DabBatch _batch = new();
    private RenderTarget _paintRenderTexture = null!;

    public BrushContext CurrentBrushContext { get; } = new();
    public Color ClearColor { get; set; } = Color.Clear;
    public required Material BrushMaterial { get; set; }
    public Mesh? BrushMesh { get; set; }

    /// <summary>Looks at the sheet in its own pixels. It is switched off, since it only draws when there is a stroke.</summary>
    public required Camera BrushCamera { get; set; }
    public required TextureImage Sheet { get; set; }

    private Material Ink => CurrentBrushContext.BrushMaterialInstance;

    public void ClearCanvas() => _paintRenderTexture.Clear(ClearColor);

    public void SetBrushSize(float size) => CurrentBrushContext.Brush.Size = size;
    public void SetBrushSpacing(float spacing) => CurrentBrushContext.Brush.Spacing = spacing;
    public void SetBrushColor(Color color) => Ink.Set("_Color", color);

    public void SetBrushTip(Texture? tip)
    {
        CurrentBrushContext.Brush.Tip = tip;
        Ink.Set("_MainTex", tip);
    }

    public void SetBrushPattern(Texture? pattern, float scale, float alpha)
    {
        Ink.Set("_PatternTex", pattern);
        Ink.SetTiling("_PatternTex", new(scale));
        Ink.Set("_AlphaScale", alpha);
    }

    public void SetBrushTapering(float length, EaseType ease)
    {
        CurrentBrushContext.Brush.TaperLength = length;
        // The ease is only taken up by the next StartStroke, whereas the length counts from the
        // next dab on.
        CurrentBrushContext.Brush.TaperEaseType = ease;
    }

    /// <param name="context">none for the brush that the canvas has</param>
    public void PaintStroke(IReadOnlyList<Vector2> points, BrushContext? context = null)
    {
        context ??= CurrentBrushContext;
        _dabs.Clear();
        // The context carries the distance on from call to call. So StartStroke must be called on
        // it before the first piece, and each piece should begin where the last one ended. Fewer
        // than two points give no dabs.
        context.CalculateDabs(points, _dabs);
        PaintDabs(context);
    }

    protected override void OnCreated()
    {
        // A copy, so that colours and patterns do not reach BrushMaterial itself. It comes first
        // because Ink gives Material.Flat until then, and the tip is read from Ink below.
        CurrentBrushContext.BrushMaterialInstance = BrushMaterial.Copy();
        CurrentBrushContext.BrushMesh = BrushMesh;
        CurrentBrushContext.Brush.Tip = Ink.GetTexture("_MainTex");
        TakeSheet();
        Listen(App.Current.Get<Screen>().Resized, TakeSheet);
    }

    protected override void OnDestroyed() => _paintRenderTexture.Release();

    private void TakeSheet()
    {
        var size = App.Current.Get<Screen>().Size;
        // There is none yet on the first call. Later, a new screen size discards what was painted.
        _paintRenderTexture?.Release();
        _paintRenderTexture = new((int)size.X, (int)size.Y, hasDepth: false);
        Sheet.Texture = BrushCamera.Target = _paintRenderTexture;
        // On a screen of 800 by 600 this gives 300, with the camera at (400, 300), so that one
        // unit is one pixel and (0, 0) is a corner.
        BrushCamera.Size = size.Y / 2;
        BrushCamera.Node.Position = new(size / 2, BrushCamera.Node.Position.Z);
        ClearCanvas();
    }

    private void PaintDabs(BrushContext context)
    {
        var brush = context.Brush;
        _batch.Clear();
        foreach (var dab in _dabs)
            _batch.Add(context.BrushMesh, dab.Pos, dab.Rot, brush.Size * dab.Scale, chance: 0);
        // Draws straight to the target with the camera's matrices; the camera itself stays off.
        // Without a tip the dabs are plain white, tinted by the material.
        _paintRenderTexture.Draw(
            context.BrushMaterialInstance, brush.Tip ?? Texture.White, _batch.Corners, _batch.Indices,
            BrushCamera.ViewMatrix * BrushCamera.ProjectionMatrix);
    }
}
