/*
 * Checks the order in which the events of a component's life arrive, from creation to destruction.
 * Diary adds the node's name and the event to one static list, so several nodes show up in a
 * single sequence and the lines outlast the nodes. The tests switch, destroy and spawn nodes, step
 * the app and compare that list.
 */
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Scenes;

/// <summary>Writes down everything that happens to it.</summary>
public sealed class Diary : Component
{
    public static readonly List<string> Lines = [];

    protected override void OnCreated() => Write("created");
    protected override void OnEnabled() => Write("enabled");
    protected override void OnStart() => Write("start");
    protected override void Update() => Write("update");
    protected override void LateUpdate() => Write("late");
    protected override void OnDisabled() => Write("disabled");
    protected override void OnDestroyed() => Write("destroyed");

    private void Write(string line) => Lines.Add($"{Node.Name} {line}");
}

public sealed class ComponentLifeTests
{
    [SetUp]
    public void Forget() => Diary.Lines.Clear();

    [Test]
    public void LifeRunsInOrder()
    {
        using var app = new HeadlessApp();
        var node = new Node("toy");
        node.Add<Diary>();
        Diary.Lines.Add("set up");
        app.Step();
        node.IsSwitchedOn = false;
        // This step leaves no "update" or "late" in the expected lines, so a node that is switched
        // off gets no updates.
        app.Step();
        node.IsSwitchedOn = true;
        node.Destroy();
        Assert.That(node.Exists(), Is.False, "absent at once");
        app.Step();

        Assert.That(string.Join(", ", Diary.Lines), Is.EqualTo(
            "toy created, toy enabled, set up, toy start, toy update, toy late, toy disabled, toy enabled, toy disabled, toy destroyed"));
    }

    [Test]
    public void WhatComesBelowADestroyedNodeGoesWithIt()
    {
        using var app = new HeadlessApp();
        var box = new Node("box");
        box.Destroy();
        // A destroyed node still accepts a child until the next step, and that step then destroys
        // the child as well.
        var late = new Node("late", box);
        late.Add<Diary>();
        app.Step();

        Assert.That((late.Exists(), Diary.Lines[^1]), Is.EqualTo((false, "late destroyed")));
    }

    [Test]
    public void WholeTreeIsCreatedBeforeAnythingIsEnabled()
    {
        using var app = new HeadlessApp();
        app.Write("Box.xml",
            """<Node><Diary /><Node name="lid"><Diary /></Node><Node name="key" active="false"><Diary /></Node></Node>""");
        var box = app.Spawn("Box");

        // The key is inactive, so it is not even created here. Both of its lines come at once when
        // it is first switched on.
        Assert.That(string.Join(", ", Diary.Lines), Is.EqualTo("Box created, lid created, Box enabled, lid enabled"));

        box.FindNode("key")!.IsSwitchedOn = true;
        Assert.That(Diary.Lines[^2..], Is.EqualTo(new[] { "key created", "key enabled" }));
    }
}
