namespace Pelmora.Guidance;

/// <summary>A faint ring that is left where the scene was tapped; it shrinks, fades and is gone in half a second.</summary>
public sealed class TapIndicator : Component
{
    private const float FirstAlpha = 0.25f;

    private float _progress;

    public required Sprite Renderer { get; set; }

    protected override void OnCreated() => Renderer.Color = Color.White with { A = FirstAlpha };

    protected override void Update()
    {
        _progress += 2 * Clock.DeltaSeconds;
        var left = MathF.Max(0, 1 - _progress);
        Renderer.Color = Color.White with { A = FirstAlpha * left };
        Renderer.Node.LocalScale = new(0.5f + 0.5f * left);
        if (_progress > 1)
            Node.Destroy();
    }
}
