namespace Pelmora.World.Holders;

/// <summary>
/// Water on which one pet can float. It sits beside the water's collider; the map lays a pet on it where that falls in.
/// </summary>
public sealed class WaterFloatConstrainer : Component, IConstrainer
{
    private IConstrainable? _currentConstrainable;

    public Node SourceTransform => Node;
    public ConstrainType ConstrainType => ConstrainType.Pet;
    public bool ConstrainScale => false;

    /// <summary>With the head to the left or to the right, by chance.</summary>
    public float ConstrainableRotationY => Node.WorldAngles.Y + (ProbabilityUtility.DiceRollPasses(50) ? -90 : 90);

    public bool CanConstrain() => _currentConstrainable is null or Component { IsDestroyed: true };

    /// <summary>Lets one of the child's pets float where it is, without holding it.</summary>
    public bool TryConstrainObject(IConstrainable constrainable)
    {
        if (!CanConstrain() || constrainable is not Character pet || !Managers.PetBuilder.IsPet(pet.Id))
            return false;
        OnConstrainObject(constrainable);
        return true;
    }

    public void OnConstrainObject(IConstrainable constrainable)
    {
        _currentConstrainable = constrainable;
        (constrainable as Character)?.AnimationController.GoToState(AnimNames.PET_FloatOnBack);
    }

    public void ReleaseConstraint(IConstrainable constrainable) => _currentConstrainable = null;

    // A pond goes with its district, and the pet stays.
    protected override void OnDisabled()
    {
        if (!CanConstrain() && _currentConstrainable is { CurrentlyConstrained: true } floating)
            floating.ReleaseConstrained(reset: true, enableBehavior: true);
    }
}
