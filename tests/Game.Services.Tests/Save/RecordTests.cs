/*
 * Checks the rules of the single save records without starting a whole game: how two versions
 * merge, when a hint is due again, and how plants, unlocked items and pictures find their places.
 * The records are made empty or read from short JSON, changed through their own methods, and then
 * judged by their getters or by the JSON they write. Tests that create a HeadlessApp do so before
 * they touch a record, and those about time move its clock. The last test checks the layout that
 * JsonFormatter gives to a text.
 */
using System.Text;
using Pelmora.Engine.Files;
using static Pelmora.Save.GardeningPlantData;

namespace Pelmora.Tests.Save;

public sealed class RecordTests
{
    /// <summary>
    /// The arguments are the local JSON, the server's JSON, two pieces that the merged record must
    /// contain, and the sides that Merge must report as changed; TypeArgs chooses the record. In
    /// the first case the local side has 2 eggs and 9 dust, the server 5 and 4. The result has 5
    /// and 9, and each side lacked something, so "both" is expected. The flags are not a plain
    /// comparison of the texts: the two cases about unlocks add something to the local record and
    /// still expect "none".
    /// </summary>
    [TestCase("{'_eggs':2,'_creativityMeter':9}", "{'_eggs':5,'_creativityMeter':4}",
        "'_eggs':5,", "'_creativityMeter':9", "both",
        TypeArgs = [typeof(RewardsRecord)], TestName = "Of eggs and dust the child keeps the more")]
    [TestCase("{'_unlockedItems':[{'Id':'1','InvType':2}]}", "{'_unlockedItems':[{'Id':'1','InvType':1},{'Id':'1','InvType':2}]}",
        "'InvType':2,", "'InvType':1,", "none",
        TypeArgs = [typeof(RewardsRecord)], TestName = "Two kinds may have one id")]
    [TestCase("{'_playerUnlocks':[{'Type':2,'Unlocked':['a']}]}", "{'_playerUnlocks':[{'Type':2,'Unlocked':['b']}]}",
        "['a','b']", "", "none",
        TypeArgs = [typeof(RewardsRecord)], TestName = "Old unlocks go together")]
    [TestCase("{'_trophies':[{'MoldId':'Duck'},{'MoldId':'Duck'}]}",
        "{'_trophies':[{'MoldId':'Duck'},{'MoldId':'Duck'},{'MoldId':'Duck'}]}",
        "'_trophyCount':3", "'Id':'Duck 3'", "local",
        TypeArgs = [typeof(TrophiesRecord)], TestName = "Old casts have no ids and none is lost")]
    [TestCase("{'_plants':[{'Id':'a','Size':1}]}", "{'_plants':[{'Id':'a','Size':2},{'Id':'b'}]}",
        "'Id':'a','Size':1", "'Id':'b'", "local",
        TypeArgs = [typeof(PlantsRecord)], TestName = "Of one plant the nearer version stays")]
    [TestCase("{'_completedTaskIDs':['a'],'_lastTaskCompletionTime':5}", "{'_startedTaskIDs':['a'],'_lastTaskCompletionTime':7}",
        "'_completedTaskIDs':['a']", "'_startedTaskIDs':['a']", "both",
        TypeArgs = [typeof(QuestsRecord)], TestName = "Quests are united list by list")]
    [TestCase("{'_viewed':['a']}", "{'_viewed':['a']}",
        "['a']", "", "none",
        TypeArgs = [typeof(OnboardingRecord)], TestName = "Nothing differs")]
    [TestCase("{'_videoViewCountDictionary':{'_keys':['a','b'],'_values':[2,1]}}",
        "{'_videoViewCountDictionary':{'_keys':['a'],'_values':[4]}}",
        "'_values':[4,1]", "", "both",
        TypeArgs = [typeof(LifetimeRecord)], TestName = "Views count on the side that has more")]
    [TestCase("{'_dataSet':{'_data':[{'_key':'a','_value':'1'},{'_key':'b','_value':'2'}]}}",
        "{'_dataSet':{'_data':[{'_key':'a','_value':'3'}]}}",
        "'_value':'3'", "'_value':'2'", "both",
        TypeArgs = [typeof(MiscRecord)], TestName = "Texts follow the cloud")]
    [TestCase("{'_dataSet':{'_intData':[{'_key':'a','_value':12},{'_key':'b','_value':3}]}}",
        "{'_dataSet':{'_intData':[{'_key':'a','_value':5},{'_key':'b','_value':4}]}}",
        "'_value':12", "'_value':4", "both",
        TypeArgs = [typeof(ScoresRecord)], TestName = "The best score stays the best")]
    [TestCase("{'_dataSet':{}}", "{'_dataSet':{'_data':[{'_key':'a','_time':9,'_count':4}]}}",
        "'_time':9,'_count':4", "", "local",
        TypeArgs = [typeof(TimesRecord)], TestName = "Counts come along with their times")]
    public void MergeWithTheCloud<T>(string local, string server, string has, string andHas, string changed) where T : BaseRecord
    {
        using var app = new HeadlessApp();
        // The cases are written with single quotes to stay readable, and these are turned into
        // real JSON quotes here. A case can therefore hold no apostrophe in its values.
        var record = RecordJson.Read<T>(local.Replace('\'', '"'));
        // Merge works into the record it is called on, so the local one holds the result
        // afterwards. The server's flag comes out first, then the local one.
        record.Merge(RecordJson.Read<T>(server.Replace('\'', '"')), out var serverChanged, out var localChanged, new());

        Assert.That(RecordJson.Write(record).Replace('"', '\''), Does.Contain(has).And.Contains(andHas));
        Assert.That((serverChanged, localChanged), Is.EqualTo((changed is "both" or "server", changed is "both" or "local")));
    }

    [Test]
    public void AMergeTellsWhatItHasDone()
    {
        using var app = new HeadlessApp();
        var (local, server) = (new PelmoraSaveFile(), new PelmoraSaveFile());
        // Each side leads in one game: 10 against nothing must go to the server, 5 against nothing
        // must come to the local file. The eggs and the started task exist as changes on the
        // server only, so they are logged as taken over.
        local.Games.SetIceCreamHighScore(10);
        server.Games.SetSimonHighScore(5);
        server.Rewards.Eggs = 7;
        server.Quests.StartTask("dig");
        var log = new StringBuilder();
        local.Merge(server, out _, out _, log);

        // The closing quotes stand four columns left of the text, so the expected lines keep at
        // least four leading spaces, which are part of the log's form. Line endings are made equal
        // on both sides, because they can differ between platforms and checkouts.
        Assert.That(log.ToString().ReplaceLineEndings("\n"), Does.Contain("""
                Merge Rewards:
                    Server Changes:

                    Local Changes:
                        Eggs To:7
                        Player Unlocks:
                        New Unlocks:

                ----------
            """.ReplaceLineEndings("\n")).And.Contains("""
                Merge MiniGames Record:
                    Updated Server Ice Cream High Score To:10
                    Updated Local Simon High Score To:5
                ----------
            """.ReplaceLineEndings("\n")).And.Contains("""
                Merge Quests:
                        Added:dig
                ----------
            """.ReplaceLineEndings("\n")));
    }

    /// <summary>
    /// The border between two days depends on the present hour. At 14:00 it lies at 01:00 of the
    /// same date: 00:59 is due again, 01:00 is not. At 00:30 it lies between 04:00 and 06:00 of the
    /// date before. A time seen 20 hours ahead still counts as today, but one three days ahead is
    /// taken as an error and the hint is due.
    /// </summary>
    [TestCase("2026-03-01 00:30", "2026-02-28 04:00", true, TestName = "Half past midnight still belongs to the evening before")]
    [TestCase("2026-03-01 00:30", "2026-02-28 06:00", false, TestName = "So what was seen that morning was seen today")]
    [TestCase("2026-03-01 14:00", "2026-03-01 00:59", true, TestName = "The day begins at one")]
    [TestCase("2026-03-01 14:00", "2026-03-01 01:00", false, TestName = "From one on it is today")]
    [TestCase("2026-03-01 14:00", "2026-03-02 10:00", false,
        TestName = "On a journey around the world today may be tomorrow's date")]
    [TestCase("2026-03-01 14:00", "2026-03-04 14:00", true,
        TestName = "Nobody waits for a date that the clock has once shown by mistake")]
    public void HintsComeOnceADay(string now, string seen, bool isDue)
    {
        using var app = new HeadlessApp();
        // A parsed date without a zone is taken as local time when it is converted, so the clock
        // gets UTC while the ticks stored below stay local. The cases thus speak of local hours,
        // whatever zone the tests run in.
        app.App.Clock.SetUtc(DateTime.Parse(now).ToUniversalTime());
        var times = new TimesRecord().DataSet;
        Assert.That(times.HasBeenDay("hint"), Is.True, "It was never seen.");
        times.SetTime("hint", DateTime.Parse(seen).Ticks, -1);
        Assert.That(times.HasBeenDay("hint"), Is.EqualTo(isDue));
    }

    /// <summary>
    /// The list starts as a in pot 1 and b in pot 2. An id that is already known decides first, so
    /// a stays in front even with pot -1. A new id replaces whatever has its pot, so c with pot 2
    /// removes b; with -1 it matches no pot and goes to the end.
    /// </summary>
    [TestCase("a", -1, "a b", TestName = "A known plant takes its own place")]
    [TestCase("c", 2, "a c", TestName = "A new plant takes the pot of an old one")]
    [TestCase("c", -1, "a b c", TestName = "A plant without a pot is added")]
    public void PlantsTakeTheirPlaces(string id, int pot, string plants)
    {
        using var app = new HeadlessApp();
        var record = new PlantsRecord();
        record.SavePlant(new() { Id = "a", Index = 1 });
        record.SavePlant(new() { Id = "b", Index = 2 });
        record.SavePlant(new() { Id = id, Index = pot });
        Assert.That(string.Join(' ', record.GetPlants().Select(plant => plant.Id)), Is.EqualTo(plants));
    }

    [Test]
    public void ASproutGrowsWhileTheChildIsAway()
    {
        using var app = new HeadlessApp();
        var record = new PlantsRecord();
        record.SavePlant(new() { Growth = GardeningPlantGrowthStage.Sprout, DatePlanted = app.App.Clock.UtcNow.Ticks });
        Assert.That(record.GetPlants()[0].Growth, Is.EqualTo(GardeningPlantGrowthStage.Sprout));
        // Nothing is saved between the two reads and only the clock moves, so GetPlants itself has
        // to work out the stage from the planting date.
        app.App.Clock.SetUtc(app.App.Clock.UtcNow.AddMinutes(11));
        Assert.That(record.GetPlants()[0].Growth, Is.EqualTo(GardeningPlantGrowthStage.GrownCovered));
    }

    [TestCase(UnlockType.Chest, false, 0, TestName = "What was won can be taken back")]
    [TestCase(UnlockType.Default, true, 1, TestName = "What every child has cannot")]
    public void LockingAnItem(UnlockType unlock, bool force, int left)
    {
        using var app = new HeadlessApp();
        var rewards = new RewardsRecord();
        var key = new InventoryKey(InvType.Sticker, "Bear");
        rewards.UnlockItem(new(key, unlock, isNew: true, null));
        // The same item is unlocked twice on purpose. One lock must leave nothing of a Chest item,
        // and a Default item must be counted once and stay even when force is true.
        rewards.UnlockItem(new(key, unlock, isNew: true, null));
        rewards.LockItem(key, force);
        Assert.That(rewards.GetPlayerUnlocked(), Has.Count.EqualTo(left));
    }

    [TestCase("['a','b']", "['cat']", "b", TestName = "A picture hangs on a canvas that had lost its own")]
    [TestCase("['a']", "['cat','stray']", "c", TestName = "A stray picture does not take the place of a new one")]
    public void PicturesHangInTheWorld(string canvases, string pictures, string canvas)
    {
        var art = RecordJson.Read<WorldArtRecord>($"{{'CanvasIds':{canvases},'ArtIds':{pictures}}}".Replace('\'', '"'));
        // Canvases and pictures are two lists matched by position, so lists of unequal length are
        // the danger. With canvases a, b and only cat, the owl for z must not slip into b's empty
        // place. With canvas a and cat, stray, the new z must show owl and not stray. A canvas
        // that is not listed gives an empty text.
        art.AddArt("z", "owl");
        art.AddArt(canvas, "dog");
        Assert.That(new[] { "a", canvas, "z", "none" }.Select(art.GetArt), Is.EqualTo(["cat", "dog", "owl", ""]));
    }

    [Test]
    public void JsonIsLaidOut()
    {
        // The second element holds an escaped quote, a colon, a comma and a brace. They must come
        // through untouched, so the formatter has to know when it is inside a string; the blank
        // after the comma outside is dropped.
        var text = JsonFormatter.PrettyPrint("""{"a":[1, "x:\",{"],"b":{"c":true}}""");
        Assert.That(text.ReplaceLineEndings("\n"), Is.EqualTo("""
            {
                "a" : [
                    1,
                    "x:\",{"
                ],
                "b" : {
                    "c" : true
                }
            }
            """.ReplaceLineEndings("\n")));
    }
}
