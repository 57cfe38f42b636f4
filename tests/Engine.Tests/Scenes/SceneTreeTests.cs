using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Scenes;

/// <summary>Makes a node beside everything else as soon as it wakes.</summary>
public sealed class Sower : Component
{
    protected override void OnCreated() => new Node("Flower");
}

public sealed class SceneTreeTests
{
    [Test]
    public void SceneGoesWithAllThatWasMadeInItButNotWithWhatWasTakenOut()
    {
        using var app = new HeadlessApp();
        app.Write("Garden.xml", """<Scene><Node name="Bed"><Sower /></Node><Node name="Cart" /></Scene>""");
        var stays = new Node("Sky");
        var garden = SceneTree.Current.Load("Garden")!;
        var (flower, cart) = (SceneTree.Current.FindNode("Flower")!, SceneTree.Current.FindNode("Cart")!);
        cart.MoveTo(SceneTree.Current.Permanent);
        SceneTree.Current.Unload(garden);
        app.Step();

        Assert.That((flower.Exists(), cart.Exists(), stays.Exists()), Is.EqualTo((false, true, true)));
        Assert.That(SceneTree.Current.All().Select(node => node.Name), Is.EqualTo(new[] { "Sky", "Cart" }));
    }
}
