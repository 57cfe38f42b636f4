namespace Pelmora.World;

/// <summary>
/// Brings back the pets that have no floor under their feet although their district is there: one that was let go of between two
/// districts, left behind by a ride, or saved at a place that is no more.
/// </summary>
public sealed class StrayPets : Component
{
    private const float SecondsBetweenLooks = 1;
    private const float FarthestFloor = 40;

    public required WorldEnvironment World { get; set; }

    protected override void OnEnabled() => Run(LookAfterThem());

    private IEnumerator<Step> LookAfterThem()
    {
        while (true)
        {
            yield return Step.Seconds(SecondsBetweenLooks);
            foreach (var pet in World.Characters)
            {
                if (pet is { IsFree: true, Agent.IsOnFloor: false } && World.GetWorldSceneNameForObject(pet.Node) is var district
                    && WorldEnvironment.SceneLoaded(district))
                    BringBack(pet, district);
            }
        }
    }

    private void BringBack(Character pet, string district)
    {
        var floors = FloorMap.Current;
        var near = floors.Nearest(pet.Node.Position, FarthestFloor);
        if (near != null && pet is { CharacterVisibility.IsVisible: true, DragEnvObject: { } drag })
        {
            drag.DragVelocity = Vector3.Zero;
            World.ForceDropObject(drag);
        }
        else if ((near ?? floors.Nearest(District.Named(district)?.Landing ?? World.CameraPosition, FarthestFloor)) is { } place)
        {
            pet.PutAt(place);
        }
    }
}
