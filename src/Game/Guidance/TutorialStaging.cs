/*
 * Carries out one tutorial step, chosen by the text of its action type. Do is an iterator, so
 * nothing happens until its caller advances it, and only the journey to pet creation makes the
 * caller wait. The two journeys to a drawing table end their step at once; LayPage or LayPixelPage
 * finishes the work later, when the location manager calls back. The class keeps no state of its
 * own: it changes dialogs, locations and nodes that others hold.
 */
using static Pelmora.Content.DataFiles.TutorialData;

namespace Pelmora.Guidance;

/// <summary>The actions of tutorials that show or hide things in any location, or lead to another.</summary>
internal static class TutorialStaging
{
    [NamesDialog] public const string PeekDialog = "FtuePeekDialog";
    [NamesDialog] private const string BarDialog = "NavigationDialog";
    /// <summary>
    /// With 199 pets the journey to the hatchery still starts; with 200 the guarded case no longer
    /// matches, and the step ends at once without a journey.
    /// </summary>
    private const int MostPets = 200;

    private static DialogManager Dialogs => Managers.DialogManager;
    private static LocationManager Locations => Managers.LocationManager;

    /// <summary>Does nothing for an action that is not one of these.</summary>
    public static IEnumerator<Step> Do(TutorialStep step)
    {
        switch (step.ActionType)
        {
            // Only the first marker found under the id is switched, and none found means nothing
            // happens. As in the next two cases, the comparison with the enabling name gives false
            // for the disabling one.
            case "EnableMarker" or "DisableMarker":
                TutorialManager.GetTutorialMarkers(step.StringData)
                    .FirstOrDefault()?.Node.IsSwitchedOn = step.ActionType == "EnableMarker";
                break;
            case "DisableActivityButtons" or "EnableActivityIcons":
                SwitchAll<ActivitySelector>(step.ActionType == "EnableActivityIcons");
                break;
            case "DisableCanvases" or "EnableCanvases":
                SwitchAll<WorldCanvas>(step.ActionType == "EnableCanvases");
                break;
            case "ShowDialog":
                ShowDialog(step.StringData);
                break;
            // This guarded case has to stand before the plain one, which would otherwise take
            // every "HideDialog". A dialog that is found only has its node switched off; Hide is
            // left for a name that finds none.
            case "HideDialog" when Dialogs.GetDialog(step.StringData) is { } dialog:
                dialog.Node.IsSwitchedOn = false;
                break;
            case "HideDialog":
                Dialogs.Hide(step.StringData);
                break;
            case "DestroyDialog":
                WorldEnvironment.RemoveDialog(step.StringData);
                break;
            case "DisableSplitView":
                Dialogs.Remove(PeekDialog);
                break;
            case "HideNavigation":
                Locations.CurrentLocation?.NavigationStyle = NavigationButtonType.None;
                break;
            case "LaunchPetCreation" when Managers.PetBuilder.PetsList.Count < MostPets:
                var hasEnded = false;
                // The callback ignores whether the child arrived, so a journey that reports
                // failure ends the wait as well.
                Locations.GoTo("Hatchery", _ => hasEnded = true);
                yield return Step.Until(() => hasEnded);
                break;
            case "LaunchCanvasDrawing":
                Locations.GoTo("Coloring", hasArrived => LayPage(hasArrived, step.StringData, step.SecondStringData));
                break;
            case "LaunchPixelArt":
                Locations.GoTo("PixelColoring", hasArrived => LayPixelPage(hasArrived, step.StringData));
                break;
        }
    }

    private static void SwitchAll<T>(bool isOn) where T : Component
    {
        // What is to be switched on is off already, so only then are inactive things searched too.
        // The array completes the search before any node changes.
        foreach (var thing in SceneTree.Current.FindAll<T>(evenInactive: isOn).ToArray())
            thing.Node.IsSwitchedOn = isOn;
    }

    private static void ShowDialog(string name)
    {
        if (name == BarDialog)
        {
            Locations.CurrentLocation?.NavigationStyle = NavigationButtonType.Confirm;
            (Dialogs.GetDialog(name) as INavigationBar)?.SetUp(Locations.CurrentLocationName, NavigationButtonType.Confirm);
            return;
        }

        // HideDialog may have left the node switched off, so it is switched on again before the
        // dialog is shown. The step does not wait for the showing.
        Dialogs.GetDialog(name)?.Node.IsSwitchedOn = true;
        Dialogs.ShowAsync(name);
    }

    /// <summary>
    /// Runs after the journey, so it checks everything afresh: a failed arrival, a location without
    /// a drawing table or an unknown page leaves all as it is.
    /// </summary>
    private static void LayPage(bool hasArrived, string pageId, string canvasId)
    {
        if (!hasArrived || Locations.CurrentLocation is not IDrawingTable table
            || Managers.ArtOrganizer.GetPage(pageId) is not { } page)
            return;
        table.FromWorld = true;
        table.SetColoringLines(page, ColoringType.Coloring);
        Managers.ArtOrganizer.SetWorldCanvasInfo(canvasId, page.Id);
        // A blank page would be written over what the child had coloured when the game was closed.
        table.Surface.SetColoringSavePageId(page.Id, ColoringSerialization.FindColoringSaveFile(page.Id) != null);
    }

    private static void LayPixelPage(bool hasArrived, string pageId)
    {
        if (hasArrived && Locations.CurrentLocation is IPixelTable table
            && Managers.ArtOrganizer.GetPixelPage(pageId) is { } page)
            table.SetPixelData(page);
    }
}
