using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Presentation.Controls;

/// <summary>A button for what cannot be undone. Taps do nothing: one finger has to stay on it until its ring is full.</summary>
public sealed class HoldButton : Component, IPointerDown, IPointerUp, IPointerExit
{
    private int? _finger;

    public required Image Ring { get; set; }

    /// <summary>Gives way under the finger.</summary>
    public required Node Face { get; set; }
    public float HoldSeconds { get; set; } = 3;

    /// <summary>Sounds for as long as it is held.</summary>
    public required SoundId HoldSound { get; set; }
    public BoundEvent Held { get; } = new();

    void IPointerDown.OnPointerDown(PointerEvent pointer)
    {
        if (_finger != null)
            return;
        _finger = pointer.Finger;
        Tween.ScaleTo(Face, 0.88f, 0.08f, EaseType.EaseOutQuad);
        Managers.SoundManager.PlaySound(HoldSound);
        Tween.StepFunction(share => Ring.FillAmount = share, HoldSeconds, EaseType.Linear, () =>
        {
            _finger = null;
            Held.Invoke();
        });
    }

    void IPointerUp.OnPointerUp(PointerEvent pointer) => LetGo(pointer);
    void IPointerExit.OnPointerExit(PointerEvent pointer) => LetGo(pointer);

    protected override void OnEnabled() => Ring.FillAmount = 0;
    protected override void OnDisabled() => Stop();

    private void LetGo(PointerEvent pointer)
    {
        if (pointer.Finger != _finger)
            return;
        Stop();
        Tween.ScaleTo(Face, 1, 0.25f, EaseType.EaseOutBack);
        Managers.SoundManager.PlaySound("General_Button_Release");
    }

    private void Stop()
    {
        if (_finger != null)
            Managers.SoundManager.StopSounds(HoldSound);
        Tween.KillAll();
        (_finger, Ring.FillAmount) = (null, 0);
    }
}
