/*
 * Checks that mistakes in content files are reported with file, line and place. One test opens all
 * content without spawning it; the other spawns templates whose component has required settings.
 * Tether and Sleeper are components that would throw if they were created when they should not be.
 */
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
        // Bomb, Street and Square each hold one mistake, and all three must be reported, so a
        // faulty file may not end the check.
        ContentCheck.OpenAll();

        app.ExpectError("toys/Bomb.xml:2 Bomb/Sleeper.name: no such setting");
        app.ExpectError("Street.xml:2 Corner/Use: no template 'Bom'");
        app.ExpectError("Square.xml: nobody reads a 'Sceene'");
    }

    [Test]
    public void AComponentThatLacksARequiredSettingNeverWakes()
    {
        using var app = new HeadlessApp();
        app.Write("Leash.xml", "<Node>\n<Tether length='2' />\n</Node>");
        app.Write("Dog.xml", "<Node><Node name='Post' /><Use template='Leash'><Tether post='#Post' /></Use></Node>");

        // Leash gives the length and Dog adds the post, so the required settings are complete only
        // once both are put together.
        Assert.That(Assets.Current.Find<Template>("Dog")!.Spawn().FindInChildren<Tether>()?.Post.Name, Is.EqualTo("Post"));
        // Spawned alone, Leash has no post: the node still appears, but without the Tether.
        Assert.That(Assets.Current.Find<Template>("Leash")!.Spawn().Components, Is.Empty);
        app.ExpectError("Leash.xml:2 Leash/Tether.post: is required, leaving out the Tether");
    }

    public sealed class Tether : Component
    {
        public required Node Post { get; set; }
        public required float Length { get; set; }

        /// <summary>
        /// Relies on Post being set already, so creating a Tether without one would fail here.
        /// </summary>
        protected override void OnCreated() => Node.Position = Post.Position;
    }

    public sealed class Sleeper : Component
    {
        /// <summary>
        /// Makes waking visible: if the check created components instead of only reading them, this
        /// would throw.
        /// </summary>
        protected override void OnCreated() => throw new InvalidOperationException("woken");
    }
}
