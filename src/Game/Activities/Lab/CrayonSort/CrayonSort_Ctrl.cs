/*
 * Fills the bar with one open mark per objective of the current location; marks already there are
 * kept, not replaced.
 */
namespace Pelmora.Activities.Lab.CrayonSort;

/// <summary>Shows how many boxes are full.</summary>
public sealed class CrayonSort_Ctrl : LabGame_Ctrl
{
    public void Load()
    {
        if (Objectives.Count == 0 && Managers.LocationManager.GetCurrentLocation<CrayonSortLocation>() is { } location)
            LoadObjectives("CrayonSortObjective_Module", location.ObjectiveCount);
    }

    protected override void OnInitialize() => Load();
}
