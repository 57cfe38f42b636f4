/*
 * Holds the sets and finds the one that belongs to an ID. Nothing is made anew for a call, so a
 * set is laid again and again from the same object; what belongs to a single laying therefore
 * lives in its TrackLayer and callbacks, not in the set. A new kind needs both a property here and
 * an arm in the switch.
 */
using Pelmora.Activities.Arcade.RainbowRush.Track;

namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>One set of each kind.</summary>
public sealed class RainbowRushSectionSets
{
    public required RainbowRushIntroSection IntroSectionSet { get; set; }
    public required RainbowRushStartSection StartSectionSet { get; set; }
    public required RainbowRushRampSection RampSectionSet { get; set; }
    public required RainbowRushSplitSection SplitSectionSet { get; set; }
    public required RainbowRushTutorialMoveSection MoveTutorialSet { get; set; }
    public required RainbowRushTutorialCollectSection CollectionTutorialSet { get; set; }
    public required RainbowRushTutorialAvoidWrongColorsSection AvoidWrongColorsTutorialSet { get; set; }
    public required RainbowRushTutorialChangeColorSection ColorChangeTutorialSet { get; set; }
    public required RainbowRushTutorialColorSprayerSection ColorSprayTutorialSet { get; set; }

    /// <summary>
    /// The arm alone decides, and the ID property of the set is not consulted. An ID without an arm
    /// gives null, which a caller has to expect.
    /// </summary>
    public RainbowRushSectionSet? GetSectionSet(RainbowRushSectionSetID id) => id switch
    {
        RainbowRushSectionSetID.Intro => IntroSectionSet,
        RainbowRushSectionSetID.Start => StartSectionSet,
        RainbowRushSectionSetID.Ramp => RampSectionSet,
        RainbowRushSectionSetID.Split => SplitSectionSet,
        RainbowRushSectionSetID.MoveTutorial => MoveTutorialSet,
        RainbowRushSectionSetID.CollectionTutorial => CollectionTutorialSet,
        RainbowRushSectionSetID.AvoidWrongCrayonsTutorial => AvoidWrongColorsTutorialSet,
        RainbowRushSectionSetID.ColorChangeTutorial => ColorChangeTutorialSet,
        RainbowRushSectionSetID.ColorSprayerTutorial => ColorSprayTutorialSet,
        _ => null,
    };
}
