namespace Pelmora.Pets.Behaviors;

/// <summary>A place in the world where a pet is waiting when the child comes.</summary>
public sealed class DefaultPetPosition : Component
{
    /// <summary>The id of the pet. Without one it is any, as long as there are enough to spare.</summary>
    [NamesCompanion] public string TargetPet { get; set; } = "";

    /// <summary>Without an id, a pet comes only when the world has more of them than this.</summary>
    public int MinPetsToActivate { get; set; } = 8;

    protected override void OnStart() => Run(FetchPet());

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
        using var hold = pet.Hold();
        yield return Step.NextFrame;
        if (!hold.IsOver)
            pet.PutAt(Node.Position);
        yield return Step.NextFrame;
    }
}
