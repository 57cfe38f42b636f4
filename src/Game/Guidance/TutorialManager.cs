namespace Pelmora.Guidance;

/// <summary>Leads the child through what is new to it.</summary>
public sealed class TutorialManager : ManagerBase
{
    /// <summary>The child has been led through all that comes first.</summary>
    public static bool ForcedTutorialComplete => Managers.SaveManager.SaveFile?.SeenTutorials.Contains("PixelArtMoveWorldTutorial") == true;

    /// <summary>True while the tutorial of a freshly loaded location is being chosen.</summary>
    public bool TutorialInitializing { get; private set; }

    /// <summary>The id of the tutorial that leads the child right now; empty for none.</summary>
    public string CurrentRunningTutorial { get; private set; } = "";
    public bool TutorialRunning => CurrentRunningTutorial.Length > 0;

    /// <summary>For whoever works on the game: all that comes first counts as seen.</summary>
    public static void SkipForcedTutorials()
    {
        if (!ForcedTutorialComplete && Managers.SaveManager.SaveFile is { } save)
        {
            save.SeenTutorials =
                ["PetCreation", "CanvasIntro", "ColoringTutorial", "PixelArtWorldTutorial", "PixelArtColoringTutorial", "PixelArtMoveWorldTutorial"];
        }
    }
}
