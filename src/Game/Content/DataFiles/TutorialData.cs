namespace Pelmora.Content.DataFiles;

/// <summary>The tutorials, and where they begin.</summary>
public sealed class TutorialData : DataFile
{
    public List<Tutorial> Tutorials = [];

    /// <summary>
    /// Steps that a child is led through once. The save remembers its id, so one that has shipped stays for good.
    /// </summary>
    public sealed class Tutorial : BaseData
    {
        /// <summary>What must be so before it runs; empty for nothing.</summary>
        [NamesOneOf(
            "TutorialComplete", "HasNoPets", "ThirdToFifthSession", "SixthToEighthSession", "NinthAndAboveSession",
            MayBeEmpty = true)]
        public string PreReq = "";

        /// <summary>The other tutorial, for "TutorialComplete".</summary>
        [NamesEntry(nameof(Tutorials), MayBeEmpty = true)] public string PreReqDataString = "";

        /// <summary>Of those that are due in a scene, the highest runs.</summary>
        public int Priority;

        /// <summary>It begins when this has loaded; empty for one that a thing in the world begins.</summary>
        [NamesAsset<SceneContent>(MayBeEmpty = true)] public string Scene = "";
        public bool Enabled;

        /// <summary>They run behind the loading screen, so none may wait for that or for the menu of the world.</summary>
        public List<TutorialStep> PreLoadSteps = [];
        public List<TutorialStep> Steps = [];
    }

    /// <summary>An action, which says what its arguments mean, and a line that is spoken meanwhile.</summary>
    public sealed class TutorialStep
    {
        [NamesOneOf(
            // Known to the TutorialManager,
            "Wait", "WaitForPointerUp", "WaitForLoadingScreen", "WaitForScene", "WaitForUndoReady", "WaitForItemInCamera",
            "TapMarker", "ShowDragOnMarker", "ShowVerticalDragOnMarker",
            // the TutorialStaging
            "EnableMarker", "DisableMarker", "EnableActivityIcons", "DisableActivityButtons", "EnableCanvases", "DisableCanvases",
            "ShowDialog", "HideDialog", "DestroyDialog", "DisableSplitView", "HideNavigation",
            "LaunchPetCreation", "LaunchCanvasDrawing", "LaunchPixelArt",
            // and the TutorialWorldStaging.
            "ZoomOutCamera", "PanCamera", "SetCameraPosition", "EnableCameraMovement", "DisableCameraMovement",
            "WaitForQuickNavClose", "ShowQuickNav", "EnableQuickNav", "HideWorldUI", "TagPixelArt", "DisablePets", "PlacePet",
            "PetGoToPosition", "ShowPetActivity")]
        public string ActionType = "";
        public string StringData = "";
        public string SecondStringData = "";
        public string? ThirdStringData;
        public float FloatData;
        public bool BoolData;
        public Vector3 Vector3Data;

        /// <summary>Where alone a drag leads, if not a little to and fro.</summary>
        public Vector3 WayData;

        /// <summary>Touches reach the game during this step.</summary>
        public bool DontBlockInput;
        public bool UsePinch;
        [NamesSound(MayBeEmpty = true)] public string SoundName = "";

        /// <summary>A step with a line lasts at least these seconds.</summary>
        public float SoundLength;

        /// <summary>The crayon who says the line; the blue one when it is empty.</summary>
        [NamesOneOf("Pink", "Blue", MayBeEmpty = true)] public string TutorialCharacter = "";
    }
}
