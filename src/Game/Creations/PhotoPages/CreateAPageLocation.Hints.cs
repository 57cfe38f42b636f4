using Pelmora.Engine.Interface;

namespace Pelmora.Creations.PhotoPages;

// Shows a child who hesitates what to do next.
public sealed partial class CreateAPageLocation
{
    /// <summary>It begins where the rubber lies.</summary>
    private static readonly Vector3[] RubbedCorner = [new(520, 260, 0), new(720, 220, 0), new(480, 150, 0), new(720, 110, 0)];

    /// <summary>In degrees.</summary>
    private const float LeanOfHand = 32;

    private bool _sliderPressed;
    private bool _checkForCameraPrompt;

    public CreateAPageLocation() => Hints.AreForEveryVisit = true;

    private enum CreateAPageOnboardingStep
    {
        SlideUpDown,
        TapCamera,
        RubOut,
        AddPicture,
        TapToSave,
    }

    public void OnDown(Vector2 position) => Managers.OnboardingManager.Stop();

    /// <summary>The child knows the way to the pictures for its page.</summary>
    public void NotePicturesFound() => Hints.Complete(CreateAPageOnboardingStep.AddPicture);

    /// <summary>Whoever has rubbed something out knows how, and may next want to know how to go on.</summary>
    private void FollowRubber()
    {
        if (!_isCutting)
            return;
        Hints.Complete(CreateAPageOnboardingStep.RubOut);
        StartOnboardingDelayPrompt(25, CreateAPageOnboardingStep.TapToSave);
    }

    private void StartOnboardingDelayPrompt(float seconds, CreateAPageOnboardingStep step) =>
        Hints.Start(step, seconds, () => ShowOnboardingStep(step),
            isOptional: step is CreateAPageOnboardingStep.SlideUpDown or CreateAPageOnboardingStep.AddPicture);

    /// <param name="force">without it, the next hint follows in a while</param>
    private void StopOnboardingPrompt(CreateAPageOnboardingStep step, bool force)
    {
        Hints.Stop(step);
        if (step != CreateAPageOnboardingStep.SlideUpDown || force || _checkForCameraPrompt)
            return;
        _checkForCameraPrompt = true;
        StartOnboardingDelayPrompt(10, CreateAPageOnboardingStep.TapCamera);
    }

    private void StopPhotoHints()
    {
        StopOnboardingPrompt(CreateAPageOnboardingStep.SlideUpDown, force: true);
        StopOnboardingPrompt(CreateAPageOnboardingStep.TapCamera, force: true);
    }

    private void ShowOnboardingStep(CreateAPageOnboardingStep step)
    {
        var dialogs = Managers.DialogManager;
        switch (step)
        {
            case CreateAPageOnboardingStep.SlideUpDown when !_sliderPressed:
                // A photo needs only the button.
                StopOnboardingPrompt(step, force: false);
                Say("CreateAPage_SlideUpOrDown");
                if (dialogs.GetActiveDialog<PhotoCapture_Ctrl>(CaptureDialog)?.SliderHandle is { } handle)
                {
                    var (upper, lower) = (handle.ToWorld(new(30, 75, 0)), handle.ToWorld(new(30, -75, 0)));
                    Point(new(OnboardingGesture.DRAG, [upper, lower], 0.75f, 1),
                        new(OnboardingGesture.DRAG, [lower, upper], 0.75f));
                }

                break;
            case CreateAPageOnboardingStep.TapCamera:
                PointAt(dialogs.GetActiveDialog<PhotoCapture_Ctrl>(CaptureDialog)?.CaptureButton, "CreateAPage_SmileTapCamera");
                break;
            case CreateAPageOnboardingStep.RubOut:
                Say("CreateAPage_CutOut");
                // To and fro in a corner, where the hand hides little of the picture.
                Managers.OnboardingManager.Play(SurfaceMgr.MainCamera,
                    new OnboardingGesturePrompt(OnboardingGesture.DRAG,
                        [.. RubbedCorner.Select(point => SurfaceMgr.Node.ToWorld(point))], 1.5f, 1) { Carried = ShownRubber },
                    "Standard");
                break;
            case CreateAPageOnboardingStep.AddPicture:
                PointAt(dialogs.GetActiveDialog<CreateAPageHUD_Ctrl>(HudDialog)?.PicturesButton, "CreateAPage_WantToDecorate");
                break;
            case CreateAPageOnboardingStep.TapToSave when _isCutting:
                PointAt(dialogs.GetActiveDialog<PhotoModify_Ctrl>(ModifyDialog)?.ContinueButton, "CreateAPage_TapToSave");
                break;
            case CreateAPageOnboardingStep.TapToSave:
                dialogs.GetActiveDialog<CreateAPageHUD_Ctrl>(HudDialog)?.InviteToSave();
                PointAt(dialogs.GetActiveDialog<CreateAPageHUD_Ctrl>(HudDialog)?.SaveButton, "CreateAPage_TapToSave");
                break;
        }
    }

    /// <summary>Nothing is said of a button that is not there, or lies under the row of pictures.</summary>
    private void PointAt(Node? button, SoundId words)
    {
        if (button is not { IsActive: true } || OnboardingManager.IsCovered(button))
            return;
        Say(words);
        // Beside the page is only room for an upright hand. It stays at the rim of the button's reach, and off its picture.
        var isLow = button.Position.Y < button.FindInParents<Canvas>()!.Node.Position.Y;
        var edge = button.ToWorld(new(0, button.UseBox().Size.Y * (isLow ? 0.85f : -0.85f), 0));
        Point(new OnboardingGesturePrompt(OnboardingGesture.TAP, [edge], 0.75f, 1.5f, FlipHand: true)
            { Target = button, Degrees = isLow ? 180 - LeanOfHand : -LeanOfHand });
    }

    private static void Point(params OnboardingGesturePrompt[] prompts)
    {
        if (Managers.DialogManager.GetCanvasType("Standard")?.ShownBy is { } camera)
            Managers.OnboardingManager.Play(camera, prompts, "Standard");
    }
}
