/*
 * Lays ten sections, of which the fourth, sixth, eighth and tenth have crayons. The warning is
 * spoken on the second, before the pet meets any of them.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>The first crayons of other colours, with room between them.</summary>
public sealed class RainbowRushTutorialAvoidWrongColorsSection : RainbowRushSectionSet
{
    public const string TimesKey = "rainbow_rush_avoid_wrong_colors_tutorial";

    public required Template Turn { get; set; }
    public required Template StraightV1 { get; set; }
    public required Template StraightV2 { get; set; }
    public required Template StraightV3 { get; set; }

    protected override void Lay(TrackLayer track)
    {
        track.Add(Turn);
        // Runs when the pet gets here, not while the track is laid, so a run that ends earlier
        // leaves the day unmarked.
        track.Add(StraightV1, () =>
        {
            MarkDay(TimesKey);
            Say("RainbowRushDontCollectWrongColors");
        });
        track.Add(StraightV1);
        track.Rules.AllowWrongColors = true;
        foreach (var straight in (Template[])[StraightV1, StraightV2, StraightV3])
        {
            track.Rules.UseCollectables = true;
            track.Add(straight);
            track.Rules.UseCollectables = false;
            track.Add(straight);
        }

        // May stay on, since each Build makes a TrackLayer with rules of its own.
        track.Rules.UseCollectables = true;
        track.Add(StraightV1, EndHint);
    }
}
