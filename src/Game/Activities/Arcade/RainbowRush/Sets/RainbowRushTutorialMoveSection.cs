/*
 * Lays five straights without crayons. A hand shows the drag from the first on, until EndHint
 * stops it on the fifth.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>Shows how the pet is steered.</summary>
public sealed class RainbowRushTutorialMoveSection : RainbowRushSectionSet
{
    /// <summary>
    /// Must stay equal to the move key in RainbowRushSlide, which decides by it whether this set is
    /// laid.
    /// </summary>
    private const string TimesKey = "rainbow_rush_move_tutorial";
    private const float DragSeconds = 1.5f;

    private static readonly Vector3 Left = new(-100, 0, 0);
    private static readonly Vector3 Right = new(100, 0, 0);

    public required Template Straight { get; set; }

    /// <summary>Sees the places between which the hand goes, wherever the pet is.</summary>
    public required Camera Camera { get; set; }

    protected override void Lay(TrackLayer track)
    {
        track.Rules.AllowWrongColors = true;
        track.Add(Straight, () =>
        {
            MarkDay(TimesKey);
            Say("RainbowRushMoveFingerSideToSide");
            // Two drags make one way there and back, 1.5 seconds each; only the first has a delay.
            Managers.OnboardingManager.Play(Camera,
            [
                new(OnboardingGesture.DRAG, [Left, Right], DragSeconds, Delay: 1),
                new(OnboardingGesture.DRAG, [Right, Left], DragSeconds),
            ]);
        });
        track.Add(Straight, 3);
        track.Add(Straight, EndHint);
    }
}
