namespace Pelmora.Presentation.Motion;

/// <summary>For what stands beside the middle of the screen: the wider the window, the more room it has.</summary>
public sealed class GrowsWithWindow : Component
{
    /// <summary>Its scale, by the width of the window over its height.</summary>
    public required Curve Scale { get; set; }

    protected override void OnEnabled() => Update();
    protected override void Update() => Node.LocalScale = new(Scale.At(App.Current.Get<Screen>().Aspect));
}
