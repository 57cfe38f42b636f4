using Pelmora.Activities.Arcade.RainbowRush.Track;

namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>
/// Paint, a sprayer with a second paint on either side, and a fork into the two mixtures. A wall in each branch lets only its own
/// colour through.
/// </summary>
public sealed class ColorFork
{
    private const RainbowRushSimpleColorName White = RainbowRushSimpleColorName.White;

    private readonly RainbowRushSimpleColorName _paint;
    private readonly RainbowRushSimpleColorName _leftSpray;
    private readonly RainbowRushSimpleColorName _rightSpray;

    /// <param name="color">That of the pet, which gets another one first.</param>
    public ColorFork(RainbowRushSimpleColorName color)
    {
        _paint = RainbowRushSimpleColorMethods.RandomPrimary(color);
        _leftSpray = RainbowRushSimpleColorMethods.RandomPrimary(_paint);
        _rightSpray = RainbowRushSimpleColorMethods.RandomPrimary(_paint, _leftSpray);
    }

    /// <summary>What the pet is after it has gone through the left side of the sprayer, or through the right.</summary>
    public RainbowRushSimpleColorName LeftMix => RainbowRushSimpleColorMethods.Combine(_paint, _leftSpray);
    public RainbowRushSimpleColorName RightMix => RainbowRushSimpleColorMethods.Combine(_paint, _rightSpray);

    public void LayPaintAndSprayer(TrackLayer track, Template straight, Action? onSprayer = null)
    {
        track.Add(straight).SetBaseTrackColor(White);
        (track.Rules.UseCollectables, track.Rules.UsePaint) = (false, true);
        var puddle = track.Add(straight);
        puddle.SetBaseTrackColor(White);
        puddle.Obstacles.SetPaintColor(_paint);
        track.Rules.UsePaint = false;
        track.Add(straight).SetBaseTrackColor(White);
        track.Rules.UseSprayer = true;
        var sprayer = track.Add(straight, onSprayer);
        sprayer.SetBaseTrackColor(White);
        sprayer.Obstacles.SetSprayerColors(_leftSpray, _rightSpray);
        track.Rules.UseSprayer = false;
    }

    /// <param name="colors">One for each branch.</param>
    /// <param name="onEnd">runs when the pet comes to the end of a branch</param>
    public static RainbowRushBaseSlideSection LayBranches(
        TrackLayer track, Template split, Template straightTunnel,
        IReadOnlyList<RainbowRushSimpleColorName> colors, Action? onEnd = null)
    {
        var fork = track.Add(split);
        fork.SetBaseTrackColor(White);
        fork.SetTrackColor(colors[0], left: false);
        fork.SetTrackColor(colors[1], left: true);
        for (var branch = 0; branch < colors.Count; branch++)
        {
            var color = colors[branch];
            var tunnel = track.AddTrackPiece(fork, straightTunnel, branch);
            tunnel.SetBaseTrackColor(color);
            track.Rules.UseWall = true;
            var walled = track.AddTrackPiece(tunnel, straightTunnel, 0);
            walled.SetBaseTrackColor(color);
            walled.Obstacles.SetWallColor(color);
            track.Rules.UseWall = false;
            track.AddTrackPiece(walled, straightTunnel, 0, onEnd);
        }

        return fork;
    }
}
