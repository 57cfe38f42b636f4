namespace Pelmora.Save;

/// <summary>The parts of the player document that can be saved by themselves.</summary>
public enum SaveRecordType
{
    Player,
    Session,
    Rewards,
    Trophies,
    Onboarding,
    Admin,
    Global,
    Games,
    Challenges,
    Lifetime,
    Plants,
    AR,
    Events,
    Crafting,
    Misc,
    Quests,
    Times,
    Scores,
}
