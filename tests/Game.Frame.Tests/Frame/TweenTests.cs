/*
 * Runs tweens in a HeadlessApp and checks where nodes stand and which actions have run. A test
 * puts clips on the tracks of a KivTween set or calls a shortcut such as Wait, and time then
 * passes through Step or Advance. A plain Step is worth 1/60 s, as the expected numbers bear out.
 * End actions write words to the shared _heard list, so comparing it checks the order of the calls
 * as well as their number.
 */
using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Frame;

public sealed class TweenTests
{
    /// <summary>
    /// NUnit by default runs the tests of a fixture on one instance, so this list outlives a test
    /// and has to be emptied before the next.
    /// </summary>
    private readonly List<string> _heard = [];

    [SetUp]
    public void Forget() => _heard.Clear();

    /// <summary>
    /// A step of 1/60 s played at speed 42 is worth 0.7 s. The first clip uses 0.5 s to reach 1,
    /// and the 0.2 s left over carry the second clip 0.4 further, to 1.4. The next step passes 1.0
    /// s, so the ball stops at 2 and the set ends.
    /// </summary>
    [Test]
    public void LeftoverTimeGoesToTheNextClip()
    {
        using var app = new HeadlessApp();
        var ball = new Node("Ball");
        var set = KivTween.CreateSet("hop", () => _heard.Add("end"));
        // Asking twice for track 0 queues both clips on the same track, one after the other.
        set.AddTrack(0).AddMoveTo(ball, new(1, 0, 0), 0.5f, EaseType.Linear);
        set.AddTrack(0).AddMoveBy(ball, new(1, 0, 0), 0.5f, EaseType.Linear);
        set.Play(42);
        app.Step();

        Assert.That(ball.Position.X, Is.EqualTo(1.4f).Within(0.001f));
        app.Step();
        Assert.That((ball.Position.X, string.Join(' ', _heard)), Is.EqualTo((2, "end")));
    }

    /// <summary>
    /// Both clips lose the same target, yet Single demands exactly one complaint: the one of the
    /// clip with a source, naming clip, set and source.
    /// </summary>
    [Test]
    public void OnlyAClipThatNamesItsSourceWarnsOfALostTarget()
    {
        using var app = new HeadlessApp();
        var ball = new Node("Ball");
        var set = KivTween.CreateSet("roll");
        set.AddTrack(0).AddScaleTo(ball, 2, 1, EaseType.Linear);
        set.AddTrack(1).AddMoveBy(ball, Vector3.One, 1, EaseType.Linear).SetSource("the slide");
        set.Play();
        ball.Destroy();
        app.Step();

        Assert.That(app.TakeComplaints().Single(), Does.Contain("Move By Clip in Set: roll").And.Contain("the slide"));
    }

    /// <summary>
    /// With no targets the 5 s are not waited for, but the end action must still run, or a caller
    /// waiting for it would hang.
    /// </summary>
    [Test]
    public void AFadeOfNothingEndsAtItsFirstStep()
    {
        using var app = new HeadlessApp();
        KivTween.UIFadeTo([], 0, 5, EaseType.Linear, () => _heard.Add("end"));
        app.Step();

        Assert.That(_heard, Is.EqualTo(["end"]));
    }

    /// <summary>
    /// At 0.2 s track 0 still has 0.3 s to go, so the set lives on and ends normally. At 0.7 s
    /// track 0 is done and track 1 is the last, so killing it counts as killing the set.
    /// </summary>
    [TestCase(0.2f, "end", TestName = "A set ends with the track that is left")]
    [TestCase(0.7f, "", TestName = "A set whose last track is killed runs no end action")]
    public void OneTrackIsKilled(float seconds, string heard)
    {
        using var app = new HeadlessApp();
        var set = KivTween.CreateSet("two", () => _heard.Add("end"));
        set.AddTrack(0).AddWait(0.5f);
        set.AddTrack(1).AddWait(1);
        set.Play();
        app.Advance(seconds);
        set.Track(1)!.Kill();
        app.Advance(2);

        Assert.That(string.Join(' ', _heard), Is.EqualTo(heard));
    }

    /// <summary>
    /// The count is of repeats after the first pass: 0 gives one pass and 2 gives three. With -1 it
    /// goes on without end, which in 6 s makes 6 / 0.5 = 12 passes.
    /// </summary>
    [TestCase(0, 1)]
    [TestCase(2, 3)]
    [TestCase(-1, 12)]
    public void Loops(int count, int passes)
    {
        using var app = new HeadlessApp();
        var set = KivTween.CreateSet();
        set.AddTrack(0).Loop(count).AddWait(0.5f, () => _heard.Add("pass"));
        set.Play();
        app.Advance(6);

        Assert.That(_heard, Has.Count.EqualTo(passes));
    }

    /// <summary>
    /// The value at the start is given at once, before the delay. The delay of 0.3 s takes 18
    /// steps, so after 17 there is only 0.00. Steps 19 to 21 are the 0.05 s of the tween and give a
    /// third each, with the end action after the last value.
    /// </summary>
    [Test]
    public void DelayHoldsBackAfterTheFirstValue()
    {
        using var app = new HeadlessApp();
        KivTween.StepFunction(value => _heard.Add($"{value:0.00}"), 0.05f, EaseType.Linear, () => _heard.Add("end"), 0.3f);
        app.Step(17);
        Assert.That(string.Join(' ', _heard), Is.EqualTo("0.00"));
        app.Step(4);
        Assert.That(string.Join(' ', _heard), Is.EqualTo("0.00 0.33 0.67 1.00 end"));
    }

    /// <summary>
    /// The first set ends and starts another while the sets are being stepped. Neither change may
    /// make the second or third set skip its turn, and the new one comes after them, still within
    /// the six steps.
    /// </summary>
    [Test]
    public void NobodyMissesAStepWhenSetsEndAndBeginAmongThem()
    {
        using var app = new HeadlessApp();
        KivTween.Wait(0.1f, () => KivTween.Wait(0, () => _heard.Add("new")), "first");
        KivTween.Wait(0.1f, () => _heard.Add("second"));
        KivTween.Wait(0.1f, () => _heard.Add("third"));
        app.Step(6);

        Assert.That(string.Join(' ', _heard), Is.EqualTo("second third new"));
    }

    /// <summary>
    /// Killing by tag also reaches the paused set and runs no action. EndTweens runs the end
    /// actions of the sets but not those of tracks and clips, and it leaves the box where it is:
    /// three running slides times 6/60 make 0.3.
    /// </summary>
    [Test]
    public void KillIsSilentAndForceEndRunsOnlyTheSetsOwnActions()
    {
        using var app = new HeadlessApp();
        var box = new Node("Box");
        KivTween.Set Slide(string tag)
        {
            var set = KivTween.CreateSet(tag, () => _heard.Add(tag));
            set.AddTrack(0).SetEndAction(() => _heard.Add("track"))
                .AddMoveBy(box, new(6, 0, 0), 1, EaseType.Linear, () => _heard.Add("clip"));
            set.Play();
            return set;
        }

        Slide("killed").Pause();
        Slide("killed");
        // This action is added to the one that writes the tag, as "ended" is still heard. It calls
        // EndTweens from within EndTweens, and still no set may end twice.
        Slide("ended").SetEndAction(KivTween.EndTweens);
        Slide("other");
        app.Step();
        KivTween.KillTweensWithTag("killed");
        KivTween.EndTweens();
        app.Advance(2);

        Assert.That(string.Join(' ', _heard), Is.EqualTo("ended other"));
        Assert.That(box.Position.X, Is.EqualTo(0.3f).Within(0.001f));
    }

    /// <summary>
    /// Kill on an owner takes the named tags of its own node and of the nodes below it. The toy
    /// stands elsewhere and the last wait has no owner, so both keep their "hop", and the screen
    /// keeps its "turn", which was not named.
    /// </summary>
    [Test]
    public void AScreenEndsOnlyWhatIsPlayedOnIt()
    {
        using var app = new HeadlessApp();
        var screen = new Node("Screen").Add<Player>();
        var button = new Node("Button", screen.Node).Add<Player>();
        var toy = new Node("Toy").Add<Player>();
        foreach (var (owner, tag) in new[] { (screen, "hop"), (button, "hop"), (toy, "hop"), (screen, "turn"), (button, "fade") })
            owner.Tween.Wait(0.1f, () => _heard.Add($"{owner.Node.Name} {tag}"), tag);
        KivTween.Wait(0.1f, () => _heard.Add("hop"), "hop");
        screen.Tween.Kill("hop", "fade");
        app.Advance(1);

        Assert.That(_heard, Is.EqualTo(["Toy hop", "Screen turn", "hop"]));
    }

    /// <summary>
    /// A DiaryLocation reaches further than a plain component: the part is no child of the room,
    /// yet loses its "hop" to it. The clock was moved away to "Core" and is spared. KillAll on the
    /// part in turn leaves the room's "turn" alone.
    /// </summary>
    [Test]
    public void ALocationEndsAlsoWhatIsPlayedBesideItsNode()
    {
        using var app = new HeadlessApp();
        var room = new Node("Room").Add<DiaryLocation>();
        var part = new Node("Part").Add<Player>();
        var clock = new Node("Clock").Add<Player>();
        clock.Node.MoveTo(SceneTree.Current.Create("Core"));
        foreach (var (owner, tag) in new Component[] { room, part, clock }.SelectMany(owner => new[] { (owner, "hop"), (owner, "turn") }))
            owner.Tween.Wait(0.1f, () => _heard.Add($"{owner.Node.Name} {tag}"), tag);
        room.Tween.Kill("hop");
        part.Tween.KillAll();
        app.Advance(1);

        Assert.That(_heard, Is.EqualTo(["Room turn", "Clock hop", "Clock turn"]));
    }

    /// <summary>
    /// The modifier adds to what track 0 writes instead of replacing it. At 0.5 s the ball is half
    /// way from 5 to 9 and lifted by 3, so at (7, 4). The second modifier takes the 3 away again.
    /// </summary>
    [Test]
    public void AnOffsetRidesOnAnotherTracksMove()
    {
        using var app = new HeadlessApp();
        var ball = new Node("Ball") { LocalPosition = new(5, 1, 0) };
        var set = KivTween.CreateSet("throw");
        set.AddTrack(0).AddMoveTo(ball, new(9, 1, 0), 1, EaseType.Linear);
        set.AddTrack(1).AddMoveToModifier(ball, new(0, 3, 0), 0.5f, EaseType.EaseOutQuad);
        set.AddTrack(1).AddMoveToModifier(ball, new(0, -3, 0), 0.5f, EaseType.EaseInQuad);
        set.Play();
        app.Advance(0.5f);
        Assert.That(Vector3.Distance(ball.Position, new(7, 4, 0)), Is.LessThan(0.01f));
        app.Advance(0.5f);
        Assert.That(Vector3.Distance(ball.Position, new(9, 1, 0)), Is.LessThan(0.001f));
    }

    /// <summary>
    /// From 350 to 10 the plain way runs down through 180. The short way is 20 degrees up over 360,
    /// and half of it may read as 0 or 360, hence the two accepted values.
    /// </summary>
    [TestCase(false, 180)]
    [TestCase(true, 0)]
    public void TurnsTheShortWayOnRequest(bool shortWay, float halfWay)
    {
        using var app = new HeadlessApp();
        var wheel = new Node("Wheel") { LocalAngles = new(0, 0, 350) };
        var set = KivTween.CreateSet();
        set.AddTrack(0).AddLocalRotateTo(wheel, new(0, 0, 10), 1, EaseType.Linear, null, shortWay);
        set.Play();
        app.Advance(0.5f);

        Assert.That(wheel.LocalAngles.Z, Is.EqualTo(halfWay).Within(0.01f).Or.EqualTo(halfWay + 360).Within(0.01f));
    }

    /// <summary>
    /// A target missing before the clip begins counts as a clip that is done, so its action runs.
    /// One lost on the way drops the action. The set ends in both cases, and Trim removes the space
    /// left by an empty first word.
    /// </summary>
    [TestCase(true, "end", TestName = "A target gone at the start ends the clip with its action")]
    [TestCase(false, "", TestName = "A target gone on the way ends the clip without a word")]
    public void TargetGone(bool atStart, string heard)
    {
        using var app = new HeadlessApp();
        var leaf = new Node("Leaf");
        if (atStart)
            leaf.Destroy();
        var set = KivTween.CreateSet("fall", () => _heard.Add("set"));
        set.AddTrack(0).AddMoveTo(leaf, Vector3.One, 1, EaseType.Linear, () => _heard.Add("end"));
        set.Play();
        app.Step();
        leaf.Destroy();
        app.Step(2);

        Assert.That(string.Join(' ', _heard), Is.EqualTo($"{heard} set".Trim()));
    }

    /// <summary>
    /// An endless loop of zero length could spin for ever inside one step. Here it may add at most
    /// three passes beside the "end" of the set whose track has no clips.
    /// </summary>
    [Test]
    public void LoopsAndSetsThatTakeNoTimeDoNotHoldTheFrame()
    {
        using var app = new HeadlessApp();
        var endless = KivTween.CreateSet("endless");
        endless.AddTrack(0).Loop().AddWait(0, () => _heard.Add("pass"));
        endless.Play();
        var empty = KivTween.CreateSet("empty", () => _heard.Add("end"));
        empty.AddTrack(0);
        empty.Play();
        app.Step();

        Assert.That(_heard, Does.Contain("end"));
        Assert.That(_heard, Has.Count.LessThan(5));
    }

    /// <summary>
    /// Bar widths follow the length of the tracks, so 4 s is twice as wide as 2 s. After 2 s the
    /// marker is at the end of the short bar and in the middle of the long one, which is 299 in
    /// both.
    /// </summary>
    [Test]
    public void AShownSetHasABarForEachTrackUntilItIsKilled()
    {
        using var app = new HeadlessApp();
        var set = KivTween.CreateSet("test");
        set.AddTrack(0).AddWait(2);
        set.AddTrack(1).AddWait(4);
        set.Play();
        set.Visualize(380);
        app.Advance(2);
        var bars = SceneTree.Current.All().Where(node => node.Name == "Track").ToArray();
        Assert.That(bars.Select(bar => bar.Box!.Size.X), Is.EqualTo(new[] { 299, 598 }));
        Assert.That(bars.Select(bar => bar.FindNode("Marker")!.Box!.Place.X), Is.All.EqualTo(299).Within(3));

        set.Kill();
        app.Step(2);
        Assert.That(SceneTree.Current.FindNode("Track"), Is.Null);
    }

    /// <summary>
    /// The first second lets one-time allocations happen before counting starts. With loops of 0.3
    /// s and 0.4 s the measured second also contains restarts, so these must not allocate either.
    /// </summary>
    [Test]
    public void SteadyTweensAllocateNothing()
    {
        using var app = new HeadlessApp();
        for (var i = 0; i < 300; i++)
        {
            var set = KivTween.CreateSet("float");
            set.AddTrack(0).Loop().AddMoveTo(new Node(), new(i, 0, 0), 0.3f, EaseType.EaseInOutSine);
            set.AddTrack(1).Loop().AddScaleTo(new Node(), 2, 0.4f, EaseType.EaseOutBack);
            set.Play();
        }

        app.Advance(1);
        var before = GC.GetAllocatedBytesForCurrentThread();
        app.Advance(1);
        // The counter is read before the constraint object is made, so the assertion's own
        // allocation is not counted.
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero);
    }

    /// <summary>
    /// Empty on purpose: it only lends its Tween to a node so that tweens have an owner.
    /// </summary>
    private sealed class Player : Component;
}
