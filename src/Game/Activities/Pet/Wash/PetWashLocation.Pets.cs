namespace Pelmora.Activities.Pet.Wash;

/// <summary>Who is washed next, and what the tools can do to the pet in the tub.</summary>
public sealed partial class PetWashLocation
{
    /// <summary>What is worn on top of the head stays on.</summary>
    private static readonly AccessoryType[] TakenOff =
        [
            AccessoryType.HEAD, AccessoryType.FACE, AccessoryType.CHEST, AccessoryType.BACK, AccessoryType.COSTUME,
            AccessoryType.FEET,
        ];

    private static readonly PetMaterialType[] Muddy = [PetMaterialType.HEAD, PetMaterialType.BODY];

    /// <summary>From the tub. There a pet waits whose clothes are still being fetched.</summary>
    private static readonly Vector3 OutOfSight = new(5, 0, 0);

    /// <summary>Those who are still to be washed; the last is the next.</summary>
    private readonly List<string> _shuffledPetIds = [];
    private Character? _petCharacter;
    private PetBase? _petBase;
    private HeadLookController? _headLook;
    private float _headLookStrengthTarget;

    public required Node PetContainer { get; set; }

    /// <summary>How pets move while they are here.</summary>
    public required Engine.Animation.StateMachine PetMoves { get; set; }

    /// <summary>Holds a <see cref="WashPetEffectsRoot"/>.</summary>
    public Template? PetEffectsPrefab { get; set; }

    /// <summary>Each pet comes with one kind of mud.</summary>
    public List<Texture> SchmutzTextures { get; set; } = [];

    /// <summary>The suds and drips of the pet; none without one.</summary>
    public WashPetEffectsRoot? PetEffects { get; private set; }

    public Character? GetPet() => _petCharacter;

    public void TriggerPetAnimation(string state) => _petCharacter?.AnimationController.GoToState(state);

    /// <summary>Lets the pet rest, unless it has been asked for something else since.</summary>
    public void EndPetAnimation(string state)
    {
        if (_petCharacter?.AnimationController.GetLastRequestedState() == state)
            TriggerPetAnimation(AnimNames.GENERIC_Idle);
    }

    /// <summary>At 1 the mud is gone.</summary>
    public void SetSchmutzFade(float fraction)
    {
        foreach (var material in Muddy)
            _petBase?.SetMaterialOverlayFade(material, fraction);
    }

    public void EnableHeadLook(Node target, float strength)
    {
        if (_headLook is { } look)
            (look.TargetTransform, look.Enabled, _headLookStrengthTarget) = (target, true, strength);
    }

    public void DisableHeadLook() => _headLookStrengthTarget = 0;

    protected override void Update()
    {
        if (_headLook is not { Enabled: true } look)
            return;
        look.Effect = MathUtils.SmoothedFloat(look.Effect, _headLookStrengthTarget, 0.4f, Clock.DeltaSeconds);
        if (look.Effect < 0.01f)
            (look.Enabled, look.TargetTransform, look.Effect) = (false, null, 0);
    }

    private void ChooseFirstPet()
    {
        InitRandomPetList();
        if (CurrentPetId.Length == 0)
            CurrentPetId = GetRandomPetId();
    }

    /// <summary>
    /// All of the home that the child came from, but not the one that has just become clean. When there is nobody else, those who
    /// live elsewhere come too, the child's own pets first.
    /// </summary>
    private void InitRandomPetList()
    {
        var pets = Managers.PetBuilder;
        pets.FindPetIdsForHabitat(Parent, _shuffledPetIds);
        _shuffledPetIds.Remove(CurrentPetId);
        Chance.Shuffle(_shuffledPetIds);
        if (_shuffledPetIds.Count > 0)
            return;
        var others = pets.PetsList.Select(pet => pet.Id).Where(id => id != CurrentPetId).ToList();
        Chance.Shuffle(others);
        _shuffledPetIds.AddRange(others.OrderByDescending(PetBuilder.IsCompanionPet));
    }

    /// <summary>Empty when there is no other pet, so that the same one comes again.</summary>
    private string GetRandomPetId()
    {
        if (_shuffledPetIds.Count == 0)
            InitRandomPetList();
        if (_shuffledPetIds is not [.., var id])
            return "";
        _shuffledPetIds.Remove(id);
        return id;
    }

    private void Welcome(Character pet)
    {
        (_petCharacter, _petBase, _headLook) = (pet, pet.Find<PetBase>(), pet.Find<HeadLookController>());
        pet.AnimationController.AddRuntimeAnimatorControllerOverrider().Override(PetMoves);
        if (_petBase == null)
        {
            Log.Error($"No PetBase found for petId = {CurrentPetId}!");
        }
        else
        {
            foreach (var type in TakenOff)
                _petBase.RemoveAccessoriesOfType(type);
            InitializeSchmutz(_petBase);
            InitializePetEffects(_petBase);
        }

        StartState(WashState.INTRO);
    }

    private void InitializeSchmutz(PetBase body)
    {
        if (SchmutzTextures.Count == 0)
            return;
        var mud = Chance.Pick(SchmutzTextures);
        foreach (var material in Muddy)
            body.SetMaterialOverlayTexture(material, mud);
    }

    private void InitializePetEffects(PetBase body)
    {
        if (body.GetSocketTransform(PetSocket.HAT) is { } hat)
            PetEffects = PetEffectsPrefab?.Spawn<WashPetEffectsRoot>(hat);
    }

    private void Reset()
    {
        ClearPet();
        Signal.Send(SignalType.PetWashReset);
        RemindOfAllSteps();
        CurrentPetId = GetRandomPetId();
        CallPet();
    }

    private void CallPet() => InstantiatePet(PetContainer, Welcome, OutOfSight);

    private void ClearPet()
    {
        _petCharacter?.Node.Destroy();
        (_petCharacter, _petBase, _headLook, PetEffects) = (null, null, null, null);
    }
}
