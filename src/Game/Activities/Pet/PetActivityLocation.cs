namespace Pelmora.Activities.Pet;

/// <summary>An activity to which the child brings a pet, and from which both go back to where they came from.</summary>
public abstract class PetActivityLocation : ActivityLocation
{
    private string? _currentPetId;

    public override string Parent
    {
        get
        {
            var returnLocation = LocationStateInfo.Get(DestinationKey.ReturnLocation);
            return returnLocation.Length > 0 ? returnLocation : base.Parent;
        }
    }

    public override IReadOnlyList<string> SoundBundles => ["audio/pets"];

    /// <summary>
    /// The pet on stage, to which the next location turns. Until one is built, it is the one that was asked for.
    /// </summary>
    public string CurrentPetId { get => _currentPetId ?? PetId; protected set => _currentPetId = value; }

    protected override IReadOnlyList<InvType> ItemKinds => [InvType.PetPart];

    /// <summary>Who comes in place of a pet that was not named, or is gone.</summary>
    protected virtual PetDefinition? StandIn => Managers.PetBuilder.GetRandomUserPet();

    /// <summary>An override ends with this one.</summary>
    protected override void Initialize()
    {
        Managers.NotificationManager.SchedulePetActivityReminderNotification();
        base.Initialize();
    }

    /// <summary>Builds the pet of <see cref="CurrentPetId"/> or its stand-in, whose id that becomes.</summary>
    /// <param name="built">runs when the pet wears all its things, now or some frames later; never without a pet</param>
    /// <returns>The pet, perhaps not dressed yet. None when the child has no pet.</returns>
    protected Character? InstantiatePet(Node parent, Action<Character>? built = null, Vector3 offset = default)
    {
        if ((Managers.PetBuilder.GetUserPet(CurrentPetId) ?? StandIn) is not { } pet)
            return null;
        CurrentPetId = pet.Id;
        var body = Managers.PetBuilder.InstantiatePet(pet, parent, offset, dressed =>
        {
            if (!dressed.Exists() || IsDestroyed)
                return;
            if (dressed.Find<Character>() is { } character)
                built?.Invoke(character);
            else
                Log.Error($"No Character found for petId = {pet.Id}!");
        });
        body?.FindInChildren<CompanionPetAnimation>()?.Enabled = false;
        return body?.Find<Character>();
    }

    private protected override void BeforeExit()
    {
        base.BeforeExit();
        Managers.LocationManager.SetDestinationData(DestinationKey.FocusPet, CurrentPetId);
    }
}
