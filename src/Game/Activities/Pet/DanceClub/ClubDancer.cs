using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet.DanceClub;

/// <summary>The child's pet with the moves of one of the club's games.</summary>
internal sealed record ClubDancer(Node Node, Animator Animator)
{
    /// <summary>Builds this pet, or the child's first one when there is no such pet. None for a child without pets.</summary>
    public static ClubDancer? Build(string petId, Node parent, StateMachine moves)
    {
        var pets = Managers.PetBuilder;
        if (pets.InstantiatePet(pets.GetUserPet(petId) ?? pets.PetsList.FirstOrDefault(), parent) is not { } body
            || body.Find<Character>()?.AnimationController.GetAnimator() is not { } animator)
        {
            return null;
        }

        body.FindInChildren<ShadowComponent>()?.Sprite.Order = 0;
        body.FindInChildren<CompanionPetAnimation>()?.Enabled = false;
        animator.Machine = moves;
        return new(body, animator);
    }
}
