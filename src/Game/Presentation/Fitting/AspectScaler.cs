namespace Pelmora.Presentation.Fitting;

/// <summary>Makes its node larger in wide windows, within limits.</summary>
public sealed class AspectScaler : Component
{
    private Vector3 _initialScale = Vector3.One;

    // Width by height.
    public float MinAspect { get; set; } = 4 / 3f;
    public float MaxAspect { get; set; } = 2.16435f;

    // Times its own size, at those two.
    public float MinScale { get; set; } = 1;
    public float MaxScale { get; set; } = 1.3f;
    public bool ScaleOnAwake { get; set; } = true;

    public float ScaleAmount(float aspect) =>
        float.Lerp(MinScale, MaxScale, Math.Clamp(MathUtils.RemapValue(aspect, MinAspect, MaxAspect, 0, 1), 0, 1));

    public void UpdateScale() => Node.LocalScale = _initialScale * ScaleAmount(App.Current.Get<Screen>().Aspect);

    protected override void OnCreated()
    {
        _initialScale = Node.LocalScale;
        if (!ScaleOnAwake)
            return;
        UpdateScale();
        Listen(App.Current.Get<Screen>().Resized, UpdateScale);
    }
}
