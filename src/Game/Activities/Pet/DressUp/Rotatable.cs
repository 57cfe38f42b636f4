using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Pet.DressUp;

/// <summary>A turntable, which a finger turns about its upright axis.</summary>
public sealed class Rotatable : Component
{
    private const float AutoDegreesPerSecond = 10;

    private float _pauseRotateTimer;

    /// <summary>It goes round by itself while nobody turns it.</summary>
    public bool AutoRotate { get; set; }

    /// <summary>Degrees for each unit of a drag.</summary>
    public float RotateDragModifier { get; set; } = 1;

    public void Drag(Vector2 delta)
    {
        _pauseRotateTimer = 1;
        Turn(RotateDragModifier * delta.X);
    }

    public void OnDrag(PointerEvent pointer) => Drag(-pointer.Movement);

    public void TurnToFront() => Node.LocalRotation = Quaternion.Identity;

    protected override void Update()
    {
        if (!AutoRotate)
            return;
        _pauseRotateTimer -= Clock.DeltaSeconds;
        if (_pauseRotateTimer <= 0)
            Turn(AutoDegreesPerSecond * Clock.DeltaSeconds);
    }

    private void Turn(float degrees) =>
        Node.LocalRotation = Quaternion.Normalize(Node.LocalRotation * Angles.Turn(new(0, degrees, 0)));
}
