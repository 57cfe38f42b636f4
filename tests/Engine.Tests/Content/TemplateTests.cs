/*
 * Checks how XML text becomes nodes, components, records and scenes, and what is logged when the
 * text is wrong. Round, Bell and Peal give the XML settings of several kinds to fill: numbers,
 * colours, lists, references to nodes and an event. A test first writes its files into a
 * HeadlessApp and then spawns, loads or finds one by its file name. The Bells text is used both on
 * its own and nested in other templates.
 */
using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Content;

public sealed record Round(int Balls = 3, Color Color = default)
{
    /// <summary>
    /// Optional parameters alone give no parameterless constructor to reflection or a new()
    /// constraint, so one is declared, with the same 3 balls.
    /// </summary>
    public Round() : this(3) { }
    public int Balls { get; set; } = Balls;
    public Color Color { get; set; } = Color;
}

public sealed class Bell : Component
{
    public int Strokes { get; set; } = 1;
    public List<Round> Rounds { get; set; } = [];
    public Bell? Next { get; set; }
    public IReadOnlyList<Node> Ropes { get; set; } = [];
    public IReadOnlyList<float> Pitches { get; set; } = [];
    public BoundEvent Rung { get; } = new();
    public int Heard { get; private set; }
    public int StrokesOnWaking { get; private set; }

    /// <summary>
    /// Zero means the bell's own Strokes, so Ring() with Strokes 2 adds 2 and Ring(3) adds 3. Heard
    /// is raised before Rung passes the call on.
    /// </summary>
    public void Ring(int strokes = 0)
    {
        Heard += strokes == 0 ? Strokes : strokes;
        Rung.Invoke();
    }

    /// <summary>
    /// Keeps the value that Strokes has at waking, which shows whether the settings were filled in
    /// before OnCreated ran.
    /// </summary>
    protected override void OnCreated() => StrokesOnWaking = Strokes;
}

public sealed class Peal : IAsset<Peal>
{
    public static string Kind => nameof(Peal);
    public IReadOnlyList<Template> Bells { get; set; } = [];
    public Round First { get; set; } = new();
    public static Peal Read(AssetFile file) => ContentRecord.Read<Peal>(file);
}

public sealed class TemplateTests
{
    private const string Bells = """
        <Node>
          <Bell strokes="2" next="#Small" ropes="#Small, #Rope" rung="#Small.Ring(3); #Rope.IsSwitchedOn(false)">
            <Rounds><Round balls="5" color="#ff0000" /><Round /></Rounds>
          </Bell>
          <Node name="Small" position="1 2"><Bell /></Node>
          <Node name="Rope" />
        </Node>
        """;

    [Test]
    public void SettingsReferencesRecordsAndBindings()
    {
        using var app = new HeadlessApp();
        app.Write("Bells.xml", Bells);
        var bells = app.Spawn("Bells");
        var bell = bells.Get<Bell>();
        // One call sets off the whole chain: the outer bell counts its own 2, then Rung calls
        // Ring(3) on Small and switches Rope off, which gives 2, 3 and false below.
        bell.Ring();

        Assert.That(bell.Rounds.Select(round => round.Balls), Is.EqualTo(new[] { 5, 3 }));
        Assert.That(bell.Rounds[0].Color, Is.EqualTo(Color.Hex("ff0000")));
        Assert.That(bell.Ropes.Select(rope => rope.Name), Is.EqualTo(new[] { "Small", "Rope" }));
        Assert.That((bell.Heard, bell.Next!.Heard, bells.FindNode("Rope")!.IsActive), Is.EqualTo((2, 3, false)));
    }

    [Test]
    public void NestedTemplateTakesChanges()
    {
        using var app = new HeadlessApp();
        app.Write("Bells.xml", Bells);
        app.Write("Tower.xml", """
            <Node>
              <Use template="Bells" name="Top" position="0 9"><Bell strokes="7" /><Change node="Small" active="false"><Bell strokes="4" /></Change></Use>
            </Node>
            """);
        var top = app.Spawn("Tower").FindNode("Top")!;

        Assert.That((top.Position.Y, top.Get<Bell>().Strokes, top.Get<Bell>().Next!.Strokes), Is.EqualTo((9, 7, 4)));
        // A count of 1 shows that the Bell inside Use changed the template's own bell and did not
        // add a second.
        Assert.That((top.Components.Count, top.FindNode("Small")!.IsSwitchedOn), Is.EqualTo((1, false)));
    }

    /// <summary>
    /// Quiet is switched off in its own file and switched on from outside, directly or through a
    /// template around it. Waking before the change was complete would record the default 1 instead
    /// of 7.
    /// </summary>
    [TestCase("""<Use template="Quiet" active="true"><Bell strokes="7" /></Use>""")]
    [TestCase("""<Use template="Belfry"><Change node="Quiet" active="true"><Bell strokes="7" /></Change></Use>""")]
    public void WhatAChangeSwitchesOnWakesWithItsSettings(string tower)
    {
        using var app = new HeadlessApp();
        app.Write("Quiet.xml", """<Node active="false"><Bell /></Node>""");
        app.Write("Belfry.xml", """<Node><Use template="Quiet" /></Node>""");
        app.Write("Tower.xml", $"<Node>{tower}</Node>");

        Assert.That(app.Spawn("Tower").FindInChildren<Bell>()?.StrokesOnWaking, Is.EqualTo(7));
    }

    [Test]
    public void ARecordMayHaveAFileToItself()
    {
        using var app = new HeadlessApp();
        app.Write("Bells.xml", Bells);
        app.Write("Sunday.xml", """<Peal bells="Bells, Bells"><First balls="5" /></Peal>""");
        var peal = app.App.Get<Assets>().Find<Peal>("Sunday")!;

        // The same template named twice counts twice, and First has 5 balls in place of the
        // default 3.
        Assert.That((peal.Bells.Count, peal.First.Balls), Is.EqualTo((2, 5)));
    }

    [Test]
    public void TemplatesWakeWithTheirScene()
    {
        using var app = new HeadlessApp();
        app.Write("Bells.xml", Bells);
        app.Write("Church.xml", """<Scene><Use template="Bells" name="Tower" /></Scene>""");
        var church = SceneTree.Current.Load("Church")!;

        // The name on Use replaces that of the template's root, and the bell runs as soon as Load
        // returns, without a step.
        Assert.That((church.Roots[0].Name, church.Roots[0].Get<Bell>().IsRunning), Is.EqualTo(("Tower", true)));
    }

    /// <summary>
    /// The expected text may be just a part of the logged line. This case spells out the whole
    /// place: path, line, node and component.
    /// </summary>
    [TestCase("""<Node><Bel /></Node>""", "x/Wrong.xml:1 Wrong/Bel: no component 'Bel'")]
    [TestCase("""<Node><Bell size="3" /></Node>""", "Bell.size: no such setting")]
    [TestCase("""<Node><Bell strokes="many" /></Node>""", "'many' is no whole number")]
    [TestCase("""<Node><Bell next="#Nobody" /></Node>""", "no node '#Nobody'")]
    [TestCase("""<Node><Bell rung="Sing()" /></Node>""", "no operation 'Sing'")]
    [TestCase("""<Node><Bell rung="Ring(3" /></Node>""", "'Ring(3' does not end with ')'")]
    [TestCase("""<Node><Bell><Rung /></Bell></Node>""", "Wrong/Bell.Rung: no such setting")]
    [TestCase("""<Node><Bell><Pitches><Item>high</Item></Pitches></Bell></Node>""", "Wrong.Item: 'high' is no number")]
    [TestCase("""<Node active="maybe" />""", "'maybe' is neither true nor false")]
    [TestCase("""<Node><Use template="Gone" /></Node>""", "no template 'Gone'")]
    [TestCase("""<Use template="Bells"><Bell /><Bell /></Use>""", "Wrong/Bell: a second one only changes the first")]
    public void FaultsAreLoggedWithTheirPlace(string xml, string line)
    {
        using var app = new HeadlessApp();
        // Only the last case uses this template, to give Use a bell that two elements then try to
        // change.
        app.Write("Bells.xml", Bells);
        app.Write("x/Wrong.xml", xml);
        app.Spawn("Wrong");
        app.ExpectError(line);
    }
}
