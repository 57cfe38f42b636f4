namespace Pelmora.Save;

/// <summary>
/// The short way to what is remembered. Ask each time, since the whole document may be replaced, and save what you have
/// changed with <see cref="SaveManager.SavePlayerRecord"/>.
/// </summary>
public static class SaveUtil
{
    public static SessionRecord Session => File.Session;
    public static RewardsRecord Rewards => File.Rewards;
    public static TrophiesRecord Trophies => File.Trophies;
    public static PlantsRecord Plants => File.Plants;
    public static CraftingRecord Crafting => File.Crafting;
    public static MiscRecord Misc => File.Misc;
    public static TimesRecord Times => File.Times;
    public static ScoresRecord Scores => File.Scores;
    public static ARRecord AR => File.AR;
    public static OnboardingRecord Onboarding => File.Onboarding;
    public static WorldArtRecord WorldArt => File.WorldArt;
    public static GamesRecord Games => File.Games;
    public static LifetimeRecord Lifetime => File.Lifetime;
    public static EventsRecord Events => File.Events;
    public static QuestsRecord Quests => File.Quests;

    private static PelmoraSaveFile File => Managers.SaveManager.SaveFile ?? throw new InvalidOperationException("The saves are not read yet.");

    public static bool HasSeenParentAlert(string id) => Managers.SaveManager.DeviceSave.ViewedParentAlerts.Contains(id);

    public static void MarkParentAlertAsSeen(string id)
    {
        if (HasSeenParentAlert(id))
            return;
        Managers.SaveManager.DeviceSave.ViewedParentAlerts.Add(id);
        Managers.SaveManager.SaveDeviceData();
    }

    public static IEnumerator<Step> RemoveAllTrophies()
    {
        File.Trophies = new() { TrophyCount = 0 };
        yield return Step.Through(Managers.SaveManager.SavePlayerRecord(SaveRecordType.Trophies, force: false));
    }

    // These are gone from the file with the next save of the document.
    public static void RemoveAllMisc() => File.Misc = new();
    public static void RemoveAllTimes() => File.Times = new();
    public static void RemoveAllScores() => File.Scores = new();

    public static IEnumerator<Step> RemoveAllPlants()
    {
        File.Plants = new();
        yield break;
    }
}
