/*
 * Plays out the meeting of two pets, as a greeting from each or as a dance-off.
 * BeginPetGreetingCoroutine starts one of the two coroutines once the pair is constrained, and
 * waits for it. Neither tidies up after itself: KillActiveCoroutineForPet, which can also cut them
 * short, gives the pets their own state machines back and lets them go.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.World;

// What two pets do once they stand face to face.
public sealed partial class WorldPetDirector
{
    private const float LongestGreetingSeconds = 7;
    private const float ShareOfGreeting = 0.8f;
    private const string DanceRest = "Dance";
    private const string DanceEnd = "pet_idle_01";

    private static readonly string[] GreetingAnimationOptions =
    [
        AnimNames.PET_Happy, AnimNames.PET_GroomCelebrate, AnimNames.PET_DanceReact1, AnimNames.PET_DanceReact2,
        AnimNames.PET_WaveHelloTwoHands, AnimNames.PET_WaveHello, AnimNames.PET_SillyFace,
    ];

    private static readonly string[] DanceAnimationOptions =
    [
        "pet_dance_backFlip_01", "pet_dance_breakDance_01", "pet_dance_oneArmSpin_01", "pet_dance_theRobot_01",
        "pet_dance_floss_01", "pet_dance_90s_01", "pet_dance_90s_hiphop_01", "pet_entrance_moonwalk_01",
    ];

    private static IEnumerator<Step> PerformGreetingCoroutine(Character pet1, Character pet2)
    {
        var (greeting1, greeting2) = (Chance.Pick(GreetingAnimationOptions), Chance.Pick(GreetingAnimationOptions));
        yield return Step.Seconds(1);

        pet1.AnimationController.GoToState(greeting1);
        pet2.AnimationController.GoToState(greeting2);
        var (isDone1, isDone2, latest) = (false, false, Clock.Seconds + LongestGreetingSeconds);
        // The single & has both pets checked on each pass, and |= keeps a flag once it is set,
        // since the quicker pet may have left its greeting state before the slower one is done.
        // The time limit frees a pair whose greeting never shows up.
        yield return Step.Until(() => (isDone1 |= HasGreeted(pet1, greeting1)) & (isDone2 |= HasGreeted(pet2, greeting2))
            || Clock.Seconds >= latest);
        yield return Step.Seconds(0.2f);
    }

    /// <summary>
    /// Without an animator a pet counts as done, so it holds nobody up. The state is compared too,
    /// because the progress may still be that of whatever played before.
    /// </summary>
    private static bool HasGreeted(Character pet, string greeting) => pet.AnimationController.GetAnimator() is not { } animator
        || animator.CurrentState() is { NormalizedTime: >= ShareOfGreeting } state && state.Is(greeting);

    /// <summary>One dances, then the other, then both.</summary>
    private IEnumerator<Step> PerformDanceOffCoroutine(Character pet1, Character pet2)
    {
        Animator[] dancers = [TeachDances(pet1), TeachDances(pet2)];
        FadeTo(DanceRest, dancers);
        yield return Step.Seconds(1);

        foreach (var soloist in dancers)
        {
            yield return Step.Through(Dance(soloist));
            FadeTo(DanceRest, soloist);
            yield return Step.Seconds(1);
        }

        yield return Step.Through(Dance(dancers));
        FadeTo(DanceEnd, dancers);
        yield return Step.Seconds(0.3f);
    }

    private Animator TeachDances(Character pet) =>
        pet.AnimationController.AddRuntimeAnimatorControllerOverrider().Override(PetDanceController);

    private IEnumerator<Step> Dance(params Animator[] dancers)
    {
        FadeTo(Chance.Pick(DanceAnimationOptions), dancers);
        yield return Step.Seconds(PetDanceMoveMinimumDuration);
        // With a share of 0.1 this ends at 0.9 of the move, leaving the last tenth for the next
        // fade. The first dancer speaks for both, as they began the same move together.
        yield return Step.Until(() => !dancers[0].IsRunning
            || dancers[0].CurrentState().NormalizedTime >= 1 - PetDanceNormalizedTransitionDuration);
    }

    private void FadeTo(string state, params ReadOnlySpan<Animator> dancers)
    {
        foreach (var dancer in dancers)
            dancer.CrossFade(state, PetDanceNormalizedTransitionDuration);
    }
}
