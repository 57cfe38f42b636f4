namespace Pelmora.Activities.Arcade.RainbowRush.Track;

/// <summary>The stretches of track that are always laid in the same way; None stands for sections by chance.</summary>
public enum RainbowRushSectionSetID
{
    None,
    Start,
    Ramp,
    Split,
    MoveTutorial,
    CollectionTutorial,
    AvoidWrongCrayonsTutorial,
    Intro,
    ColorChangeTutorial,
    ColorSprayerTutorial,
}
