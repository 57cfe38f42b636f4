namespace Pelmora.Presentation.Animators;

/// <summary>Tells the scene when a movement has come to a point that matters: clips and states call these operations.</summary>
public sealed class AnimationEventHandler : Component
{
    public BoundEvent OnEvent { get; } = new();
    public BoundEvent OnEvent2 { get; } = new();
    public BoundEvent OnEvent3 { get; } = new();
    public BoundEvent OnEvent4 { get; } = new();

    public void OnAnimationEvent() => OnEvent.Invoke();
    public void OnAnimationEvent2() => OnEvent2.Invoke();
    public void OnAnimationEvent3() => OnEvent3.Invoke();
    public void OnAnimationEvent4() => OnEvent4.Invoke();
}
