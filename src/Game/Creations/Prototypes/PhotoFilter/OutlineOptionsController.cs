/*
 * Turns the sliders' values into settings, runs the outline and shadow processes with them, and
 * has the page show the result. Initialize brings the processes and the photo but starts nothing;
 * ProcessImage does the work and remembers the values it used. Update compares these with the
 * sliders in each frame and runs again on any difference. The remembered values are matched by
 * position, so they depend on the list that OnCreated builds.
 */
using Pelmora.Creations.Images;

namespace Pelmora.Creations.Prototypes.PhotoFilter;

/// <summary>The sliders beside the photo. Whenever one has changed, all layers are made anew.</summary>
public sealed class OutlineOptionsController : Component
{
    private OutlineProcess? _process;
    private ShadowProcess? _shadowsProcess;
    private PixelArray _original = new(IntVec2.Zero);
    private int[] _oldValues = [];
    private bool _oldAverageEdgeDirections;

    public bool AverageEdgeDirections { get; set; } = true;

    // Of edges, in their strengths.
    public required IntSlider LumWhitePointSlider { get; set; }
    public required IntSlider LumBlackPointSlider { get; set; }

    // Of edges between colours, which nothing draws yet.
    public required IntSlider ColorWhitePointSlider { get; set; }
    public required IntSlider ColorBlackPointSlider { get; set; }
    public required IntSlider PosterizationSlider { get; set; }

    // Of light, in hundredths.
    public required IntSlider ShadWhitePointSlider { get; set; }
    public required IntSlider ShadBlackPointSlider { get; set; }
    public required IntSlider ShadBlackOutputSlider { get; set; }
    public required IntSlider LightWhitePointSlider { get; set; }
    public required IntSlider LightBlackPointSlider { get; set; }
    public required IntSlider LightWhiteOutputSlider { get; set; }

    /// <summary>Shows how often each light occurs in the photo.</summary>
    public TextureImage? HistogramRect { get; set; }

    public IReadOnlyList<IntSlider> Sliders { get; private set; } = [];

    /// <summary>The next picture to work on, and who does it.</summary>
    public void Initialize(OutlineProcess process, ShadowProcess shadowsProcess, Texture source) =>
        (_process, _shadowsProcess, _original) = (process, shadowsProcess, PixelArray.Of(source));

    public void ProcessImage()
    {
        // Leaves before anything is remembered, so a change that Update has seen stays open until
        // Initialize has been called.
        if (_process == null || _shadowsProcess == null)
            return;

        _process.AverageEdgeDirections = _oldAverageEdgeDirections = AverageEdgeDirections;
        // Remembered as part of the run, otherwise Update would find the same difference again and
        // process the photo in every frame.
        for (var i = 0; i < Sliders.Count; i++)
            _oldValues[i] = Sliders[i].Value;
        _process.Process(_original,
            new EdgeSettings { LowContrastCutOff = LumWhitePointSlider.Value, BlackPoint = LumBlackPointSlider.Value });
        // Divided by 100f, not 100, since whole numbers would lose the fraction: a slider at 30
        // gives 0.3, not 0. The number of levels goes in undivided.
        _shadowsProcess.Process(_original, new ShadowSettings
        {
            EvaluateHighlights = true,
            PosterizeLevels = PosterizationSlider.Value,
            ShadWhitePoint = ShadWhitePointSlider.Value / 100f,
            ShadBlackPoint = ShadBlackPointSlider.Value / 100f,
            ShadBlackOutput = ShadBlackOutputSlider.Value / 100f,
            LightWhitePoint = LightWhitePointSlider.Value / 100f,
            LightBlackPoint = LightBlackPointSlider.Value / 100f,
            LightWhiteOutput = LightWhiteOutputSlider.Value / 100f,
        });
        _shadowsProcess.AnalyzeLevelsDistribution();
        HistogramRect?.Texture = _shadowsProcess.GetHistogram();
        // Comes after both processes, because the view it brings back reads their results.
        DemoGame.Inst.LastView();
        Log.Message("Processing Image...");
    }

    protected override void OnCreated()
    {
        // ArtCanvas pairs its defaults with this order: its third value goes to
        // ColorWhitePointSlider. Moving an entry gives the defaults to other sliders.
        Sliders =
        [
            LumWhitePointSlider, LumBlackPointSlider, ColorWhitePointSlider, ColorBlackPointSlider,
            PosterizationSlider, ShadWhitePointSlider,
            ShadBlackPointSlider, ShadBlackOutputSlider, LightWhitePointSlider, LightBlackPointSlider, LightWhiteOutputSlider,
        ];
        _oldValues = new int[Sliders.Count];
    }

    protected override void Update()
    {
        var hasChanged = AverageEdgeDirections != _oldAverageEdgeDirections;
        // Covers all sliders, so moving one of the two for colour edges also starts a run, though
        // ProcessImage takes no setting from them.
        for (var i = 0; i < Sliders.Count; i++)
            hasChanged |= Sliders[i].Value != _oldValues[i];
        if (hasChanged)
            ProcessImage();
    }
}
