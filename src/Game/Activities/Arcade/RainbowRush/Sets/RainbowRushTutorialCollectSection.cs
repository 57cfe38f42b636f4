/*
 * Lays ten sections, and speaks and shows the arrow on the second. Crayons lie on the fifth,
 * seventh and ninth, each followed by an empty one.
 */
using Pelmora.Activities.Arcade.RainbowRush.Meter;

namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>Shows which crayons the pet needs. No others lie there.</summary>
public sealed class RainbowRushTutorialCollectSection : RainbowRushSectionSet
{
    public const string TimesKey = "rainbow_rush_collect_tutorial";

    public required Template Turn { get; set; }
    public required Template StraightV1 { get; set; }
    public required Template StraightV2 { get; set; }
    public required Template StraightV3 { get; set; }
    public required ArrowHint Arrow { get; set; }
    public required RainbowRushFillMeter FillMeter { get; set; }

    protected override void Lay(TrackLayer track)
    {
        track.Add(Turn);
        track.Add(StraightV1, () =>
        {
            MarkDay(TimesKey);
            Say("RainbowRushYourPetNeedsColor");
            // The colour is read from the meter when the arrow begins, not when the track is laid.
            // Twelve beats and two pops last 6.4 seconds.
            Arrow.Show(() => FillMeter.CurrentColor.GetPaint(), 0, 0.8f, 1.2f, 0.8f, 1.2f, 0.8f, 1, 0.8f, 1, 0.8f, 1, 0.8f, 1);
        });
        track.Add(StraightV1, 2);
        AddWithCrayons(StraightV1);
        track.Add(StraightV1);
        AddWithCrayons(StraightV2);
        track.Add(StraightV2);
        AddWithCrayons(StraightV3);
        track.Add(StraightV3, EndHint);

        // Switches crayons off again at once, so that the next plain Add stays empty.
        // AllowWrongColors is left at the false that TrackLayer starts with.
        void AddWithCrayons(Template straight)
        {
            track.Rules.UseCollectables = true;
            track.Add(straight);
            track.Rules.UseCollectables = false;
        }
    }
}
