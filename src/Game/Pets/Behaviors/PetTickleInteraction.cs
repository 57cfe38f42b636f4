/*
 * Answers a tap with a randomly picked animation and holds the pet until it is nearly over.
 * OnSelect leads to OnTapPet, which runs PlayAnimation, and OnDrag stops it, so that a picked up
 * pet is not kept in its tickle. Nothing remembers the last pick, so the same animation may come
 * twice in a row.
 */
namespace Pelmora.Pets.Behaviors;

/// <summary>A pet that is tapped is glad about it, each time in another way.</summary>
public sealed class PetTickleInteraction : Component
{
    private const float SecondsToBegin = 0.3f;
    private const float ShareThatIsPlayed = 0.9f;

    private static readonly string[] AnimationOptions =
        [
            AnimNames.PET_Happy, AnimNames.PET_GroomShake, AnimNames.PET_EatReactEnjoy, AnimNames.PET_HappySpin,
            AnimNames.PET_GroomCelebrate,
        ];

    private FrameTask? _animationCoroutine;

    public required CharacterAnimatorController CharacterAnimatorController { get; set; }
    public required PetDrag PetDrag { get; set; }

    public void KillAnimationCoroutine() => _animationCoroutine?.Stop();

    protected override void OnEnabled()
    {
        Listen(PetDrag.OnSelect, OnTapPet);
        Listen(PetDrag.OnDrag, OnDragPet);
    }

    private void OnTapPet(Character pet)
    {
        // Further taps during an animation are ignored, without a sound.
        if (_animationCoroutine is { Running: true } || PetDrag.Pet.Brain is not { IsEnabled: true })
            return;

        _animationCoroutine = Run(PlayAnimation(pet, Chance.Pick(AnimationOptions)));
        Managers.SoundManager.PlaySound("General_Button_Press");
    }

    private void OnDragPet(Character pet) => KillAnimationCoroutine();

    private IEnumerator<Step> PlayAnimation(Character pet, string state)
    {
        CharacterAnimatorController.GoToState(state);
        using var hold = pet.Hold();
        var begunAt = Clock.Seconds + SecondsToBegin;
        // For the first 0.3 seconds progress is not looked at, as the animator may still report
        // the state before. Without an animator the comparison with null is false, and the loop
        // ends after that time.
        while (!hold.IsOver && (Clock.Seconds < begunAt
            || CharacterAnimatorController.GetAnimator()?.CurrentState().NormalizedTime < ShareThatIsPlayed))
        {
            pet.ShowFace();
            yield return Step.NextFrame;
        }
    }
}
