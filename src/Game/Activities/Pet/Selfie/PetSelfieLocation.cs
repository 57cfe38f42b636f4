using Pelmora.Engine.Animation;
using Pelmora.Engine.Interface.Layouts;

namespace Pelmora.Activities.Pet.Selfie;

/// <summary>A photo booth for a child and its pet. This part opens the curtain on the camera's picture.</summary>
public sealed partial class PetSelfieLocation : PetActivityLocation
{
    [NamesText] private const string CameraTitle = "camera";
    [NamesText] private const string CameraQuestion = "pet-selfie-camera-permission";
    private const string Instruction = "instruction";
    private const float NarrowestCrop = 16f / 9;

    private string _currentClipId = "";
    private Animator? _petAnimator;
    private FrameTask? _opening;

    /// <summary>Sees the pet before the live picture, and takes the photo.</summary>
    public required Camera Cam { get; set; }

    public required SelfieFeed Feed { get; set; }
    public FitAspect? AspectFitter { get; set; }
    public FitAspect? CropAspectFitter { get; set; }
    public required Node PetContainer { get; set; }

    /// <summary>Where the pet stands to leave room for the child.</summary>
    public required Node BesideChild { get; set; }

    /// <summary>Where it stands before a drawn backdrop.</summary>
    public required Node Alone { get; set; }

    /// <summary>Stands there when the child has no pet that can be built.</summary>
    public Character? PetPlaceholder { get; set; }

    /// <summary>Has a state for each of the <see cref="Animations"/>.</summary>
    public required StateMachine PetPoses { get; set; }

    /// <summary>Frames what will be in the photo.</summary>
    public required Node Crop { get; set; }

    /// <summary>The controls for aiming.</summary>
    public required CanvasGroup CaptureGrp { get; set; }

    /// <summary>Is there only when another camera is.</summary>
    public required Node FlipButton { get; set; }

    public Animator? ShutterAnimator { get; set; }

    public override IReadOnlyList<string> SoundBundles => ["audio/pets", "audio/petselfie"];

    protected override PetDefinition? StandIn => Managers.PetBuilder.GetLatestUsesrPet();

    public void FlipCamera() => ShowCamera(!Feed.FrontFacing);

    /// <summary>Draws the curtain for another photo.</summary>
    public void SwitchBackToCamera()
    {
        if (IsLeaving)
            return;
        KillInstructions();
        // The photo is about to go, so nothing more is done with it.
        SaveUI.IsInteractable = false;
        ToggleNav(false);
        PlayShutter(open: false);
        if (ShutterAnimator == null)
            OnShutterAnimClosed();
    }

    public void OnShutterAnimClosed()
    {
        CleanupPhoto();
        ShowCamera(Feed.FrontFacing);
    }

    public override void Terminate()
    {
        CleanupPhoto();
        Feed.HideCamera();
        base.Terminate();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.Through(LoadContent());
        var pet = InstantiatePet(PetContainer);
        PetPlaceholder?.Node.IsSwitchedOn = pet == null;
        _petAnimator = (pet ?? PetPlaceholder)?.AnimationController.AddRuntimeAnimatorControllerOverrider().Override(PetPoses);
    }

    protected override void Enter()
    {
        Entered();
        FitScreen();
        Listen(App.Current.Get<Screen>().Resized, FitScreen);
        ShutterAnimator?.Node.IsSwitchedOn = true;
        ShowCamera(frontFacing: true);
        Run(Welcome());
    }

    protected override void Exit(bool back)
    {
        _opening?.Stop();
        _takingPhoto?.Stop();
        KillInstructions();
        StopAnimatingNextButton();
        Exited();
    }

    /// <summary>Asks for a permission that was never asked for, with the game's own words first.</summary>
    private void Need(PermissionType type, string title, string question, Action granted, Action denied, Action? declined = null)
    {
        switch (Managers.PermissionsManager.CheckForPermission(type))
        {
            case PermissionState.NOT_ASKED:
                var texts = Managers.LocalizationManager;
                Managers.PermissionsManager.RequestPermission(type, askFirst: true, texts.GetText(title),
                    texts.GetText(question), (about, answer) =>
                    {
                        if (about == type && !IsLeaving)
                            (answer == PermissionState.GRANTED ? granted : declined)?.Invoke();
                    });
                break;
            case PermissionState.GRANTED:
                granted();
                break;
            case PermissionState.DENIED:
                denied();
                break;
        }
    }

    private void FitScreen()
    {
        var aspect = App.Current.Get<Screen>().Aspect;
        AspectFitter?.Aspect = aspect;
        CropAspectFitter?.Aspect = MathF.Max(aspect, NarrowestCrop);
    }

    private void ShowCamera(bool frontFacing)
    {
        if (IsLeaving)
            return;
        _opening?.Stop();
        Need(PermissionType.CAMERA, CameraTitle, CameraQuestion,
            granted: () => _opening = Run(YesCameraPermissions(frontFacing)), denied: NoCameraPermissions,
            declined: () => LeaveTo(Parent));
    }

    /// <summary>Is not lost behind the question whether the camera may be used.</summary>
    private IEnumerator<Step> Welcome()
    {
        yield return Step.Until(() => _opening != null);
        _currentClipId = Managers.SoundManager.PlaySound("PetSelfie_Intro");
    }

    private IEnumerator<Step> YesCameraPermissions(bool frontFacing)
    {
        yield return Step.Through(Feed.Show(frontFacing));
        PetContainer.SetParent(Feed.IsDrawn ? Alone : BesideChild, keepWorldPlace: false);
        (Crop.IsSwitchedOn, FlipButton.IsSwitchedOn) = (true, Feed.CanFlip);
        ShowControls(aiming: true, viewing: false);
        yield return Step.Seconds(1);
        PlayShutter(open: true);
        ToggleNav(true);
        Instruct("PetSelfie_Step1", 3);
    }

    private void NoCameraPermissions()
    {
        ShowControls(aiming: false, viewing: false);
        PlayShutter(open: false);
        GenericMessage_Ctrl.Show("Camera",
            "To create a Pet-selfie, we need permission to access your Camera. Parents can change this permission in the device's settings.",
            () => LeaveTo(Parent));
    }

    private void ShowControls(bool aiming, bool viewing)
    {
        CaptureGrp.ToggleCanvasGrp(aiming, alpha: true, gameObj: true);
        SaveGrp.ToggleCanvasGrp(viewing, alpha: true, gameObj: true);
        ToggleDoneButtons(viewing);
    }

    private void PlayShutter(bool open)
    {
        // A wish that the curtain had no use for would move it later.
        ShutterAnimator?.ResetAllTriggers();
        ShutterAnimator?.SetTrigger(open ? "Open" : "Close");
    }

    private void ToggleNav(bool isShown) => HidesWayBack = !isShown || _isDone;

    private void Instruct(SoundId line, float delaySeconds)
    {
        Tween.Kill(Instruction);
        Tween.Wait(delaySeconds, () => _currentClipId = Managers.SoundManager.PlaySound(line), Instruction);
    }

    private void KillInstructions()
    {
        Tween.Kill(Instruction);
        Managers.SoundManager.StopSound(_currentClipId);
        _currentClipId = "";
    }
}
