using Pelmora.Engine.Platform;

namespace Pelmora.Engine.Tests.Platform;

public sealed class OnlyGameTests
{
    [Test]
    public void SecondStartHandsItsLinkToTheFirst()
    {
        using var app = new HeadlessApp();
        using (var first = OnlyGame.Claim(app.DataFolder, ""))
        {
            Assert.That(OnlyGame.Claim(app.DataFolder, "pelmora://open?World"), Is.Null);
            Assert.That(first!.WasCalled(out var link), Is.True);
            Assert.That(link, Is.EqualTo("pelmora://open?World"));
        }

        using var next = OnlyGame.Claim(app.DataFolder, "");
        Assert.That(next, Is.Not.Null);
    }

    [Test]
    public void AStartOutwaitsAGameThatIsOnItsWayOut()
    {
        using var app = new HeadlessApp();
        Task<OnlyGame?> start;
        using (var dying = OnlyGame.Claim(app.DataFolder, "")!)
        {
            dying.StopAnswering();
            start = Task.Run(() => OnlyGame.Claim(app.DataFolder, ""));
            start.Wait(300);
        }

        using var game = start.Result;
        Assert.That(game, Is.Not.Null);
    }
}
