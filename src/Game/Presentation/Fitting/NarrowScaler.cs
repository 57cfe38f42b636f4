namespace Pelmora.Presentation.Fitting;

/// <summary>Makes a node smaller that was made for wide windows, while the window is no such one.</summary>
public sealed class NarrowScaler : Component
{
    private Vector3 _fullScale;

    protected override void OnCreated()
    {
        _fullScale = Node.LocalScale;
        Fit();
        Listen(App.Current.Get<Screen>().Resized, Fit);
    }

    private void Fit() => Node.LocalScale = _fullScale * Managers.Game.ScreenType switch
    {
        ScreenAspectType.Tablet => 0.8f,
        ScreenAspectType.Phone => 0.85f,
        _ => 1,
    };
}
