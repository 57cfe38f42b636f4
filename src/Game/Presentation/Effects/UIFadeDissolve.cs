namespace Pelmora.Presentation.Effects;

/// <summary>Lets an image come or go through its material, hole by hole.</summary>
public sealed class UIFadeDissolve : Component
{
    // The pattern of the material leaves nothing at the one and covers all at the other.
    private const float Nothing = -0.05f;
    private const float Everything = 1.1f;

    private Material? _backgroundMat;

    public bool PlayOnEnable { get; set; } = true;
    public float FadeTime { get; set; } = 1;
    public bool FadeIn { get; set; } = true;
    public EaseType FadeInEase { get; set; } = EaseType.EaseOutQuart;
    public EaseType FadeOutEase { get; set; } = EaseType.EaseInQuart;
    public string DissolveShaderFadeName { get; set; } = "_FadeAmount";
    public Image? BackgroundImage { get; set; }
    public Material? LoaderDissolveMat { get; set; }
    public BoundEvent OnComplete { get; } = new();

    public void Play()
    {
        if (BackgroundImage != null && LoaderDissolveMat != null)
            BackgroundImage.Material = _backgroundMat ??= LoaderDissolveMat.Copy();
        var (from, to) = FadeIn ? (Nothing, Everything) : (Everything, Nothing);
        Tween.StepFunction(
            share => _backgroundMat?.Set(DissolveShaderFadeName, float.Lerp(from, to, Math.Clamp(share, 0, 1))),
            FadeTime,
            FadeIn ? FadeInEase : FadeOutEase,
            OnComplete.Invoke);
    }

    protected override void OnEnabled()
    {
        if (PlayOnEnable)
            Play();
    }
}
