/*
 * Opens a touched work and brings the child back to the wall afterwards. ViewArtWork puts up the
 * loading screen, and Open picks a loader by type: LoadDrawing rebuilds the painting on the table,
 * LoadPhoto shows a picture that is already in memory. Both report to ColoringPageLoaded, which
 * shows the buttons over the work or, on failure, closes the viewer. The fields filled on the way
 * tell the saving and deleting code which work is meant. GoBackToWall ends each visit and lets
 * frames be touched again.
 */
namespace Pelmora.Creations.Gallery;

// A work that the child looks at: a drawing on a table, a photo in its frame.
public sealed partial class GalleryLocation
{
    /// <summary>
    /// Null for free drawings and photos, which have no catalogue page. CloseViewer clears it, or
    /// the next free drawing would get the lines of the page before.
    /// </summary>
    private ColoringPage? _currentPage;
    private string _currentArtID = "";
    /// <summary>
    /// Filled at once for a photo, but for a drawing only when it is captured for saving.
    /// </summary>
    private Texture? _currentArtwork;
    /// <summary>
    /// Set when loading ends, later than the id, and so before the buttons that save and delete can
    /// appear.
    /// </summary>
    private ArtType _currentArtType;
    private ColoringType _currentColoringType;
    private FrameTask[] _toolLoads = [];

    /// <summary>The table on which drawings are shown, with all that is around it.</summary>
    public required Node ColoringUI { get; set; }
    public required SurfaceManager SurfaceMgr { get; set; }

    // Seen with glowing paint only.
    public required Node GlowCamera { get; set; }
    public required Node GlowOverlay { get; set; }
    public required Node GlowBackground { get; set; }

    /// <summary>From the touch of a frame until the child is back before the wall.</summary>
    public bool IsViewing { get; private set; }

    /// <summary>As small as it hangs on the wall.</summary>
    public Picture? ViewedWork => _orderedArt.Find(art => art.PageId == _currentArtID)?.Thumb;

    public void ViewArtWork(string pageId, ArtType type)
    {
        // A second touch is dropped while a work is open or opening. A path that gives up must
        // therefore reach GoBackToWall, or no frame would answer again.
        if (IsViewing || IsLeaving)
            return;
        IsViewing = HidesWayBack = true;
        Hints.Complete(HintStep.TapPicture);
        SurfaceMgr.Lines?.IsGlow = false;
        Managers.DialogManager.Hide("QuickNavDialog");
        Managers.DialogManager.ShowLoading(_ =>
        {
            // The child may have left while the loading screen came up.
            if (!IsActive)
                return;
            ShowGlow(false);
            // Types without a loader, such as MoldArt, give null and lead straight back to the
            // wall.
            if (Open(pageId, type) is { } opening)
                Run(opening);
            else
                GoBackToWall();
        });
        Managers.SoundManager.PlaySound("General_Button_Press");
    }

    public void ColoringPageLoaded(bool success, ArtType type)
    {
        _currentArtType = type;
        Managers.DialogManager.Hide("LoadingScreen");
        if (!success)
        {
            CloseViewer();
            this.PlayOwnSound("Gallery_Damaged");
            return;
        }

        ShowDialog("ArtWorkViewDialog");
        if (_currentPage != null)
            Log.Message($"Now Viewing Page: {_currentPage.Id}");
    }

    public void CloseViewer()
    {
        (_currentPage, _currentArtwork) = (null, null);
        // A photo opens without the table, which may then never have been prepared.
        if (SurfaceMgr.IsReady)
            SurfaceMgr.HandleRefreshColoringPage();
        ShowGlow(false);
        ShowTable(false);
        // A photo has both dialogs open and a drawing only the second, yet both kinds are closed
        // here.
        Managers.DialogManager.Remove("PetPortraitDialog");
        Managers.DialogManager.Remove("ArtWorkViewDialog");
        GoBackToWall();
    }

    private IEnumerator<Step>? Open(string id, ArtType type) => type switch
    {
        ArtType.ColoringArt => LoadColoringPage(id),
        ArtType.FreeDrawArt => LoadFreeDrawPage(id),
        ArtType.PetPhoto => LoadPetArtPage(id),
        ArtType.PetSelfie => LoadPetSelfiePage(id),
        ArtType.FreeDrawGlowArt => LoadFreeDrawGlowPage(id),
        ArtType.GlowArt => LoadGlowColoringPage(id),
        ArtType.ARCapture => LoadARCapturePage(id),
        _ => null,
    };

    private IEnumerator<Step> LoadFreeDrawPage(string id) => LoadDrawing(id, ArtType.FreeDrawArt, ColoringType.FreeDraw);
    private IEnumerator<Step> LoadFreeDrawGlowPage(string id) =>
        LoadDrawing(id, ArtType.FreeDrawGlowArt, ColoringType.FreeDrawGlow);
    private IEnumerator<Step> LoadColoringPage(string id) => LoadDrawing(id, ArtType.ColoringArt, ColoringType.Coloring);
    private IEnumerator<Step> LoadGlowColoringPage(string id) => LoadDrawing(id, ArtType.GlowArt, ColoringType.GlowColoring);
    private IEnumerator<Step> LoadPetArtPage(string id) => LoadPhoto(id, ArtType.PetPhoto);
    private IEnumerator<Step> LoadPetSelfiePage(string id) => LoadPhoto(id, ArtType.PetSelfie);
    private IEnumerator<Step> LoadARCapturePage(string id) => LoadPhoto(id, ArtType.ARCapture);

    private IEnumerator<Step> LoadDrawing(string id, ArtType type, ColoringType coloringType)
    {
        (_currentArtID, _currentColoringType) = (id, coloringType);
        var isGlow = coloringType is ColoringType.FreeDrawGlow or ColoringType.GlowColoring;
        SurfaceMgr.Lines?.IsGlow = isGlow;
        if (coloringType is ColoringType.Coloring or ColoringType.GlowColoring)
        {
            // Only these two kinds take their lines from the catalogue. If the page is no longer
            // there, the child goes back to the wall without a message.
            _currentPage = Managers.ArtOrganizer.GetPage(id);
            if (_currentPage == null)
            {
                GoBackToWall();
                yield break;
            }
        }

        // Costly the first time only: while the table stays ready, later drawings skip it.
        if (!SurfaceMgr.IsReady)
            yield return Step.Through(PrepareTable());
        // The child may have left meanwhile, and all tools are given back.
        if (!SurfaceMgr.IsReady)
            yield break;
        ShowTable(true);
        SurfaceMgr.ResetEffects();
        yield return Step.NextFrame;
        if (_currentPage != null)
            SurfaceMgr.SetColoringLines(_currentPage);
        yield return Step.NextFrame;
        // Deserialize is given no id, so the work to be read has to be named before it.
        SurfaceMgr.SetColoringSavePageId(id, needsDeserialization: true);
        yield return Step.NextFrame;
        SurfaceMgr.Deserialize(success =>
        {
            // It darkens the paper, which has its own colour again by now.
            ShowGlow(isGlow);
            // Comes after ShowGlow, because a failure closes the viewer and switches the glow off;
            // the other way round it would stay on before the wall.
            ColoringPageLoaded(success, type);
        });
    }

    private IEnumerator<Step> LoadPhoto(string id, ArtType type)
    {
        _currentArtID = id;
        // The picture comes from the list that hangs on the walls. A missing work, one without a
        // picture and one that shows DamagedPhoto all count as failed.
        if (_orderedArt.Find(art => art.PageId == id) is not { Thumb: { } photo } || photo == DamagedPhoto)
        {
            ColoringPageLoaded(false, type);
            yield break;
        }

        // ShowTable is not called to open a photo, so walking is stopped here; CloseViewer allows
        // it again through ShowTable(false).
        Env.ToggleEnableInputs(false);
        _currentArtwork = photo.Texture;
        // The buttons are shown only once this dialog has loaded, so they come to lie over the
        // photo; a null dialog counts as a failure.
        ShowDialog<PetPortrait_Ctrl>(
            "PetPortraitDialog",
            dialog =>
            {
                dialog.SetData(photo, id);
                // The way back from it lies on the dialog above.
                dialog.CloseButton.IsSwitchedOn = false;
            },
            loaded: dialog => ColoringPageLoaded(dialog != null, type));
    }

    /// <summary>Brings all tools with which the child may have drawn. They are many, and the museum opens without them.</summary>
    private IEnumerator<Step> PrepareTable()
    {
        // All kinds load side by side, and the wait ends with the last of them.
        _toolLoads = [.. DrawingContent.Kinds.Select(kind => Run(Managers.Inventory.LoadType(kind)))];
        yield return Step.AfterAll(_toolLoads);
        // Leaves the table unprepared, which LoadDrawing notices when it asks IsReady a second
        // time.
        if (!IsActive)
            yield break;
        ColoringUI.IsSwitchedOn = true;
        SurfaceMgr.OnlyShows = true;
        SurfaceMgr.Initialize();
        SurfaceMgr.DisableInputs();
        SurfaceMgr.AllowPinch(false);
    }

    /// <summary>While the table is in view, nothing else needs to be drawn, and no finger walks on.</summary>
    private void ShowTable(bool isShown)
    {
        // Input and the room's camera go together, opposite to the table and its camera, so one of
        // the two views is drawn at a time.
        Env.ToggleEnableInputs(!isShown);
        (ColoringUI.IsSwitchedOn, SurfaceMgr.MainCamera.Enabled, Env.EnvCam.Enabled) = (isShown, isShown, !isShown);
    }

    private void ShowGlow(bool isShown) =>
        (GlowCamera.IsSwitchedOn, GlowOverlay.IsSwitchedOn, GlowBackground.IsSwitchedOn) = (isShown, isShown, isShown);

    private void GoBackToWall()
    {
        IsViewing = HidesWayBack = false;
        Managers.DialogManager.Hide("LoadingScreen");
    }
}
