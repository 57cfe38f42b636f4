namespace Pelmora.Creations.PhotoPages;

// The page goes into the child's own book.
public sealed partial class CreateAPageLocation
{
    [NamesText] private const string NotSaved = "create-a-page-not-saved";

    // The meter comes down over the upper edge of the window, and the page is to be seen whole below it.
    private const float ZoomBelowMeter = 0.68f;
    private static readonly Vector2 ViewBelowMeter = new(0, 130);

    private readonly string _pageId = ColoringSerialization.GenerateUserCreatedPageId();

    public CreativityRewardSize RewardSize { get; set; } = CreativityRewardSize.Small;

    /// <summary>Rains once the page is kept.</summary>
    public required Particles Confetti { get; set; }

    public bool IsEmpty =>
        !HasPhoto && !_isCutting && !CutOuts.AreRubbed && SurfaceMgr.Stickers is not { HasStickers: true };

    public void HandleSave()
    {
        if (!IsDecorating)
            return;
        if (IsEmpty)
        {
            // There is nothing to keep yet, but this could be on it.
            Managers.DialogManager.GetActiveDialog<CreateAPageHUD_Ctrl>(HudDialog)?.SelectLineArt();
            return;
        }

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
        SurfaceMgr.GlideTo(ZoomBelowMeter, ViewBelowMeter);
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
        if (_createState.Is(State.Finishing))
            return;
        FinishCutting();
        if (IsEmpty)
        {
            ColoringSerialization.DeleteColoringPageTemplate(_pageId, ColoringType.CYOP);
            return;
        }

        // The child may be looking at its photo with the rubber in hand, or taking another.
        SurfaceMgr.EnableStickerSurface(exclusive: true);
        SaveNewPage(mayWait: true);
        if (PhotoCanvas.IsSwitchedOn)
            HideDesign();
    }

    /// <summary>Computers get switched off in the middle of a page.</summary>
    private void KeepMeanwhile()
    {
        // What is on the disk stays there while the child sees only a part of the page.
        if (!IsDecorating && !_isCutting || IsEmpty || SurfaceMgr.StickerCanvas is not { IsSwitchedOn: true })
            return;
        SurfaceMgr.Stickers!.ShowControls(false);
        CutOuts.ShowThroughPictures(false);
        ColoringSerialization.WritePageMeanwhile(
            _pageId, ColoringType.CYOP, CapturePage(isSmooth: false), SurfaceMgr.CaptureCamera!);
        CutOuts.ShowThroughPictures(_isCutting);
        SurfaceMgr.Stickers.ShowControls(true);
    }

    private Texture CapturePage(bool isSmooth)
    {
        var (width, height) = SurfaceMgr.Coloring.CalculateRenderTextureSize();
        PaperImageObject.IsSwitchedOn = false;
        var page = ImageCapturer.CaptureImage(SurfaceMgr.CaptureCamera!, width, height, isSmooth: isSmooth);
        PaperImageObject.IsSwitchedOn = true;
        return page;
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
        SurfaceMgr.Stickers!.DeselectSticker();
        if (!ColoringSerialization.WritePage(
            _pageId, ColoringType.CYOP, CapturePage(isSmooth: true), SurfaceMgr.CaptureCamera!, mayWait))
            return null;
        Managers.ArtOrganizer.SaveUserColoringPage(
            _pageId, "CreateAPage", ColoringSerialization.GetUserCreatedPagePath(_pageId, ColoringType.CYOP),
            ColoringSerialization.GetUserCreatedPageThumbnailPath(_pageId, ColoringType.CYOP), ColoringType.CYOP);
        Managers.UnlocksManager.AddUnlockedItem(InvType.Page, _pageId, UnlockType.Default, isNew: true);
        return _pageId;
    }
}
