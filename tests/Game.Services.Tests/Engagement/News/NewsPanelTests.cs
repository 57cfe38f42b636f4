/*
 * Spawns single news panels on the dialog canvas, without the news dialog or the NewsManager
 * around them, and checks what they show and say. Open adds the managers that they work with and
 * waits until the general audio bundle is loaded. A test sets the clock first where the date
 * matters, then calls Show and lets game time run. Results are read from the panel's nodes, from
 * the video dialog and from the News_ sounds gathered in Spoken.
 */
using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Texts;

namespace Pelmora.Tests.Engagement.News;

public sealed class NewsPanelTests
{
    private HeadlessGame _game = null!;

    private string Spoken => string.Join(' ', _game.Sounds.Where(sound => sound.StartsWith("News_", StringComparison.Ordinal)));

    [SetUp]
    public void Open()
    {
        _game = new();
        _game.AddDialogs("Dialog");
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        _game.Add<SaveManager>();
        _game.Add<LocalizationManager>();
        _game.Add<SoundManager>();
        var loading = Managers.SoundManager.Run(Managers.SoundManager.LoadAudioBundle("audio/general"));
        _game.Until(() => !loading.Running);
    }

    [TearDown]
    public void Close() => _game.Dispose();

    /// <summary>
    /// Days are counted by the calendar and not in steps of 24 hours: at 23:00 on 30 August only 25
    /// hours are left until 1 September, yet the panel shows 2.
    /// </summary>
    [TestCase("2027-08-30T23:00", "2", "News_RaredIvera_Soon", false)]
    [TestCase("2027-08-31T12:00", "1", "News_RaredIvera_Tomorrow", false)]
    [TestCase("2027-09-01T00:00", "open!", "News_RaredIvera_Open", true)]
    public void TheDaysUntilTheLockersOpenAreCounted(string now, string shown, string spoken, bool leadsThere)
    {
        _game.App.Clock.SetUtc(TimeZoneInfo.ConvertTimeToUtc(DateTime.Parse(now, null), _game.App.Clock.TimeZone));
        var panel = Show("NewsRaredIvera");
        _game.Advance(2);
        Assert.That(
            (panel.FindNode("Days")!.Get<Text>().Content, panel.FindNode("Go")!.IsActive, panel.FindNode("Door")!.IsActive, Spoken),
            Is.EqualTo((shown, leadsThere, leadsThere, spoken)));
    }

    /// <summary>
    /// Spoken lines are compared without what follows a dash, so a sound named News_Garden-2 would
    /// count as News_Garden.
    /// </summary>
    [TestCase("", 9, "News_Greeting_1 News_Garden News_Try_1")]
    [TestCase("playTryItAudio='false'", 9, "News_Greeting_1 News_Garden")]
    [TestCase("overrideSound='News_Wax'", 9, "News_Wax")]
    [TestCase("", 1.4f, "News_Greeting_1", TestName = "A panel that has gone is silent")]
    public void APanelGreetsTellsAndAsks(string settings, float secondsUntilClosed, string spoken)
    {
        _game.Write("Panel.xml", $"<Use template='NewsGarden'><NewsFeaturePrefab {settings} /></Use>");
        var panel = Show("Panel");
        _game.Advance(secondsUntilClosed);
        panel.Destroy();
        // Each case runs for 9 seconds in all. The one closed after 1.4 seconds waits another 7.6,
        // in which the lines still to come must stay away.
        _game.Advance(9 - secondsUntilClosed);
        // Of several ways to say something, one is chosen.
        Assert.That(string.Join(' ', Spoken.Split(' ').Select(line => line.Split('-')[0])), Is.EqualTo(spoken));
    }

    [TestCase("2027-05-01", "Honey.film", "News_RaredIvera_Soon", TestName = "Not yet")]
    [TestCase("2027-05-02", "Crayons.film", "News_RaredIvera_Tomorrow", TestName = "For some")]
    [TestCase("2027-05-03", "Crayons.film", "News_RaredIvera_Open", TestName = "For everybody")]
    public void AFilmAndALineStandInUntilTheDayHasCome(string day, string film, string spoken)
    {
        // At 01:00 local time the dates in the panel must already count: the early film is open
        // from the start of 2 May and the general one from the start of 3 May.
        _game.App.Clock.SetUtc(TimeZoneInfo.ConvertTimeToUtc(DateTime.Parse(day, null).AddHours(1), _game.App.Clock.TimeZone));
        _game.Write("Panel.xml", """
            <Use template="NewsTheatre"><VideoNews path="Crayons.film" previewPath="Honey.film" unlockDate="2027-05-02" generalAccessDate="2027-05-03"
              previewClip="News_RaredIvera_Soon" earlyClip="News_RaredIvera_Tomorrow" availableNow="News_RaredIvera_Open" /></Use>
            """);
        Show("Panel");
        _game.Advance(0.2f);
        Assert.That((Managers.DialogManager.GetDialog<SingleVideoDialog>("SingleVideoDialog")!.VideoURL, Spoken),
            Is.EqualTo((film, spoken)));
    }

    private static Node Show(string panel)
    {
        var node = Assets.Current.Find<Template>(panel)!.Spawn(Managers.DialogManager.GetCanvasType("Dialog")!.Node);
        // The panel starts at once, so the seconds that a test lets pass count from here.
        node.Get<NewsFeaturePrefab>().AnimateIn();
        return node;
    }
}
