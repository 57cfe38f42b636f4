/*
 * Checks that completed activities are announced under the names that quests and events wait for.
 * The table Left drives a test that launches an activity, stays a while, leaves and compares the
 * signals heard. The list Won adds names that are not played here, and the last test holds the
 * quest and event data against both. Another test follows a coloring page through to the save
 * file, so that a quick child or a closed window loses nothing.
 */
using Pelmora.Coloring;
using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;
using Pelmora.GardenAr.Garden;
using static Pelmora.Tests.Progression.Quests.Questing;
using Type = Pelmora.Navigation.Launching.ActivityLauncherType;

namespace Pelmora.Tests.Progression.Quests;

/// <summary>Quests and events wait for the names by which activities say that they are done.</summary>
public sealed class CompletionTests
{
    /// <summary>
    /// Time spent in an activity before it is left.
    /// </summary>
    private const float LongEnough = 16;

    /// <summary>What is played, with its page; and what is said then, without and with the page.</summary>
    private static readonly object[][] Left =
    [
        [Type.Coloring, "MoonNap", "Coloring", "Coloring MoonNap"],
        [Type.GlowColoring, "FireflyJar", "GlowColoring", "GlowColoring FireflyJar"],
        [Type.FreeDrawColoring, "fd_1", "FreeDraw", "FreeDraw "],
        [Type.FreeDrawGlowColoring, "fd_1", "FreeDrawGlow", "FreeDrawGlow "],
        [Type.PixelColoring, "Pixel_Unicorn", "PixelColoring", "PixelColoring Pixel_Unicorn"],
        [Type.Tracing, "TraceFlower", "Tracing", "Tracing TraceFlower"],
        [Type.Gardening, "", "Gardening", ""],
        [Type.IceCream, "", "IceCreamGame", ""],
        [Type.CodeToTarget, "", "RoboLogicGame", ""],
        [Type.SimonDance, "", "SimonDanceGame", ""],
        [Type.PetDressUp, "", "PetDressUp", ""],
        [Type.PetWash, "", "PetWash", ""],
    ];

    /// <summary>
    /// What has to be won. The tests of these games do that, and hear these names. The letters say theirs only to whoever has
    /// asked for a word; whether a quest does so shows when all quests are played.
    /// </summary>
    private static readonly string[] Won =
    [
        "ColorBotsGame", "CosmicPizza", "Crafting", "CritterGame", "LettersGame", "MatchingGame", "MoldMakerGame",
        "PetDance", "PetDash", "PetFeed",
        "PetSelfie", "PuzzleGame",
    ];

    [TestCaseSource(nameof(Left))]
    public void AnActivityThatIsLeftAfterAWhileIsDone(Type activity, string page, string name, string withPage)
    {
        using var game = new HeadlessGame(320, 200);
        game.Start(Elsewhere);
        // The start must be over before the listeners are added and the activity is launched, or
        // the launcher would still be busy.
        game.Until(() => Launch.IsShowing(Elsewhere) && Launch.IsIdle);
        FirstDay.Hatch(1);
        List<string> completed = [], withPages = [];
        Signal.AddListener(SignalType.ActivityComplete, completed.Add);
        // An empty withPage in Left means that this signal is not sent at all, while "FreeDraw "
        // with its trailing space means that it is sent with an empty detail.
        Signal.AddListener(SignalType.SpecificActivityComplete, (done, detail) => withPages.Add($"{done} {detail}"));

        var pet = Managers.PetBuilder.PetsList.Find(pet => !PetBuilder.IsCompanionPet(pet.Id))!.Id;
        Managers.ActivityLauncher.LaunchActivity(new(activity) { ContentID = page, CharacterId = pet });
        // Waits until the old place is gone, so that the time that follows is spent in the
        // activity itself.
        game.Until(() => !Launch.IsShowing(Elsewhere) && Launch.IsIdle);
        game.Advance(LongEnough);
        // Tracing and planting are finished by direct calls. The first insists on its location,
        // while the second does nothing in activities other than gardening.
        if (activity == Type.Tracing)
            Managers.LocationManager.GetCurrentLocation<ColoringLocation>()!.CompleteTracing();
        Managers.LocationManager.GetCurrentLocation<GardeningLocation>()?.FinishPlant();
        game.GoTo(Elsewhere);
        // Joining the whole lists also catches a name that is said twice: "Coloring, Coloring"
        // would not equal "Coloring".
        Assert.That((string.Join(", ", completed), string.Join(", ", withPages)), Is.EqualTo((name, withPage)));
    }

    [TestCase("", true, false)]
    [TestCase("MoonNap", true, false)]
    [TestCase("", false, false)]
    [TestCase("MoonNap", true, true)]
    public void AQuestGetsItsPageHoweverQuicklyThatIsColored(string page, bool paints, bool closes)
    {
        using var game = new HeadlessGame(320, 200) { OffersQuests = true };
        game.Begin("2026-03-05T12:00", Quest("Moon", Task("One", activity: "Coloring", specifics: page), Task("Two")));
        // The task has to begin before the page is opened, because what is done earlier does not
        // count for it.
        LookAtDialog();
        Managers.ActivityLauncher.LaunchActivity(new(Type.Coloring) { ContentID = "MoonNap" });
        // The drag follows as soon as the HUD is there, without the wait of LongEnough, so only
        // the painting can make the page count.
        game.Reach("ColoringHud");
        if (paints)
            game.Drag(0.3f, new(0.4f, 0.5f), new(0.6f, 0.6f));
        if (closes)
        {
            // On this path the page is never left for another place; the closing itself has to
            // record the task, and the file is final only when HasEnded is true.
            Lifecycle.Current.Close();
            game.Until(() => Lifecycle.Current.HasEnded);
        }
        else
        {
            game.GoTo(Elsewhere);
        }

        // Reads the file and not the Record in memory, so the task must really have been saved.
        // Its ID is the quest's name and the task's: "Moon" and "One" give "MoonOne".
        var saved = RecordJson.Read<PelmoraSaveFile>(File.ReadAllBytes(Managers.SaveManager.SaveFilePath));
        Assert.That(saved.Quests.UnviewedCompletedTaskIDs, Is.EqualTo(paints ? new[] { "MoonOne" } : []));
    }

    [Test]
    public void NothingWaitsForANameThatNobodySays()
    {
        using var game = new HeadlessGame();
        game.Add<AssetBundleHelperManager>();
        game.Add<DataHub>();
        // Tasks of other types wait for other signals, so their names are not asked for here.
        var tasks = Managers.DataHub.GetData<QuestInformationData>()!.Quests.SelectMany(quest => quest.QuestData)
            .Where(task => task.Type == QuestType.CompleteActivity).Select(task => task.ActivityName);
        var days = Managers.DataHub.GetData<EventInformationData>()!.Events.SelectMany(one => one.EventRewards)
            .SelectMany(day => day.ActivityNames);
        // Column 2 of Left is the name without the page. An empty set is a subset of anything, so
        // Not.Empty keeps the test from passing when no data was loaded.
        Assert.That(tasks.Concat(days).Distinct(), Is.SubsetOf(Left.Select(row => row[2]).Concat(Won)).And.Not.Empty);
    }
}
