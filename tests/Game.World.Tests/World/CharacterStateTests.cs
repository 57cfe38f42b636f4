/*
 * Compares the state names in code with the animation data of pets and crayons and with the
 * parameters of their animators, then plays the states to see that they are reached. Each test
 * spawns a character from a template and works through its AnimationController, whose GoToState
 * applies the parameters of a named state. Begin adds two managers to the game before anything is
 * spawned.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Tests.World;

/// <summary>
/// Code names a state, a data file turns that into parameters, and a state machine listens: all three must agree.
/// </summary>
public sealed class CharacterStateTests
{
    /// <summary>
    /// Read by reflection, so a name added to AnimNames is at once required of pets. The crayons'
    /// list is kept by hand and has to be extended separately.
    /// </summary>
    private static readonly string[] PetStates =
        [.. typeof(AnimNames).GetFields().Select(name => (string)name.GetValue(null)!).Except([AnimNames.Crayon_Wave])];

    private static readonly string[] CrayonStates =
    [
        AnimNames.GENERIC_Idle, AnimNames.GENERIC_Moving, AnimNames.PET_Happy, AnimNames.PET_React, AnimNames.PET_Investigate,
        AnimNames.PET_Sleep, AnimNames.PET_WakeUp, AnimNames.PET_PickedUp, AnimNames.Crayon_Wave,
    ];

    private HeadlessGame _game = null!;

    [SetUp]
    public void Begin()
    {
        _game = new();
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
    }

    [TearDown]
    public void End() => _game.Dispose();

    [TestCase("PetBasePrefab")]
    [TestCase("CrayonBlue")]
    public void TheDataFitsCodeAndMachine(string template)
    {
        var character = _game.Spawn(template).Get<Character>();
        var data = character.AnimationController!.AnimData!;
        // The animator's types are put in capitals to match the names of ParamType, as "Float" to
        // "FLOAT".
        var known = character.AnimationController.GetAnimator()!.Parameters.Select(
            parameter => (parameter.Name, parameter.Type.ToString().ToUpperInvariant()));

        // Live parameters carry no type in this comparison and count as floats, so the animator
        // has to declare them as such.
        var named = data.States.Append(data.DefaultValues).SelectMany(state => state.Params)
            .Select(param => (param.Name, param.Type.ToString()))
            .Concat(data.LiveParams.Select(live => (live.ParamName, nameof(ParamType.FLOAT))));
        // Checks one direction only: the animator may have parameters that the data does not name,
        // but not the reverse.
        Assert.That(named.Except(known), Is.Empty);
        Assert.That(data.States.Select(state => state.Name),
            Is.Unique.And.SupersetOf(character.Type == CharacterType.CRAYON ? CrayonStates : PetStates));
    }

    [Test]
    public void ACrayonGoesFromAnyStateIntoAnyOther()
    {
        var controller = _game.Spawn("CrayonBlue").Get<Character>().AnimationController!;
        var states = controller.AnimData!.States.ConvertAll(state => state.Name);
        // Every ordered pair is tried, a state with itself included, so the time grows with the
        // square of their number: 10 states make 100 pairs of 1.2 seconds.
        foreach (var (first, second) in states.SelectMany(first => states.Select(second => (first, second))))
        {
            controller.GoToState(first);
            _game.Advance(0.6f);
            controller.GoToState(second);
            _game.Advance(0.6f);
            // The learning games ask for "idle" in small letters.
            Assert.That(controller.GetAnimator()!.CurrentState().Is(second == "idle" ? "Idle" : second),
                $"from {first} to {second}");
        }
    }

    [Test]
    public void OfTwoStatesWithOneNameItsOwnFileGivesTheFirstAndAnotherTheLast()
    {
        static CharacterAnimatorState Dance(int number) =>
            new() { Name = "Party", Params = [new() { Type = ParamType.INT, Name = "Dance", IntValue = number }] };
        var controller = _game.Spawn("PetBasePrefab").Get<Character>().AnimationController;
        var (animator, data) = (controller.GetAnimator()!, new CharacterAnimationData { States = [Dance(1), Dance(2)] });
        // Sleep is entered first, so that the check below can show that its parameter is reset by
        // a state that does not mention it.
        controller.GoToState(AnimNames.PET_Sleep);
        // Data passed along with the call is the other file: of its two states named "Party" the
        // last counts, and Dance becomes 2.
        controller.GoToState("Party", data);
        Assert.That((animator.GetInt("Dance"), animator.GetBool("Sleep")), Is.EqualTo((2, false)));

        // Now the same data is the controller's own, and the first "Party" counts, with Dance at
        // 1.
        controller.SetAnimationDataManually(data);
        controller.GoToState("Party");
        // A name that the data does not have changes nothing: Dance and the last requested state
        // stay as they were.
        controller.GoToState("Unknown");
        Assert.That((animator.GetInt("Dance"), controller.GetLastRequestedState()), Is.EqualTo((1, "Party")));
    }

    [Test]
    public void ACrayonWavesOnceAndRunsWhenItIsQuick()
    {
        var crayon = _game.Spawn("CrayonBlue").Get<Character>();
        var animator = crayon.Node.FindInChildren<Animator>()!;
        crayon.CrayonWave();
        // The wave is recognized by the pose: within a second the hand has to be more than 0.1
        // above the arm. After that the crayon has to become idle without being told.
        _game.Until(() => crayon.Node.FindNode("hand_r")!.Position.Y > crayon.Node.FindNode("arm_r")!.Position.Y + 0.1f, 1);
        _game.Until(() => animator.CurrentState().Is("Idle"), 3);

        crayon.AnimationController!.GoToState(AnimNames.GENERIC_Moving);
        // The state stays the same; the speed alone has to bring the animator to the running clip.
        crayon.AnimationController.UpdateLiveParam("Speed", 2.5f);
        _game.Until(() => animator.CurrentClip()?.Name == "run", 1);
    }
}
