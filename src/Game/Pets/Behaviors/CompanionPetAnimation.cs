/*
 * Waits for the companion's model to come into view, then holds the pet and plays the state that
 * belongs to its id. OnVisibilityChanged starts AnimateRoutine, and _animateCoroutine stays set
 * until the rest is over, so coming into view again meanwhile starts nothing. A full round takes 1
 * + 3 + 10 = 14 seconds.
 */
namespace Pelmora.Pets.Behaviors;

/// <summary>Lets a companion do what only it can do when the child comes upon it in the world.</summary>
public sealed class CompanionPetAnimation : Component
{
    private const float SecondsToBeSeen = 1;
    private const float SecondsOfPerformance = 3;
    private const float SecondsOfRest = 10;

    private Character? _character;
    private FrameTask? _animateCoroutine;
    private string _petId = "";

    protected override void OnStart()
    {
        _character = Node.FindInParents<Character>();
        _petId = _character?.Id ?? "";
        _character?.ModelObject.FindInChildren<Model>()?.VisibilityChanged += OnVisibilityChanged;
    }

    private void OnVisibilityChanged(bool isVisible)
    {
        // Skipped for a pet that is called somewhere or that the director is steering, since a
        // performance would hold it up.
        if (isVisible && IsRunning && _animateCoroutine == null && PetBuilder.IsCompanionPet(_petId)
            && _character is { IsAttracted: false }
            && WorldEnvironment.S_World_Environment is { } world
            && !world.WorldPetDirector.PetIsControlledByWorldPetDirector(_petId))
            _animateCoroutine = Run(AnimateRoutine());
    }

    private IEnumerator<Step> AnimateRoutine()
    {
        yield return Step.Seconds(SecondsToBeSeen);
        // On a card of the picker it has no legs, and only stands there.
        if (_character is { IsFree: true, Agent.IsDestroyed: false } character)
        {
            // The hold ends with this block, before the rest, so the pet is free again during
            // those ten seconds.
            using var hold = character.Hold();
            var state = _petId switch
            {
                "CompanionHuey" => AnimNames.PET_Huey,
                "CompanionPrism" => AnimNames.PET_Prism,
                "CompanionTibbit" => AnimNames.PET_Tibbit,
                _ => null,
            };
            if (state != null)
                character.AnimationController.GoToState(state);
            yield return Step.Seconds(SecondsOfPerformance);
        }

        // A pet that was not free rests as well, so its next chance comes after 1 + 10 seconds.
        yield return Step.Seconds(SecondsOfRest);
        _animateCoroutine = null;
    }
}
