/*
 * Drives an Animator through a small state machine and checks its states and the pose it gives to
 * the nodes. The set-up writes clips, machines and a pet into a headless app and spawns the pet;
 * the tests then set parameters or call the animator and let time pass. Clips hold a node at a
 * fixed place, so the height of the head tells which clips are playing and how they are mixed.
 * Diary, named in the machine's XML, notes when its states are entered and left.
 */
using Pelmora.Engine.Animation;
using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Animation;

/// <summary>Writes down what its state goes through.</summary>
public sealed class Diary : StateBehaviour
{
    /// <summary>
    /// Filled from the prefix attribute in the XML, so that lines from different states can be told
    /// apart.
    /// </summary>
    public string Prefix { get; set; } = "";
    /// <summary>
    /// The lines are kept on the animator's node, so all diaries of a machine write into one list,
    /// in the order of the calls.
    /// </summary>
    public static List<string> LinesOf(Animator animator) => animator.Node.FindOrAdd<DiaryPages>().Lines;

    protected override void OnStateEnter(Animator animator, StateInfo state, int layer) =>
        LinesOf(animator).Add($"{Prefix}+{state.Name}{(animator.IsChangeFromAny(layer) ? " from any" : "")}");

    protected override void OnStateExit(Animator animator, StateInfo state, int layer) =>
        LinesOf(animator).Add($"{Prefix}-{state.Name} to {animator.NextState(layer).Name}");
}

public sealed class DiaryPages : Component
{
    public List<string> Lines { get; } = [];
}

public sealed class AnimatorTests
{
    /// <summary>
    /// The heights 0, 1, 3 and 10 differ so that a test can read a mixture from a single number.
    /// </summary>
    private const string Clips = """
        clip idle 2 loop
          head y 0
        clip walk 1 loop
          head y 1
        clip run 0.5 loop
          head y 3
        clip jump 1
          head y 10
          call Click at 0.5
        clip wink 1 loop
          ear x 1
        """;

    /// <summary>
    /// Moving blends from walk at Speed 1 to run at Speed 2. The way from Jump to Idle has no
    /// condition and is taken when the clip ends. The layer Face has no weight until a test gives
    /// it some.
    /// </summary>
    private const string Machine = """
        <StateMachine clips="Moves">
          <Float name="Speed" /> <Int name="Dance" /> <Bool name="Tired" /> <Trigger name="Jump" />
          <State name="Idle" clip="idle">
            <To state="Moving" when="Speed above 0.1, not Tired" fade="0.5" />
            <Diary prefix="* " />
          </State>
          <State name="Moving" clip="walk 1, run 2" by="Speed"><To state="Idle" when="Speed below 0.1" fade="0" /></State>
          <Group name="Actions">
            <State name="Jump" clip="jump"><To state="Idle" fade="0" /><Diary /></State>
          </Group>
          <Any><To state="Jump" when="Jump" fade="0" /></Any>
          <Layer name="Face" weight="0"><State name="Wink" clip="wink" /></Layer>
        </StateMachine>
        """;

    private HeadlessApp _app = null!;
    private Animator _animator = null!;

    [SetUp]
    public void Start()
    {
        _app = new();
        _app.Write("Moves.clips", Clips);
        _app.Write("Life.xml", Machine);
        _app.Write("Other.xml", """<StateMachine clips="Moves"><State name="Sleep" clip="walk" /></StateMachine>""");
        _app.Write("Pet.xml", """<Node><Animator machine="Life" /><Lamp /><Node name="head"><Node name="ear" /></Node></Node>""");
        // The pet names its machine and the machine names its clips, so it is spawned after all of
        // them are written.
        _animator = _app.Spawn("Pet").Get<Animator>();
    }

    [TearDown]
    public void End() => _app.Dispose();

    private float Head => _animator.Node.FindNode("head")!.LocalPosition.Y;

    [Test]
    public void ParametersLeadFromStateToState()
    {
        _animator.SetFloat("Speed", 1.5f);
        _app.Advance(0.25f);
        Assert.That((_animator.CurrentState().Name, _animator.NextState().Name), Is.EqualTo(("Idle", "Moving")));
        // Speed 1.5 mixes 1 and 3 to 2, and half of the fade from Idle's 0 makes 1.
        Assert.That(Head, Is.EqualTo(1).Within(0.1f), "half way into a mixture of walk and run");

        _app.Advance(0.5f);
        Assert.That((_animator.CurrentState().Name, Head), Is.EqualTo(("Moving", 2f)));

        _animator.SetTrigger("Jump");
        _app.Advance(0.6f);
        Assert.That((_animator.CurrentState().Is("Base Layer.Actions.Jump"), Head), Is.EqualTo((true, 10f)));
        // The jump has run for 0.6 seconds and so has passed its call at 0.5.
        Assert.That(_animator.Node.Get<Lamp>().Heard, Is.EqualTo("c"));
        Assert.That(_animator.GetBool("Jump"), Is.False, "a trigger works once");

        _animator.SetFloat("Speed", 0);
        _app.Advance(0.6f);
        Assert.That(_animator.CurrentState().Name, Is.EqualTo("Idle"), "the jump has come to its end");
        // With no fade the new state is entered before the old one is left, so Idle stands above
        // the end of the jump. Moving has no diary and shows only as a goal.
        Assert.That(Diary.LinesOf(_animator), Is.EqualTo(new[]
        {
            "* +Idle", "* -Idle to Moving", "+Actions.Jump from any", "* +Idle", "-Actions.Jump to Idle",
        }));
    }

    [Test]
    public void CodeSendsItAnywhere()
    {
        _app.Step();
        _animator.CrossFade("Base Layer.Actions.Jump", 0.5f, normalizedTime: 0.25f);
        _app.Advance(0.25f);
        // Half of the fade from 0 to 10 gives 5; the clip's starting point does not matter as it
        // holds one height.
        Assert.That(Head, Is.EqualTo(5).Within(0.5f), "half a second of a clip of one second");

        // Sent away half way, it goes on from where it is.
        _animator.CrossFade("Moving", 0.5f);
        _app.Step();
        Assert.That(Head, Is.EqualTo(5).Within(0.6f));

        _animator.Play("Moving", normalizedTime: 0.75f);
        // Play works at once, without a step, and ends the fade that was under way.
        Assert.That((_animator.CurrentState().NormalizedTime, _animator.IsChanging()), Is.EqualTo((0.75f, false)));
        _animator.Play("Nowhere");
        _animator.SetInt("Nothing", 3);
        // Unknown names are logged and not thrown, so the test has to claim both errors.
        _app.ExpectError("no state 'Nowhere'");
        _app.ExpectError("no parameter 'Nothing'");
    }

    [Test]
    public void SpeedZeroHoldsUntilItIsMovedByHand()
    {
        _animator.Speed = 0;
        _animator.Play("Jump", normalizedTime: 0.4f);
        _app.Advance(1);
        Assert.That(_animator.CurrentState().NormalizedTime, Is.EqualTo(0.4f));
        // A move by hand counts although Speed is 0: 0.1 seconds of a clip of one second lead from
        // 0.4 to 0.5.
        _animator.Advance(0.1f);
        Assert.That(_animator.CurrentState().NormalizedTime, Is.EqualTo(0.5f).Within(1e-4f));
    }

    [Test]
    public void LayersLieOverEachOther()
    {
        _animator.SetLayerWeight(_animator.FindLayer("Face"), 0.5f);
        _animator.Play("Jump");
        _app.Step();
        // Half the weight gives half of the ear's 1, while the head keeps its full 10 because wink
        // does not move it.
        Assert.That((Head, _animator.Node.FindNode("ear")!.LocalPosition.X), Is.EqualTo((10f, 0.5f)));
    }

    [Test]
    public void TheMachineCanBeSwappedAndBack()
    {
        var life = _animator.Machine;
        _animator.Play("Jump");
        _app.Step();
        _animator.Machine = Assets.Current.Find<StateMachine>("Other");
        _app.Step();
        Assert.That((_animator.CurrentState().Name, Head), Is.EqualTo(("Sleep", 1f)));

        _animator.Machine = life;
        _app.Step();
        // The first machine starts over in Idle and does not return to the jump it was in.
        Assert.That((_animator.CurrentState().Name, Head), Is.EqualTo(("Idle", 0f)));
    }

    [Test]
    public void ItGoesOnAfterAPauseAndBeginsAnewWithItsNode()
    {
        _animator.Play("Jump");
        _app.Step();
        _animator.Enabled = false;
        _app.Advance(2);
        _animator.Enabled = true;
        _app.Step();
        // The two seconds would have outlasted the jump of one second, had time gone on while the
        // animator was disabled.
        Assert.That(_animator.CurrentState().Name, Is.EqualTo("Actions.Jump"));

        _animator.Node.IsSwitchedOn = false;
        _animator.Node.IsSwitchedOn = true;
        // Switching the node off and on starts the machine anew, even before the next step.
        Assert.That(_animator.CurrentState().Name, Is.EqualTo("Idle"));
    }

    [TestCase("""<State name="A" clip="fly" />""", "Wrong.xml:1 A: no clip 'fly'")]
    [TestCase("""<State name="A"><To state="B" /></State>""", "no state 'B'")]
    [TestCase("""<State name="A"><To state="A" when="Fast" /></State>""", "no parameter 'Fast'")]
    [TestCase("""<State name="A"><Dairy /></State>""", "no state behaviour 'Dairy'")]
    [TestCase("""<State name="A"><Diary suffix="x" /></State>""", "Diary has no setting 'suffix'")]
    public void FaultsAreLoggedWithTheirPlace(string content, string line)
    {
        _app.Write("Wrong.xml", $"""<StateMachine clips="Moves">{content}</StateMachine>""");
        // Asking for the machine is enough to have it read and its faults logged; the result is
        // not needed.
        Assets.Current.Find<StateMachine>("Wrong");
        _app.ExpectError(line);
    }
}
