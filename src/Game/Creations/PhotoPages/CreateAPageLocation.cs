using Pelmora.Activities;
using Pelmora.Coloring;

namespace Pelmora.Creations.PhotoPages;

/// <summary>
/// A camera that sees in lines. What the child takes with it becomes a page, which it decorates and keeps in its own colouring
/// book. This part leads from one step to the next.
/// </summary>
public sealed partial class CreateAPageLocation : ActivityLocation, ISurfaceManagerReference
{
    [NamesDialog] private const string CaptureDialog = "PhotoCaptureDialog";
    [NamesDialog] private const string HudDialog = "CreateAPageHud";
    [NamesDialog] private const string ModifyDialog = "PhotoModifyDialog";
    private const float CloseUp = 1.5f;

    /// <summary>Nearer, the tools would hide the edge of the page.</summary>
    private const float UsualZoom = 0.8f;

    /// <summary>The page is about as large as it was in the camera, when that was so near.</summary>
    private const float CloseUpZoom = 1;

    private readonly EnumStates<State> _createState = new("CreateAPageState");

    private enum State
    {
        Loading,
        Camera,
        Processing,
        Designing,
        Finishing,
    }

    public required SurfaceManager SurfaceMgr { get; set; }
    public required PhotoSurface PhotoMgr { get; set; }
    public required ShutterControl Shutter { get; set; }

    /// <summary>Answer what is touched and no button.</summary>
    public required TableEchoes Echoes { get; set; }

    /// <summary>The paper on which the page is decorated; the page itself is kept without it.</summary>
    public required Node PaperImageObject { get; set; }

    /// <summary>Shows on an empty page where pictures could go.</summary>
    public required Node Places { get; set; }

    /// <summary>Sparkles around a page that comes out of the camera.</summary>
    public required Particles Greeting { get; set; }

    /// <summary>What is there while the page is decorated, and while the photo is taken.</summary>
    public required Node DesignCanvas { get; set; }
    public required Node PhotoCanvas { get; set; }

    public override IReadOnlyList<string> SoundBundles => [DrawingContent.Sounds];
    public ISurfaceManager? SurfaceManager => SurfaceMgr;

    /// <summary>
    /// The page lies there to be decorated. Buttons can still be tapped while they slide away, and then mean nothing.
    /// </summary>
    private bool IsDecorating => DesignCanvas.IsSwitchedOn && !_isCutting && !_createState.Is(State.Finishing) && !IsLeaving;

    protected override IReadOnlyList<InvType> ItemKinds => [InvType.Tool, InvType.Brush, InvType.LineArt];

    public override void Terminate()
    {
        PhotoMgr.EndCapture();
        SurfaceMgr.CleanUp();
        base.Terminate();
    }

    /// <summary>Takes the photo.</summary>
    public void SelectCaptureImage()
    {
        if (!_createState.Is(State.Camera) || !PhotoMgr.IsLive)
            return;
        Managers.SoundManager.PlaySound("CreateAPage_Click");
        PhotoMgr.StopImageProcess();
        ChangeCreateStateTo(State.Processing);
        PhotoMgr.HandleCapture(() => ChangeCreateStateTo(State.Designing));
    }

    public void SwitchCamera()
    {
        // Once a photo is taken, the lids lead on to the page and must not be held up.
        if (!_createState.Is(State.Camera))
            return;
        Shutter.Close(() =>
        {
            // The child may have had enough of cameras while the lids closed.
            if (!PhotoMgr.IsLive || IsLeaving)
                return;
            PhotoMgr.SwitchCamera(() =>
            {
                if (PhotoMgr.DeviceCam.IsOpen)
                    Shutter.Open();
                else
                    PhotoCaptureBackOverride();
            });
        });
    }

    /// <summary>Goes on without a photo.</summary>
    public void ExitCaptureMode()
    {
        if (!_createState.Is(State.Camera) || IsLeaving)
            return;
        Managers.DialogManager.Remove(CaptureDialog);
        StopPhotoHints();
        // Nobody is to be filmed who does not see it.
        PhotoMgr.Deactivate();
        PhotoCanvas.IsSwitchedOn = false;
        ShowDesign();
        ShowDesignTools();
    }

    /// <param name="value">from 0, few lines, to 1</param>
    public void SetFilterValue(float value, bool isInput)
    {
        PhotoMgr.SetFilterValue(value);
        if (!isInput || _sliderPressed)
            return;
        _sliderPressed = true;
        StopOnboardingPrompt(CreateAPageOnboardingStep.SlideUpDown, force: false);
    }

    /// <summary>Takes another photo.</summary>
    public void SelectActivatePhoto()
    {
        if (IsDecorating)
            ChangeCreateStateTo(State.Loading);
    }

    /// <summary>There is no camera, and the child gets a page without a photo.</summary>
    public void PhotoCaptureBackOverride()
    {
        PhotoMgr.HideCameraFeed();
        ChangeCreateStateTo(State.Designing);
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        Managers.NotificationManager.ScheduleArtActivityReminderNotification();
        yield return Step.Through(LoadContent());
        Listen(Managers.InputManager.Downs, OnDown);
        Listen(SignalType.UndoItemAdded, FollowWork);
        SurfaceMgr.Initialize();
        SurfaceMgr.Rested += KeepMeanwhile;
        PhotoMgr.Initialize();
        _createState.CreateStates(EnumUtils.GetEnumArray<State>());
        _createState.GetState(State.Loading).OnEnter = EnterLoading;
        _createState.GetState(State.Camera).OnEnter = EnterCamera;
        _createState.GetState(State.Camera).OnExit = () => Managers.DialogManager.Remove(CaptureDialog);
        _createState.GetState(State.Processing).OnEnter = () => Shutter.Close(PhotoMgr.HideCameraFeed, 0.1f);
        _createState.GetState(State.Designing).OnEnter = EnterDesigning;
    }

    protected override void Enter()
    {
        HideDesign();
        _createState.Begin(State.Loading);
        Entered();
    }

    protected override void Exit(bool back)
    {
        Managers.DialogManager.Remove(CaptureDialog);
        Managers.DialogManager.Remove(ModifyDialog);
        StopPhotoHints();
        StopOnboardingPrompt(CreateAPageOnboardingStep.TapToSave, force: true);
        PhotoMgr.Deactivate();
        Managers.DialogManager.Remove(HudDialog, _ => Exited());
    }

    private void ChangeCreateStateTo(State state)
    {
        if (!IsLeaving)
            _createState.SetState(state);
    }

    private void EnterLoading()
    {
        Managers.DialogManager.Hide(HudDialog);
        HidesWayBack = true;
        PhotoMgr.Frame.LocalScale = new(CloseUp);
        PhotoMgr.Cover.Node.IsSwitchedOn = PhotoCanvas.IsSwitchedOn = true;
        // The camera comes so near that it hides the page; the page must not look out behind it afterwards.
        HideDesign();
        Shutter.SetToOpen();
        Tween.ScaleTo(PhotoMgr.Frame, 1, 0.2f, EaseType.EaseOutQuad, () => Shutter.Close(() =>
        {
            PhotoMgr.Cover.Node.IsSwitchedOn = false;
            if (!IsLeaving)
                PhotoMgr.Activate(HandleFinishCamperaLoading);
        }, 0.25f));
    }

    private void HandleFinishCamperaLoading()
    {
        if (!PhotoMgr.DeviceCam.IsOpen)
        {
            PhotoCaptureBackOverride();
            return;
        }

        Say("CreateAPage_LetsTakeAPhoto");
        StartOnboardingDelayPrompt(10, CreateAPageOnboardingStep.SlideUpDown);
        ChangeCreateStateTo(State.Camera);
    }

    private void EnterCamera()
    {
        Log.Message("Open Camera Shutter.");
        if (IsInactive || IsExiting)
            return;
        HidesWayBack = false;
        ShowDialog(CaptureDialog);
        Shutter.Open();
    }

    private void EnterDesigning()
    {
        BackOverride = null;
        if (PhotoMgr.CaptureSuccess)
        {
            SurfaceMgr.Stickers!.SetPageImage(PhotoMgr.FinalTexture!);
            // Nothing of the photo before comes back over this one.
            SurfaceMgr.UndoManager.Clear();
            CutOuts.ForgetPhoto();
        }
        else
        {
            Log.Warning("Photo Capture was either canceled or failed.", isRoutine: true);
        }

        StopOnboardingPrompt(CreateAPageOnboardingStep.SlideUpDown, force: false);
        // Whoever has taken a photo needs no hint how that is done, now or later.
        StopOnboardingPrompt(CreateAPageOnboardingStep.TapCamera, force: true);
        Shutter.Close(() => Shutter.Open(() => Tween.ScaleTo(PhotoMgr.Frame, CloseUp, 0.25f, EaseType.EaseInQuad, () =>
        {
            PhotoCanvas.IsSwitchedOn = false;
            ShowDesign();
            CutOuts.ForgetLatest();
            SurfaceMgr.SetZoomFactor(CloseUpZoom);
            SurfaceMgr.GlideTo(UsualZoom, Vector2.Zero);
            Greeting.Play();
            ShowDesignTools();
            // Without a photo, there is no page yet to be proud of.
            Say(IsEmpty ? "CreateAPage_DragDropStickers" : "CreateAPage_WantToDecorate");
        }), 0.5f));
    }

    private void ShowDesign()
    {
        DesignCanvas.IsSwitchedOn = true;
        SurfaceMgr.EnableStickerSurface(exclusive: true);
        SurfaceMgr.NoteChange();
        ShowWholeSheet();
        CutOuts.PutOnPage();
    }

    /// <summary>The child may have gone near a part of the sheet before.</summary>
    private void ShowWholeSheet()
    {
        SurfaceMgr.SetZoomFactor(UsualZoom);
        SurfaceMgr.ResetPan();
    }

    private void HideDesign()
    {
        DesignCanvas.IsSwitchedOn = false;
        SurfaceMgr.DisableSurfaces();
    }

    private void ShowDesignTools()
    {
        if (IsLeaving)
            return;
        HidesWayBack = false;
        ShowDialog(HudDialog);
        StartOnboardingDelayPrompt(IsEmpty ? 10 : 60, CreateAPageOnboardingStep.TapToSave);
    }
}
