/*
 * Runs the shadow process again whenever one of its settings has changed. Initialize takes the
 * process and the photo, sets starting values and runs once; after that Update compares the
 * properties with the settings of the last run. Each run ends by having DemoGame show the last
 * view again.
 */
using Pelmora.Creations.Images;

namespace Pelmora.Creations.Prototypes.PhotoFilter;

/// <summary>Tunes the shadows alone, by settings that may change while the bench runs.</summary>
public sealed class ShadowsOptionsController : Component
{
    private ShadowProcess? _process;
    private PixelArray _original = new(IntVec2.Zero);
    private ShadowSettings _old = new();

    public int PosterizeLevels { get; set; }
    public float ShadWhitePoint { get; set; }
    public float ShadBlackPoint { get; set; }
    public float ShadBlackOutput { get; set; }
    public float LightWhitePoint { get; set; }
    public float LightBlackPoint { get; set; }
    public float LightWhiteOutput { get; set; }

    /// <summary>
    /// EvaluateHighlights is left out, since each run sets it to true.
    /// </summary>
    private bool HasChanged => PosterizeLevels != _old.PosterizeLevels
        || !AreAlike(ShadWhitePoint, _old.ShadWhitePoint) || !AreAlike(ShadBlackPoint, _old.ShadBlackPoint)
        || !AreAlike(ShadBlackOutput, _old.ShadBlackOutput) || !AreAlike(LightWhitePoint, _old.LightWhitePoint)
        || !AreAlike(LightBlackPoint, _old.LightBlackPoint) || !AreAlike(LightWhiteOutput, _old.LightWhiteOutput);

    public void Initialize(ShadowProcess process, Texture source)
    {
        (_process, _original) = (process, PixelArray.Of(source));
        // Has to come before the run, which reads these properties.
        SetInitialValues();
        ProcessImage();
    }

    public void SetInitialValues()
    {
        PosterizeLevels = 24;
        (ShadWhitePoint, ShadBlackPoint, ShadBlackOutput) = (0.2f, 0, 0.3f);
        (LightWhitePoint, LightBlackPoint, LightWhiteOutput) = (1, 0.6f, 0.7f);
    }

    public void ProcessImage()
    {
        // A new object for each run, holding the values as they were then, so that later changes
        // to the properties can be told from it.
        _old = new()
        {
            EvaluateHighlights = true,
            PosterizeLevels = PosterizeLevels,
            ShadWhitePoint = ShadWhitePoint,
            ShadBlackPoint = ShadBlackPoint,
            ShadBlackOutput = ShadBlackOutput,
            LightWhitePoint = LightWhitePoint,
            LightBlackPoint = LightBlackPoint,
            LightWhiteOutput = LightWhiteOutput,
        };
        _process?.Process(_original, _old);
        DemoGame.Inst.LastView();
    }

    protected override void Update()
    {
        if (_process != null && HasChanged)
            ProcessImage();
    }

    /// <summary>
    /// The tolerance grows with the numbers: around 0.3 it is about 0.0000003. The tiny lower bound
    /// matters at zero, where the relative part is 0 and "less than" would fail even for two equal
    /// zeros, so that Update would run the process in every frame.
    /// </summary>
    private static bool AreAlike(float one, float other) =>
        MathF.Abs(one - other) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(one), MathF.Abs(other)), 8 * float.Epsilon);
}
