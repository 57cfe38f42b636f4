/*
 * Lays six sections with crayons on the whole way, and switches paint on for the ramp alone, the
 * fifth.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>A leap into another colour.</summary>
public sealed class RainbowRushRampSection : RainbowRushSectionSet
{
    public required Template Straight { get; set; }
    public required Template Ramp { get; set; }

    protected override void Lay(TrackLayer track)
    {
        track.Rules.UseCollectables = track.Rules.AllowWrongColors = true;
        track.Add(Straight, 4);
        track.Rules.UsePaint = true;
        // A red pet leaps into blue or yellow, while an orange one may get any primary.
        track.Add(Ramp).Obstacles.SetPaintColor(RainbowRushSimpleColorMethods.RandomPrimary(track.Color));
        track.Rules.UsePaint = false;
        track.Add(Straight);
    }
}
