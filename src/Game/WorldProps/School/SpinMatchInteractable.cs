namespace Pelmora.WorldProps.School;

/// <summary>A block that turns on with each tap. When its whole group shows the same side, something happens.</summary>
public sealed class SpinMatchInteractable : Component
{
    private const float TurnRate = 3;

    private int _currentRotationPosition;

    public required Node RotationObject { get; set; }

    /// <summary>The angles at which it shows each of its sides.</summary>
    public required IReadOnlyList<Vector3> RotationPositions { get; set; }
    public IReadOnlyList<SpinMatchInteractable> OtherMatchables { get; set; } = [];

    /// <summary>Switched on by the tap that makes all match, and off by the next.</summary>
    public required Node CompleteEffect { get; set; }

    public void OnTap()
    {
        _currentRotationPosition = (_currentRotationPosition + 1) % RotationPositions.Count;
        CompleteEffect.IsSwitchedOn = OtherMatchables.All(other => other._currentRotationPosition == _currentRotationPosition);
    }

    protected override void Update()
    {
        var (shown, target) = (RotationObject.LocalRotation, Angles.Turn(RotationPositions[_currentRotationPosition]));
        if (MathF.Abs(Quaternion.Dot(shown, target)) <= 0.999999f)
            RotationObject.LocalRotation = Quaternion.Lerp(shown, target, MathF.Min(TurnRate * Clock.DeltaSeconds, 1));
    }
}
