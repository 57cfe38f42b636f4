/*
 * Pins two pets where they stand and turns them towards its node, which has to lie between them
 * for them to face each other.
 */
namespace Pelmora.Pets.Behaviors;

/// <summary>Stands between two pets that greet, and keeps them in their places, turned to each other.</summary>
public sealed class PetGreetingConstrainer : Component, IConstrainer
{
    private Character? _pet1;
    private Character? _pet2;

    public Node SourceTransform => Node;
    public ConstrainType ConstrainType => ConstrainType.Pet;
    public bool ConstrainScale => false;

    public void ConstrainPets(Character pet1, Character pet2)
    {
        (_pet1, _pet2) = (pet1, pet2);
        Hold(_pet1);
        Hold(_pet2);
    }

    public void ReleaseConstraint(IConstrainable constrainable) => (_pet1, _pet2) = (null, null);

    /// <summary>
    /// Refuses whatever is offered, so pets come in through ConstrainPets.
    /// </summary>
    public bool TryConstrainObject(IConstrainable constrainable) => false;

    private void Hold(Character pet)
    {
        var offset = pet.Node.Position - Node.Position;
        // With the pet at x = 3 and the node at x = 2, the offset is 1 and the pet faces -1,
        // towards the node.
        pet.SetConstrained(this, offset, Angles.Of(Angles.Facing(-offset, Vector3.UnitY)), constrainZRotation: false);
    }
}
