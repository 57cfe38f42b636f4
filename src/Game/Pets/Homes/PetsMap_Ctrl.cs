namespace Pelmora.Pets.Homes;

/// <summary>A plain menu that leads to the hatchery or to the beach.</summary>
public sealed class PetsMap_Ctrl : SlidingDialog
{
    protected override float EnterDelaySeconds => 0.5f;

    public void SelectHatchery() => Managers.LocationManager.GoTo("Hatchery");

    public void SelectHabitat(string habitatId)
    {
        Log.Message($"Selected Habitat: {habitatId}");
        Managers.LocationManager.GoTo("HabitatBeach");
    }
}
