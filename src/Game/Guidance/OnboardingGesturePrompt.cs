namespace Pelmora.Guidance;

/// <summary>What a hand can show.</summary>
public enum OnboardingGesture
{
    TAP,
    DRAG,
    FLIP,
    SHAKE,
    PINCH,
}

/// <summary>One thing that the hand shows.</summary>
/// <param name="Positions">Where it acts, in the world of the camera that the hint is played with. A drag leads through all.</param>
/// <param name="Time">Seconds that a drag takes.</param>
/// <param name="Delay">Seconds that the hand stays away before.</param>
/// <param name="Callback">Runs when it has been shown once.</param>
/// <param name="FlipHand">Shows a left hand.</param>
public sealed record OnboardingGesturePrompt(
    OnboardingGesture Gesture, IReadOnlyList<Vector3> Positions, float Time = 1, float Delay = 0,
    Action? Callback = null, bool FlipHand = false)
{
    /// <summary>The button that it points at. The hand is not seen while something else is open over it.</summary>
    public Node? Target { get; init; }

    /// <summary>How far the hand is turned; none is as there is room for it.</summary>
    public float? Degrees { get; init; }

    /// <summary>Beside its usual size. A smaller hand leaves more of a small button in view.</summary>
    public float Size { get; init; } = 1;

    /// <summary>
    /// Stands for the thing that a drag moves. It is only switched on while the hand has hold of it, and goes along.
    /// </summary>
    public Node? Carried { get; init; }
}
