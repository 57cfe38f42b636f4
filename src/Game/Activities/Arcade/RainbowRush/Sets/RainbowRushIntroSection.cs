/*
 * Lays six straight sections without crayons; the greeting waits for the third, and the sixth
 * raises the music again.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>A quiet beginning, with a word of welcome.</summary>
public sealed class RainbowRushIntroSection : RainbowRushSectionSet
{
    /// <summary>
    /// RainbowRushSlide looks up this same key before it lays the intro, so both strings must stay
    /// equal.
    /// </summary>
    private const string TimesKey = "rainbow_rush_intro";

    public required Template Straight { get; set; }

    protected override void Lay(TrackLayer track)
    {
        track.Rules.AllowWrongColors = true;
        track.Add(Straight, 2);
        track.Add(Straight, () =>
        {
            MarkDay(TimesKey);
            Say("RainbowRushWelcome");
        });
        track.Add(Straight, 2);
        track.Add(Straight, EndHint);
    }
}
