/*
 * Gives game code direct access to the records of the player document and to the parent alerts
 * kept in the device document. A record is looked up through SaveManager at each call, which
 * throws until the player document is read. The removals put a new record into the document and
 * then play an unforced save; being iterators, they do nothing until they are run.
 */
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

    /// <summary>
    /// SaveFile is null until the document is loaded, so an early caller gets an exception instead
    /// of a blank record whose changes the load would discard.
    /// </summary>
    private static PelmoraSaveFile File =>
        Managers.SaveManager.SaveFile ?? throw new InvalidOperationException("The saves are not read yet.");

    public static bool HasSeenParentAlert(string id) => Managers.SaveManager.DeviceSave.ViewedParentAlerts.Contains(id);

    public static void MarkParentAlertAsSeen(string id)
    {
        // A known id ends here, so it is neither added twice nor the cause of another write.
        if (HasSeenParentAlert(id))
            return;
        Managers.SaveManager.DeviceSave.ViewedParentAlerts.Add(id);
        // Nobody waits for this write; the id already counts as seen in memory.
        Managers.SaveManager.SaveDeviceData();
    }

    public static IEnumerator<Step> RemoveAllTrophies()
    {
        // Setting the count, even to 0, runs the setter that marks the new record dirty. Without
        // it the unforced save below would find no change and write nothing.
        File.Trophies = new() { TrophyCount = 0 };
        yield return Step.Through(Managers.SaveManager.SavePlayerRecord(SaveRecordType.Trophies, force: false));
    }

    // A new record holds no change, so what these remove leaves the file with the next save of the document.
    public static IEnumerator<Step> RemoveAllPlants()
    {
        File.Plants = new();
        yield return Step.Through(Managers.SaveManager.SavePlayerRecord(SaveRecordType.Plants, force: false));
    }

    public static IEnumerator<Step> RemoveAllMisc()
    {
        File.Misc = new();
        yield return Step.Through(Managers.SaveManager.SavePlayerRecord(SaveRecordType.Misc, force: false));
    }

    public static IEnumerator<Step> RemoveAllTimes()
    {
        File.Times = new();
        yield return Step.Through(Managers.SaveManager.SavePlayerRecord(SaveRecordType.Times, force: false));
    }

    public static IEnumerator<Step> RemoveAllScores()
    {
        File.Scores = new();
        yield return Step.Through(Managers.SaveManager.SavePlayerRecord(SaveRecordType.Scores, force: false));
    }
}
