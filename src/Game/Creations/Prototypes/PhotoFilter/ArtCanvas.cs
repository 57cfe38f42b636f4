/*
 * Keeps the layers made from one photo and puts one of them, or a blend of several, on the page.
 * ProcessImage makes a fresh pair of processes, gives them to the sliders' controller and has it
 * run; that run comes back through DemoGame to ViewLast, which shows the result. The view methods
 * all end in Show, which sets the picture, remembers the view for the next ViewLast and marks the
 * button. Blends are computed again each time they are viewed, from the arrays that LineProcess
 * and Shadows hold.
 */
using Pelmora.Creations.Images;

namespace Pelmora.Creations.Prototypes.PhotoFilter;

/// <summary>
/// From Original to CompositeFinal each value is one above the index of its button: Shadow is 5,
/// and its button has index 4. None is the state after Activate, for which ViewLast shows the
/// original.
/// </summary>
public enum ViewType
{
    None,
    Original,
    LumOutline,
    ColorOutline,
    Outline,
    Shadow,
    Highlight,
    CompositeShadow,
    CompositeFinal,
}

/// <summary>Makes outlines, shadows and highlights of a photo, and shows one of these layers or several in one picture.</summary>
public sealed class ArtCanvas : Component
{
    [NamesAsset<Texture>] private const string Crayon = "Crayon";

    private int[] _sliderDefaults = [];
    /// <summary>
    /// Index in ViewButtons of the button that is green now, so that the next one can turn it white
    /// again.
    /// </summary>
    private int _highlighted;
    /// <summary>
    /// Keeps ButtonView from showing layers before a run has made them. Deactivate resets it, so
    /// the buttons wait for the next photo.
    /// </summary>
    private bool _processComplete;
    /// <summary>
    /// Kept here as well as in the process, because each photo gets a new OutlineProcess that has
    /// to be told the pixel again.
    /// </summary>
    private IntVec2 _selectedPixel;

    public required TextureImage BackgroundImage { get; set; }

    /// <summary>Shows a photo of its size pixel by pixel.</summary>
    public required Node PageRect { get; set; }
    public required OutlineOptionsController OutlinesController { get; set; }

    /// <summary>In the order of the views, with the crayon last.</summary>
    public required IReadOnlyList<Image> ViewButtons { get; set; }

    public Texture? OriginalTexture { get; private set; }
    public OutlineProcess LineProcess { get; private set; } = new();
    public ShadowProcess Shadows { get; private set; } = new();
    public ViewType LastView { get; private set; }

    public void Activate()
    {
        Node.IsSwitchedOn = true;
        Initialize();
        // Makes the next photo open with its original, not with the view in which the last one was
        // left.
        LastView = ViewType.None;
    }

    public void Deactivate()
    {
        Node.IsSwitchedOn = false;
        _processComplete = false;
    }

    public void Initialize() => Log.Message("Initializing Art Canvas");

    /// <param name="values">one for each of the panel's <see cref="OutlineOptionsController.Sliders"/></param>
    public void SetDefaults(params int[] values) => _sliderDefaults = values;

    public void ApplySettings()
    {
        // Pairs by position and stops at the shorter list: without defaults no slider changes, and
        // with three values only the first three do.
        foreach (var (slider, value) in OutlinesController.Sliders.Zip(_sliderDefaults))
            slider.ChangeDefaultValue(value);
    }

    public void ProcessImage(Texture image, bool applySettings = false)
    {
        OriginalTexture = image;
        (LineProcess, Shadows) = (new() { SelectedPixel = _selectedPixel }, new());
        // Has to come before the run, which does nothing as long as the controller has no
        // processes.
        OutlinesController.Initialize(LineProcess, Shadows, image);
        if (applySettings)
            ApplySettings();
        // Reads the sliders, so the defaults must be applied before it. ChangeDefaultValue sets a
        // slider's Value at once, without waiting for a frame.
        OutlinesController.ProcessImage();
        _processComplete = true;
    }

    /// <param name="button">1 to 9, in the order of the buttons</param>
    public void ButtonView(int button)
    {
        if (!_processComplete)
            return;
        // Buttons count from 1 here but from 0 in ViewButtons: button 2 shows the light outlines
        // and marks index 1. The crayon is 9; 8 and any number not listed show the final
        // composite.
        Action show = button switch
        {
            1 => ViewOriginal,
            2 => ViewLumOutlines,
            3 => ViewColorOutlines,
            4 => ViewOutlines,
            5 => ViewShadows,
            6 => ViewHighlights,
            7 => ViewCompositeShadows,
            9 => ViewCompositeCrayon,
            _ => ViewCompositeFinal,
        };
        show();
    }

    public void ViewLast()
    {
        // The controller's run gets here when its layers are made but before ProcessImage has
        // returned.
        _processComplete = true;
        Action show = LastView switch
        {
            ViewType.LumOutline => ViewLumOutlines,
            ViewType.ColorOutline => ViewColorOutlines,
            ViewType.Outline => ViewOutlines,
            ViewType.Shadow => ViewShadows,
            ViewType.Highlight => ViewHighlights,
            ViewType.CompositeShadow => ViewCompositeShadows,
            ViewType.CompositeFinal => ViewCompositeFinal,
            _ => ViewOriginal,
        };
        show();
    }

    public void ChangeImage() => DemoGame.Inst.PhotoScene?.ChangeImage();

    /// <summary>Has a pixel of the page marked and explained from the next run on.</summary>
    public void SelectPoint(Vector2 screen)
    {
        // Needs a Canvas among the parents. Where PointOn gives no point, pixel (0, 0) is taken.
        var point = Node.FindInParents<Canvas>()!.PointOn(PageRect, screen) ?? default;
        // Floor, because a cast alone cuts towards zero: -0.2 becomes -1 and stays outside the
        // picture, where the cast would make it 0.
        LineProcess.SelectedPixel = _selectedPixel = new((int)MathF.Floor(point.X), (int)MathF.Floor(point.Y));
    }

    public void ViewOriginal()
    {
        Log.Message("View Original");
        Show(OriginalTexture, ViewType.Original, 0);
    }

    public void ViewLumOutlines()
    {
        Log.Message("View Outlines");
        Show(LineProcess.LumTexture(), ViewType.LumOutline, 1);
    }

    /// <summary>Nothing draws the edges between colours yet, so the page stays as it is.</summary>
    public void ViewColorOutlines()
    {
        Log.Message("View Outlines");
        Show(BackgroundImage.Texture, ViewType.ColorOutline, 2);
    }

    public void ViewOutlines()
    {
        Log.Message("View Outlines");
        Show(LineProcess.ResultTexture, ViewType.Outline, 3);
    }

    public void ViewShadows()
    {
        Log.Message("View Shadows");
        Show(Shadows.ResultTexture, ViewType.Shadow, 4);
    }

    public void ViewHighlights()
    {
        Log.Message("View Highlights");
        Show(HighlightLayer().CreateTexture(), ViewType.Highlight, 5);
    }

    public void ViewCompositeShadows() => Show(MergeShadows().CreateTexture(), ViewType.CompositeShadow, 6);
    public void ViewCompositeFinal() => Show(MergeHighlights(MergeShadows()).CreateTexture(), ViewType.CompositeFinal, 7);

    /// <summary>
    /// Works from the inside out: outlines with shadows, then highlights, then the crayon's grain,
    /// and last the highlights once more, softly at 0.25, over the grain.
    /// </summary>
    public void ViewCompositeCrayon() => Show(
        MergeColorHighlights(MergeColor(MergeHighlights(MergeShadows()))).CreateTexture(), ViewType.CompositeFinal, 8);

    private PixelArray MergeShadows() => Merge(LineProcess.Filtered, Shadows.Filtered, ImageUtil.Multiply);
    private PixelArray MergeHighlights(PixelArray pass) => Merge(pass, HighlightLayer(), ImageUtil.Screen);

    private static PixelArray MergeColor(PixelArray pass) =>
        Merge(pass, PixelArray.Of(Assets.Current.FindOrPlaceholder<Texture>(Crayon, nameof(ArtCanvas))!), ImageUtil.Multiply);

    private PixelArray MergeColorHighlights(PixelArray pass) =>
        Merge(pass, HighlightLayer(), static (color, light) => ImageUtil.SoftLight(color, light, 0.25f));

    /// <summary>Black, which adds no light, where none were asked for.</summary>
    private PixelArray HighlightLayer() => Shadows.Highlights ?? new(Shadows.Filtered.Dims, Color.Black);

    /// <param name="layer">begins again where it is smaller than the picture</param>
    private static PixelArray Merge(PixelArray pass, PixelArray layer, Func<Color, Color, Color> blend)
    {
        // A new array, so that blending leaves the layers of the processes as they are for the
        // next view. It has the size of the first picture; the remainder repeats the layer across
        // it, so with a layer 256 wide, column 300 reads column 44. Of a larger layer only the
        // part from 0 up to the picture's size is used. The layer must not be empty unless the
        // picture is.
        var merged = new PixelArray(pass.Dims);
        for (var x = 0; x < merged.W; x++)
        {
            for (var y = 0; y < merged.H; y++)
                merged.Pixels[x, y] = blend(pass.Pixels[x, y], layer.Pixels[x % layer.W, y % layer.H]);
        }

        return merged;
    }

    private void Show(Texture? picture, ViewType view, int button)
    {
        BackgroundImage.Texture = picture;
        LastView = view;
        HighlightButton(button);
    }

    private void HighlightButton(int button)
    {
        // White first, then green: when the same button is chosen twice, it has to end up green.
        ViewButtons[_highlighted].Color = Color.White;
        ViewButtons[button].Color = new(0, 1, 0);
        _highlighted = button;
    }
}
