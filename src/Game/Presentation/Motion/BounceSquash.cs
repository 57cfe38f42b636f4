namespace Pelmora.Presentation.Motion;

/// <summary>Squashes and stretches a node like something soft that has landed.</summary>
public sealed class BounceSquash : Component
{
    private FrameTask? _bounceRoutine;

    /// <summary>In seconds.</summary>
    public float BounceTime { get; set; }

    // How much of the bounce shows in the height, and how much in width and depth.
    public float VerticalMultiplier { get; set; }
    public float HorizontalMultiplier { get; set; }
    public Curve Curve { get; set; } = Curve.Constant(0);

    public void Bounce(float force)
    {
        _bounceRoutine?.Stop();
        _bounceRoutine = Run(Squash(force));
    }

    private IEnumerator<Step> Squash(float force)
    {
        for (var seconds = 0f; seconds < BounceTime;)
        {
            seconds += Clock.DeltaSeconds;
            var squash = Curve.At(seconds / BounceTime) * force;
            var width = 1 + squash * HorizontalMultiplier;
            Node.LocalScale = new(width, 1 + squash * VerticalMultiplier, width);
            yield return Step.NextFrame;
        }

        Node.LocalScale = Vector3.One;
    }
}
