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
            var link = "";
            Assert.That(() => first!.WasCalled(out link), Is.True.After(2000, 5));
            Assert.That(link, Is.EqualTo("pelmora://open?World"));
        }

        using var next = OnlyGame.Claim(app.DataFolder, "");
        Assert.That(next, Is.Not.Null);
    }
}
