using Pelmora.Activities.Arcade.RainbowRush.Meter;

namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>The first fork, with an arrow to the branch that lets the pet through.</summary>
public sealed class RainbowRushTutorialColorSprayerSection : RainbowRushSectionSet
{
    public const string TimesKey = "rainbow_rush_color_sprayer_tutorial";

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
        track.Add(Straight, () => PointTo(FillMeter.CurrentColor == fork.LeftMix ? LeftArrow : RightArrow))
            .SetTrackColor(RainbowRushSimpleColorName.White, left: false);
        for (var i = 0; i < 3; i++)
            track.Add(Straight).SetTrackColor(RainbowRushSimpleColorName.White, left: false);
        ColorFork.LayBranches(track, Split, StraightTunnel, [fork.LeftMix, fork.RightMix], onEnd: EndHint);
    }

    private void PointTo(ArrowHint arrow) =>
        arrow.Show(() => FillMeter.CurrentColor.GetPaint(), 0, 0.8f, 1.2f, 0.8f, 1.2f, 0.8f, 1, 0.8f, 1);
}
