/*
 * Plays the game up to its title against a ContentHost and reads the tag of one data file to see
 * which content it uses. The tag is "newer" when the update was taken and empty when the game kept
 * what it had. Runs within one test share a data folder, so a later run finds what an earlier one
 * left.
 */
using Pelmora.Content;
using Pelmora.Content.DataFiles;
using Pelmora.Frame;
using Pelmora.Frame.Signals;

namespace Pelmora.Tests.Content;

public sealed class ContentUpdateTests
{
    private string _dataFolder = "";

    [SetUp]
    public void Begin() => _dataFolder = Directory.CreateTempSubdirectory("pelmora-update-").FullName;

    [TearDown]
    public void End() => Directory.Delete(_dataFolder, true);

    [Test]
    public void NewerContentComesInPiecesAndStays()
    {
        // Two broken answers and a whole one make the three pieces counted below.
        using (var host = new ContentHost { BrokenAnswers = 2 })
        {
            host.Publish("2", nameof(GameConfigData), """{ "Tag": "newer" }""");
            var statuses = new List<AssetUpdateStatus>();
            Assert.That(PlayToTitle(host.Address, statuses), Is.EqualTo("newer"));
            Assert.That(statuses.Count(status => status == AssetUpdateStatus.SuccessfulUpdate), Is.EqualTo(1));
            // Each time it went on where it had stopped, and nothing else was fetched.
            var pieces = host.Asked.Where(file => file.StartsWith("data.bundle")).Select(file => int.Parse(file.Split(' ')[1])).ToList();
            Assert.That(pieces, Has.Count.EqualTo(3).And.Ordered.And.Unique);
            // Three requests for the bundle leave two, as many as the other files that Publish
            // writes.
            Assert.That(host.Asked, Has.Count.EqualTo(5));
        }

        // The host is gone by now, so the newer tag can only come from the data folder.
        Assert.That(PlayToTitle(""), Is.EqualTo("newer"), "without a network");
    }

    [TestCase(99, false, TestName = "A bundle that never comes whole changes nothing")]
    [TestCase(0, true, TestName = "A bundle with a wrong hash changes nothing")]
    public void FailedUpdate(int brokenAnswers, bool scrambles)
    {
        using var host = new ContentHost { BrokenAnswers = brokenAnswers, Scrambles = scrambles };
        host.Publish("2", nameof(GameConfigData), """{ "Tag": "newer" }""");
        Assert.That(PlayToTitle(host.Address, errors: "[AssetBundleHelper]"), Is.Empty);

        (host.BrokenAnswers, host.Scrambles) = (0, false);
        // This run starts from the data folder of the failed one, so nothing left there may stand
        // in the way.
        Assert.That(PlayToTitle(host.Address), Is.EqualTo("newer"), "when all is well again");
    }

    [Test]
    public void AHostThatIsGoneKeepsNobodyWaiting() => Assert.That(PlayToTitle("http://127.0.0.1:9/"), Is.Empty);

    /// <returns>the tag of the data file that the host has a newer version of</returns>
    private string PlayToTitle(string host, List<AssetUpdateStatus>? statuses = null, string errors = "")
    {
        using var game = new HeadlessGame(dataFolder: _dataFolder);
        game.Start();
        // The address and the listener are set before Until plays on, so that the update finds
        // both.
        Managers.AssetBundleHelperManager!.RemoteURL = host;
        Signal.AddListener<string, AssetUpdateStatus>(SignalType.WebDownloadComplete, (_, status) => statuses?.Add(status));
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        if (errors.Length > 0)
            game.ExpectError(errors);
        return Managers.DataHub!.GetData<GameConfigData>()!.Tag;
    }
}
