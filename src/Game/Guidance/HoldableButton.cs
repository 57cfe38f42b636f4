using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Guidance;

/// <summary>A button that shrinks softly for as long as it is held.</summary>
public sealed class HoldableButton : Component, IPointerDown, IPointerUp
{
    private readonly DampenedFloat _scale = new();

    public float NormalScale { get; set; } = 1;
    public float PressedScale { get; set; } = 0.9f;

    /// <summary>In seconds.</summary>
    public float AnimationTime { get; set; } = 0.05f;

    public bool IsHeld { get; private set; }

    public void OnPointerDown(PointerEvent pointer) => IsHeld = true;
    public void OnPointerUp(PointerEvent pointer) => IsHeld = false;

    protected override void OnCreated() => (_scale.CurrentValue, _scale.SmoothTime) = (NormalScale, AnimationTime);

    // A button that goes away under the finger never hears that it is let go.
    protected override void OnDisabled() => IsHeld = false;

    protected override void Update() => Node.LocalScale = new(_scale.Update(IsHeld ? PressedScale : NormalScale));
}
