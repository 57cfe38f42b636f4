using Pelmora.Activities.Arcade.RainbowRush.Track;

namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>
/// Lays the sections of a set one after another. Its rules may be changed in between, and hold for what comes then.
/// </summary>
public sealed class TrackLayer(RainbowRushBaseSlideSection? last, Node parent, RainbowRushSlideDecorator decorator,
    RainbowRushSimpleColorName color)
{
    /// <summary>That of the pet.</summary>
    public RainbowRushSimpleColorName Color => color;
    public RainbowRushBaseSlideSection? First { get; private set; }
    public RainbowRushSlideSectionRules Rules { get; } = new() { UseCollectables = false, AllowWrongColors = false };

    /// <param name="onEnter">runs when the pet comes onto it</param>
    public RainbowRushBaseSlideSection Add(Template prefab, Action? onEnter = null) =>
        last = AddTrackPiece(last, prefab, 0, onEnter);

    public void Add(Template prefab, int count)
    {
        for (var i = 0; i < count; i++)
            Add(prefab);
    }

    /// <summary>The same after one way of a fork.</summary>
    public RainbowRushBaseSlideSection AddTrackPiece(
        RainbowRushBaseSlideSection? currentSection, Template sectionPrefab, int position, Action? onEnter = null)
    {
        var section = sectionPrefab.Spawn<RainbowRushBaseSlideSection>();
        section.Initialize(color, Rules);
        section.Number = (currentSection?.Number ?? 0) + 1;
        currentSection?.AddSection(section, position);
        decorator.DecorateSection(section, currentSection?.Number ?? 0);
        section.Node.SetParent(parent);
        section.OnEnterCallback = onEnter;
        First ??= section;
        return section;
    }
}
