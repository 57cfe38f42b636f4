namespace Pelmora.Frame.Tweens;

/// <summary>Plays examples of what tweens can do, for people who work on motion. Start the game with --location TweenSample.</summary>
public sealed class KivTweenSampleFunctions : LocationController
{
    private const float ViewHeight = 380;

    public Mesh? Box { get; set; }
    public Mesh? Ball { get; set; }
    public override string Parent => Root;

    public void PlayComps()
    {
        var set = KivTween.CreateSet("test2", Say("COMPLETE!!! - "));
        foreach (var seconds in new[] { 2, 4, 6 })
            set.AddTrack(1).AddWait(seconds);
        Play(set);
    }

    public void ClipEndActionTest()
    {
        var set = KivTween.CreateSet("EndActionTest", Say("COMPLETE!!! - "));
        set.AddTrack(1).AddWait(2, Say("COMPLETE ACTION 1 - "));
        set.AddTrack(1).AddWait(2, Say("COMPLETE ACTION 2 - "));
        set.AddTrack(1).AddWait(2, Say("COMPLETE ACTION 3 - ")).SetStartAction(Say("START ACTION 1 - "));
        Play(set);
    }

    /// <summary>A hundred short clips take exactly as long as one long clip.</summary>
    public void ClipRace()
    {
        var set = KivTween.CreateSet("MultipleTimeTest", Say("COMPLETE ACTION 1 - "));
        for (var i = 0; i < 100; i++)
            set.AddTrack(1).AddWait(0.05f);
        KivTween.Wait(5, Say("COMPLETE ACTION 2 - "));
        Play(set);
    }

    public void MoveToTest()
    {
        var box = Make(Box, new(-2.5f, -1, 0), 1);
        var set = KivTween.CreateSet("Move To Test", box.Destroy);
        set.AddTrack(1).AddWait(1, Say("COMPLETE ACTION 1 - "));
        set.AddTrack(1).AddMoveTo(box, new(2.5f, 1, 0), 2, EaseType.EaseInOutBack, Say("COMPLETE ACTION 2 - "));
        Play(set);
    }

    public void MoveToWithModifierTest()
    {
        var box = Make(Box, new(-2.5f, 0, 0), 0.5f);
        var set = KivTween.CreateSet("test2", box.Destroy);
        set.AddTrack(1).AddMoveTo(box, new(2.5f, 0, 0), 2, EaseType.EaseInOutSine);
        set.AddTrack(1).AddMoveTo(box, new(-2.5f, 0, 0), 2, EaseType.EaseInOutSine);
        set.AddTrack(2).AddMoveToModifier(box, new(0, 1.5f, 0), 1, EaseType.EaseOutSine);
        set.AddTrack(2).AddMoveToModifier(box, new(0, -3, 0), 2, EaseType.EaseInOutSine);
        set.AddTrack(2).AddMoveToModifier(box, new(0, 1.5f, 0), 1, EaseType.EaseInSine);
        Play(set);
    }

    public void LocalMoveByNestedTest()
    {
        var box = Make(Box, new(-2.5f, 0, 0), 0.5f);
        var ball = Make(Ball, new(-2.5f, 0, 0), 0.5f);
        ball.SetParent(box);
        var set = KivTween.CreateSet("LocalMoveByTest1", box.Destroy);
        set.AddTrack(1).AddMoveBy(box, new(5, 0, 0), 2, EaseType.Linear);
        set.AddTrack(2).AddLocalMoveBy(ball, new(0, 3, 0), 0.5f, EaseType.EaseOutQuad);
        set.AddTrack(2).AddLocalMoveBy(ball, new(0, -6, 0), 1, EaseType.EaseInOutQuad);
        set.AddTrack(2).AddLocalMoveBy(ball, new(0, 3, 0), 0.5f, EaseType.EaseInQuad);
        Play(set);
    }

    public void LoopingScaleTest()
    {
        var box = Make(Box, new(-2.5f, 0, 0), 0.25f);
        var set = KivTween.CreateSet("ScaleTest 2", box.Destroy);
        set.AddTrack(1).Loop(2).AddScaleTo(box, 1, 0.75f, EaseType.EaseOutSine);
        set.AddTrack(1).AddScaleTo(box, 0.05f, 1.5f, EaseType.EaseInOutSine);
        set.AddTrack(1).AddScaleTo(box, 0.25f, 0.75f, EaseType.EaseInSine);
        set.AddTrack(2).Loop(2).AddMoveBy(box, new(5, 0, 0), 1.5f, EaseType.EaseInOutQuad);
        set.AddTrack(2).AddMoveBy(box, new(-5, 0, 0), 1.5f, EaseType.EaseInOutQuad);
        Play(set);
    }

    public void NormalFunctionTest()
    {
        var box = Make(Box, default, 1);
        var set = KivTween.CreateSet("Step Function Test", box.Destroy);
        set.AddTrack(1).AddStepFunction(share => box.Position = new(Math.Clamp(share, 0, 1) * 5 - 2.5f, 0, 0), 2, EaseType.EaseOutBounce);
        Play(set);
    }

    public void ViewComps() => KivTween.PrintSets();

    private static void Play(KivTween.Set set)
    {
        set.Play();
        set.Visualize(ViewHeight);
    }

    private static Action Say(string text) => () => Log.Message(text + App.Current.Clock.Seconds);

    private Node Make(Mesh? mesh, Vector3 place, float size)
    {
        var node = new Node("Sample", Node) { Position = place, LocalScale = new(size) };
        node.Add<Model>().Mesh = mesh;
        return node;
    }
}
