/*
 * Plays a timed scene in which the egg sways in the wind, and then sends the hatchery on without
 * any tap. EnterArea builds one tween set with three tracks side by side: the leaning egg, a plain
 * wait, and the wind, which calls Wave and later Settle. When the set is over, EndDry advances the
 * location.
 */
namespace Pelmora.Activities.Pet.Hatchery;

/// <summary>Leaves fan the egg dry; then it moves on by itself.</summary>
public sealed class HatchDryArea : HatchArea
{
    /// <summary>How the egg leans in the wind: degrees, and the seconds until then.</summary>
    private static readonly (float Degrees, float Seconds)[] Gusts =
    [
        (12, 0.3f), (9, 0.2f), (17, 0.4f), (8, 0.3f), (14, 0.25f), (9, 0.25f), (20, 0.35f), (6, 0.25f), (15, 0.2f), (9, 0.2f),
        (13, 0.25f), (10, 0.25f), (11, 0.2f), (10, 0.2f),
    ];

    public required SkeletonUtil Leaves1 { get; set; }
    public required SkeletonUtil Leaves2 { get; set; }
    public required SkeletonUtil Leaves3 { get; set; }
    public required Node WindParticles { get; set; }

    /// <summary>
    /// The order matters: the index plus one is the number in each leaf's animation names.
    /// </summary>
    private SkeletonUtil[] Leaves => [Leaves1, Leaves2, Leaves3];

    public override void Activate()
    {
        base.Activate();
        WindParticles.IsSwitchedOn = false;
    }

    public override void EnterArea()
    {
        base.EnterArea();
        var drying = Tween.CreateSet("DryEgg", EndDry);
        var lean = drying.AddTrack(0);
        lean.AddWait(0.5f);
        foreach (var (degrees, seconds) in Gusts)
            lean.AddRotateTo(Location?.Egg.EggContainer.Parent, new(0, 0, degrees), seconds, EaseType.EaseInOutSine);
        // The longest track, so it decides when EndDry runs: the leaning is over after 4.1 seconds
        // (0.5 and 3.6 of gusts), and the wind calls Settle at 3.25.
        drying.AddTrack(1).AddWait(4.25f);
        var wind = drying.AddTrack(2);
        wind.AddWait(1.25f, Wave);
        wind.AddWait(2, Settle);
        drying.Play();
    }

    public override void ExitArea(bool quitting)
    {
        base.ExitArea(quitting);
        // The wind blows on while the camera steps back, which takes the same 1.5 seconds.
        Tween.Wait(1.5f, () => WindParticles.IsSwitchedOn = false, "wind");
    }

    private void Wave()
    {
        for (var i = 0; i < Leaves.Length; i++)
            Leaves[i].PlayAnimation($"leaf{i + 1}_wave", loop: true, timeScale: 0.5f);
        WindParticles.IsSwitchedOn = true;
    }

    private void Settle()
    {
        for (var i = 0; i < Leaves.Length; i++)
        {
            // Locals of this round, so that the callback plays the idle movement of the same leaf
            // after the loop has gone on.
            var (leaf, name) = (Leaves[i], $"leaf{i + 1}");
            leaf.PlayAnimation($"{name}_settle", loop: false, () => leaf.PlayAnimation($"{name}_idle", loop: false), 0.75f);
        }
    }

    private static void EndDry() => Location?.Advance();
}
