using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Pet.DressUp;

/// <summary>A turntable, which a finger turns about its upright axis.</summary>
public sealed class Rotatable : Component
{
    private const float AutoDegreesPerSecond = 10;

    private float _pauseRotateTimer;
    private KivTween.Set? _showing;

    /// <summary>It goes round by itself while nobody turns it.</summary>
    public bool AutoRotate { get; set; }

    /// <summary>Degrees for each unit of a drag.</summary>
    public float RotateDragModifier { get; set; } = 1;

    public void Drag(Vector2 delta)
    {
        _pauseRotateTimer = 1;
        _showing?.Kill();
        Turn(RotateDragModifier * delta.X);
    }

    public void OnDrag(PointerEvent pointer) => Drag(-pointer.Movement);

    public void TurnToFront()
    {
        _showing?.Kill();
        Node.LocalRotation = Quaternion.Identity;
    }

    /// <summary>Comes round when it is turned away by more than an eighth.</summary>
    public void ShowFront()
    {
        if (Node.Forward.Z > 0.7f || _showing is { Active: true })
            return;
        var start = Node.LocalRotation;
        _showing = Tween.StepFunction(
            share => Node.LocalRotation = Quaternion.Slerp(start, Quaternion.Identity, share), 0.6f, EaseType.EaseInOutQuad);
    }

    /// <summary>Goes round once, and rests half-way.</summary>
    public void ShowBack()
    {
        if (Node.Forward.Z < 0 || _showing is { Active: true })
            return;
        var front = Node.LocalRotation;
        _showing = Tween.CreateSet("ShowBack");
        var round = _showing.AddTrack(0);
        round.AddStepFunction(share => TurnFrom(front, 180 * share), 0.7f, EaseType.EaseInOutQuad);
        round.AddWait(1.3f);
        round.AddStepFunction(share => TurnFrom(front, 180 + 180 * share), 0.7f, EaseType.EaseInOutQuad);
        _showing.Play();
    }

    protected override void Update()
    {
        if (!AutoRotate)
            return;
        _pauseRotateTimer -= Clock.DeltaSeconds;
        if (_pauseRotateTimer <= 0)
            Turn(AutoDegreesPerSecond * Clock.DeltaSeconds);
    }

    private void Turn(float degrees) => TurnFrom(Node.LocalRotation, degrees);

    private void TurnFrom(Quaternion start, float degrees) =>
        Node.LocalRotation = Quaternion.Normalize(start * Angles.Turn(new(0, degrees, 0)));
}
