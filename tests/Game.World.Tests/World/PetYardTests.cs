/*
 * Lets real pets live in the yard of a headless game and checks what their brains choose and what
 * their bodies and animators make of it. The set-up goes to the yard by way of another scene and
 * takes the first character as _pet. Most tests begin with Alone, which switches off the other
 * pets and clears the traits of this one, so that only the trait, signal or holder under test
 * decides. They then send a signal or set a trait, let time pass, and compare the brain's action
 * with the animator's state. Waits carry a limit in seconds where the timing matters.
 */
using System.Numerics;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World;

/// <summary>Real pets with the minds that the game gives them.</summary>
public sealed class PetYardTests
{
    private HeadlessGame _game = null!;
    private PetYard _yard = null!;
    private Character _pet = null!;

    /// <summary>
    /// Fetched from _pet at each use, as is the animator below, so neither is kept beyond the game
    /// it belongs to.
    /// </summary>
    private CharacterBrain Brain => _pet.Brain!;
    private Animator Animator => _pet.AnimationController.GetAnimator()!;

    /// <summary>
    /// The order matters: the location can only be asked for once the yard is showing and idle, and
    /// the pet is then read from it.
    /// </summary>
    [SetUp]
    public void Begin()
    {
        _game = new();
        _game.Start("ErrorRecovery");
        _game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
        Managers.LocationManager.GoTo("PetYard");
        _game.Until(() => Launch.IsShowing("PetYard") && Launch.IsIdle);
        _yard = Managers.LocationManager.GetCurrentLocation<PetYard>()!;
        _pet = _yard.Env.Characters[0];
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void TwoMinutesAreFullOfLife()
    {
        var pets = _yard.Env.Characters;
        var (states, actions) = (pets.ToDictionary(pet => pet, _ => new HashSet<string>()), new HashSet<string>());
        var sliding = 0;
        // 480 looks, a quarter of a second apart, make the two minutes.
        for (var i = 0; i < 480; i++)
        {
            _game.Advance(0.25f);
            foreach (var pet in pets)
            {
                var state = pet.AnimationController.GetAnimator()!.NextState().Name;
                states[pet].Add(state);
                // A pet between two actions has none; the empty name stands in and does no harm to
                // the superset check.
                actions.Add(pet.Brain!.CurrentAction?.GetType().Name ?? "");
                // The agent's place and the node's may differ by less than 0.1, or the body has
                // come loose from its path.
                Assert.That(pet.Agent!.IsOnFloor && Vector3.Distance(pet.Agent.NextPosition, pet.Node.Position) < 0.1f);
                // Counts visible pets that travel faster than 1 without the walking state. A few
                // are allowed, since a look can fall into a change of state.
                sliding += pet.Agent.Velocity.Length() > 1 && pet.CharacterVisibility!.IsVisible && state != "Moving" ? 1 : 0;
            }
        }

        Assert.That(states.Values.Min(seen => seen.Count), Is.AtLeast(6));
        Assert.That(states.Values.SelectMany(seen => seen).Distinct().Count(), Is.AtLeast(14));
        Assert.That(actions,
            Is.SupersetOf(["IdleAction", "WanderAction", "SleepAction", "ChaseAction", "InvestigateAction", "ReactAction"]));
        Assert.That(sliding, Is.LessThan(10), "whoever walks moves the legs");
    }

    [Test]
    public void ACrowdThinksWithoutGarbage()
    {
        // Ends only because AddPet puts the pet into Characters at once. The X follows the count:
        // the thirteenth pet gets 0, the eighteenth 5.
        while (_yard.Env.Characters.Count < 18)
            _yard.AddPet(new(_yard.Env.Characters.Count - 12, 0, 1));
        // A catch is news, and news is made anew. So is the collider of a pet that falls asleep and is smaller then.
        foreach (var pet in _yard.Env.Characters)
            pet.Brain!.Traits.RemoveAll(trait => trait.Type is TraitType.PLAYFUL or TraitType.SLEEPY);
        // A minute to warm up, so that lists reach their size and code is compiled before the
        // measuring starts.
        _game.Advance(60);
        // This counter only grows and covers just this thread, so a collection in between cannot
        // hide garbage. Less than 2000 bytes over 1200 steps leaves under two bytes a step.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 1200; i++)
            _game.App.Step();
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.LessThan(2000), "a list may still grow");
    }

    [TestCase(true)]
    [TestCase(false)]
    public void ACalledPetComesWhetherItIsSeenOrNot(bool isSeen)
    {
        Alone(new(-2, 0, 2));
        // A yaw of 180 degrees turns the camera's back on the pet.
        Camera.Main!.Node.LocalAngles = new(17, isSeen ? 0 : 180, 0);
        var goal = new Vector3(4, 0, 2);
        Signal.Send(SignalType.TriggerAttracted,
            new AttractedInfo { TargetCharacter = _pet, Destination = goal, ArriveDistance = 1.5f });
        _game.Advance(2);
        // An unseen pet is on its way as well but is not in the walking state; only the seen one
        // has to be.
        Assert.That((_pet.IsAttracted, Animator.CurrentState().Is("Moving")), Is.EqualTo((true, isSeen)));
        // Sent while the pet is still attracted. It must not cut the call short, but wait and be
        // taken up at the end.
        Signal.Send(SignalType.TriggerReaction, new ReactInfo());

        _game.Until(() => Animator.CurrentState().Is("Investigate"), 5);
        // It stops just inside the arrival distance of 1.5, so near X 2.5 for a goal at 4.
        Assert.That(Vector3.Distance(_pet.Node.Position, goal), Is.InRange(1.4f, 1.5f));
        _game.Advance(3.5f);
        Assert.That((Brain.CurrentAction is AttractedAction, _pet.Node.Forward.X > 0.99f), Is.EqualTo((true, true)));
        // The stay at the goal therefore lasts more than 3.5 seconds and less than 5, and the
        // waiting reaction follows it.
        _game.Until(() => !_pet.IsAttracted && Brain.CurrentAction is ReactAction, 1.5f);
    }

    [Test]
    public void APetThatWasJustMadeHearsItsCallAndKeepsTheSpeedItWasGiven()
    {
        _yard.AddPet(new(-2, 0, 2));
        var pet = _yard.Env.Characters[^1];
        // Set on the agent before behaviour is enabled, and the call is sent before the game has
        // stepped. Clearing the override must then lead back to 1.65 and not to another speed.
        pet.Agent!.Speed = 1.65f;
        pet.SetBehaviorEnabled(true);
        Signal.Send(SignalType.TriggerAttracted, new AttractedInfo { TargetCharacter = pet, Destination = new(4, 0, 2) });
        _game.Advance(1);
        pet.ClearSpeedOverride();
        Assert.That((pet.Brain!.CurrentAction is AttractedAction, pet.Agent.Speed), Is.EqualTo((true, 1.65f)));
    }

    /// <summary>
    /// A drawn animation wins over the named one: with "Happy" in the list, "PickMe" is not played.
    /// A null draw becomes an empty list, which leaves the named one.
    /// </summary>
    [TestCase("PickMe", null, "PickMe")]
    [TestCase("PickMe", "Happy", "Happy")]
    [TestCase("PickMe", "", "React")]
    public void AReactionIsPlayedTowardsTheChildAndEnds(string named, string? drawn, string played)
    {
        Alone(Vector3.Zero).Node.LocalAngles = default;
        Signal.Send(SignalType.TriggerReaction, new ReactInfo
        {
            Source = new Node { Position = new(1, 0, 0) },
            Range = 2,
            FaceSource = true,
            FaceForward = true,
            ReactAnimOverride = named,
            RandomReactAnims = drawn == null ? [] : [drawn],
            WaitOverride = 2,
        });
        _game.Until(() => Animator.CurrentState().Is(played), 1);
        _game.Advance(1.5f);
        // The source lies towards positive X, yet the pet ends up facing negative Z, so
        // FaceForward wins over FaceSource when both are set.
        Assert.That((Brain.CurrentAction is ReactAction, _pet.Node.Forward.Z < -0.99f), Is.EqualTo((true, true)));
        // Null does not count as the end: a new action must have been chosen, and the reaction
        // must be forgotten.
        _game.Until(() => Brain.CurrentAction is not (ReactAction or null) && Brain.GetReactInfo() == null, 1);
    }

    [Test]
    public void APlayfulPetRunsAfterAnotherWhoIsStartled()
    {
        var other = _yard.Env.Characters[1];
        // The partner must be named here, or Alone would switch it off. The trait is set only
        // afterwards, because Alone and Put reset the traits to 0.
        Alone(new(-3, 0, 2), other);
        Put(other, new(3, 0, 2));
        Brain.SetTraitValue(TraitType.PLAYFUL, 1);
        // Without a working brain the other pet stays where it is, so the chase has a fixed goal.
        // It still has to receive the reaction that names its chaser.
        other.Brain!.SetEnabled(false);
        Brain.ChooseAction(immediate: true);
        _game.Advance(1);
        // The chase runs along X at more than one and a half times the base speed; the last wait
        // checks that this boost wears off.
        Assert.That(_pet.Agent!.Velocity.X, Is.GreaterThan(_pet.GetBaseSpeed() * 1.5f));

        _game.Until(() => Animator.CurrentState().Is("Happy"), 3);
        Assert.That((other.Brain.GetReactInfo()?.Source, Brain.GetTraitValue(TraitType.PLAYFUL) < 0.1f),
            Is.EqualTo((_pet.Node, true)));
        _game.Until(() => _pet.Agent.Speed == _pet.GetBaseSpeed(), 4.1f);
    }

    [Test]
    public void ATiredPetSleepsUntilItIsRested()
    {
        Alone(Vector3.Zero);
        Brain.SetTraitValue(TraitType.SLEEPY, 1);
        Brain.ChooseAction(immediate: true);
        _game.Until(() => Animator.CurrentState().Is("Sleep"), 1);
        // Waits for a real successor to the sleep, since null between two actions would end the
        // wait too early.
        _game.Until(() => Brain.CurrentAction is not (SleepAction or null), 40);
        Assert.That(Brain.GetTraitValue(TraitType.SLEEPY), Is.LessThan(0.6f));
        Assert.That(Animator.GetBool("Sleep"), Is.False);
    }

    [Test]
    public void APetGetsIntoWhatItInvestigatesAndStaysUntilItIsLetGo()
    {
        Alone(Vector3.Zero).DragEnvObject = _pet.Node.Add(new PetDrag { Pet = _pet });
        // Equal bounds of 9 take the chance out of the stay: at 8 seconds the pet must still lie
        // there, and within the next 2 it must be out.
        var hammock = new Node("Hammock") { Position = new(0, 0, 3) }
            .Add(new Hammock { AllowPetDisengage = true, MinDisengageTime = 9, MaxDisengageTime = 9 });
        hammock.Node.Add(new InvestigateComponent { InvestigateAnimOverride = AnimNames.PET_SleepOnBack })
            .TriggerInvestigate(hammock.Node, _pet);
        _game.Until(() => _pet.EngagedWithObject == hammock, 3);

        // Neither a reaction nor an enabled brain may pull the pet out of the hammock. The
        // reaction is kept and played once it is let go.
        Signal.Send(SignalType.TriggerReaction, new ReactInfo());
        Brain.SetEnabled(true);
        _game.Advance(8);
        Assert.That((_pet.EngagedWithObject, Animator.CurrentState().Is("SleepOnBack")), Is.EqualTo(((EnvObject)hammock, true)));
        _game.Until(() => _pet.EngagedWithObject == null && Brain.CurrentAction is ReactAction, 2);
    }

    [Test]
    public void AHeldPetKeepsStillAndBelongsToItsFirstHolder()
    {
        Alone(Vector3.Zero);
        Signal.Send(SignalType.TriggerAttracted, new AttractedInfo { TargetCharacter = _pet, Destination = new(6, 0, 1) });
        _game.Until(() => Animator.CurrentState().Is("Moving"), 2);
        var (first, second) = (new Node { Position = new(1, 0.3f, 1) }.Add<Constrainer>(), new Node().Add<Constrainer>());
        _pet.SetConstrained(first, default, default, false);
        // The second holder comes too late, and enabling behaviour has no effect while the pet is
        // held; after a second it is exactly at the first node.
        _pet.SetConstrained(second, default, default, false);
        _pet.SetBehaviorEnabled(true);
        _game.Advance(1);
        Assert.That((_pet.Node.Position, _pet.IsBehaviorEnabled, Animator.CurrentState().Is("Idle")),
            Is.EqualTo((first.Node.Position, false, true)));

        _pet.ReleaseConstrained(reset: true, enableBehavior: true);
        // The holder was at height 0.3, so stepping down means the same X and Z at height 0.
        Assert.That(Vector3.Distance(_pet.Node.Position, new(1, 0, 1)), Is.LessThan(0.01f),
            "without a stored place it steps down where it is");
        _game.Until(() => Animator.CurrentState().Is("Moving"), 30);
    }

    [Test]
    public void APetIsWithWhoeverTookItLastAndGoesOnWhenThatEnds()
    {
        var (quest, toy) = (new Node("Quest").Add<Hammock>(), new Node("Toy").Add<Hammock>());
        Alone(Vector3.Zero).Hold(quest);
        toy.Engage(_pet, immediate: true);
        // The toy has taken over from the quest, so neither letting go of the quest nor destroying
        // it may free the pet.
        _pet.LetGo(quest);
        quest.Node.Destroy();
        _pet.SetBehaviorEnabled(true);
        Assert.That((_pet.EngagedWithObject, _pet.IsBehaviorEnabled), Is.EqualTo(((EnvObject)toy, false)));

        var show = toy.Run(Show());
        // Checked without a step in between: Run carries the routine to its first yield at once,
        // and its hold takes the pet from the toy.
        Assert.That((_pet.EngagedWithObject, _pet.IsBehaviorEnabled), Is.EqualTo(((EnvObject?)null, false)));
        // Stopping ends the routine at its yield, and the using declaration gives up the hold
        // there. That alone has to enable behaviour again.
        show.Stop();
        Assert.That(_pet.IsBehaviorEnabled, "the task is over");

        toy.Engage(_pet, immediate: true);
        toy.Node.Destroy();
        Assert.That((_pet.EngagedWithObject, _pet.IsBehaviorEnabled), Is.EqualTo(((EnvObject?)null, true)));

        // Waits for a hold that nothing in this test ends from outside, so only Stop gets it past
        // the yield.
        IEnumerator<Step> Show()
        {
            using var hold = _pet.Hold();
            yield return Step.Until(() => hold.IsOver);
        }
    }

    [Test]
    public void ABodyFollowsANodeAndLeansWithTheGround()
    {
        // A floor tilted by 3 degrees about Z. Its top lies 0.05 below zero in the middle, as the
        // box is 0.1 thick and centred at -0.1.
        var slope =
            new Node("Slope") { Layer = Layers.Number("EnvFloor"), Position = new(3, -0.1f, 2), LocalAngles = new(0, 0, 3) };
        slope.Add(new BoxCollider { Size = new(3, 0.1f, 3) });
        // With the brain off, only DestObject can move the body.
        Alone(new(0, 0, 2)).Brain!.SetEnabled(false);
        _pet.DestObject = slope;
        _game.Advance(4);
        Assert.That(_pet.Node.Position.X, Is.EqualTo(3).Within(0.15f));
        Assert.That(Vector3.Distance(_pet.Node.Up, slope.Up), Is.LessThan(0.01f));
        Assert.That((Animator.CurrentState().Is("Idle"), Animator.GetFloat("Speed")), Is.EqualTo((true, 0f)));
    }

    [Test]
    public void OnlyTheDeletedPetGoes()
    {
        Signal.Send(SignalType.PetDeleted, _pet.Id);
        _game.Advance(20);
        // The deleted pet stays in Characters as a destroyed entry, so the list is filtered and
        // must yield just this one.
        Assert.That(_yard.Env.Characters.Where(pet => pet.IsDestroyed), Is.EqualTo([_pet]));
    }

    [Test]
    public void APetThatStandsAboutFidgets()
    {
        Alone(Vector3.Zero).SetBehaviorEnabled(false);
        var seen = new HashSet<string>();
        // The condition also acts: whenever the animator heads for Idle, it asks for the general
        // idle again. A break counts from its half on, and four different ones are needed.
        _game.Until(() =>
        {
            if (Animator.NextState().Is("Idle"))
                _pet.AnimationController.GoToState(AnimNames.GENERIC_Idle);
            if (Animator.CurrentState() is { NormalizedTime: > 0.5f } state
                && state.Name.StartsWith("Breaks.", StringComparison.Ordinal))
                seen.Add(state.Name);
            return seen.Count == 4;
        }, 300);
    }

    [Test]
    public void EveryGreetingAndDanceIsPlayedAndThePetIsItselfAgain()
    {
        Alone(Vector3.Zero).SetBehaviorEnabled(false);
        var moves = _pet.AnimationController;
        foreach (var greeting in "Happy GroomCelebrate DanceReact1 DanceReact2 WaveHello_TwoHands WaveHello SillyFace".Split(' '))
        {
            moves.GoToState(greeting);
            // A greeting has to reach 80 percent of its length, not merely start, within 7
            // seconds.
            _game.Until(() => Animator.CurrentState() is { NormalizedTime: >= 0.8f } state && state.Is(greeting), 7);
        }

        foreach (var dance in (string[])["Dance", "pet_dance_backFlip_01", "pet_dance_breakDance_01",
            "pet_dance_oneArmSpin_01", "pet_dance_theRobot_01",
            "pet_dance_floss_01", "pet_dance_90s_01", "pet_dance_90s_hiphop_01", "pet_entrance_moonwalk_01", "pet_idle_01"])
        {
            moves.AddRuntimeAnimatorControllerOverrider()
                .Override(Assets.Current.Find<StateMachine>("PetDance")!).CrossFade(dance, 0.1f);
            // Asks for another state while the override is in place. The dance must go on
            // regardless and reach 90 percent.
            moves.GoToState(AnimNames.PET_Happy);
            _game.Until(() => Animator.CurrentState() is { NormalizedTime: >= 0.9f } state && state.Is(dance), 5);
        }

        moves.AddRuntimeAnimatorControllerOverrider().Restore();
        moves.GoToState(AnimNames.PET_PickMe);
        // After the restore, the pet's own states answer again and no overrider is to be found.
        _game.Until(() => Animator.CurrentState().Is("PickMe") && !moves.TryGetRuntimeAnimatorControllerOverrider(out _), 1);
    }

    /// <summary>The pet without any longing, and with no company but one.</summary>
    private Character Alone(Vector3 place, Character? company = null)
    {
        foreach (var other in _yard.Env.Characters.Where(other => other != _pet && other != company))
            other.Node.IsSwitchedOn = false;
        Put(_pet, place);
        return _pet;
    }

    /// <summary>
    /// Behaviour is off while the place and the traits change and comes back last, so that the pet
    /// starts afresh from the new values.
    /// </summary>
    private static void Put(Character pet, Vector3 place)
    {
        pet.SetBehaviorEnabled(false);
        pet.Node.Position = place;
        pet.Brain!.Traits.ForEach(trait => trait.SetValue(0));
        pet.SetBehaviorEnabled(true);
    }
}
