/*
 * Lays eight sections without crayons: four straights, a drop, a straight, the ramp with its paint
 * and a last straight.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>Gathers speed, and leaps into the first paint of a run.</summary>
public sealed class RainbowRushStartSection : RainbowRushSectionSet
{
    public required Template Straight { get; set; }
    public required Template Drop { get; set; }
    public required Template Ramp { get; set; }

    protected override void Lay(TrackLayer track)
    {
        track.Rules.AllowWrongColors = true;
        track.Add(Straight, 4);
        track.Add(Drop);
        track.Add(Straight);
        track.Rules.UsePaint = true;
        // Add has decorated the ramp by the time it returns, so its obstacles can take the paint
        // here.
        track.Add(Ramp).Obstacles.SetPaintColor(RainbowRushSimpleColorMethods.RandomPrimary(track.Color));
        track.Rules.UsePaint = false;
        track.Add(Straight);
    }
}
