namespace Pelmora.Creations.PhotoPages;

// Shows a child who hesitates what to do next.
public sealed partial class CreateAPageLocation
{
    /// <summary>Most buttons that it points at lie low, where only from above there is room for it.</summary>
    private const float DegreesOfHand = 195;
    private const float SizeOfHand = 0.7f;

    /// <summary>On the right of the button, as a share of its size from its middle, where it hides least of the sign.</summary>
    private static readonly Vector2 PlaceOfFinger = new(0.2f, 0.42f);

    private bool _sliderPressed;
    private bool _checkForCameraPrompt;

    public CreateAPageLocation() => Hints.AreForEveryVisit = true;

    private enum CreateAPageOnboardingStep
    {
        SlideUpDown,
        TapCamera,
        RubOut,
        TapToSave,
    }

    public void OnDown(Vector2 position)
    {
        Managers.OnboardingManager.Stop();
        if (_isCutting || IsLeaving || !SurfaceMgr.IsPointInsideSurface(SurfaceMgr.ConvertScreenPointToSurfacePoint(position)))
            return;
        Echoes.Answer(position);
        if (!SurfaceMgr.Stickers!.Answers(position))
            CutOuts.ForgetLatest();
    }

    /// <summary>Whoever has done something and then rests may want to know how to go on.</summary>
    private void FollowWork()
    {
        if (_isCutting)
        {
            // All strokes are undone at once, when they are on the page.
            SurfaceMgr.UndoManager.CancelLastUndo();
            CutOuts.AreRubbed = true;
            Hints.Complete(CreateAPageOnboardingStep.RubOut);
        }

        StartOnboardingDelayPrompt(_isCutting ? 10 : 60, CreateAPageOnboardingStep.TapToSave);
    }

    private void StartOnboardingDelayPrompt(float seconds, CreateAPageOnboardingStep step) =>
        Hints.Start(step, seconds, () => ShowOnboardingStep(step),
            isOptional: step == CreateAPageOnboardingStep.SlideUpDown);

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
                PhotoRubber.FindInChildren<RubberInHand>()!.ShowHow();
                break;
            case CreateAPageOnboardingStep.TapToSave when _isCutting:
                PointAt(dialogs.GetActiveDialog<PhotoModify_Ctrl>(ModifyDialog)?.ContinueButton, "CreateAPage_TapToSave");
                break;
            case CreateAPageOnboardingStep.TapToSave when IsEmpty:
                PointAt(dialogs.GetActiveDialog<CreateAPageHUD_Ctrl>(HudDialog)?.PicturesButton, "CreateAPage_DragDropStickers",
                    isHigh: true);
                break;
            case CreateAPageOnboardingStep.TapToSave when dialogs.GetActiveDialog<CreateAPageHUD_Ctrl>(HudDialog) is { } hud:
                // The words name its colour.
                hud.IsWayOnShown = true;
                PointAt(hud.SaveButton, "CreateAPage_TapToSave");
                break;
        }
    }

    /// <summary>Nothing is said of a button that is not there, or lies under the row of pictures.</summary>
    private void PointAt(Node? button, SoundId words, bool isHigh = false)
    {
        if (button is not { IsActive: true } || OnboardingManager.IsCovered(button))
            return;
        Say(words);
        var place = button.ToWorld(new(button.UseBox().Size * (isHigh ? -PlaceOfFinger : PlaceOfFinger), 0));
        Point(new OnboardingGesturePrompt(OnboardingGesture.TAP, [place], 0.75f, 1.5f, FlipHand: isHigh)
            { Target = button, Degrees = isHigh ? null : DegreesOfHand, Size = SizeOfHand });
    }

    private static void Point(params OnboardingGesturePrompt[] prompts)
    {
        if (Managers.DialogManager.GetCanvasType("Standard")?.ShownBy is { } camera)
            Managers.OnboardingManager.Play(camera, prompts, "Standard");
    }
}
