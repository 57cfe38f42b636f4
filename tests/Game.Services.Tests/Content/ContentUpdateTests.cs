/*
 * Plays whole starts of the game against a ContentHost and checks which content ends up in use. A
 * test publishes a version, often with some trouble, and calls PlayToTitle, which starts a game,
 * waits for the Play button and returns the content's tag. The starts of one test share a data
 * folder, so what one of them downloads is there for the next. Stalled downloads are steered by
 * hand, through the still timers and JobQueue's WaitsForWorkers.
 */
using Pelmora.Engine.Files;

namespace Pelmora.Tests.Content;

/// <summary>Newer content, as it comes on the title screen. Each version is told by a tag; the packaged one has none.</summary>
public sealed class ContentUpdateTests
{
    /// <summary>
    /// Time-outs run out only when a test says so, which lets a stalled download last as long as it
    /// is needed.
    /// </summary>
    private readonly StillTimers _timers = new();
    private string _dataFolder = "";
    private ContentHost _host = null!;

    private string Caches => Path.Combine(_dataFolder, "CACHES");

    /// <summary>Where each answer with the newer bundle was to begin: 0 at its start, 1 further on.</summary>
    private string Pieces =>
        string.Join(' ', _host.Asked.Where(file => file.Contains(".bundle")).Select(file => file == "data.bundle 0" ? 0 : 1));

    /// <summary>
    /// By default NUnit runs all cases on one instance, so each gets a new folder and a new host
    /// with an empty list of requests.
    /// </summary>
    [SetUp]
    public void Begin() => (_dataFolder, _host) = (Directory.CreateTempSubdirectory("pelmora-update-").FullName, new());

    [TearDown]
    public void End()
    {
        _host.Dispose();
        Directory.Delete(_dataFolder, true);
    }

    [TestCase(Trouble.Breaks, TestName = "A download goes on where it broke")]
    [TestCase(Trouble.Breaks | Trouble.NoLength, TestName = "A download goes on where it ended too soon")]
    [TestCase(Trouble.Breaks | Trouble.NoRanges, TestName = "A host that knows no ranges sends all once more")]
    public void NewerContentComesAndStays(Trouble once)
    {
        (_host.Trouble, _host.TroubledAnswers) = (once, 1);
        // Only the first bundle answer is cut. NoRanges still holds for the second, which then
        // starts at byte 0 again; Pieces reads "0 1" all the same, since the host notes the place
        // that was asked for.
        _host.Publish("2");

        Assert.That(PlayToTitle(_host.Address), Is.EqualTo("2"));
        Assert.That(Pieces, Is.EqualTo("0 1"));
        Assert.That(PlayToTitle("http://127.0.0.1:9/", warns: "No newer content"), Is.EqualTo("2"), "without a network");
    }

    /// <summary>
    /// Here the trouble meets each bundle answer. The host cuts at the middle of the file, so with
    /// NoRanges a 1,000-byte bundle breaks off after 500 bytes every time. With Scrambles the rest
    /// does arrive, but the last byte is wrong. With NoBundle the hash is right and only opening
    /// the file can fail.
    /// </summary>
    [TestCase(Trouble.Breaks | Trouble.NoRanges, TestName = "A bundle that never comes whole changes nothing")]
    [TestCase(Trouble.Stalls, TestName = "A host that falls silent changes nothing")]
    [TestCase(Trouble.Scrambles | Trouble.Breaks, TestName = "A bundle with a wrong hash changes nothing")]
    [TestCase(Trouble.NoBundle, TestName = "A file that is no bundle changes nothing")]
    public void FailedUpdate(Trouble trouble)
    {
        // A sound version 2 comes first, so that a failed update can be seen to fall back on it
        // and not on the packaged content.
        _host.Publish("2");
        PlayToTitle(_host.Address);

        _host.Trouble = trouble;
        // Publish after setting the trouble, since NoBundle is written into the file at that
        // moment. For the same reason version 3 is published once more below.
        _host.Publish("3");
        Assert.That(PlayToTitle(_host.Address, fails: true), Is.EqualTo("2"));

        _host.Trouble = Trouble.None;
        _host.Publish("3");
        Assert.That(PlayToTitle(_host.Address), Is.EqualTo("3"), "when all is well again");
        // Neither the replaced version nor remains of the failed attempts may be left.
        Assert.That(Directory.GetDirectories(Caches).Select(Path.GetFileName), Is.EqualTo(new[] { "3" }));
    }

    /// <summary>
    /// Each case swaps a piece of the manifest's text. In the last one the digits land in front of
    /// the true length, so 1234 would become 90000000001234 bytes.
    /// </summary>
    [TestCase("\"data\"", "\"../../GameSave/data\"", TestName = "No name in a manifest leads out of the cache")]
    [TestCase("\"data\"", "null", TestName = "A manifest with a nameless bundle is refused")]
    [TestCase("\"Bundles\"", "\"Others\"", TestName = "A manifest without bundles is refused")]
    [TestCase("\"Hash\":\"\",\"Length\":", "\"Hash\":\"\",\"Length\":9000000000",
        TestName = "What the disk has no room for is not begun")]
    public void BadManifest(string right, string wrong)
    {
        _host.Publish("2", manifest => manifest.Replace(right, wrong));

        Assert.That(PlayToTitle(_host.Address, warns: "No newer content"), Is.Empty);
        // The refusal has to come before a bundle is asked for or a cache folder is made.
        Assert.That(Pieces, Is.Empty);
        Assert.That(Caches, Does.Not.Exist);
    }

    [Test]
    public void ContentWithoutATitleHasTheOneThatTheGameCameWith()
    {
        _host.Publish("2", title: "");
        PlayToTitle(_host.Address);
        // The first start fetches version 2; this one has it from the beginning and must still
        // find a title with a Play button.
        Assert.That(PlayToTitle(_host.Address), Is.EqualTo("2"));
    }

    [Test]
    public void ContentThatTwiceShowsNoPlayButtonIsGivenUpUntilThereIsOther()
    {
        _host.Publish("2", title: "<Scene />");
        PlayToTitle(_host.Address);
        for (var start = 1; start <= 2; start++)
        {
            using var game = Start(_host.Address);
            // Play never appears with this title, so the start gets a fixed time instead of a wait
            // for the button.
            game.Advance(15);
            game.TakeComplaints();
            Assert.That(HeadlessGame.Find("Play"), Is.Null, $"start {start}");
        }

        // The host still offers version 2, but after two failed starts the packaged content, which
        // has no tag, is used and stays in use.
        Assert.That(new[] { PlayToTitle(_host.Address), PlayToTitle(_host.Address) }, Is.All.Empty);
        _host.Publish("3");
        Assert.That(PlayToTitle(_host.Address), Is.EqualTo("3"));
    }

    [Test]
    public void ACacheThatCannotBeWrittenChangesNothing()
    {
        _host.Publish("2");
        // A file where the folder should be makes every write below it fail.
        File.WriteAllText(Caches, "in the way");
        Assert.That(PlayToTitle(_host.Address, fails: true), Is.Empty);
    }

    [Test]
    public void ABundleThatIsDamagedOnTheDiskIsFetchedAnew()
    {
        _host.Publish("2");
        PlayToTitle(_host.Address);
        var path = Path.Combine(Caches, "2", "data.bundle");
        var bytes = File.ReadAllBytes(path);
        // The length stays the same, so only a look at the bytes can show the damage.
        bytes[^1] ^= 1;
        File.WriteAllBytes(path, bytes);

        Assert.That(PlayToTitle("", warns: "The content 2 is not whole"), Is.Empty);
        Assert.That(PlayToTitle(_host.Address), Is.EqualTo("2"));
    }

    [Test]
    public void TheBarFollowsTheBytesAndTheNextPlayGoesOnWithThem()
    {
        _host.Trouble = Trouble.Stalls;
        _host.Publish("2");
        using (var game = Start(_host.Address))
        {
            PlayUntilTheHostStalls(game);

            // Half of all that must come is there, so the bar shows half of the share that the bundles have in it.
            game.Until(IsHalfThere);

            bool IsHalfThere()
            {
                var bundles = Managers.AssetBundleHelperManager.BatchLog.BundleCount;
                var share = (float)bundles / (bundles + ManagerDirector.Inst!.ManagerCount);
                // With 1 bundle and 19 managers, say, the bundles' share is 1/20, and half of it
                // puts the bar at 0.025. As long as no bundle is counted the share is 0 and an
                // empty bar would match, hence the first condition.
                return bundles > 0 && Math.Abs(HeadlessGame.Find("Room/Fill")!.UseBox().AnchorMax.X - share / 2) < 0.001f;
            }
        }

        _host.Trouble = Trouble.None;
        Assert.That(PlayToTitle(_host.Address), Is.EqualTo("2"));
        Assert.That(Pieces, Is.EqualTo("0 1"));
    }

    [Test]
    public void OnASlowLineTheChildPlaysWhileTheRestComes()
    {
        _host.Trouble = Trouble.Stalls;
        _host.Publish("2");
        using (var game = Start(_host.Address))
        {
            PlayUntilTheHostStalls(game);
            // The answer under way stays stalled, as its trouble was fixed when it was asked for.
            // Only a new request gets the rest.
            _host.Trouble = Trouble.None;
            game.Advance(6);
            JobQueue.Instance.WaitsForWorkers = true;
            game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
            // The download ends on a worker while the child can already play, so the file is
            // looked for every 5 ms, for up to 5 seconds.
            Assert.That(() => File.Exists(Path.Combine(Caches, "2", "data.bundle")), Is.True.After(5000, 5));
        }

        Assert.That(PlayToTitle(_host.Address), Is.EqualTo("2"));
        Assert.That(Pieces, Is.EqualTo("0 1"), "nothing came twice");
    }

    private HeadlessGame Start(string host)
    {
        // Passing the folder in is what carries the cache from one start to the next.
        var game = new HeadlessGame(dataFolder: _dataFolder);
        WebFiles.Current.Timers = _timers;
        game.Start();
        Managers.AssetBundleHelperManager.RemoteURL = host;
        return game;
    }

    /// <summary>From here on no step waits for the download, which would never end.</summary>
    private static void PlayUntilTheHostStalls(HeadlessGame game)
    {
        game.Until(() => HeadlessGame.Find("Bar") is { IsActive: true });
        JobQueue.Instance.WaitsForWorkers = false;
        // The host stops at half the file, rounded down, so 0.499 leaves room for rounding. The
        // loop also ends when Play appears, for then the title no longer waits for the download.
        while (Managers.AssetBundleHelperManager is { DownloadProgress: null or < 0.499f }
            && HeadlessGame.Find("Play") is not { IsActive: true })
            game.Step();
    }

    /// <returns>the tag of the content that the child plays with</returns>
    private string PlayToTitle(string host, bool fails = false, string warns = "")
    {
        using var game = Start(host);
        if (_host.Trouble == Trouble.Stalls)
        {
            // A child would not wait for the host to be given up.
            Managers.AssetBundleHelperManager.IsAskedForAll = true;
            PlayUntilTheHostStalls(game);
            // Each round ends the waits that are open. The download may try again, so this goes on
            // until there is no progress left to report.
            for (; Managers.AssetBundleHelperManager.DownloadProgress != null; game.Step())
                _timers.RunOut();
            JobQueue.Instance.WaitsForWorkers = true;
        }

        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        if (fails)
            game.ExpectError("[AssetBundleHelper]");
        if (warns.Length > 0)
            game.ExpectWarning(warns);
        // Publish writes the version into this tag; the packaged content gives an empty one.
        return Managers.DataHub.GetData<GameConfigData>()!.Tag;
    }
}
