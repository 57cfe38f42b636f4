namespace Pelmora.Presentation.Fitting;

/// <summary>Makes something as much larger as the window is wider than the one that it was made for.</summary>
public sealed class AspectScale : Component
{
    /// <summary>The width of that window, by its height.</summary>
    public float DefaultAspect { get; set; } = 1.33f;
    public Node? ScaleTarget { get; set; }

    public void Scale() => ScaleTarget?.LocalScale = new(App.Current.Get<Screen>().Aspect / DefaultAspect);

    protected override void OnEnabled()
    {
        Scale();
        Listen(App.Current.Get<Screen>().Resized, Scale);
    }
}
