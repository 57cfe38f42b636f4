/*
 * Runs one small tween example per public method and keeps no state between them. An example with
 * motion makes a box below the location's node, moves or scales it with a set of clips, and
 * destroys it in the set's end action. Sets built by hand go through Play, which starts them and
 * draws their tracks on the screen. Examples that use a one-clip operation of KivTween start at
 * once and are not drawn.
 */
namespace Pelmora.Frame.Tweens;

/// <summary>
/// Plays examples of what tweens can do, for people who work on motion. Start the game with --location TweenSample.
/// </summary>
public sealed class KivTweenSampleFunctions : LocationController
{
    /// <summary>
    /// Counted from the lower edge of a screen 800 units high, so the picture begins a little below
    /// the middle.
    /// </summary>
    private const float ViewHeight = 380;

    /// <summary>
    /// Right - Left is (5, 0, 0), the amount that takes a box from one place to the other.
    /// </summary>
    private static readonly Vector3 Left = new(-2.5f, 0, 0);
    private static readonly Vector3 Right = new(2.5f, 0, 0);

    public required Mesh Box { get; set; }
    public required Mesh Ball { get; set; }
    public override string Parent => Root;

    public void PlayComps()
    {
        // The waits share track 1 and so follow each other: the set ends after 2 + 4 + 6 = 12
        // seconds.
        var set = KivTween.CreateSet("test2", Say("COMPLETE!!! - "));
        foreach (var seconds in new[] { 2, 4, 6 })
            set.AddTrack(1).AddWait(seconds);
        Play(set);
    }

    public void InstantPlay() => KivTween.Wait(2, Say("COMPLETE!!! - "));

    public void ClipEndActionTest()
    {
        var set = KivTween.CreateSet("EndActionTest", Say("COMPLETE!!! - "));
        set.AddTrack(1).AddWait(2, Say("COMPLETE ACTION 1 - "));
        set.AddTrack(1).AddWait(2, Say("COMPLETE ACTION 2 - "));
        // The start action belongs to the third wait, so it comes about 4 seconds in, right after
        // action 2 and 2 seconds before action 3.
        set.AddTrack(1).AddWait(2, Say("COMPLETE ACTION 3 - ")).SetStarAction(Say("START ACTION 1 - "));
        Play(set);
    }

    public void ManyClipsTest() => Play(ManyWaits(20, 0.1f, "COMPLETE!!! - "));

    /// <summary>A hundred short clips take exactly as long as one long clip.</summary>
    public void ClipRace()
    {
        // 100 × 0.05 is 5 seconds, the same as the single wait. A clip rarely ends exactly on a
        // frame, so if its unused time were dropped, the loss would add up over a hundred clips
        // and show as a gap between the two logged times.
        Play(ManyWaits(100, 0.05f, "COMPLETE ACTION 1 - "));
        KivTween.Wait(5, Say("COMPLETE ACTION 2 - "));
    }

    public void InstantMoveToTest()
    {
        var box = MakeBox(Left);
        KivTween.MoveTo(box, Right, 2, EaseType.EaseInOutQuad, box.Destroy);
    }

    public void InstantMoveByTest()
    {
        var box = MakeBox(Left);
        // Takes an amount and not a place: -2.5 + 5 = 2.5, so the box travels the same way as in
        // InstantMoveToTest.
        KivTween.MoveBy(box, Right - Left, 2, EaseType.EaseInOutQuad, box.Destroy);
    }

    public void MoveToTest()
    {
        var box = MakeBox(new(-2.5f, -1, 0));
        var set = KivTween.CreateSet("Move To Test", box.Destroy);
        // Holds the box still for 2 seconds; the move comes after it on the same track, so the set
        // lasts 4 seconds.
        set.AddTrack(1).AddWait(2, Say("COMPLETE ACTION 1 - "));
        set.AddTrack(1).AddMoveTo(box, new(2.5f, 1, 0), 2, EaseType.EaseInOutBack, Say("COMPLETE ACTION 2 - "));
        Play(set);
    }

    public void MoveByTest()
    {
        var box = MakeBox(new(-2.5f, 1, 0));
        var set = KivTween.CreateSet("Move By Test", box.Destroy);
        set.AddTrack(1).AddWait(2, Say("COMPLETE ACTION 1 - "));
        // Counts from where the box stands: (-2.5, 1) plus (5, -2) ends at (2.5, -1).
        set.AddTrack(1).AddMoveBy(box, new(5, -2, 0), 2, EaseType.EaseInOutBack, Say("COMPLETE ACTION 2 - "));
        Play(set);
    }

    public void MoveToWithModifierTest()
    {
        var box = MakeBox(Left, 0.25f);
        var set = KivTween.CreateSet("test2", box.Destroy);
        set.AddTrack(1).AddMoveTo(box, Right, 2, EaseType.EaseInOutSine, Say("COMPLETE ACTION 1 - "));
        set.AddTrack(1).AddMoveTo(box, Left, 2, EaseType.EaseInOutSine, Say("COMPLETE ACTION 1 - "));
        // Track 2 adds height while track 1 moves the box across and back, both for 4 seconds. The
        // height goes from 0 to 1.5, to -1.5 and back to 0, so the amounts must add up to 0 for
        // the box to end level. The eases are slow at both turning points, which makes the three
        // clips one smooth wave.
        set.AddTrack(2).AddMoveToModifier(box, new(0, 1.5f, 0), 1, EaseType.EaseOutSine);
        set.AddTrack(2).AddMoveToModifier(box, new(0, -3, 0), 2, EaseType.EaseInOutSine);
        set.AddTrack(2).AddMoveToModifier(box, new(0, 1.5f, 0), 1, EaseType.EaseInSine);
        Play(set);
    }

    public void LocalMoveToTest()
    {
        var box = MakeBox(new(0, -1.5f, 0), 0.25f);
        var set = KivTween.CreateSet("LocalMoveByTest", box.Destroy);
        // Slows down on the way up and speeds up on the way down, like a thrown ball.
        set.AddTrack(1).AddLocalMoveTo(box, new(0, 1.5f, 0), 1, EaseType.EaseOutQuad);
        set.AddTrack(1).AddLocalMoveTo(box, new(0, -1.5f, 0), 1, EaseType.EaseInQuad);
        Play(set);
    }

    public void LocalMoveByTest()
    {
        var box = MakeBox(new(0, -1.5f, 0), 0.25f);
        var set = KivTween.CreateSet("LocalMoveByTest", box.Destroy);
        // The same path as in LocalMoveToTest, told in amounts: 3 up and 3 down cancel out, so the
        // box ends where it began.
        set.AddTrack(1).AddLocalMoveBy(box, new(0, 3, 0), 1, EaseType.EaseOutQuad);
        set.AddTrack(1).AddLocalMoveBy(box, new(0, -3, 0), 1, EaseType.EaseInQuad);
        Play(set);
    }

    public void LocalMoveByNestedTest()
    {
        var box = MakeBox(Left, 0.25f);
        var ball = Make(Ball, Left, 0.25f);
        ball.SetParent(box);
        var set = KivTween.CreateSet("LocalMoveByTest1", box.Destroy);
        set.AddTrack(1).AddMoveBy(box, Right - Left, 2, EaseType.Linear);
        // The ball moves in the space of the box, which carries it along. Its clips take 0.5 + 1 +
        // 0.5 = 2 seconds, as long as the box's move, and their amounts add up to 0.
        set.AddTrack(2).AddLocalMoveBy(ball, new(0, 1.5f, 0), 0.5f, EaseType.EaseOutQuad);
        set.AddTrack(2).AddLocalMoveBy(ball, new(0, -3, 0), 1, EaseType.EaseInOutQuad);
        set.AddTrack(2).AddLocalMoveBy(ball, new(0, 1.5f, 0), 0.5f, EaseType.EaseInQuad);
        Play(set);
    }

    public void InstantScaleTest()
    {
        var box = MakeBox(default, 0.25f);
        KivTween.ScaleTo(box, 2, 1.5f, EaseType.EaseInOutQuad, box.Destroy);
    }

    public void SimpleScaleToTest()
    {
        var box = MakeBox(default, 0.25f);
        var set = KivTween.CreateSet("Move By Test", box.Destroy);
        // Grows from 0.25 to 2, then shrinks to nothing, so the box is already out of sight when
        // the end action destroys it.
        set.AddTrack(1).AddScaleTo(box, 2, 1, EaseType.EaseOutQuad);
        set.AddTrack(1).AddScaleTo(box, 0, 0.75f, EaseType.EaseInQuad);
        Play(set);
    }

    public void LoopingScaleTest()
    {
        var box = MakeBox(Left, 0.25f);
        var set = KivTween.CreateSet("ScaleTest 2", box.Destroy);
        // One pass takes 3 seconds on both tracks (0.75 + 1.5 + 0.75 and 1.5 + 1.5), which keeps
        // size and place in step. Each pass ends at scale 0.25 and at Left, where it began, so the
        // next one starts without a jump.
        set.AddTrack(1).Loop(2).AddScaleTo(box, 1, 0.75f, EaseType.EaseOutSine);
        set.AddTrack(1).AddScaleTo(box, 0.05f, 1.5f, EaseType.EaseInOutSine);
        set.AddTrack(1).AddScaleTo(box, 0.25f, 0.75f, EaseType.EaseInSine);
        set.AddTrack(2).Loop(2).AddMoveBy(box, Right - Left, 1.5f, EaseType.EaseInOutQuad);
        set.AddTrack(2).AddMoveBy(box, Left - Right, 1.5f, EaseType.EaseInOutQuad);
        Play(set);
    }

    public void InstanctFunctionTest()
    {
        // Made in the middle, but the clip hands the function 0 when it starts, which puts the box
        // at Left.
        var box = MakeBox(default);
        KivTween.StepFunction(FunctionTweenOne(box), 2, EaseType.EaseOutBounce, box.Destroy);
    }

    public void NormalFunctionTest()
    {
        var box = MakeBox(default);
        var set = KivTween.CreateSet("Step Function Test", box.Destroy);
        set.AddTrack(1).AddStepFunction(FunctionTweenOne(box), 2, EaseType.EaseInOutQuad);
        Play(set);
    }

    /// <summary>
    /// Lists the sets of the whole driver, not just those started here.
    /// </summary>
    public void ViewComps() => KivTween.PrintSets();

    /// <summary>
    /// An ease may go beyond 0 to 1; the clamp turns a share of 1.1 into 1, so the box stays
    /// between Left and Right.
    /// </summary>
    private static TweenFunction FunctionTweenOne(Node box) =>
        share => box.Position = Vector3.Lerp(Left, Right, Math.Clamp(share, 0, 1));

    /// <summary>
    /// Returns the set without playing it. The text is logged once, at the end of the set, as the
    /// waits have no actions of their own.
    /// </summary>
    private static KivTween.Set ManyWaits(int count, float seconds, string end)
    {
        var set = KivTween.CreateSet("MultipleTimeTest", Say(end));
        for (var i = 0; i < count; i++)
            set.AddTrack(1).AddWait(seconds);
        return set;
    }

    private static void Play(KivTween.Set set)
    {
        // Comes first because the visualizer removes its picture when an update finds the set
        // inactive.
        set.Play();
        set.Visualize(ViewHeight);
    }

    /// <summary>
    /// The clock is read when the action runs and not when it is made, so the message tells when
    /// the clip or set got there.
    /// </summary>
    private static Action Say(string text) => () => Log.Message(text + Clock.Seconds);

    private Node MakeBox(Vector3 place, float size = 1) => Make(Box, place, size);

    private Node Make(Mesh mesh, Vector3 place, float size)
    {
        var node = new Node("Sample", Node) { Position = place, LocalScale = new(size) };
        node.Add<Model>().Mesh = mesh;
        return node;
    }
}
