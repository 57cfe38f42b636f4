namespace Pelmora.Coloring;

/// <summary>
/// Draws the view back while the tool box is open, so that a child sees its whole picture as it picks a colour for it.
/// </summary>
public sealed class PageAboveTools : Component
{
    private const float Seconds = 0.4f;

    private float _progress;
    private (float Size, Vector2 Pan, bool CanPinch) _childsView;

    public required ViewedSurface Surface { get; set; }

    /// <summary>The page with its frame.</summary>
    public required Node Paper { get; set; }

    /// <summary>What stays free below and above it, in reference pixels of the screen.</summary>
    public Vector2 Margins { get; set; } = new(715, 40);

    // This comes before the screen fits the page to a new window, and the view that results is the one to go back to.
    protected override void OnEnabled() => Listen(App.Current.Get<Screen>().Resized, GoBackAtOnce);

    protected override void Update()
    {
        var isWanted = Managers.DialogManager.GetActiveDialog<ColoringHud_Ctrl>("ColoringHud") is { NeedsRoom: true };
        if (_progress == (isWanted ? 1 : 0))
            return;
        if (_progress == 0)
        {
            // Under a finger that rests on it, the page would draw a line as it moves away.
            Surface.ForceUp();
            _childsView = (Surface.MainCamera.Size, Surface.GetPanPosition(), Surface.PinchAllowed);
        }

        Show(Math.Clamp(_progress + (isWanted ? 1 : -1) * Clock.DeltaSeconds / Seconds, 0, 1));
    }

    private void GoBackAtOnce()
    {
        if (_progress > 0)
            Show(0);
    }

    private void Show(float progress)
    {
        _progress = progress;
        // Fingers would pull at a page that goes its own way, and the child's view would be lost.
        Surface.PinchAllowed = progress == 0 && _childsView.CanPinch;
        var unitsPerPixel = Paper.UseBox().Size.Y / (Screen.Height - Margins.X - Margins.Y);
        var pan = new Vector2(Paper.Position.X, Paper.Position.Y - (Margins.X - Margins.Y) / 2 * unitsPerPixel);
        var share = Easing.Ease(EaseType.EaseInOutQuad, 0, 1, progress);
        Surface.MainCamera.Size = float.Lerp(_childsView.Size, Screen.Height / 2f * unitsPerPixel, share);
        Surface.SetPanPosition(Vector2.Lerp(_childsView.Pan, pan, share));
    }
}
