namespace Pelmora.World;

/// <summary>A map in which the child's pets live: it brings them in, welcomes a new one, and lets them ask for things.</summary>
public class Habitat_Environment : EnvironmentMap
{
    private const float FloorReachWithoutBounds = 10;
    private const float PercentLeftWhereTheyAre = 50;
    private const float PercentOfPlacesPassedOver = 25;

    /// <summary>A new pet stands at the front, and not at the very edge: this share of the way from the middle.</summary>
    private const float ShareOfBounds = 0.8f;

    private readonly PetRequests _requests;
    private KivTween.Set? _anim;

    public Habitat_Environment() => _requests = new(this);

    /// <summary>How much larger than elsewhere pets are here.</summary>
    public float PetScale { get; set; } = 1;

    /// <summary>Where the pet that the child comes with is put.</summary>
    public Vector3 TargetPetPosition { get; set; }

    public Template? NewPetEffectPrefab { get; set; }

    /// <summary>The least and the most seconds for which a pet asks.</summary>
    public Vector2 RequestDurationRange { get; set; } = new(300, 420);
    public int MaxRequests { get; set; } = 4;

    /// <summary>The seconds from one new request to the next.</summary>
    public float RequestUpdateInterval { get; set; } = 60;

    /// <summary>The pet that the next habitat is to show, and whether it comes there for the first time.</summary>
    public static string S_TargetPetId { get => Coming.PetId; set => Coming.PetId = value; }
    public static bool S_NewPet { get => Coming.IsNew; set => Coming.IsNew = value; }

    /// <summary>The pet that the child came with, if any.</summary>
    public Character? TargetPet { get; private set; }

    public IReadOnlyList<ActivityRequestInfo> Requests => _requests.Requests;

    /// <summary>The new pet whose arrival is played when the map is entered, until that has ended.</summary>
    protected Character? NewPet { get; set; }

    private static Arrival Coming => App.Current.Get<Arrival>();

    /// <summary>Lets some pets be on the swings and seats of a district already when the child gets there.</summary>
    public static void SeedPetsInInterestingSpawnPoints(string sceneName)
    {
        var scenes = SceneTree.Current;
        // Pets that are carried, held or in the middle of a show are left alone, and so are those on cards and in dialogs.
        var pets = scenes.FindAll<Character>().Where(pet => pet.IsFree && Managers.PetBuilder.IsPet(pet.Id)).ToList();
        var points = scenes.FindAll<PetSpawnOption>().Where(point => DistrictOf(point.Node) == sceneName).ToList();
        Chance.Shuffle(pets);
        Chance.Shuffle(points);
        foreach (var pet in pets)
        {
            if (ProbabilityUtility.DiceRollPasses(PercentLeftWhereTheyAre))
                continue;

            var wasConstrainable = pet.CurrentlyConstrainable;
            pet.CurrentlyConstrainable = true;
            if (!points.Exists(point => !ProbabilityUtility.DiceRollPasses(PercentOfPlacesPassedOver) && point.TrySpawnPet(pet)))
                pet.CurrentlyConstrainable = wasConstrainable;
        }
    }

    public override IEnumerator<Step> Initialize()
    {
        Listen(SignalType.WorldLoadedScene, OnWorldLoadedScene);
        Listen(SignalType.PetDeleted, OnPetDeleted);
        yield return Step.Through(base.Initialize());
    }

    public override void Enter(Action? endAction) => base.Enter(() =>
    {
        if (NewPet.Exists())
            NewPetAnimation();
        endAction?.Invoke();
    });

    public override void Terminate()
    {
        base.Terminate();
        StopListening(SignalType.WorldLoadedScene, OnWorldLoadedScene);
        NewPet = null;
        _requests.TerminateRequests();
    }

    public Character? GetPetCharacter(string petId)
    {
        foreach (var pet in Characters)
        {
            if (pet.Exists() && pet.Id == petId)
                return pet;
        }

        return null;
    }

    /// <summary>The camera goes to this pet when the map is entered.</summary>
    public void SetFocusPet(string petId)
    {
        if (GetPetCharacter(petId) is { } pet)
            SetIntroCameraTarget(pet.Node.Position, pet);
    }

    /// <summary>Anywhere that pets may stand.</summary>
    public Vector3 GetPotentialPetPosition() => NearestNavPosition(NavigableBounds?.Bounds is { Min: var min, Max: var max }
        ? new(Chance.Range(min.X, max.X), Chance.Range(min.Y, max.Y), Chance.Range(min.Z, max.Z))
        : (CharactersContainer ?? Node).Position);

    /// <summary>The place itself when no floor is near.</summary>
    public Vector3 NearestNavPosition(Vector3 position)
    {
        var reach = NavigableBounds is { } box ? (box.Bounds.Size with { X = 0 }).Length() : FloorReachWithoutBounds;
        return FloorMap.Current.Nearest(position, reach) ?? position;
    }

    /// <summary>Hides a pet that has just moved here, until the map is entered.</summary>
    public void NewPetAssignment(string petId)
    {
        if (GetPetCharacter(petId) is not { } pet)
            return;

        NewPet = pet;
        pet.Node.IsSwitchedOn = false;
        if (NavigableBounds?.Bounds is { Center: var center, Size: var size })
        {
            var (place, reach) = (pet.Node.Position, size / 2 * ShareOfBounds);
            pet.PutAt(
                NearestNavPosition(
                    new(Math.Clamp(place.X, center.X - reach.X, center.X + reach.X), place.Y, center.Z - reach.Z)));
        }

        SetIntroCameraTarget(pet.Node.Position, pet);
    }

    /// <inheritdoc cref="PetRequests.StartRequest"/>
    public void StartRequest(Character pet, PetActivityType activity) => _requests.StartRequest(pet, activity);

    protected override IEnumerator<Step> LoadCharacters()
    {
        if (CharactersContainer == null)
            yield break;

        if (Managers.LocationManager.CurrentLocationName.Length > 0)
            FindInhabitants().ForEach(MoveIn);
        yield return Step.NextFrame;
        yield return Step.Through(_requests.LoadRequests());
        yield return Step.Through(base.LoadCharacters());
    }

    /// <summary>
    /// A body of the size of this map that faces the child. None when there is no such pet, or it cannot be built.
    /// </summary>
    protected internal Character? CreatePet(string petId)
    {
        var pets = Managers.PetBuilder;
        if (pets.InstantiatePet(pets.GetUserPet(petId), CharactersContainer)?.Find<Character>() is not { } pet)
            return null;

        pet.Node.Name = petId;
        pet.Grow(PetScale);
        pet.FaceChild();
        return pet;
    }

    private static string DistrictOf(Node node) =>
        WorldEnvironment.S_World_Environment?.GetWorldSceneNameForObject(node) ?? node.Scene.Name;

    private static List<string> FindInhabitants() =>
        [.. RecentPets.Tidy().Union(Managers.PetBuilder.GetUserPetIds()).Take(WorldEnvironment.PetMaxCount)
            .Union(NamesCompanionAttribute.Companions)];

    private void MoveIn(string petId)
    {
        if (CreatePet(petId) is not { } pet)
            return;

        if (petId == S_TargetPetId)
            TargetPet = pet;
        pet.Node.Position = pet == TargetPet ? NearestNavPosition(TargetPetPosition) : GetPotentialPetPosition();
        pet.SetBehaviorEnabled(true);
        Characters.Add(pet);
        Signal.Send(SignalType.WorldPetSpawned, petId);
    }

    private void OnWorldLoadedScene(string sceneName) => SeedPetsInInterestingSpawnPoints(sceneName);

    /// <summary>The pet destroys its node itself. Here it only leaves the list, so that another one can come.</summary>
    private void OnPetDeleted(string petId)
    {
        if (Characters.RemoveAll(pet => pet.IsDestroyed || pet.Id == petId) > 0)
            Signal.Send(SignalType.WorldPetDespawned, petId);
    }

    private void NewPetAnimation()
    {
        Node? effect = null;
        _anim?.Kill();
        _anim = Tween.CreateSet("NewPetAnim", () =>
        {
            (_anim, NewPet) = (null, null);
            effect?.Destroy();
        });
        var track = _anim.AddTrack(0);
        After(0, pet => effect = ShowNewPetEffect(pet));
        After(1.5f, pet =>
        {
            pet.Node.IsSwitchedOn = true;
            pet.Hold(this);
            pet.FaceChild();
            pet.AnimationController.GoToState(AnimNames.PET_HappySpin);
        });
        After(1.5f, pet =>
        {
            if (!pet.IsBehaviorEnabled)
                pet.AnimationController.GoToState(AnimNames.PET_PickMe);
        });
        After(2.4f, pet =>
        {
            if (pet != GetFocusedPet())
                pet.LetGo(this);
        });
        _anim.Play();

        void After(float seconds, Action<Character> step) => track.AddWait(seconds, () =>
        {
            if (NewPet.Exists())
                step(NewPet);
        });
    }

    private Node? ShowNewPetEffect(Character pet)
    {
        if (NewPetEffectPrefab == null)
            return null;

        Managers.SoundManager.PlaySound("Open_Pet_Spawn");
        var effect = NewPetEffectPrefab.Spawn(CharactersContainer);
        (effect.Position, effect.Rotation) = (pet.Node.Position, Quaternion.Identity);
        return effect;
    }

    private sealed class Arrival
    {
        public string PetId { get; set; } = "";
        public bool IsNew { get; set; }
    }
}
