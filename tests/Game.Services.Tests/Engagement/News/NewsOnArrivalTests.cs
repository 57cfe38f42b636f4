/*
 * Plays whole visits to find out when news come up by themselves and what holds them back. Each
 * test plays two games one after the other on the same data folder. The first gets the child past
 * the first day, with a reward and a running task, and is disposed; the second finds that state
 * and is the one being checked. Begin returns only when the location is showing and idle, so a
 * check right after it sees what the child sees on arrival.
 */
using System.Globalization;
using Pelmora.Engine.Platform;

namespace Pelmora.Tests.Engagement.News;

/// <summary>News in the whole game, for a child who comes back to the world.</summary>
public sealed class NewsOnArrivalTests
{
    private string _folder = "";

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("pelmora-news-").FullName;

    [TearDown]
    public void RemoveFolder() => Directory.Delete(_folder, recursive: true);

    [Test]
    public void NewsAreUpBeforeTheCurtainOpensAndTheWorldWaitsForThem()
    {
        using (var first = Begin())
        {
            // News are shown only to a child who is through the first day and has a reward, so
            // both are arranged here.
            FirstDay.Skip();
            SaveUtil.Rewards.TotalRewards = 1;
            Managers.QuestManager.StartTask("FTUE", "FindStars");
            first.Advance(1);
            // The pause comes last, after everything that the second game has to find in the
            // folder has been set.
            Lifecycle.Current.Pause(true);
        }

        using var game = Begin();
        Assert.That(Managers.NewsManager.IsShowingNews);
        game.Advance(3);
        Assert.That(game.Sounds, Has.Some.StartsWith("News_Greeting_1"));
        Assert.That(game.Sounds, Does.Not.Contain("TreasureChest_MeterOpen"), "nothing is heard that the news hide");
        game.Tap("NewsDialog/Close");
        game.Advance(1);
        Assert.That((Managers.NewsManager.IsShowingNews, WorldEnvironment.S_World_Environment!.IsDialogShowing),
            Is.EqualTo((false, false)));

        // What the sign in the street shows is asked for by the name of the news itself.
        Assert.That(Managers.DataHub.GetData<NewsInformationData>()!.News.Select(news => news.Id),
            Is.SubsetOf(Managers.NewsManager.News.Keys));
        game.LookAt(new(15, 5, -15));
        game.Tap("NewsSign/Board/Knob");
        game.Until(() => Managers.NewsManager.IsShowingNews);
        game.Advance(1);
        game.Tap("NewsDialog/Close");
        game.Advance(1);
        Assert.That(Managers.NewsManager.GetQueuedList().Where(item => Managers.NewsManager.WasNewsViewed(item.ID)), Is.Empty,
            "what it has seen there does not come by itself");

        game.App.Clock.SetUtc(game.App.Clock.UtcNow.AddDays(3));
        Managers.NewsManager.EvaluateForNewNews();
        Managers.TutorialManager.ShowsTutorials = true;
        Managers.TutorialManager.ShowTutorial("BillboardIntro");
        Managers.NewsManager.StartNewSession();
        // News are queued and no criterion fails, so the tutorial on the screen is what keeps them
        // from showing. Without this check the next one could pass for another reason.
        Assert.That((Managers.NewsManager.GetQueuedList().Count > 0, Managers.NewsManager.GetFailedCriteria().Count),
            Is.EqualTo((true, 0)));
        Assert.That(Managers.NewsManager.IsShowingNews, Is.False, "the child is being shown something");
    }

    [Test]
    public void NewsDoNotWaitForAQuestThatAnEventSilences()
    {
        using (var first = Begin(offersQuests: true))
        {
            FirstDay.Skip();
            SaveUtil.Rewards.TotalRewards = 1;
            Managers.QuestManager.StartTask("FTUE", "FindStars");
            first.Advance(1);
            Lifecycle.Current.Pause(true);
        }

        using var game = Begin("PetsMap", "2027-12-05T15:00:00Z", offersQuests: true);
        Managers.QuestManager.CompleteCurrentTask();
        // The task is done, but the pets' map is no place for news. They come up on the arrival in
        // the world below.
        Assert.That(Managers.NewsManager.IsShowingNews, Is.False);
        Managers.LocationManager.GoTo("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        Assert.That(Managers.NewsManager.IsShowingNews);
    }

    private HeadlessGame Begin(string location = "World", string utcNow = "", bool offersQuests = false)
    {
        var game = new HeadlessGame(dataFolder: _folder) { OffersQuests = offersQuests };
        // The text names its own offset, so 15:00Z means 15:00 UTC on any machine. The clock is
        // set before Start, so that the game begins on that day; an empty text leaves it alone.
        if (utcNow.Length > 0)
            game.App.Clock.SetUtc(DateTimeOffset.Parse(utcNow, CultureInfo.InvariantCulture).UtcDateTime);
        game.Start(location);
        game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
        return game;
    }
}
