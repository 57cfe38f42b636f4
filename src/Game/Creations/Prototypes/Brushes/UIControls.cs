/*
 * Hands the choices made in the panel on to the canvas. Each handler takes a new value from its
 * control and calls the matching setter at once, and none of these values is kept here. On start
 * the same handlers run once with what the controls show, so that canvas and panel agree before
 * anyone touches a control.
 */
namespace Pelmora.Creations.Prototypes.Brushes;

/// <summary>The panel beside the canvas: which brush it is, and how it paints.</summary>
public sealed class UIControls : Component
{
    public required PaintCanvas PaintCanvas { get; set; }
    public required Slider SizeSlider { get; set; }
    public required Slider SpacingSlider { get; set; }
    public required DropDown BrushDropdown { get; set; }
    public required DropDown ColorDropdown { get; set; }

    // What the options of both lists stand for.
    public IReadOnlyList<BrushSettings> BrushPatterns { get; set; } = [];
    /// <summary>
    /// An option's index in its dropdown is used as the index here, so both must keep the same
    /// order.
    /// </summary>
    public IReadOnlyList<Color> BrushColors { get; set; } = [];

    public void OnBrushDropdownChanged(int index)
    {
        // For an index outside the list the canvas keeps the brush it has. With the empty default
        // list that is so for every index.
        if (index < 0 || index >= BrushPatterns.Count)
            return;
        var brush = BrushPatterns[index];
        PaintCanvas.SetBrushTip(brush.BrushTip);
        PaintCanvas.SetBrushPattern(brush.Pattern, brush.Scale, brush.Alpha);
        PaintCanvas.SetBrushTapering(brush.TaperLength, brush.TaperEaseType);
    }

    public void OnColorDropdownChanged(int index)
    {
        if (index >= 0 && index < BrushColors.Count)
            PaintCanvas.SetBrushColor(BrushColors[index]);
    }

    public void OnBrushSizeChanged(float size) => PaintCanvas.SetBrushSize(size);
    public void OnBrushSpacingChanged(float spacing) => PaintCanvas.SetBrushSpacing(spacing);
    public void OnClearButtonClicked() => PaintCanvas.ClearCanvas();

    public void ReturnToMain()
    {
        // Cleared while the bench is still open, since DemoGame may unload its scene next.
        PaintCanvas.ClearCanvas();
        DemoGame.Inst.ReturnToMain();
    }

    protected override void OnStart()
    {
        OnBrushSizeChanged(SizeSlider.Value);
        OnBrushSpacingChanged(SpacingSlider.Value);
        OnBrushDropdownChanged(BrushDropdown.Chosen);
        OnColorDropdownChanged(ColorDropdown.Chosen);
    }

    public sealed class BrushSettings
    {
        public Texture? BrushTip { get; set; }
        public Texture? Pattern { get; set; }

        /// <summary>How often the pattern comes on the same stretch.</summary>
        public float Scale { get; set; } = 1;
        public float Alpha { get; set; } = 1;
        public float TaperLength { get; set; }
        public EaseType TaperEaseType { get; set; }
    }
}
