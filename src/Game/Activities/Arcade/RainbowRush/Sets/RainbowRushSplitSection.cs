/*
 * Lets ColorFork lay the paint, the sprayer and the branches, and puts two sections between
 * sprayer and fork.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>The pet mixes a colour, and has to take the branch of that colour.</summary>
public sealed class RainbowRushSplitSection : RainbowRushSectionSet
{
    public required Template Straight { get; set; }
    public required Template Split { get; set; }
    public required Template StraightTunnel { get; set; }

    protected override void Lay(TrackLayer track)
    {
        var fork = new ColorFork(track.Color);
        // Crayons lie on the opening section only, as LayPaintAndSprayer switches them off after
        // it.
        track.Rules.UseCollectables = track.Rules.AllowWrongColors = true;
        fork.LayPaintAndSprayer(track, Straight);
        for (var i = 0; i < 2; i++)
            track.Add(Straight).SetTrackColor(RainbowRushSimpleColorName.White, left: false);
        // Keeps the side of the sprayer from telling the branch: with orange on the left and green
        // on the right, a swap gives branch 0 green.
        var isSwapped = App.Current.Get<Chance>().Value > 0.5f;
        ColorFork.LayBranches(track, Split, StraightTunnel,
            isSwapped ? [fork.RightMix, fork.LeftMix] : [fork.LeftMix, fork.RightMix]);
    }
}
