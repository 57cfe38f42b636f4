using Pelmora.Engine.Content;
using Pelmora.Engine.Platform;

namespace Pelmora.Tests.Content;

public sealed class ContentTests
{
    [Test]
    public void EveryNameInTheContentMeansSomething()
    {
        using var app = new HeadlessApp(contentFolder: GameFolders.Content, assemblies: typeof(Launch).Assembly);

        // Scenes of the tests are made of the game's toys.
        Assets.Current.MountFolder(GameFolders.FindBuilt("test-content")!);

        Assert.That(ContentCheck.OpenAll(), Is.Positive);
    }
}
