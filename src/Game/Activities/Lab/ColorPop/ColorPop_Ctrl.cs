/*
 * Holds the containers that ColorPopLocation starts and fills, and loads as many objective marks
 * as the location's ObjectiveCount, each tilted by its Setup.
 */
namespace Pelmora.Activities.Lab.ColorPop;

/// <summary>The two containers that want paint, and how many have had theirs.</summary>
public sealed class ColorPop_Ctrl : LabGame_Ctrl
{
    public required ColorPopContainer LeftContainer { get; set; }
    public required ColorPopContainer RightContainer { get; set; }

    public void Load()
    {
        // Objectives that are already there make a second call do nothing.
        if (Objectives.Count > 0 || Managers.LocationManager.GetCurrentLocation<ColorPopLocation>() is not { } location)
            return;
        LoadObjectives("ColorPopObjective_Module", location.ObjectiveCount);
        foreach (var objective in Objectives.OfType<ColorPopObjective>())
            objective.Setup();
    }

    protected override void OnInitialize() => Load();
}
