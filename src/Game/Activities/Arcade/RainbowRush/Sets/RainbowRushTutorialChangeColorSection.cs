/*
 * Lays a drop, a ramp with paint and six straights after it, all without crayons. Entering the
 * ramp starts the arrow, and the arrow starts the speech.
 */
using Pelmora.Activities.Arcade.RainbowRush.Meter;

namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>A leap into another colour, and a word about what that means.</summary>
public sealed class RainbowRushTutorialChangeColorSection : RainbowRushSectionSet
{
    public const string TimesKey = "rainbow_rush_color_change_tutorial";

    public required Template Straight { get; set; }
    public required Template Drop { get; set; }
    public required Template Ramp { get; set; }
    public required ArrowHint Arrow { get; set; }
    public required RainbowRushFillMeter FillMeter { get; set; }

    /// <summary>Seconds from the foot of the ramp to the paint.</summary>
    public float SecondsToPaint { get; set; } = 0.5f;

    protected override void Lay(TrackLayer track)
    {
        track.Rules.AllowWrongColors = true;
        track.Add(Drop);
        track.Add(Straight);
        track.Rules.UsePaint = true;
        track.Add(Ramp, OnRamp).Obstacles.SetPaintColor(RainbowRushSimpleColorMethods.RandomPrimary(track.Color));
        track.Rules.UsePaint = false;
        track.Add(Straight, 5);
        track.Add(Straight, EndHint);
    }

    /// <summary>
    /// The day is marked at the foot of the ramp, but the line and the colour wait for
    /// SecondsToPaint, so that the meter is read then and not before the leap. Ten beats of 0.5
    /// seconds and two pops of 0.2 keep the arrow for 5.4 seconds.
    /// </summary>
    private void OnRamp()
    {
        MarkDay(TimesKey);
        Arrow.Show(() =>
        {
            Say("RainbowRushColorChanged");
            return FillMeter.CurrentColor.GetPaint();
        }, SecondsToPaint, 0.8f, 1.2f, 0.8f, 1.2f, 0.8f, 1, 0.8f, 1, 0.8f, 1);
    }
}
