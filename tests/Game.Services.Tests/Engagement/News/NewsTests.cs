/*
 * Checks which news the NewsManager queues, when they come back after being seen, and when they
 * may be shown. Begin writes a small schedule and feed and then adds the managers; tests that call
 * AddManagers alone run on the game's own data. Adding the NewsManager already fills the queue, so
 * the clock and the files must be ready before it. From there a test moves the clock with SetTime,
 * asks for a new evaluation or calls Show, and reads the result through Queue and ShownNow.
 */
namespace Pelmora.Tests.Engagement.News;

public sealed class NewsTests
{
    /// <summary>
    /// Noon in the local time of the game's clock, so 12 hours later the next day begins.
    /// </summary>
    private static readonly DateTime Start = new(2027, 3, 10, 12, 0, 0);

    private HeadlessGame _game = null!;

    private static NewsManager News => Managers.NewsManager;
    private static string Queue => string.Join(' ', News.GetQueuedList().Select(item => item.ID));
    /// <summary>
    /// The names are those of the spawned panels, not of the news: A and B both refer to Kite and
    /// therefore both appear as NewsGarden.
    /// </summary>
    private static string ShownNow => Managers.DialogManager.GetActiveDialog<NewsDialog_Ctrl>("NewsDialog") is { } dialog
        ? string.Join(' ', dialog.Node.FindAll<NewsFeaturePrefab>().Select(panel => panel.Node.Name))
        : "";

    [SetUp]
    public void Open()
    {
        _game = new();
        SetTime(Start);
    }

    [TearDown]
    public void Close() => _game.Dispose();

    /// <summary>
    /// With the clock at noon on 10 March, an end date of 10 March is already over. A TargetSession
    /// counts instead of the dates: in session 5 the item for session 5 is queued although its
    /// window closed a year ago, and the item for session 4 is not.
    /// </summary>
    [TestCase("", "2027-03-01", "2027-04-01", "A", TestName = "Its time is now")]
    [TestCase("", "2027-03-11", "2027-04-01", "", TestName = "Its time will come")]
    [TestCase("", "2027-03-01", "2027-03-10", "", TestName = "Its time is over")]
    [TestCase(""" "ModalActive": "false", """, "2027-03-01", "2027-04-01", "", TestName = "It is kept out")]
    [TestCase(""" "TargetSession": 5, """, "2026-03-01", "2026-04-01", "A",
        TestName = "This is the fifth time that the child plays")]
    [TestCase(""" "TargetSession": 4, """, "2026-03-01", "2026-04-01", "", TestName = "This is no longer the fourth time")]
    public void NewsAreQueuedInTheirTime(string details, string start, string end, string queued)
    {
        Begin(Window("A", "Kite", start, end, details));
        Assert.That(Queue, Is.EqualTo(queued));
        News.EvaluateForNewNews();
        Assert.That(Queue, Is.EqualTo(queued), "never twice");
    }

    /// <summary>
    /// Days or sessions, whichever is reached first, make an item due again: after 1 day and 3
    /// sessions it is back, although 7 days were asked for. Without either setting it stays away
    /// even after 400 of both. A viewing that lies in the future, here by 2 days, does not block
    /// the item.
    /// </summary>
    [TestCase("", 400, 400, false, TestName = "Once is enough")]
    [TestCase(""" "DaysTillRepeat": 7, """, 6.9, 0, false)]
    [TestCase(""" "DaysTillRepeat": 7, """, 7.01, 0, true)]
    [TestCase(""" "DaysTillRepeat": 7, """, -2, 0, true, TestName = "The clock was wrong when they were seen")]
    [TestCase(""" "DaysTillRepeat": 7, "SessionsTillRepeat": 3, """, 1, 2, false)]
    [TestCase(""" "DaysTillRepeat": 7, "SessionsTillRepeat": 3, """, 1, 3, true)]
    public void NewsThatWereSeenComeBackAfterAWhile(string details, double days, int sessions, bool isDue)
    {
        Begin(Window("A", "Kite", "2027-01-01", "2030-01-01", details));
        News.AddViewedNews(News.News["A"]);
        // Begin has already queued A. The queue is emptied so that only the evaluation after the
        // jump in time decides.
        News.ClearQueue();
        SetTime(Start.AddDays(days));
        Managers.SaveManager.DeviceSave.SessionCount += sessions;
        News.EvaluateForNewNews();
        Assert.That(Queue, Is.EqualTo(isDue ? "A" : ""));

        News.MarkNewsAsNotviewed("A", saveToDevice: true);
        News.EvaluateForNewNews();
        Assert.That(Queue, Is.EqualTo("A"), "as if it had never been seen");
    }

    [Test]
    public void NewsWithoutAPanelOfTheirOwnAreNotQueued()
    {
        // The feed that Begin writes knows only Kite, so the reference to Boat finds nothing and
        // the item is dropped with a warning.
        Begin(Window("A", "Boat", "2027-03-01", "2027-04-01"));
        _game.ExpectWarning("the feed: Boat could not be found");
        Assert.That(Queue, Is.Empty);
    }

    [Test]
    public void AChildIsNotTroubledTooOften()
    {
        Begin(Window("A", "Kite", "2027-03-01", "2027-04-01") + "," + Window("B", "Kite", "2027-03-01", "2027-04-01"));
        Assert.That(News.GetFailedCriteria(),
            Is.EqualTo(new[] { "TotalLockedAndUnlockedRewards == 0", "the FTUE tutorial isn't complete" }));
        Show();
        Assert.That((ShownNow, Queue), Is.EqualTo(("", "A B")), "it has only begun");

        // These two lines meet the two criteria that failed above. Show then takes A from the head
        // of the queue and leaves B waiting.
        SaveUtil.Rewards.TotalRewards = 1;
        FirstDay.Skip();
        Show();
        Assert.That((ShownNow, Queue, News.IsShowingNews), Is.EqualTo(("NewsGarden", "B", true)));
        _game.Tap("NewsDialog/Close");
        _game.Until(() => !Managers.DialogManager.IsActiveUI("NewsDialog"));
        Assert.That(News.IsShowingNews, Is.False);

        SetTime(Start.AddMinutes(4));
        Assert.That(News.GetFailedCriteria(),
            Has.Count.EqualTo(3).And.Some.StartsWith("not enough time has passed. Time since last alert: "));
        // Three hours and a new session clear two of the three obstacles, and the daily limit of
        // one remains. At 12 hours it is midnight, the count starts afresh and B gets its turn.
        SetTime(Start.AddHours(3));
        News.StartNewSession();
        Assert.That(News.GetFailedCriteria(), Is.EqualTo(new[] { "we've shown too many news today: 1 (limit is 1)" }));
        SetTime(Start.AddHours(12));
        Show();
        Assert.That((ShownNow, Queue), Is.EqualTo(("NewsGarden", "")), "a new day");
    }

    [TestCase("2026-12-22")]
    [TestCase("2027-06-15")]
    public void WhoeverBeginsToPlayHearsSomethingElseOnEachOfTheFirstDays(DateTime start)
    {
        AddManagers();
        // Each day the head of the queue is marked as seen and the rest is thrown away, so a day
        // on which nothing is due fails. From 22 December the twelve days run to 3 January and so
        // cross the turn of the year.
        for (var day = 1; day <= 12; day++)
        {
            SetTime(start.AddDays(day));
            News.EvaluateForNewNews();
            Assert.That(Queue, Is.Not.Empty, $"after {day} days");
            News.AddViewedNews(News.GetQueuedList()[0]);
            News.ClearQueue();
        }
    }

    [Test]
    public void WhoeverPlaysEveryThreeWeeksHearsOfAllThatIsAlwaysThereBeforeAnythingComesAgain()
    {
        AddManagers();
        var always = News.News.Values.Where(item => item.IsForGood).Select(item => item.ID).ToList();
        List<string> told = [];
        // Only news that are there for good are counted, on visits of 10 March, 31 March, 21 April
        // and so on. If one of them came again too early, it would take the place of another in
        // the list and the comparison at the end would fail.
        for (var visit = 0; told.Count < always.Count; visit++)
        {
            SetTime(Start.AddDays(21 * visit));
            News.ClearQueue();
            News.EvaluateForNewNews();
            var next = News.GetQueuedList()[0];
            News.AddViewedNews(next);
            told.AddRange(always.Where(id => id == next.ID));
        }

        Assert.That(told, Is.EquivalentTo(always));
    }

    [Test]
    public void APanelThatDoesNotComeUpFreesTheScreen()
    {
        Begin(Window("A", "Kite", "2027-03-01", "2027-04-01"));
        var showing = News.Run(News.ForceShowNews("A"));
        // With its tasks stopped the dialog cannot bring up its panel. ForceShowNews must then
        // give up by itself: it still waits at 3.9 seconds and has closed the dialog at 4.2.
        Managers.DialogManager.GetDialog("NewsDialog")!.StopTasks();
        _game.Advance(3.9f);
        Assert.That((showing.Running, News.IsShowingNews), Is.EqualTo((true, true)));
        _game.Advance(0.3f);
        Assert.That((showing.Running, News.IsShowingNews, Managers.DialogManager.GetDialog("NewsDialog")),
            Is.EqualTo((false, false, (DialogController?)null)));
    }

    /// <summary>
    /// The details are pasted in front of further fields, so they must end with a comma of their
    /// own unless they are empty.
    /// </summary>
    private static string Window(string id, string reference, string start, string end, string details = "")
    {
        var (first, last) = (DateTime.Parse(start, null), DateTime.Parse(end, null));
        return $$"""
            { "Id": "{{id}}", "Reference": "{{reference}}", {{details}} "StartYear": {{first.Year}}, "StartMonth": {{first.Month}}, "StartDay": {{first.Day}},
              "EndYear": {{last.Year}}, "EndMonth": {{last.Month}}, "EndDay": {{last.Day}} }
            """;
    }

    private void Begin(string schedule)
    {
        _game.Write("NewsScheduleData.json", $$"""{ "Schedule": [ {{schedule}} ] }""");
        _game.Write("NewsInformationData.json", """{ "News": [ { "Id": "Kite", "Prefab": "NewsGarden" } ] }""");
        AddManagers();
    }

    private void AddManagers()
    {
        _game.AddDialogs("Dialog");
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        _game.Add<SaveManager>();
        // The count has to be set between these two managers: it lives in the save, and the
        // NewsManager compares it with TargetSession as soon as it is added.
        Managers.SaveManager.DeviceSave.SessionCount = 5;
        _game.Add<LocalizationManager>();
        _game.Add<NewsManager>();
    }

    private void Show()
    {
        // The alert runs as a task over several frames, and the criteria may end it without
        // showing anything. Either way the state can be read only when it has finished.
        var showing = News.Run(News.EvaluateShowAlert());
        _game.Until(() => !showing.Running);
    }

    private void SetTime(DateTime local) =>
        _game.App.Clock.SetUtc(TimeZoneInfo.ConvertTimeToUtc(local, _game.App.Clock.TimeZone));
}
