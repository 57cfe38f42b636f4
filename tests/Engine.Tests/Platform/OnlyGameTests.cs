/*
 * Checks that one game at a time can claim a data folder. A later Claim returns null and passes
 * its link to the holder, who fetches it with WasCalled; disposing the holder frees the folder.
 */
using Pelmora.Engine.Platform;

namespace Pelmora.Engine.Tests.Platform;

public sealed class OnlyGameTests
{
    /// <summary>
    /// With 4096 more characters the first game still learns of the call, but gets an empty link
    /// instead of a shortened one.
    /// </summary>
    [TestCase(0, "pelmora://open?World", TestName = "A second start hands its link to the first")]
    [TestCase(4096, "", TestName = "A link that is too long is not cut into another one")]
    public void SecondStartHandsItsLinkToTheFirst(int more, string received)
    {
        var link = "pelmora://open?World" + new string('x', more);
        using var app = new HeadlessApp();
        using (var first = OnlyGame.Claim(app.DataFolder, ""))
        {
            Assert.That(OnlyGame.Claim(app.DataFolder, link), Is.Null);
            Assert.That(first!.WasCalled(out var heard), Is.True);
            Assert.That(heard, Is.EqualTo(received));
        }

        using var next = OnlyGame.Claim(app.DataFolder, "");
        Assert.That(next, Is.Not.Null);
    }

    [TestCase("link", TestName = "By a link to the folder")]
    [TestCase("links/link", TestName = "By a link in a folder that is one itself")]
    [TestCase("data/", TestName = "With a slash behind it")]
    public void ASecondStartFindsTheFirstOnEveryWay(string way)
    {
        using var app = new HeadlessApp();
        // Targets are relative to the folder of the link: "links" leads back to that folder, so
        // "links/link" ends at "data" as well.
        Directory.CreateSymbolicLink(Path.Combine(app.DataFolder, "link"), "data");
        Directory.CreateSymbolicLink(Path.Combine(app.DataFolder, "links"), ".");
        using var first = OnlyGame.Claim(Path.Combine(app.DataFolder, "data"), "");
        Assert.That(OnlyGame.Claim(Path.Combine(app.DataFolder, way), ""), Is.Null);
        Assert.That(first!.WasCalled(out _), Is.True);
    }

    [Test]
    public void AStartOutwaitsAGameThatIsOnItsWayOut()
    {
        using var app = new HeadlessApp();
        Task<OnlyGame?> start;
        using (var dying = OnlyGame.Claim(app.DataFolder, "")!)
        {
            // The old game no longer answers but holds its claim until the block ends. The second
            // Claim meets that state for up to 300 milliseconds and must wait, not give up.
            dying.StopAnswering();
            start = Task.Run(() => OnlyGame.Claim(app.DataFolder, ""));
            start.Wait(300);
        }

        using var game = start.Result;
        Assert.That(game, Is.Not.Null);
    }
}
