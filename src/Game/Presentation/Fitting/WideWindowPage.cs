namespace Pelmora.Presentation.Fitting;

/// <summary>
/// For a page on a canvas that keeps its width. In a wide window, where hardly a row would be left of it, it is shown smaller, in
/// the middle, and as high as in a window of the widest shape that suits it.
/// </summary>
public sealed class WideWindowPage : Component
{
    /// <summary>Its width by its height.</summary>
    public float WidestAspect { get; set; } = 1.6f;

    protected override void OnEnabled() => Update();

    protected override void Update()
    {
        var share = Math.Min(1, WidestAspect / App.Current.Get<Screen>().Aspect);
        Node.LocalScale = new(share);
        Node.UseBox().ExtraSize = new(0, (Node.Parent?.Box?.Size.Y ?? 0) * (1 / share - 1));
    }
}
