namespace Pelmora.Creations.PhotoPages;

// A photo whose parts can be rubbed out, and that then becomes a sticker.
public sealed partial class CreateAPageLocation
{
    private bool _isCutting;

    /// <summary>Shown while the child rubs.</summary>
    public required Node PhotoRubber { get; set; }

    /// <summary>The page is made of a photo, and not of stickers alone.</summary>
    public bool HasPhoto => SurfaceMgr.Stickers?.PageImage is { Node.IsSwitchedOn: true } && PhotoMgr.FinalTexture != null;

    /// <summary>Something lies there that can be rubbed out.</summary>
    public bool HasToCut => HasPhoto || CutOuts.Find(HasPhoto) != null;

    private PhotoCutOuts CutOuts => field ??= new(SurfaceMgr);

    public void CutPhoto()
    {
        if (IsDecorating && HasToCut)
            TransitionToPhotoModify(CutOuts.TakeWhole(HasPhoto) ?? PhotoMgr.FinalTexture!);
    }

    /// <summary>For any control that has a photo to offer.</summary>
    public void TransitionToPhotoModify(Texture photo)
    {
        Log.Warning("Modify Photo!", isRoutine: true);
        _isCutting = PhotoRubber.IsSwitchedOn = true;
        StopOnboardingPrompt(CreateAPageOnboardingStep.TapToSave, force: true);
        Managers.DialogManager.Hide(HudDialog);
        ShowDialog(ModifyDialog);
        Say("CreateAPage_CutOut");
        StartOnboardingDelayPrompt(10, CreateAPageOnboardingStep.RubOut);
        PhotoMgr.Deactivate();
        PhotoCanvas.IsSwitchedOn = false;
        DesignCanvas.IsSwitchedOn = true;
        SurfaceMgr.EnableColoringSurface(exclusive: true);
        // The pictures on the page stay in sight, or the child takes them for lost.
        CutOuts.HideWhole();
        CutOuts.ShowThroughPictures(true);
        SurfaceMgr.Coloring.DrawFullscreenTextureToSurface(photo);
        // No colour was chosen here, and an eraser without one rubs nothing out.
        SurfaceMgr.Coloring.SetBrushColor(Color.White);
        ShowWholeSheet();
    }

    /// <summary>What is left of the photo becomes a sticker. One that was not touched stays the page.</summary>
    public void LeavePhotoModify()
    {
        if (!_isCutting || IsLeaving)
            return;
        Log.Message("Start Photo Modification");
        CutOut();
        PutRubberAway(() =>
        {
            ShowDesign();
            ShowDesignTools();
        });
    }

    /// <summary>Takes another photo instead. What is left of this one waits until there is another.</summary>
    public void GoBackToPhotoFromModify()
    {
        if (!_isCutting || IsLeaving)
            return;
        CutOut();
        PutRubberAway(() => ChangeCreateStateTo(State.Loading));
    }

    /// <summary>The child leaves before what it has cut out lies on the page.</summary>
    private void FinishCutting()
    {
        if (_isCutting)
            CutOut();
        if (CutOuts.AreRubbed)
            ShowDesign();
    }

    private void CutOut()
    {
        SurfaceMgr.Coloring.FinishStroke();
        _isCutting = false;
        CutOuts.ShowThroughPictures(false);
        CutOuts.Cut();
    }

    private void PutRubberAway(Action then)
    {
        PhotoRubber.IsSwitchedOn = false;
        StopOnboardingPrompt(CreateAPageOnboardingStep.RubOut, force: true);
        StopOnboardingPrompt(CreateAPageOnboardingStep.TapToSave, force: true);
        Managers.DialogManager.Remove(ModifyDialog, _ =>
        {
            if (IsLeaving)
                return;
            SurfaceMgr.Coloring.RefreshColoringPage();
            then();
        });
    }
}
