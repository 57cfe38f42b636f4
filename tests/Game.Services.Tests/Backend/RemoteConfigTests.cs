using Pelmora.Engine.Running;

namespace Pelmora.Tests.Backend;

public sealed class RemoteConfigTests
{
    /// <summary>
    /// Entries are keyed by the name of the test; ConfigId says which value is overridden, and
    /// Content with what.
    /// </summary>
    private const string Saved = """{"Old":{"ConfigId":"SSO","Content":"Saved"}}""";

    [Test]
    public void TheCloudsTestsOverrideRemoteValuesAndAreKeptAndReported()
    {
        using var cloud = new StandInCloud
        {
            TestCases = """
                [
                  {"name":"A name of twenty-five signs","context":{"ConfigId":"SSO","Content":"First"},"applicationTestCaseVariantId":1,"variantName":"B"},
                  {"context":{"ConfigId":"Color","Content":"nameless"}},
                  {"name":"Later","context":{"ConfigId":"SSO","Content":true}},
                  {"name":"Case","context":{"ConfigId":"color","Content":7}},
                  {"name":"Bare but for a star\ud83c\udf1f","context":[1]}
                ]
                """,
        };
        using var backend = new StandInBackend { Config = { ["SSO"] = "Hosted", ["Color"] = "Hosted" } };
        using var game = Start(cloud, backend, Saved);

        game.ExpectWarning("It has no name");
        // "Later" comes after the first case for SSO and wins, its true read as "True". Color
        // stays hosted: one case for it has no name and is skipped, the other says "color", and
        // case matters.
        Assert.That((Value("SSO"), Value("Color")), Is.EqualTo(("True", "Hosted")));
        // The answer replaces the file, so "Old" is gone. Names are cut to 20 characters; the star
        // takes places 20 and 21, and is dropped whole rather than split. A context that is no
        // object is kept as null.
        Assert.That(File.ReadAllText(RemoteConfigManager.SavePath), Is.EqualTo(
            """{"A name of twenty-fiv":{"ConfigId":"SSO","Content":"First"},"Later":{"ConfigId":"SSO","Content":"True"},"Case":{"ConfigId":"color","Content":"7"},"Bare but for a star":null}"""));
        // A stat fills either numberValue or textValue, so joining the two prints the one that is
        // there.
        Assert.That(cloud.Stats.Select(stat => $"{stat["name"]} {stat["numberValue"]}{stat["textValue"]}"), Is.EqualTo(new[]
        {
            $"Version {RemoteConfigManager.GetVersionInt(game.App.Settings.Version)}", "Platform Android",
        }));
        Assert.That(game.Logged,
            Has.One.EndsWith("""AB_Test_Groups VALUE: ["A name of twenty-fiv","Later","Case","Bare but for a star"]"""));
        Assert.That(game.Logged, Has.One.EndsWith("""AB_Test_Variants VALUE: ["B"]"""));
    }

    /// <summary>
    /// An error status and a 200 with a body that is no JSON are treated alike. Only when the saved
    /// file cannot be read either does the hosted value show, and even then the file is left as it
    /// was.
    /// </summary>
    [TestCase(Saved, 503, "Saved")]
    [TestCase(Saved, 200, "Saved")]
    [TestCase("{\"Old\":", 503, "Hosted")]
    public void WithoutAnAnswerTheFileHoldsAndStays(string file, int status, string value)
    {
        using var cloud = new StandInCloud { Interfere = call => call.Path.Contains("testcases") ? new(status, "<html>") : null };
        using var backend = new StandInBackend { Config = { ["SSO"] = "Hosted" } };
        using var game = Start(cloud, backend, file);

        game.ExpectError("RemoteConfigManager: ");
        Assert.That((Value("SSO"), File.ReadAllText(RemoteConfigManager.SavePath)), Is.EqualTo((value, file)));
    }

    [Test]
    public void ASlowAnswerIsForTheNextStart()
    {
        var (first, slow) = (new TaskCompletionSource(), new TaskCompletionSource());
        var answer =
            WebAnswer.Json("""[{"name":"New","context":{"ConfigId":"SSO","Content":"Late"}}]""") with { After = slow.Task };
        using var cloud = new StandInCloud();
        using var game = new HeadlessGame();
        cloud.Connect();
        File.WriteAllText(RemoteConfigManager.SavePath, Saved);
        game.Add<AnalyticsManager>();
        game.Add<AccountManager>();
        game.Step();

        // Each answer is in time, but not all of them together.
        cloud.Interfere = call => call.Path.Contains("testcases") ? answer
            : call.Path.Contains("stats") ? new(204) { After = first.Task } : null;
        // From here game time passes while answers are still open; otherwise the loop would wait
        // for them and no limit could run out.
        MainLoop.Current.WaitsForAnswers = false;
        game.Advance(2);
        var manager = new Engine.Scenes.Node("Tests").Add<RemoteConfigManager>();
        manager.Run(manager.RunInitialization());
        game.Advance(3);
        first.SetResult();
        // The call for cohorts shows that the start has got past the stats answer, held back for 3
        // seconds. Another 1.1 seconds must then be enough to end it, though the test cases are
        // still out.
        MainLoop.Current.WaitUntil(() => cloud.Calls.Any(call => call.Path.Contains("cohorts")));
        game.Advance(1.1f);
        Assert.That(manager.IsInitialized, "the whole start has its limit");

        slow.SetResult();
        MainLoop.Current.WaitsForAnswers = true;
        game.Until(() => File.ReadAllText(RemoteConfigManager.SavePath).Contains("Late"));
        Assert.That(Value("SSO"), Is.EqualTo("Saved"));
    }

    /// <summary>
    /// Major times 1,000,000 plus minor times 1,000 plus the third part. A missing third part
    /// counts as -1, so 2.5 gives 2,005,000 - 1 and lies just below 2.5.0.
    /// </summary>
    [TestCase("2.5.1", ExpectedResult = 2005001)]
    [TestCase("2.5", ExpectedResult = 2004999)]
    public int VersionAsANumber(string version) => RemoteConfigManager.GetVersionInt(version);

    private static string Value(string key) => Managers.BackendManager.GetRemoteConfigValueString(key);

    private static HeadlessGame Start(StandInCloud cloud, StandInBackend backend, string file)
    {
        var game = new HeadlessGame();
        cloud.Connect();
        backend.Connect();
        // The file has to be there before RemoteConfigManager is added, or the manager would start
        // without saved cases.
        File.WriteAllText(RemoteConfigManager.SavePath, file);
        game.Add<FirebaseBackendManager>();
        game.Add<AnalyticsManager>();
        game.Add<AccountManager>();
        game.Add<RemoteConfigManager>();
        return game;
    }
}
