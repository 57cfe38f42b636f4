using Pelmora.Engine.Animation;

namespace Pelmora.Creations.PhotoPages;

/// <summary>The leaves before the camera's picture.</summary>
public sealed class ShutterControl : Component
{
    [NamesState] private const string Opened = "CameraShutter_Opened";
    [NamesState] private const string Closed = "CameraShutter_Closed";
    private const float MoveSeconds = 0.5f;

    private KivTween.Set? _anim;
    private bool _isOpen;

    public required Animator ShutterAnimator { get; set; }

    /// <param name="end">never runs when another movement comes in between</param>
    public void Open(Action? end = null, float delay = 0) => Move(true, end, delay);

    /// <inheritdoc cref="Open"/>
    public void Close(Action? end = null, float delay = 0) => Move(false, end, delay);

    // At once, without a movement.
    public void SetToOpen() => Set(true);
    public void SetToClosed() => Set(false);

    private void Set(bool open)
    {
        _anim?.Kill();
        ShutterAnimator.ResetAllTriggers();
        ShutterAnimator.Play(open ? Opened : Closed);
        _isOpen = open;
    }

    private void Move(bool open, Action? end, float delay)
    {
        _anim?.Kill();
        _anim = null;
        if (open == _isOpen)
        {
            end?.Invoke();
            return;
        }

        _anim = Tween.CreateSet(open ? "OpenAnim" : "CloseAnim", () =>
        {
            _anim = null;
            end?.Invoke();
        });
        var track = _anim.AddTrack(0);
        if (delay > 0)
            track.AddWait(delay);
        track.AddWait(0, () =>
        {
            // From here on it is on its way, and the next wish has to turn it round.
            _isOpen = open;
            ShutterAnimator.ResetAllTriggers();
            ShutterAnimator.SetTrigger(open ? "Open" : "Close");
            Managers.SoundManager.PlaySound("CreateAPage_Shutter");
        });
        track.AddWait(MoveSeconds);
        _anim.Play();
    }
}
