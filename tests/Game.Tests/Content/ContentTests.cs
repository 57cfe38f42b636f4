/*
 * Has ContentCheck open the content while a game without a window is running, and expects a
 * positive count.
 */
using Pelmora.Engine.Content;

namespace Pelmora.Tests.Content;

public sealed class ContentTests
{
    [Test]
    public void EveryNameInTheContentMeansSomething()
    {
        using var game = new HeadlessGame();
        Assert.That(ContentCheck.OpenAll(), Is.Positive);
    }
}
