/*
 * Checks skeletons described as text: how their clips follow and overlay each other, report events
 * and carry other nodes along. Start builds a fresh app before each test and spawns a stage with a
 * looping stand animation and a hat that follows the left arm. The tests play or queue clips on
 * _skeleton, move time on and read bones through PlaceOf. Blending is set to no time there, so a
 * new clip shows at its full value at once.
 */
using System.Numerics;
using Pelmora.Engine.Animation;

namespace Pelmora.Engine.Tests.Animation;

public sealed class SkeletonTests
{
    /// <summary>
    /// A hundred units here are one unit in the scene, so the body rests at height 1 and hop lifts
    /// it to 2. arm* describes arm_l and arm_r in one line.
    /// </summary>
    private const string Radish = """
        bone body at 0 100
        bone* arm on body at 50 0
        clip stand 1 loop
          body y 0
        clip hop 1
          body y 100
          arm* tilt 90
          event Landed at 0.5
        clip wave 0.5
          arm_r tilt 0:0 0.5:45
        """;

    private HeadlessApp _app = null!;
    private Skeleton _skeleton = null!;

    [SetUp]
    public void Start()
    {
        _app = new();
        _app.Write("Radish.skeleton", Radish);
        _app.Write("Stage.xml", """
            <Node><Skeleton content="Radish" animation="stand" mixSeconds="0" /><Node name="Hat"><BoneFollower skeleton="#Stage" bone="arm_l" /></Node></Node>
            """);
        _skeleton = _app.Spawn("Stage").Get<Skeleton>();
    }

    [TearDown]
    public void End() => _app.Dispose();

    /// <summary>
    /// Reads the field anew each time, so it also serves the test that puts another skeleton there.
    /// </summary>
    private float Height => _skeleton.PlaceOf("body")!.Value.Translation.Y;

    [Test]
    public void MovementsFollowEachOther()
    {
        var news = new List<string>();
        _skeleton.Happened.Add(news.Add);
        _skeleton.Completed.Add(entry => news.Add($"{entry.Animation} done"));
        _skeleton.Play("hop");
        _skeleton.Queue("wave");
        // The delay makes stand cut wave short: hop ends at 1, wave begins there, and stand takes
        // over at 1.25 instead of waiting for wave's end at 1.5.
        _skeleton.Queue("stand", loops: true, delay: 0.25f);

        _app.Advance(0.6f);
        Assert.That((Height, news), Is.EqualTo((2f, new List<string> { "Landed" })));
        _app.Advance(0.5f);
        Assert.That((_skeleton.Current()!.Animation, Height), Is.EqualTo(("wave", 1f)));
        _app.Advance(0.3f);
        Assert.That(_skeleton.Current()!.Animation, Is.EqualTo("stand"), "a delay counts from the beginning of the one before");
        // At 1.4 seconds wave has been replaced before its end, so it is not reported as done.
        Assert.That(news, Is.EqualTo(new[] { "Landed", "hop done" }));
    }

    [Test]
    public void TracksLieOverEachOtherAndNodesFollow()
    {
        _skeleton.Play("hop", loops: true);
        _skeleton.Play("wave", track: 1)!.TrackTime = 0.5f;
        // With time standing still, wave stays at the 0.5 set by hand, on its last key of 45.
        _skeleton.TimeScale = 0;
        _app.Step(2);

        var hat = _skeleton.Node.FindNode("Hat")!;
        // The left arm sits 0.5 beside the body, which hop has lifted to 2.
        Assert.That(hat.Position, Is.EqualTo(new Vector3(0.5f, 2, 0)));
        Assert.That(hat.LocalAngles.Z, Is.EqualTo(90).Within(0.01f));
        (hat.IsSwitchedOn, hat.Position) = (false, Vector3.Zero);
        // No step runs between switching on and the check, so the follower has to take its place
        // during the switch itself.
        hat.IsSwitchedOn = true;
        Assert.That(hat.Position, Is.EqualTo(new Vector3(0.5f, 2, 0)), "it is drawn before the next step");
        var right = _skeleton.PlaceOf("arm_r")!.Value;
        // The first row of the matrix is where the bone's x axis points, so its angle is the tilt.
        // It must be wave's 45, because track 1 lies over what hop gives the same arm.
        Assert.That(MathF.Atan2(right.M12, right.M11) * 180 / MathF.PI, Is.EqualTo(45).Within(0.01f));
    }

    [Test]
    public void AStateMachineMayMoveIt()
    {
        _app.Write("RadishLife.xml", """
            <StateMachine clips="Radish"><Bool name="Happy" /><State name="Stand" clip="stand">
            <To state="Hop" when="Happy" fade="0" /></State><State name="Hop" clip="hop" /></StateMachine>
            """);
        _app.Write("Actor.xml", """<Node><Skeleton content="Radish" /><Animator machine="RadishLife" /></Node>""");
        _skeleton = _app.Spawn("Actor").Get<Skeleton>();
        var news = new List<string>();
        _skeleton.Happened.Add(news.Add);
        _skeleton.Node.Get<Animator>().SetBool("Happy", true);
        // The fade of 0 lets hop begin without blending, and 0.6 seconds lie past Landed at 0.5
        // but before hop's end at 1.
        _app.Advance(0.6f);

        Assert.That((Height, news), Is.EqualTo((2f, new List<string> { "Landed" })));
    }

    [Test]
    public void UnknownNamesChangeNothing()
    {
        Assert.That(_skeleton.Play("fly"), Is.Null);
        _skeleton.Queue("fly");
        _skeleton.SetPicture("hat", "Crown");
        _skeleton.Animation = "fly";
        _app.Step();
        Assert.That((_skeleton.PlaceOf("wing"), _skeleton.Current()!.Animation), Is.EqualTo(((Matrix4x4?)null, "stand")));
        // Play, Queue and Animation complain once each about the clip; the unknown slot and the
        // unknown bone add nothing to the three.
        Assert.That(_app.TakeComplaints(), Has.Count.EqualTo(3).And.All.Contains("Radish has no clip 'fly'"));
    }
}
