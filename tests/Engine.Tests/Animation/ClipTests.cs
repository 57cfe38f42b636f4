/*
 * Checks the text language of clips by playing small clips in a headless app and reading the nodes
 * afterwards. Play writes the clip text and the body as content, spawns the body and starts a
 * clip; the tests then move time on and compare positions, angles, scales or what the Lamp has
 * recorded. Texts that must be refused go straight to ClipSet.Read instead, without an app.
 * Expected values build on the rest pose in Body, so a change there shifts the numbers in the test
 * cases.
 */
using System.Numerics;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Animation;

/// <summary>
/// Gives clips a setting to change and methods to call. Heard keeps the calls in their order as
/// text: Click adds c and Flash(3) adds 3.
/// </summary>
public sealed class Lamp : Component
{
    public float Brightness { get; set; } = 1;
    public string Heard { get; private set; } = "";
    public void Flash(int times) => Heard += times;
    public void Click() => Heard += "c";
}

public sealed class ClipTests
{
    /// <summary>
    /// playsAtOnce is off so that nothing moves before a test picks its clip. The endings _l and _r
    /// make the ears a pair that ear* reaches together.
    /// </summary>
    private const string Body = """
        <Node><ClipPlayer clips="Moves" playsAtOnce="false" /><Lamp />
          <Node name="head" position="0 1"><Node name="ear_l" /><Node name="ear_r" /></Node>
        </Node>
        """;

    /// <summary>
    /// Each height is the head's rest height of 1 plus what the clip gives: halfway from 0:0 to 1:2
    /// that is 1 + 1 = 2. With tempo 240 a beat lasts 0.25 seconds, so 0.5 seconds are 2 beats; one
    /// is spent on the delay, and beat 1 of 2 gives 1 on top. The four steps of .x.. share 1
    /// second, so its x begins at 0.25.
    /// </summary>
    [TestCase("head y 0:0 1:2", 0.5f, 2f, TestName = "Keys move gently between their times")]
    [TestCase("head y 0:0 1:2 linear", 0.25f, 1.5f, TestName = "An easing says how the next key is reached")]
    [TestCase("head y 0.5:3", 0.1f, 4f, TestName = "One key holds all the time")]
    [TestCase("head y bob 2 every 1", 0.5f, 3f, TestName = "A rhythm goes up and back")]
    [TestCase("head y 1 bob 2 every 1", 0.5f, 4f, TestName = "A rhythm comes on top of keys")]
    [TestCase("head y bob 2 every 1 from 0.6 to 1", 0.5f, 1f, TestName = "A rhythm may have its time")]
    [TestCase("head y 0:0 0.5:2 after 0.5", 0.5f, 1f, TestName = "Everything may come later")]
    [TestCase("tempo 240\n head y 0:0 2:2 linear after 1", 0.5f, 2f, TestName = "With a tempo, times count in beats")]
    [TestCase("head y strike 2 on .x|.. every 1", 0.25f, 3f, TestName = "A strike lands on its step")]
    [TestCase("head y strike 2 on .x.. every 1", 0.5f, 1f, TestName = "A strike goes back by itself")]
    [TestCase("head y strike 2 on .x-. every 1", 0.45f, 3f, TestName = "A strike may be held")]
    public void HeadGoesUp(string line, float seconds, float height)
    {
        using var app = new HeadlessApp();
        var body = Play(app, $"clip move 1\n  {line}");
        app.Advance(seconds);
        Assert.That(body.FindNode("head")!.LocalPosition.Y, Is.EqualTo(height).Within(0.01f));
    }

    /// <summary>
    /// Angles are read between 0 and 360, so 330 is 30 the other way. A sway of 20 every 1 is at
    /// its peak after the 0.25 seconds waited here.
    /// </summary>
    [TestCase("ear* tilt 30", 30, 330, TestName = "A star mirrors the other side")]
    [TestCase("ear* nod sway 20 every 1 opposite", 20, 340, TestName = "Opposite sides take turns")]
    [TestCase("ear* lift 40", 320, 40, TestName = "Both sides lift outwards")]
    public void EarsMoveTogether(string line, float left, float right)
    {
        using var app = new HeadlessApp();
        var body = Play(app, $"clip move 1 loop\n  {line}");
        app.Advance(0.25f);
        // Adding X and Z reads the angle whichever of these two axes the line turns about.
        float AngleOf(string name) => body.FindNode(name)!.LocalAngles is var angles ? angles.X + angles.Z : 0;
        Assert.That((AngleOf("ear_l"), AngleOf("ear_r")), Is.EqualTo((left, right)).Using<(float, float)>((one, other) =>
            MathF.Abs(one.Item1 - other.Item1) < 0.1f && MathF.Abs(one.Item2 - other.Item2) < 0.1f));
    }

    [Test]
    public void SettingsChangeAndOperationsAreCalled()
    {
        // The clip named nobody's line targets a node that Body lacks, and the other lines must
        // work all the same.
        using var app = new HeadlessApp();
        var body = Play(app, """
            clip base 1
              head squash 0.2
            clip move 1 loop
              like base
              .  Lamp.brightness 0:0 0.5:1 hold
              nobody y 5
              call Click() at 0
              call Flash(3) at 0.5
            """, "move");
        // The lamp starts at 1, and hold keeps the first key until the next is due, so a plain
        // blend to 0.5 would fail here as well as an untouched setting.
        app.Advance(0.25f);
        Assert.That(body.Get<Lamp>().Brightness, Is.EqualTo(0));
        // Now 1.75 seconds are over, 0.75 into the second round: past the key at 0.5 and past the
        // calls at 0, 0.5, 1 and 1.5, hence c3c3.
        app.Advance(1.5f);

        Assert.That(body.FindNode("head")!.LocalScale, Is.EqualTo(new Vector3(1.1f, 0.8f, 1.1f)));
        Assert.That((body.Get<Lamp>().Brightness, body.Get<Lamp>().Heard), Is.EqualTo((1f, "c3c3")));
    }

    [Test]
    public void WhatWasDestroyedInThisFrameCallsNothingMore()
    {
        using var app = new HeadlessApp();
        var body = Play(app, "clip move 1\n call #head.Click() at 0.04", "move");
        // Two steps of 1/60 second stop just short of 0.04; the call falls due in the third, the
        // one in which the body is destroyed. The head has no component with a Click, so a call
        // that still went out would have nothing to reach.
        app.Step(2);
        App.Current.During(Stage.Update, body.Destroy);
        app.Step();
        Assert.That(app.TakeComplaints(), Is.Empty);
    }

    [Test]
    public void InterfacesMoveWithTheirAnchors()
    {
        using var app = new HeadlessApp();
        app.Write("Moves.clips", "clip move 1 loop\n sign x 10");
        app.Write("Panel.xml",
            """<Node size="100 100"><ClipPlayer clips="Moves" /><Node name="sign" anchor="Right" size="20 20" /></Node>""");
        var panel = app.Spawn("Panel");
        // The clip has to run once at the old width, so that a resting place remembered from this
        // step would show up as wrong after the resize.
        app.Step();
        panel.Box!.ExtraSize = new(300, 100);
        app.Step();

        // The right edge of a box 300 wide lies 150 from its middle, and the clip adds 10.
        Assert.That(panel.FindNode("sign")!.LocalPosition.X, Is.EqualTo(160));
    }

    [Test]
    public void AClipLeavesAloneWhatItDoesNotMove()
    {
        using var app = new HeadlessApp();
        var body = Play(app, "clip nod 1 loop\n  head nod sway 5 every 1\nclip hop 1\n  ear_l y 2", "hop");
        app.Step();
        body.Get<ClipPlayer>().Play("nod");
        app.Step();
        var (moved, others) = (body.FindNode("ear_l")!, body.FindNode("ear_r")!);
        Assert.That(moved.LocalPosition.Y, Is.Zero, "what another clip has moved goes back");
        // Both ears are now placed by hand, one that an earlier clip moved and one that no clip
        // touched. nod moves only the head, so neither may be pulled back to its rest.
        moved.LocalPosition = others.LocalPosition = new(3, 0, 0);
        app.Step(2);
        Assert.That((moved.LocalPosition.X, others.LocalPosition.X), Is.EqualTo((3f, 3f)));
    }

    [TestCase("head y 0:1 0:2", "'0:2' does not come later than the key before it")]
    [TestCase("head y sway 3 every 0.7", "a loop of 1 seconds does not end with a round of 0.7")]
    [TestCase("head Sprite.color 0:#FFFFFF 0.5:3", "a colour changes only into another colour")]
    [TestCase("head y bob x", "'x' is no number")]
    [TestCase("head y strike 1 on ....", "'....' is no pattern such as x-..x.x.")]
    [TestCase("head nodd 3", "nothing has a 'nodd'")]
    [TestCase("head", "'head' wants what changes")]
    [TestCase("like nothing", "there is no clip 'nothing' above")]
    [TestCase("call Ring", "this is written as 'call NAME at SECONDS'")]
    public void FaultsNameTheirLine(string line, string fault)
    {
        var exception = Assert.Throws<ClipFault>(() =>
            ClipSet.Read(new("clips", "Moves", "Moves.clips", System.Text.Encoding.UTF8.GetBytes($"clip move 1 loop\n{line}"))));
        Assert.That((exception!.Line, exception.Reason), Is.EqualTo((2, fault)));
    }

    /// <summary>
    /// Both files are written before the spawn, because the body names Moves as its clips. A test
    /// whose text holds several clips names the one to start.
    /// </summary>
    private static Node Play(HeadlessApp app, string clips, string clip = "")
    {
        app.Write("Moves.clips", clips);
        app.Write("Body.xml", Body);
        var body = app.Spawn("Body");
        body.Get<ClipPlayer>().Play(clip);
        return body;
    }
}
