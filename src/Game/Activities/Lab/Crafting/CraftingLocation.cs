namespace Pelmora.Activities.Lab.Crafting;

/// <summary>
/// The workshop. The child puts something together, paints it, draws on paper in its colour, and sees the drawing sprayed onto it.
/// From then on it stands in the world.
/// </summary>
public sealed partial class CraftingLocation : ActivityLocation, ISurfaceManagerReference
{
    public enum CraftingStep
    {
        SelectPieces,
        SelectColors,
        Drawing,
        Applied,
        Complete,
    }

    /// <summary>Each step of the work has a screenful of its own, this far from the last, in units of the stage.</summary>
    private const float ScreenfulWidth = 22500;

    /// <summary>Trays come from here, and go here.</summary>
    private const float OutOfSight = 6000;
    private const float BelowSight = 2000;

    [NamesDialog] private const string PartDialog = "CraftingPartSelectionDialog";
    [NamesDialog] private const string PaintDialog = "CraftingPaintSelectionDialog";
    [NamesDialog] private const string HudDialog = "ColoringHud";
    [NamesDialog] private const string ControlsDialog = "ColoringControls";
    [NamesDialog] private const string ToolsDialog = "ColoringToolsDialog";
    [NamesDialog] private const string NavigationDialog = "NavigationDialog";

    private static readonly string[] TweenTags =
        ["reveal", "selectionAnim", "applyDrawing", "startColor", "rotate", "craftableIntro", "paint", "continue"];

    private CraftableData? _craftableData;
    private Craftable? _craftable;
    private string _additionalSaveId = "";
    private string _backLocation = "World";
    private CraftingStep _currentStep;
    private bool _isMovingOn;
    private float _coloringTime;

    /// <summary>The paper.</summary>
    public required SurfaceManager Surface { get; set; }

    /// <summary>Shows the workshop.</summary>
    public required Camera MainCamera { get; set; }

    /// <summary>In its middle stands what is built.</summary>
    public required Node Stage { get; set; }

    /// <summary>Shows the paper, over the workshop.</summary>
    public required Camera ColoringCamera { get; set; }

    /// <summary>Carries what is built.</summary>
    public required Node CraftableAttachPoint { get; set; }
    public required Node ColoringCanvas { get; set; }

    /// <summary>Takes the colour of what is drawn on.</summary>
    public required Graphic ColoringBackground { get; set; }

    /// <summary>The long way past the workbenches.</summary>
    public required Node Background { get; set; }

    /// <summary>What comes in at the beginning.</summary>
    public required Node BackgroundObjects { get; set; }

    /// <summary>The bench with the drawer for parts and paints.</summary>
    public required Node Tray { get; set; }

    /// <summary>Rides over the toy and sprays it.</summary>
    public required Node Painter { get; set; }
    public Node? ContinueButton { get; set; }

    /// <summary>Where the toy waits while the child draws.</summary>
    public required Node DrawingCraftablePosition { get; set; }

    // One of them is there, as the data of each craftable say.
    public IReadOnlyList<Node> Clouds { get; set; } = [];
    public IReadOnlyList<Node> Ferns { get; set; } = [];
    public IReadOnlyList<Node> Space { get; set; } = [];

    /// <summary>Hanging things that swing when the screen has come in, and at the end.</summary>
    public IReadOnlyList<SwingJoint> InitialSwingJoints { get; set; } = [];
    public IReadOnlyList<SwingJoint> RevealSwingJoints { get; set; } = [];

    /// <summary>What they get to begin with, in units of the world a second.</summary>
    public Vector3 SwingKick { get; set; } = new(-7, -100, 0);

    public required Particles SprayEffect { get; set; }
    public required Node RevealEffect { get; set; }

    /// <summary>Splashes where a section is painted.</summary>
    public required Particles PaintClickParticles { get; set; }
    public IReadOnlyList<Drawable> PaintClicParticleRenderers { get; set; } = [];

    // They take the two main colours of the drawing.
    public IReadOnlyList<Particles> PrimaryParticleColors { get; set; } = [];
    public IReadOnlyList<Particles> SecondaryParticleColors { get; set; } = [];

    /// <summary>Ids of the tools for the drawing.</summary>
    [NamesEntry<ToolsData>(nameof(ToolsData.Tools))] public IReadOnlyList<string> Tools { get; set; } = [];
    public ToolType DefaultTool { get; set; } = ToolType.Crayon;

    /// <summary>Seconds from one step of the work to the next.</summary>
    public float TransitionTime { get; set; } = 2;

    /// <summary>Seconds that a visit must last longer than to earn anything, and for all that it can earn.</summary>
    public Vector2 RewardTimeLimits { get; set; } = new(15, 120);

    public override string Parent => _backLocation == "World" ? base.Parent : _backLocation;
    public override string LocationName => _craftableData?.Id ?? "Crafting";
    public override string CreativeId => _craftableData?.Id ?? "";
    public override IReadOnlyList<string> SoundBundles => ["audio/coloring", "audio/crafting"];

    /// <summary>From the camera to the middle of the stage.</summary>
    private float Depth => Stage.Position.Z - MainCamera.Node.Position.Z;

    ISurfaceManager? ISurfaceManagerReference.SurfaceManager => Surface;

    protected override string Map => "LabMap";
    protected override bool WouldLoseWork => _hasChosenPart && !_isHandedOver;
    protected override IReadOnlyList<InvType> ItemKinds =>
    [
        InvType.Color, InvType.Tool, InvType.Brush, InvType.Pattern, InvType.Stamp, InvType.Sticker, InvType.Effect, InvType.CraftingUI,
    ];

    /// <summary>The big green button: on to the next step of the work.</summary>
    public void CompleteCurrentStep()
    {
        if (_isMovingOn || IsLeaving)
            return;
        switch (_currentStep)
        {
            case CraftingStep.SelectPieces:
                StopSound("Crafting_FindTheRightPieces");
                StopSound("Crafting_TryRotating");
                StartColorSelection();
                break;
            case CraftingStep.SelectColors:
                Say("Crafting_ILoveThoseColors");
                StartDrawing();
                break;
            case CraftingStep.Drawing:
                ApplyDrawing();
                break;
            case CraftingStep.Complete:
                Signal.Send(SignalType.ActivityComplete, "Crafting");
                SetContinueActive(false);
                LeaveBack();
                break;
        }
    }

    public void SetBackLocation([NamesLocation] string location) => _backLocation = location;

    /// <summary>Puts the paper away in the middle of a drawing, and leaves.</summary>
    public void ExitColoring()
    {
        foreach (var tag in new[] { "Drop", "Dispense", "Rotate" })
            KivTween.KillTweensWithTag(tag);
        Surface.DisableColoringSurface();
        Surface.ColoringCanvas?.IsSwitchedOn = true;
        ColoringCanvas.IsSwitchedOn = Surface.Coloring.Node.IsSwitchedOn = false;
        LeaveBack();
    }

    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleCraftableActivityReminderNotification();
        Listen(SignalType.CraftablePartSelect, OnSelectPart);
        Listen(SignalType.CraftablePartDrop, OnSelectPart);
        Listen(SignalType.CraftableColorSelect, SelectColor);
        Listen(SignalType.CraftableColorDrop, SelectColorPosition);
        Listen(SignalType.ColoringToolsOpened, OpenToolBox);
        _currentStep = CraftingStep.SelectPieces;
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        var start = Clock.Seconds;
        Log.Message($"==>* ColoringLocation: START  {start}");
        var returnLocation = LocationStateInfo.Get(DestinationKey.ReturnLocation);
        _backLocation = returnLocation.Length > 0 ? returnLocation : "World";
        ChooseCraftable();
        yield return Step.AfterAll([Run(LoadContent()), Run(LoadCraftable())]);
        Managers.DialogManager.Remove("PillarBoxDialog");
        var now = Clock.Seconds;
        Log.Message($"==>* ColoringLocation: END  Time: {now}  Delta: {now - start}");
        ColoringCanvas.IsSwitchedOn = false;
    }

    protected override void Update() => _coloringTime += Clock.DeltaSeconds;

    protected override void Enter()
    {
        if (_craftable == null)
        {
            Entered();
            SaySorry(LeaveBack);
            return;
        }

        FitPage();
        // The canvas follows the window too, and takes over what this one has set before it.
        Listen(App.Current.Get<Screen>().Resized, FitPage);
        Surface.Initialize();
        Surface.DisableInputs();
        Surface.DisablePinch();
        Managers.DialogManager.Remove(ToolsDialog);
        Managers.SoundManager.PlaySound("Crafting_Step_Transition_In_First");
        PlayIntro();
        Entered();
    }

    protected override void Exit(bool back)
    {
        if (Surface.IsReady)
            Surface.DeactivateInputs();
        foreach (var tag in TweenTags)
            KivTween.KillTweensWithTag(tag);
        foreach (var name in new[] { HudDialog, ControlsDialog, ToolsDialog, PaintDialog, PartDialog })
            Managers.DialogManager.Remove(name);
        if (_currentStep == CraftingStep.Complete && _coloringTime > RewardTimeLimits.X)
            PayDustForTime(_coloringTime, RewardTimeLimits.Y, _ => Exited());
        else
            Exited();
    }

    public override void Terminate()
    {
        if (Surface.IsReady)
            Surface.CleanUp();
        base.Terminate();
    }

    /// <summary>Shows the button or hides it. A child that leaves it alone for long hears of it.</summary>
    private void SetContinueActive(bool isActive)
    {
        KivTween.KillTweensWithTag("continue");
        StopSound("Crafting_TapTheCheckmark");
        Managers.OnboardingManager.Stop();
        ContinueButton?.IsSwitchedOn = isActive;
        if (isActive)
            Tween.Wait(300, RemindOfCheckmark, "continue");
    }

    private void RemindOfCheckmark()
    {
        Say("Crafting_TapTheCheckmark");
        if (ContinueButton?.UseBox() is { } button)
        {
            var place = MainCamera.ViewportToWorld(new(1 + button.Place.X / App.Current.Get<Screen>().Size.X, 0.5f + button.Place.Y / Screen.Height, Depth));
            Managers.OnboardingManager.Play(MainCamera, new OnboardingGesturePrompt(OnboardingGesture.TAP, [place], 0.75f, 2.5f, FlipHand: true) { Target = ContinueButton });
        }
    }

    /// <summary>Lets the hand show something, at places of the stage.</summary>
    private void ShowHint(OnboardingGesture gesture, Vector2 from, Vector2? to, float time, float delay)
    {
        var middle = Stage.Position;
        Vector3[] places = to is { } end ? [middle + new Vector3(from, 0), middle + new Vector3(end, 0)] : [middle + new Vector3(from, 0)];
        if (!IsLeaving)
            Managers.OnboardingManager.Play(MainCamera, new OnboardingGesturePrompt(gesture, places, time, delay));
    }

    private static void StopSound(SoundId sound) => Managers.SoundManager.StopSounds(sound);

    private static void SaySorry(Action? then = null) =>
        GenericMessage_Ctrl.Show("Sorry!", Managers.LocalizationManager.GetText("CraftingFailed"), then, canvas: "ForegroundDialog");
}
