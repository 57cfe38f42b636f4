/*
 * Sends the child from the map of all sections to the map of one, with a method for each button
 * that passes its names to the shared Select.
 */
namespace Pelmora.Navigation.Bars;

/// <summary>Five plain buttons on the map of all sections, one for each.</summary>
public sealed class TempHomeDialog_Ctrl : SlidingDialog
{
    protected override float EnterDelaySeconds => 0.5f;

    public void SelectColoring() => Select("Coloring", "Coloring", "ColoringMap");
    public void SelectColorLab() => Select("Color Lab", "LabMap", "LabMap");
    public void SelectPets() => Select("Pets", "Pets", "PetsMap");
    public void SelectGames() => Select("Arcade", "Arcade", "ArcadeMap");
    public void SelectReading() => Select("Learning", "LearningMap", "LearningMap");

    private static void Select(string name, string choice, [NamesLocation] string location)
    {
        Log.Message($"Selected {name}");
        // Written before GoTo, while the map is still the current location. If another kind of
        // location is current, only the move happens.
        Managers.LocationManager.GetCurrentLocation<ActivityMapLocation>()?.DestinationChoice = choice;
        Managers.LocationManager.GoTo(location);
    }
}
