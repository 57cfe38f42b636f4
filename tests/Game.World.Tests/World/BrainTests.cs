/*
 * Tests how a CharacterBrain scores its deciders, when it starts the chosen action, and which
 * signals it takes in. Wish wraps a Noted action in a decider, and Start gives the deciders to a
 * brain on a spawned crayon. Noted writes its beginnings and endings into _diary, which all
 * actions of a test share, so the order of its lines is the order of events. Start sets waits of 4
 * and 1 seconds, and the times in the tests are built on these.
 */
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World;

/// <summary>How a brain weighs and changes actions, tried with actions that only tell what happens to them.</summary>
public sealed class BrainTests
{
    private readonly List<string> _diary = [];
    private HeadlessGame _game = null!;

    [SetUp]
    public void Begin()
    {
        _game = new();
        _diary.Clear();
    }

    [TearDown]
    public void End() => _game.Dispose();

    /// <summary>
    /// Each consideration is worth a half. Plain multiplication would turn a weight of 2 with three
    /// halves into 0.25; the expected 0.593 is 2 × (2/3)³, so each half weighs less when there are
    /// several.
    /// </summary>
    [TestCase(0, 2f)]
    [TestCase(1, 1f)]
    [TestCase(3, 0.593f)]
    public void ManyReasonsDoNotDragAScoreDown(int halves, float score)
    {
        var decider = Wish("a", 2);
        decider.Considerations =
            [.. Enumerable.Repeat(new Consideration { InputType = ConsiderationInputType.ALWAYS, Max = 2 }, halves)];
        Start(decider);
        Assert.That(decider.EvaluateConsiderations(null).Score, Is.EqualTo(score).Within(0.001f));
    }

    [Test]
    public void TheBestWinsAndOfEqualsTheFirst()
    {
        // Both have the highest weight and still must not win: one needs targets and has none, the
        // other has a reason that counts as never.
        var (aimless, unknown) = (Wish("aimless", 9), Wish("unknown", 9, ConsiderationInputType.REPEAT_COUNT));
        aimless.RequiresTargets = true;
        // The two equals are listed in the order in which they should be preferred.
        Start(Wish("poor", 1), aimless, Wish("first", 2), Wish("second", 2), unknown);
        _game.Advance(2);
        _game.ExpectWarning("Unsupported ConsiderationInputType: REPEAT_COUNT!  Treating as NEVER!");
        Assert.That(_diary, Is.EqualTo(["first begins"]));
    }

    /// <summary>
    /// A beginning delayed by 1 second makes a round of 4 + 1 = 5 seconds, while a delay of 0.4
    /// leaves it at 4.
    /// </summary>
    [TestCase(1f, 5f, TestName = "A late beginning puts the next thought off")]
    [TestCase(0.4f, 4f, TestName = "A beginning within the grace does not")]
    public void ThoughtsComeInTime(float delay, float period)
    {
        Start(Wish("a", 1)).ChangeWaitRange = new(delay);
        // The diary runs "begins, ends, begins, ends", so entries 2 and 4 are both endings, and
        // the time between them is one full round.
        _game.Until(() => _diary.Count == 2);
        var first = _game.App.Clock.Seconds;
        _game.Until(() => _diary.Count == 4);
        Assert.That(_game.App.Clock.Seconds - first, Is.EqualTo(period).Within(0.05));
    }

    [Test]
    public void OnlyTheLatestChoiceBeginsAndWhatHasEndedIsLeftAlone()
    {
        var brain = Start(Wish("a", 1));
        _game.Advance(1.5f);
        // At 1.5 seconds "a" is running, and "b" would begin at 2.5. "c" replaces it at 2 and
        // begins at 3. Two choices follow "a", yet it must end only once.
        brain.SetAction(new Noted("b", _diary), null, immediate: false);
        _game.Advance(0.5f);
        brain.SetAction(new Noted("c", _diary), null, immediate: false);
        _game.Advance(1.5f);
        Assert.That(_diary, Is.EqualTo(["a begins", "a ends", "c begins"]));
    }

    [Test]
    public void NothingBeginsWhileItIsSwitchedOff()
    {
        var brain = Start(Wish("a", 1));
        _game.Advance(0.5f);
        // Half a second is less than the wait of 1 second before a chosen action begins, so this
        // catches it still waiting. The 10 seconds after it would hold two whole rounds.
        brain.SetEnabled(false);
        _game.Advance(10);
        Assert.That(_diary, Is.Empty);
    }

    [Test]
    public void ItThinksOnAfterItWasHidden()
    {
        var brain = Start(Wish("a", 1));
        _game.Advance(2);
        brain.Node.IsSwitchedOn = false;
        _game.Advance(1);
        brain.Node.IsSwitchedOn = true;
        _game.Advance(7);
        // Undisturbed rounds of 5 seconds would begin only twice in these 10, at about 1 and 6.
        // Three beginnings fit a new choice when the node is shown again, at about 4 and 9.
        Assert.That(_diary.Count(line => line == "a begins"), Is.EqualTo(3));
    }

    /// <summary>
    /// The range includes its end: 3 is still reached, 3.01 no longer.
    /// </summary>
    [TestCase(3f, true)]
    [TestCase(3.01f, false)]
    public void AReactionReachesAsFarAsItsRange(float distance, bool isReached)
    {
        // The brain has to exist before the signal is sent. Its decider counts only for a reactive
        // character, a trait that Start gives it.
        var brain = Start(Wish("react", 1, ConsiderationInputType.TRAIT_REACTIVE));
        Signal.Send(SignalType.TriggerReaction,
            new ReactInfo { Source = new Node { Position = new(distance, 0, 0) }, Range = 3 });
        _game.Advance(2);
        Assert.That((_diary.Count > 0, brain.GetReactInfo() != null), Is.EqualTo((isReached, isReached)));
    }

    [Test]
    public void ACallToNobodyInParticularDrawsSomeOnlookersButFetchesNobody()
    {
        var (brain, other) = (Start(), Start());
        var heard = Enumerable.Range(0, 500).Count(_ =>
        {
            // Without this, a call heard once would be counted in all later rounds too.
            brain.ClearInvestigateInfo();
            Signal.Send(SignalType.TriggerInvestigate, new InvestigateInfo());
            Signal.Send(SignalType.TriggerAttracted, new AttractedInfo());
            // This one is meant for the other character, so the brain under test must not keep it.
            Signal.Send(SignalType.TriggerReaction, new ReactInfo { Target = other.Character });
            return brain.GetInvestigateInfo() != null;
        });
        // The band lies around 200 of 500, a chance of 0.4. The standard deviation there is about
        // 11, so 40 to each side leaves room for ordinary luck.
        Assert.That(heard, Is.InRange(160, 240));
        Assert.That((brain.GetAttractedInfo(), brain.GetReactInfo()), Is.EqualTo(((AttractedInfo?)null, (ReactInfo?)null)));
    }

    [Test]
    public void AnUnknownKindOfActionIsReported()
    {
        _game.Write("Odd.xml", """
            <Use template="CrayonBlue"><CharacterBrain><ActionDeciders>
              <ActionDecider><ActionDefinition><FlyAction /></ActionDefinition></ActionDecider>
            </ActionDeciders></CharacterBrain></Use>
            """);
        var odd = _game.Spawn("Odd");
        _game.ExpectError("has to hold one kind of CharacterAction");
        // The faulty action costs the node its whole brain, while the node itself is still
        // spawned.
        Assert.That(odd.Find<CharacterBrain>(), Is.Null);
    }

    /// <summary>
    /// Without reasons the list of considerations is empty, and the score is then the plain weight.
    /// </summary>
    private ActionDecider Wish(string name, float weight, params ConsiderationInputType[] reasons) => new()
    {
        ActionDefinition = new Noted(name, _diary),
        Weight = weight,
        Considerations = [.. reasons.Select(reason => new Consideration { InputType = reason })],
    };

    private CharacterBrain Start(params ActionDecider[] deciders)
    {
        var brain = _game.Spawn("CrayonBlue").Add(new CharacterBrain
        {
            WaitRange = new(4),
            ChangeWaitRange = new(1),
            Traits = [new() { Type = TraitType.REACTIVE }],
            ActionDeciders = [.. deciders],
        });
        // One frame passes before the test goes on with the brain.
        _game.Step();
        return brain;
    }

    private sealed class Noted(string name, List<string> diary) : CharacterAction
    {
        private bool _isOn;

        public override void Begin(Character character) => Note("begins", true);
        public override void End() => Note("ends", false);

        public override void UpdateAction()
        {
            // An update is noted only when the action is not running, before its beginning or
            // after its end. Such a line makes the expected diary differ.
            if (!_isOn)
                Note("goes on", false);
        }

        private void Note(string what, bool isOn)
        {
            diary.Add($"{name} {what}");
            _isOn = isOn;
        }
    }
}
