namespace Pelmora.WorldProps.Slides;

/// <summary>One crayon of a conveyor. At the end of its way it goes back to where it was made.</summary>
public sealed class CrayonSplineFollower : SplineFollower
{
    private const float SecondsUntilGone = 0.01f;

    public required Drawable Renderer { get; set; }
    public SplineFollowerFactory? Factory { get; set; }

    /// <summary>Its last material is the wax.</summary>
    public void SetColor(Material material) => Renderer.Materials = [.. Renderer.Materials.SkipLast(1), material];

    protected override void OnEndReached()
    {
        // Riders get off first: switched off under them, the step would send them back to where they came from.
        base.OnEndReached();
        OnReachEnd();
    }

    private void OnReachEnd()
    {
        if (Factory.Exists())
            Factory.OnCrayonReachEnd(this);
        else
            Tween.Wait(SecondsUntilGone, Node.Destroy);
    }
}
