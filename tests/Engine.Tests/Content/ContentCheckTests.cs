using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Content;

public sealed class ContentCheckTests
{
    [Test]
    public void MistakesAreFoundWithoutWakingAnything()
    {
        using var app = new HeadlessApp();
        app.Write("toys/Bomb.xml", "<Node>\n<Sleeper name='x' />\n</Node>");
        app.Write("Street.xml", "<Scene><Node name='Corner'>\n<Use template='Bom' />\n</Node></Scene>");
        app.Write("Square.xml", "<Sceene />");
        ContentCheck.OpenAll();

        app.ExpectError("toys/Bomb.xml:2 Bomb/Sleeper.name: no such setting");
        app.ExpectError("Street.xml:2 Corner/Use: no template 'Bom'");
        app.ExpectError("Square.xml: nobody reads a 'Sceene'");
    }

    public sealed class Sleeper : Component
    {
        protected override void OnCreated() => throw new InvalidOperationException("woken");
    }
}
