/*
 * Keeps three things moving from Enter on: vials that empty and fill, a beaker that fades between
 * colours, and a strip that slides to the right in Update. Vials and beaker loop through tween
 * sets whose end callback calls Refill or ChangeBeaker again. New colours are picked from
 * VileColors.
 */
namespace Pelmora.Navigation.Studio;

/// <summary>The school room: vials empty and fill, a beaker changes its colour, and a globe turns.</summary>
public sealed class Learning_Environment : EnvironmentMap
{
    private const float StripWidth = 3.3f;
    private const float StripSpeed = 0.2f;

    public required Sprite BeakerSprite { get; set; }

    // Each is squashed towards the bottom of its vial.
    public required Node Vile1Trans { get; set; }
    public required Node Vile2Trans { get; set; }
    public required Node Vile3Trans { get; set; }
    public required Sprite Vile1Fluid { get; set; }
    public required Sprite Vile2Fluid { get; set; }
    public required Sprite Vile3Fluid { get; set; }

    /// <summary>Two copies of one strip, the second to the right of the first.</summary>
    public required Node Map1 { get; set; }
    public required Node Map2 { get; set; }
    public required IReadOnlyList<Color> VileColors { get; set; }

    public override void Enter(Action? endAction)
    {
        base.Enter(endAction);
        var starts = Tween.CreateSet("vile");
        foreach (var (vial, fluid) in new[] { (Vile1Trans, Vile1Fluid), (Vile2Trans, Vile2Fluid), (Vile3Trans, Vile3Fluid) })
        {
            fluid.Color = Chance.Pick(VileColors);
            // A separate wait of 2 to 8 seconds for each vial keeps the three from emptying in
            // step.
            starts.AddTrack(0).AddWait(Chance.Range(2f, 8f), () => Refill(vial, fluid));
        }

        starts.Play();
        ChangeBeaker(BeakerSprite.Color);
    }

    protected override void Update()
    {
        base.Update();
        var step = Vector3.UnitX * StripSpeed * Clock.DeltaSeconds;
        Map1.LocalPosition += step;
        Map2.LocalPosition += step;
        // The overshoot is kept, so the strip does not jerk: with Map1 at 0.01 and Map2 at 3.31,
        // Map2 goes to 0.01 and Map1 to -3.29. Map2 must take Map1's place before Map1 moves.
        if (Map2.LocalPosition.X < StripWidth)
            return;
        Map2.LocalPosition = Map1.LocalPosition;
        Map1.LocalPosition -= Vector3.UnitX * StripWidth;
    }

    private void Refill(Node vial, Sprite fluid)
    {
        var set = Tween.CreateSet("vile", () => Refill(vial, fluid));
        var track = set.AddTrack(0);
        // The colour changes when the height is zero, so the switch is not seen.
        track.AddScaleTo(vial, new Vector3(1, 0, 1), 1, EaseType.EaseInQuad, () => fluid.Color = Chance.Pick(VileColors));
        track.AddScaleTo(vial, 1, 1, EaseType.EaseOutQuad);
        track.AddWait(Chance.Range(3f, 9f));
        set.Play();
    }

    private void ChangeBeaker(Color current)
    {
        var (next, restSeconds) = (Chance.Pick(VileColors), Chance.Range(3f, 7f));
        // The next round gets this round's target as its start, so the colour does not jump.
        var set = Tween.CreateSet("beaker", () => ChangeBeaker(next));
        var track = set.AddTrack(0);
        track.AddWait(restSeconds);
        track.AddStepFunction(share => BeakerSprite.Color = Color.Lerp(current, next, Math.Clamp(share, 0, 1)), 2,
            EaseType.Linear);
        track.AddWait(restSeconds);
        set.Play();
    }
}
