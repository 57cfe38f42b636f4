/*
 * Joins several paths in one section and sends the pet down the one whose attach point is nearest
 * when asked. The choice is not stored: GetNextSection and GetPosition each measure anew, so the
 * answer can change as the pet moves. Colours and the search for open ends go down all branches.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Track;

/// <summary>A fork. The pet takes the way whose end is nearer to it.</summary>
public sealed class RainbowRushSplitSlideSection : RainbowRushBaseSlideSection
{
    public required IReadOnlyList<RainbowRushPath> Paths { get; set; }

    public override float Length => Paths[0].TotalLength;
    public override IReadOnlyList<RainbowRushBaseSlideSection?> NextSections => [.. Paths.Select(path => path.NextSection)];
    public override int MaxConnections => Paths.Count;

    public override RainbowRushBaseSlideSection? NextSection
    {
        get => Paths[0].NextSection;
        // Each path in turn takes the same section, which therefore ends up at the last path's
        // attach point. AddSection fills one path alone.
        set
        {
            foreach (var path in Paths)
                path.NextSection = value;
        }
    }

    public override RainbowRushBaseSlideSection? GetNextSection(Vector3 petPosition) => NearestTo(petPosition).NextSection;
    public override Vector3 GetPosition(float currentPosition, Vector3 petPosition) =>
        NearestTo(petPosition).GetPosition(currentPosition);

    /// <summary>
    /// A path with nothing after it names the fork itself, so without Distinct two open paths would
    /// list it twice, and it would be extended twice.
    /// </summary>
    public override IReadOnlyList<RainbowRushBaseSlideSection> GetFarthestSections() =>
        [.. Paths.SelectMany(path => path.NextSection?.GetFarthestSections() ?? [this]).Distinct()];

    public override void AddSection(RainbowRushBaseSlideSection section, int position) => Paths[position].NextSection = section;

    public override void SetColor(RainbowRushSimpleColorName color, int count)
    {
        foreach (var path in Paths)
            path.NextSection?.SetColor(color, count - 1);
        base.SetColor(color, count);
    }

    public override void SetTrackColor(RainbowRushSimpleColorName color, bool left) =>
        ColorTrack(color, name => name.Contains(left ? "color2" : "color1", StringComparison.OrdinalIgnoreCase));

    private RainbowRushPath NearestTo(Vector3 place)
    {
        var nearest = Paths[0];
        for (var i = 1; i < Paths.Count; i++)
        {
            // Squared distances give the same order as real ones, and a tie keeps the earlier
            // path.
            if (DistanceTo(Paths[i]) < DistanceTo(nearest))
                nearest = Paths[i];
        }

        return nearest;

        float DistanceTo(RainbowRushPath path) => Vector3.DistanceSquared(path.AttachPoint.Position, place);
    }
}
