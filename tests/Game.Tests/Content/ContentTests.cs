using Pelmora.Engine.Content;
using Pelmora.Engine.Platform;

namespace Pelmora.Tests.Content;

public sealed class ContentTests
{
    [Test]
    public void EveryNameInTheContentMeansSomething()
    {
        using var app = new HeadlessApp(contentFolder: GameFolders.Content, assemblies: typeof(Launch).Assembly);

        Assert.That(ContentCheck.OpenAll(), Is.Positive);
    }
}
