/*
 * Turns a finger's drag into a hold on the pet and a tap into a selection. A drag runs through
 * StartDrag, Drag, EndDrag and EndDrop, and the hold taken in the first is given back in the last,
 * so the pet stays held between release and landing. PetPortal and PetTickleInteraction listen to
 * OnSelect and OnDrag to break off what they were doing or to begin.
 */
namespace Pelmora.Pets.Behaviors;

/// <summary>What the child picks a pet up by.</summary>
public sealed class PetDrag : EnvObject
{
    public required Character Pet { get; set; }
    public string PickedUpState { get; set; } = "PickedUp";
    public string IdleState { get; set; } = "Idle";
    public bool IsSelected { get; private set; }

    public Listeners<Action<Character>> OnSelect { get; } = new();

    /// <summary>It was picked up.</summary>
    public Listeners<Action<Character>> OnDrag { get; } = new();

    /// <summary>Until now its node has slept, with all that a pet needs only in a map.</summary>
    public override void Initialize(EnvironmentMap map)
    {
        Node.IsSwitchedOn = true;
        base.Initialize(map);
    }

    public override void StartDrag(Vector2 position)
    {
        base.StartDrag(position);
        // Leaves its seat before the new hold is taken, with its behavior kept off, as the drag
        // takes over at once.
        Pet.ReleaseConstrained(reset: false, enableBehavior: false);
        Pet.CurrentlyConstrainable = false;
        Pet.Hold(this);
        Pet.AnimationController.GoToState(PickedUpState);
        ShadowManager?.Node.LocalRotation = Quaternion.Identity;
        // Listeners find the pet already held by this drag. A portal that cancels its transfer
        // lets go under its own key, which leaves this hold in place.
        OnDrag.Tell(Pet);
        IsSelected = true;
        RecentPets.PutFirst(Pet.Id);
    }

    public override void Drag(Vector2 position, Vector2 delta)
    {
        base.Drag(position, delta);
        // Asks again only if something else has requested another state since, not at each move.
        if (Pet.AnimationController.GetLastRequestedState() != PickedUpState)
            Pet.AnimationController.GoToState(PickedUpState);
        Pet.RotateTowards(-Vector3.UnitZ, Vector3.UnitY);
    }

    public override void EndDrag(Vector2 position)
    {
        // Set before the base call, so that the pet can be constrained again while the release is
        // handled.
        Pet.CurrentlyConstrainable = true;
        base.EndDrag(position);
        Pet.AnimationController.GoToState(IdleState);
    }

    public override void EndDrop()
    {
        base.EndDrop();
        IsSelected = false;
        Pet.LetGo(this);
        Signal.Send(SignalType.TriggerInvestigate, new InvestigateInfo { TargetCharacter = Pet, Range = 6, ArriveDist = 1 });
        // Who has landed in a seat or on the water has no shadow.
        if (!ShadowManager.Exists() || Pet.CurrentlyConstrained)
            return;
        ShadowManager.Node.IsSwitchedOn = ShadowManager.Sprite.Node.IsSwitchedOn = true;
        (ShadowManager.Node.LocalPosition, ShadowManager.Node.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
    }

    public void SelectPet()
    {
        Log.Message("Selected Pet!");
        // An engaged pet is not marked as selected and OnSelect stays silent, so a tap does not
        // make it play.
        if (Pet.EngagedWithObject.Exists())
        {
            Log.Message("Pet engaged with object, ignoring selection!");
            return;
        }

        IsSelected = true;
        Map?.FocusPet(Pet);
        OnSelect.Tell(Pet);
    }

    public void DeselectPet()
    {
        Log.Message("Un Select Pet!");
        IsSelected = false;
    }
}
