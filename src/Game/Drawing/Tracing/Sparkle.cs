namespace Pelmora.Drawing.Tracing;

/// <summary>The sparks that run along a line.</summary>
public sealed class Sparkle : Component
{
    internal const string TemplateName = "TracerStrokeParticles";

    public required Particles Sparks { get; set; }

    /// <summary>None when the content has no sparks.</summary>
    internal static Sparkle? On(Node tracer) =>
        Assets.Current.Find<Template>(TemplateName) is { } template ? template.Spawn(tracer).Find<Sparkle>() : null;

    /// <summary>No new sparks come, and those in the air burn out.</summary>
    internal void FadeAway()
    {
        if (!this.Exists())
            return;
        Sparks.IsEmitting = false;
        Tween.Wait(1, Node.Destroy);
    }
}
