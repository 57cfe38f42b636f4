namespace Pelmora.Creations.PhotoPages;

// The page goes into the child's own book.
public sealed partial class CreateAPageLocation
{
    [NamesText] private const string NotSaved = "create-a-page-not-saved";

    public CreativityRewardSize RewardSize { get; set; } = CreativityRewardSize.Small;

    /// <summary>Rains on the page once it is kept.</summary>
    public required Particles Confetti { get; set; }

    public void HandleSave()
    {
        if (!IsDecorating)
            return;
        if (SaveNewPage(mayWait: false) is not { } page)
        {
            // The page is still there, and can be saved once there is room.
            Say("CreateAPage_NotSaved");
            GenericMessage_Ctrl.Show("Sorry!", Managers.LocalizationManager.GetText(NotSaved));
            return;
        }

        ChangeCreateStateTo(State.Finishing);
        Managers.DialogManager.Hide(HudDialog);
        StopOnboardingPrompt(CreateAPageOnboardingStep.TapToSave, force: true);
        Confetti.Play();
        Signal.Send(SignalType.ActivityComplete, "CreateAPage");
        PayDust(RewardSize, result =>
        {
            if (result != CreativityFillReturnType.RewardLink)
                ShowInBook(page);
        });
    }

    /// <summary>A page on which there is anything is not given up.</summary>
    protected override void KeepUnfinished()
    {
        if (_createState.Is(State.Finishing) || !HasPhoto && SurfaceMgr.Stickers is not { HasStickers: true })
            return;
        // The child may be cutting its photo, or taking another.
        SurfaceMgr.EnableStickerSurface(exclusive: true);
        SaveNewPage(mayWait: true);
        if (PhotoCanvas.IsSwitchedOn)
            HideDesign();
    }

    private void ShowInBook(string page)
    {
        if (IsLeaving)
            return;
        Managers.LocationManager.SetDestinationData(DestinationKey.SelectedPage, page);
        Managers.LocationManager.SetDestinationData(DestinationKey.SelectedBook, "1");
        LeaveTo("BookBrowser");
    }

    /// <summary>Gives the id of the page; none when it could not be written.</summary>
    /// <param name="mayWait">Nothing else is left of the page, so one that the disk does not take stays in memory and is
    /// listed.</param>
    private string? SaveNewPage(bool mayWait)
    {
        var id = ColoringSerialization.GenerateUserCreatedPageId();
        var picture = ColoringSerialization.GetUserCreatedPagePath(id, ColoringType.CYOP);
        var thumbnail = ColoringSerialization.GetUserCreatedPageThumbnailPath(id, ColoringType.CYOP);
        SurfaceMgr.Stickers!.DeselectSticker();
        var (width, height) = SurfaceMgr.Coloring.CalculateRenderTextureSize();
        PaperImageObject.IsSwitchedOn = false;
        var isWritten = ColoringSerialization.TryToWrite(
            picture, () => ImageCapturer.CaptureJPG(SurfaceMgr.CaptureCamera!, width, height, picture, quality: 100));
        PaperImageObject.IsSwitchedOn = true;
        isWritten &= ColoringSerialization.TryToWrite(thumbnail, () => SurfaceMgr.CaptureThumbnail(thumbnail, asPng: false));
        if (!isWritten && !mayWait)
        {
            ColoringSerialization.DeleteColoringPageTemplate(id, ColoringType.CYOP);
            return null;
        }

        Managers.ArtOrganizer.SaveUserColoringPage(id, "CreateAPage", picture, thumbnail, ColoringType.CYOP);
        Managers.UnlocksManager.AddUnlockedItem(InvType.Page, id, UnlockType.Default, isNew: true);
        return id;
    }
}
