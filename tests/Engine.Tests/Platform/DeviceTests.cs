/*
 * Checks which addresses WebAddress accepts, that devices sharing a data folder share an Id, and
 * that an open save holds back the end of the game.
 */
using Pelmora.Engine.Platform;

namespace Pelmora.Engine.Tests.Platform;

public sealed class DeviceTests
{
    /// <summary>
    /// Web and mail schemes pass; other schemes and bare paths or file names are refused.
    /// </summary>
    [TestCase("https://example.org/a?b=c d", true)]
    [TestCase("mailto:parents@example.org", true)]
    [TestCase("file:///etc/passwd", false)]
    [TestCase("javascript:alert(1)", false)]
    [TestCase("/usr/bin/sh", false)]
    [TestCase("calc.exe", false)]
    public void OnlyWebAndMailAddressesLeaveTheGame(string address, bool isSafe) =>
        Assert.That(WebAddress.TryParse(address, out _), Is.EqualTo(isSafe));

    [Test]
    public void IdStaysWithTheDataFolder()
    {
        using var app = new HeadlessApp();
        var id = new DesktopDevice().Id;
        Assert.That(id, Has.Length.EqualTo(32));
        Assert.That(new DesktopDevice().Id, Is.EqualTo(id));
    }

    [Test]
    public void ClosingWaitsForTheLastSave()
    {
        using var app = new HeadlessApp();
        var life = Lifecycle.Current;
        var isSaved = false;
        life.Closing.Add(() => life.StayOpenUntil(() => isSaved));

        life.Close();
        app.Advance(seconds: 1);
        Assert.That(life.HasEnded, Is.False);
        // HasEnded asks the condition anew, so it changes without another step.
        isSaved = true;
        Assert.That(life.HasEnded, Is.True);
    }
}
