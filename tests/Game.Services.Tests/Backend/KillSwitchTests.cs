using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;

namespace Pelmora.Tests.Backend;

public sealed class KillSwitchTests
{
    /// <summary>
    /// Own version, rule, named version, then the answers of two checks in a row. A KillVersion
    /// takes in the version it names, and a part that is no number counts as 0, so "2.x.1" matches
    /// 2.0.1. The prompt comes once: "ask -" means that the second check lets the player through.
    /// </summary>
    [TestCase("2.5.1", "KillVersion", "2.5.1", "stop stop")]
    [TestCase("2.5.1", "KillVersion", "2.5.0", "- -")]
    [TestCase("2.5.1", "KillVersion", "2.6.0", "stop stop")]
    [TestCase("3", "KillVersion", "3.0.0", "stop stop")]
    [TestCase("2.x.1", "KillSpecificVersions", "2.0.1", "stop stop")]
    [TestCase("2.5.1", "KillSpecificVersions", "2.5.2", "- -")]
    [TestCase("2.5.1", "UpdateVersion", "2.6.0", "ask -")]
    [TestCase("2.5.1", "UpdateSpecificVersions", "2.5.1", "ask -")]
    public void TwoChecks(string own, string rule, string named, string expected)
    {
        var numbers = Array.ConvertAll(named.Split('.'), int.Parse);
        var version = RecordJson.Write(new VersionData(numbers[0], numbers[1], numbers[2]));
        using var backend = new StandInBackend();
        // Rules whose name ends in s hold a list of versions, the others a single one.
        backend.Config["KillSwitchData"] =
            $$$"""{"GoogleVersionData":{"{{{rule}}}":{{{(rule.EndsWith('s') ? $"[{version}]" : version)}}} }}""";
        using var game = new HeadlessGame();
        backend.Connect();
        game.Add<FirebaseBackendManager>();
        game.Add<SaveManager>();
        game.Add<RemoteConfigManager>();
        var manager = game.Add<KillSwitchManager>();
        // The returned array is dropped. The call matters for the version it leaves in the
        // manager, which is the only way that the own version reaches the checks.
        manager.GetVersionArray(own);

        Assert.That($"{Check()} {Check()}", Is.EqualTo(expected));

        // ShouldKill is asked only if ShouldUpdate says no, so "ask" tells nothing about a stop.
        string Check() => manager.ShouldUpdate() ? "ask" : manager.ShouldKill() ? "stop" : "-";
    }

    [TestCase("""{"GoogleVersionData":{"KillVersion":{"Major":99}}}""", true, false,
        TestName = "A stopped version ends at the title")]
    [TestCase("""{"GoogleVersionData":{"UpdateVersion":{"Major":99}}}""", true, true,
        TestName = "An old one goes on after the prompt")]
    [TestCase("<html>", false, true, TestName = "Rules that are no JSON stop nothing")]
    public void AtTheTitle(string rules, bool prompts, bool goesOn)
    {
        using var backend = new StandInBackend();
        backend.Config["KillSwitchData"] = rules;
        using var game = new HeadlessGame();
        backend.Connect();
        game.Start();
        game.Until(() => ManagerDirector.Inst!.InitState == InitState.Initialized && Launch.IsIdle);
        game.Advance(3);

        Assert.That((Launch.IsShowing("UpdateAppDialog"), game.Sounds.Contains("AgeGate_AskAGrownUp")),
            Is.EqualTo((prompts, prompts)));
        if (prompts)
        {
            Assert.That(HeadlessGame.Find("Panel/Update")!.IsActive, Is.False, "There is no store to go to.");
            // Only the prompt for an old version has an active Later button; for a stopped one,
            // Escape is the one way out that is tried, and it must not work.
            if (HeadlessGame.Find("Panel/Later") is { IsActive: true } later)
                game.Tap(later);
            game.Press("Escape");
        }
        else
        {
            Assert.That(game.TakeComplaints(), Has.Count.EqualTo(1).And.All.Contain("The data file is used"));
        }

        game.Advance(1);
        Assert.That(Launch.IsShowing("UpdateAppDialog"), Is.EqualTo(!goesOn));

        Managers.PetBuilder.AddUserPet(PetBuilder.GenerateDefaultPet(), save: false);
        // A link is another way past the title, so a stopped version must not get to LabMap by it
        // either.
        Lifecycle.Current.OpenLink("pelmora://open?LabMap");
        game.Advance(3);
        game.Until(() => Launch.IsIdle);
        Assert.That(Launch.IsShowing("LabMap"), Is.EqualTo(goesOn));
    }

    [TestCase("KillVersion", true, true)]
    [TestCase("UpdateVersion", true, false)]
    [TestCase("UpdateVersion", false, false)]
    public void TheStoreLiesBehindTheGate(string rule, bool hasPassed, bool promptStays)
    {
        using var game = new HeadlessGame();
        // The & in the id has to arrive as %26; left as it is, it would begin a new parameter and
        // cut the id short.
        ServiceSettings.Current.Links = new() { StoreAddress = "https://store.example.org/details", StoreId = "a&b" };
        game.Write("KillSwitchData.json", $$"""{ "GoogleVersionData": { "{{rule}}": { "Major": 99 } } }""");
        game.Start();
        game.Until(() => Launch.IsShowing("UpdateAppDialog"));

        game.Tap("Panel/Update");
        game.Until(() => Launch.IsShowing("AgeGateDialog"));
        Assert.That(game.Device.Requests, Is.Empty);
        game.AnswerGate(hasPassed);
        game.Advance(2);

        Assert.That(game.Device.Requests.Any(request => request.EndsWith("/details?id=a%26b")), Is.EqualTo(hasPassed));
        Assert.That((Launch.IsShowing("UpdateAppDialog"), Launch.IsShowing("AgeGateDialog")), Is.EqualTo((promptStays, false)));
    }
}
