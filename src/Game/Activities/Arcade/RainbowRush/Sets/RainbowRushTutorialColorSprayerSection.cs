/*
 * Lays a ColorFork with four straights between sprayer and branches. On the first of them the
 * colour in the meter decides which arrow shows.
 */
using Pelmora.Activities.Arcade.RainbowRush.Meter;
using Pelmora.Activities.Arcade.RainbowRush.Track;

namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>The first fork, with an arrow to the branch that lets the pet through.</summary>
public sealed class RainbowRushTutorialColorSprayerSection : RainbowRushSectionSet
{
    public const string TimesKey = "rainbow_rush_color_sprayer_tutorial";
    private const float TunnelRadius = 4.6f;

    public required Template Straight { get; set; }
    public required Template Split { get; set; }
    public required Template StraightTunnel { get; set; }
    public required ArrowHint LeftArrow { get; set; }
    public required ArrowHint RightArrow { get; set; }
    public required RainbowRushFillMeter FillMeter { get; set; }

    protected override void Lay(TrackLayer track)
    {
        var fork = new ColorFork(track.Color);
        track.Rules.AllowWrongColors = true;
        fork.LayPaintAndSprayer(track, Straight, onSprayer: () =>
        {
            MarkDay(TimesKey);
            FillMeter.Tween.Wait(0.3f, () => Say("RainbowRushNewColor"), "delay");
        });
        // The callback below needs the fork before it has been laid. It captures this variable,
        // which is filled at the end of Lay, before the pet can come there.
        RainbowRushBaseSlideSection? split = null;
        track.Add(Straight, () => PointTo(split!, isLeft: FillMeter.CurrentColor == fork.LeftMix))
            .SetTrackColor(RainbowRushSimpleColorName.White, left: false);
        for (var i = 0; i < 3; i++)
            track.Add(Straight).SetTrackColor(RainbowRushSimpleColorName.White, left: false);
        // The order is fixed here, unlike in RainbowRushSplitSection, as PointTo takes branch 0
        // for the left mix and branch 1 for the right.
        split = ColorFork.LayBranches(track, Split, StraightTunnel, [fork.LeftMix, fork.RightMix], onEnd: EndHint);
    }

    /// <summary>
    /// Any colour but the left mix leads to the right arrow. Target must be set before Show, which
    /// reads it once to set up the track that follows the place; the arrow then stays for 4.4
    /// seconds.
    /// </summary>
    private void PointTo(RainbowRushBaseSlideSection split, bool isLeft)
    {
        var (arrow, tunnel) = isLeft ? (LeftArrow, split.NextSections[0]) : (RightArrow, split.NextSections[1]);
        arrow.Target = tunnel!.Node.Position + TunnelRadius * Vector3.UnitY;
        arrow.Show(() => FillMeter.CurrentColor.GetPaint(), 0, 0.8f, 1.2f, 0.8f, 1.2f, 0.8f, 1, 0.8f, 1);
    }
}
