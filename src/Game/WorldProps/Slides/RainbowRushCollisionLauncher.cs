namespace Pelmora.WorldProps.Slides;

/// <summary>The rainbow slide in the clouds: the pet that the child sends down it goes on into the rainbow rush.</summary>
public sealed class RainbowRushCollisionLauncher : Slide
{
    /// <summary>The sign beside it.</summary>
    public required ActivitySelector ActivitySelector { get; set; }

    /// <summary>Pets that only stray here, or that nobody has chosen, are not taken along.</summary>
    public override bool CanConstrain(IConstrainable? constrainable) =>
        base.CanConstrain(constrainable) && FindPet(constrainable)?.DragEnvObject is PetDrag { IsSelected: true };

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        if (FindPet(constrainable) is not { } pet)
        {
            constrainable.ReleaseConstrained(reset: false, enableBehavior: true);
            return;
        }

        Managers.LocationManager.SetDestinationData(DestinationKey.PetId, pet.Id);
        ActivitySelector.OnSelectNoPetSelector();
        base.OnConstrainObject(constrainable);
    }

    private static Character? FindPet(IConstrainable? constrainable) => constrainable?.SceneObject.FindInParents<Character>();
}
