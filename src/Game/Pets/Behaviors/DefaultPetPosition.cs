namespace Pelmora.Pets.Behaviors;

/// <summary>A place in the world where a pet is waiting when the child comes.</summary>
public sealed class DefaultPetPosition : Component
{
    private Character? _moving;

    /// <summary>The id of the pet. Without one it is any, as long as there are enough to spare.</summary>
    [NamesCompanion] public string TargetPet { get; set; } = "";

    /// <summary>There must be more than so many.</summary>
    public int MinPetsToActivate { get; set; } = 8;

    protected override void OnStart() => Run(FetchPet());

    // Its district may go in the very frame in which the pet is fetched.
    protected override void OnDisabled() => LetGo();

    private IEnumerator<Step> FetchPet()
    {
        yield return Step.Until(static () => WorldEnvironment.S_World_Environment is { Initialized: true });
        var world = WorldEnvironment.S_World_Environment!;
        if (TargetPet.Length == 0 && world.Characters.Count > MinPetsToActivate)
            TargetPet = Chance.Pick(world.Characters).Id;
        if (world.GetPetCharacter(TargetPet) is not { } pet)
            yield break;

        var isLeftBehind = IsLeftBehind(pet, world);
        if (isLeftBehind)
            world.WorldPetDirector.KillActiveCoroutineForPet(pet.Id);
        // Nobody is taken out of the child's hand, or off a swing.
        if (pet.IsFree || isLeftBehind && pet is { CurrentlyConstrained: false, EngagedWithObject: null })
            yield return Step.Through(MovePetToLocation(pet));
    }

    /// <summary>
    /// Whatever it was doing in a district that has gone, nobody is watching. While the world starts, it may be on its way here.
    /// </summary>
    private static bool IsLeftBehind(Character pet, WorldEnvironment world) =>
        Managers.LocationManager.IsReady && pet is { Node.IsActive: true, IsDragging: false, DragEnvObject.IsFalling: false }
        && !WorldEnvironment.SceneLoaded(world.GetWorldSceneNameForObject(pet.Node));

    private IEnumerator<Step> MovePetToLocation(Character pet)
    {
        _moving = pet;
        pet.SetBehaviorEnabled(false);
        yield return Step.NextFrame;
        if (pet is { IsDestroyed: false, IsDragging: false })
            pet.PutAt(Node.Position);
        yield return Step.NextFrame;
        LetGo();
    }

    private void LetGo()
    {
        if (_moving is { IsDestroyed: false, EngagedWithObject: null })
            _moving.SetBehaviorEnabled(true);
        _moving = null;
    }
}
