/*
 * Checks how SceneTree loads, unloads and moves things between scenes, and how nodes convert
 * places between each other. A large street is loaded both at once and over several frames, and
 * the log written by StreetLamp tells whether both ways wake it alike. Sower makes a node while it
 * wakes, which shows to which scene such a node belongs.
 */
using System.Numerics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Scenes;

/// <summary>Makes a node beside everything else as soon as it wakes.</summary>
public sealed class Sower : Component
{
    protected override void OnCreated() => new Node("Flower");
}

/// <summary>Writes the steps of its life into the log.</summary>
public sealed class StreetLamp : Component
{
    public required Node Other { get; set; }

    protected override void OnCreated() => Log.Message($"{Node.Name} created, sees {Other.Name}");
    protected override void OnEnabled() => Log.Message($"{Node.Name} enabled");
    protected override void OnStart() => Log.Message($"{Node.Name} started");
}

public sealed class SceneTreeTests
{
    /// <summary>
    /// Lamps refer to their mirror image, Lamp0 to Lamp399 and Lamp399 to Lamp0, so half of the
    /// references point to nodes further down in the markup. OnCreated reads Other.Name, so
    /// references must be set before anything wakes.
    /// </summary>
    private static readonly string Street = $"""
        <Scene><Node name="Street">
          {string.Concat(Enumerable.Range(0, 400).Select(i => $"<Node name='Lamp{i}'><StreetLamp other='#Lamp{399 - i}' /></Node>"))}
        </Node><Node name="Bed"><Sower /></Node></Scene>
        """;

    [Test]
    public void ALargeSceneComesUnseenOverSeveralFramesAndWakesAsIfItHadComeAtOnce()
    {
        using var app = new HeadlessApp();
        app.Write("Street.xml", Street);
        var tree = SceneTree.Current;
        var atOnce = tree.Load("Street")!;
        app.Step();
        tree.Unload(atOnce);
        app.Step();
        // These lines are the measure for the slow load. The step before the unload is needed to
        // get the "started" lines into them.
        var life = app.Logged.ToArray();

        var scene = tree.BeginLoading("Street")!;
        var steps = 0;
        // The limit of 100 ends the loop if loading hangs. Until loading is over, the scene is
        // found by name, but its nodes are not listed and log nothing.
        for (; scene.IsLoading && steps < 100; steps++)
        {
            Assert.That((tree.Find("Street"), scene.IsLoaded, tree.All().Count(), app.Logged.Count),
                Is.EqualTo((scene, false, 0, life.Length)));
            app.Step();
        }

        Assert.That(steps, Is.GreaterThan(1));
        Assert.That(app.Logged.Skip(life.Length), Is.EqualTo(life));
        // The flower lands in the scene of its sower although Permanent is the active scene.
        Assert.That((scene.IsLoaded, tree.FindNode("Flower")!.Scene, tree.Active), Is.EqualTo((true, scene, tree.Permanent)));
    }

    [Test]
    public void ThingsThatHaveShrunkStillKnowWhereTheyLieBesideEachOther()
    {
        using var app = new HeadlessApp();
        var street = new Node("Street") { Position = new(1234.5f, -678.9f, 90), LocalScale = new(0.001f) };
        var lamp = new Node("Lamp", street) { LocalPosition = new(10, 20, 0) };
        var light = new Node("Light", lamp) { LocalPosition = new(1, 2, 0), LocalScale = new(0.5f) };
        var bench = new Node("Bench", street) { LocalPosition = new(30, 0, 0) };
        // In the lamp's space the point is (4, 4) * 0.5 + (1, 2) = (3, 4), in the street's (13,
        // 24), and seen from the bench (-17, 24). A detour through world space would be too
        // coarse: near 1234.5 floats lie about 0.0001 apart, which the street's scale of 0.001
        // turns into about 0.1.
        var place = Vector3.Transform(new(4, 4, 0), light.MatrixTo(bench));
        Assert.That(Vector3.Distance(place, new(-17, 24, 0)), Is.LessThan(0.001));
    }

    [Test]
    public void ASceneThatIsGivenUpOnItsWayNeverWakesAndHoldsUpNoOther()
    {
        using var app = new HeadlessApp();
        app.Write("Street.xml", Street);
        app.Write("Garden.xml", """<Scene><Node name="Cart" /></Scene>""");
        var tree = SceneTree.Current;
        var street = tree.BeginLoading("Street")!;
        // The garden is requested while the street is still on its way, so it must arrive even
        // though the street is given up.
        tree.BeginLoading("Garden");
        app.Step();
        tree.Unload(street);
        app.Step(100);

        Assert.That((street.IsLoading, tree.Find("Street")), Is.EqualTo((false, (Scene?)null)));
        Assert.That(app.Logged, Is.Empty);
        Assert.That(tree.All().Select(node => node.Name), Is.EqualTo(new[] { "Cart" }));
    }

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
