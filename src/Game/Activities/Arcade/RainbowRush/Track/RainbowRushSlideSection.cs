/*
 * One link of the slide, which leaves length and position to its single path and passes colours
 * and the search for open ends down the chain to the section that follows.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Track;

/// <summary>A section with one way through.</summary>
public sealed class RainbowRushSlideSection : RainbowRushBaseSlideSection
{
    public required RainbowRushPath Path { get; set; }

    public override float Length => Path.TotalLength;
    public override IReadOnlyList<RainbowRushBaseSlideSection?> NextSections => [NextSection];
    public override int MaxConnections => 1;

    public override RainbowRushBaseSlideSection? NextSection
    {
        get => Path.NextSection;
        set => Path.NextSection = value;
    }

    public override RainbowRushBaseSlideSection? GetNextSection(Vector3 petPosition) => NextSection;
    public override Vector3 GetPosition(float currentPosition, Vector3 petPosition) => Path.GetPosition(currentPosition);
    /// <summary>
    /// Asks down the chain until a section has nothing after it, and that one answers with itself.
    /// </summary>
    public override IReadOnlyList<RainbowRushBaseSlideSection> GetFarthestSections() =>
        NextSection?.GetFarthestSections() ?? [this];
    public override void AddSection(RainbowRushBaseSlideSection section, int position) => NextSection = section;

    public override void SetColor(RainbowRushSimpleColorName color, int count)
    {
        // The count drops by one per section, so from 2 the second one ahead is the first to be
        // coloured.
        NextSection?.SetColor(color, count - 1);
        base.SetColor(color, count);
    }

    public override void SetTrackColor(RainbowRushSimpleColorName color, bool left) => SetBaseTrackColor(color);
}
