namespace Pelmora.Activities.Lab.Crafting;

/// <summary>
/// The workshop. The child puts something together, paints it, draws on paper in its colour, and sees the drawing sprayed onto
/// it. From then on it stands in the world.
/// </summary>
public sealed class CraftingLocation : ActivityLocation, ISurfaceManagerReference
{
    /// <summary>Each step of the work has a screenful of its own, this far from the last, in units of the stage.</summary>
    public const float ScreenfulWidth = 22500;

    /// <summary>Trays come from here, and go here.</summary>
    public const float OutOfSight = 6000;
    public const float BelowSight = 2000;

    /// <summary>A place of the stage where each toy feels a finger. Above and below, some are short or have a gap.</summary>
    public static readonly Vector2 OnToy = Vector2.Zero;

    [NamesDialog] public const string PartDialog = "CraftingPartSelectionDialog";
    [NamesDialog] public const string PaintDialog = "CraftingPaintSelectionDialog";
    [NamesDialog] public const string HudDialog = "ColoringHud";
    [NamesDialog] public const string ControlsDialog = "ColoringControls";
    [NamesDialog] public const string ToolsDialog = "ColoringToolsDialog";

    /// <summary>A child can keep three of these.</summary>
    private const string Spaceship = "Spaceship";
    private const int SpaceshipSlots = 3;

    private readonly CraftingPieces _pieces;
    private readonly CraftingPaints _paints;
    private readonly CraftingPaper _paper;
    private readonly CraftingReveal _reveal;
    private string _additionalSaveId = "";
    private string _backLocation = "World";
    private FrameTask? _checkmarkHint;

    public CraftingLocation() => (_pieces, _paints, _paper, _reveal) = (new(this), new(this), new(this), new(this));

    public enum CraftingStep
    {
        SelectPieces,
        SelectColors,
        Drawing,
        Applied,
        Complete,
    }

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

    /// <summary>Room around the paper for tools and toy: left, bottom, right, top, in reference pixels of the screen.</summary>
    public Vector4 PageMargins { get; set; } = new(255, 205, 455, 55);

    public CraftableData? Data { get; private set; }
    public Craftable? Toy { get; private set; }
    public CraftingStep CurrentStep { get; internal set; }

    /// <summary>The next step is on its way, and taps wait.</summary>
    public bool IsMovingOn { get; internal set; }

    public override string Parent => _backLocation;
    public override string LocationName => Data?.Id ?? "Crafting";
    public override string CreativeId => Data?.Id ?? "";
    public override IReadOnlyList<string> SoundBundles => ["audio/coloring", "audio/crafting", "audio/lab"];

    /// <inheritdoc cref="CraftingPaints.SelectedColor"/>
    public Color SelectedColor => _paints.SelectedColor;

    /// <summary>The name under which the drawing is kept.</summary>
    public string SavePageId => Data!.SaveId + _additionalSaveId;

    /// <summary>From the camera to the middle of the stage.</summary>
    public float Depth => Stage.Position.Z - MainCamera.Node.Position.Z;

    protected override bool WouldLoseWork => _pieces.HasChosen && !_reveal.IsHandedOver;

    /// <summary>While the child draws, the toy waits beside the paper.</summary>
    protected override Camera? WorkCamera => IsDrawing ? ColoringCamera : MainCamera;
    protected override Rect Work => IsDrawing ? _paper.OnScreen : base.Work;

    private bool IsDrawing => CurrentStep == CraftingStep.Drawing && !IsMovingOn;

    protected override IReadOnlyList<InvType> ItemKinds =>
    [
        InvType.Color, InvType.Tool, InvType.Brush, InvType.Pattern, InvType.Stamp, InvType.Sticker,
        InvType.Effect, InvType.CraftingUI,
    ];

    ISurfaceManager? ISurfaceManagerReference.SurfaceManager => Surface;

    public void OnSelectPart(Vector2 position, CraftablePartModule module) => _pieces.OnSelectPart(module);
    public void OnSelectPart(CraftablePartModule module) => _pieces.OnSelectPart(module);
    public void RotateCraftable(Vector2 delta) => _pieces.RotateCraftable(delta);
    public void SetupColors(CraftingPaintSelection_Ctrl? dialog) => _paints.SetupColors(dialog);
    public void SelectColor(Color color) => _paints.SelectColor(color);

    /// <inheritdoc cref="CraftingPaints.SelectColorPosition"/>
    public void SelectColorPosition(Color color, Vector2 position) => _paints.SelectColorPosition(color, position);
    public void SetPartColor(Vector3 position, Craftable.CraftableSection section) => _paints.SetPartColor(position, section);

    /// <summary>The toy takes paint while there is some, and otherwise hops.</summary>
    public void TouchToy(Vector3 position, Craftable.CraftableSection section)
    {
        if (CurrentStep == CraftingStep.SelectColors)
            SetPartColor(position, section);
        else if (!IsMovingOn && !IsLeaving)
            CraftableAttachPoint.FindOrAdd<Hop>().Play();
    }

    public void ColoringHudSetup(ColoringHud_Ctrl hud) => _paper.ColoringHudSetup(hud);

    /// <summary>The big green button: on to the next step of the work.</summary>
    public void CompleteCurrentStep()
    {
        if (IsMovingOn || IsLeaving)
            return;
        switch (CurrentStep)
        {
            case CraftingStep.SelectPieces:
                StopSound("Crafting_FindTheRightPieces");
                StopSound("Crafting_TryRotating");
                _paints.StartColorSelection();
                break;
            case CraftingStep.SelectColors:
                Say("Crafting_ILoveThoseColors");
                _paper.StartDrawing();
                break;
            case CraftingStep.Drawing:
                _reveal.ApplyDrawing();
                break;
            case CraftingStep.Complete:
                SetContinueActive(false);
                LeaveBack();
                break;
        }
    }

    public void SetBackLocation([NamesLocation] string location) => _backLocation = location;

    /// <summary>Puts the paper away in the middle of a drawing, and leaves.</summary>
    public void ExitColoring()
    {
        Surface.DisableColoringSurface();
        Surface.ColoringCanvas?.IsSwitchedOn = true;
        ColoringCanvas.IsSwitchedOn = Surface.Coloring.Node.IsSwitchedOn = false;
        LeaveBack();
    }

    public override void Terminate()
    {
        if (Surface.IsReady)
            Surface.CleanUp();
        base.Terminate();
    }

    /// <summary>Shows the button or hides it. A child that leaves it alone for long hears of it.</summary>
    public void SetContinueActive(bool isActive)
    {
        _checkmarkHint?.Stop();
        StopSound("Crafting_TapTheCheckmark");
        Managers.OnboardingManager.Stop();
        ContinueButton?.IsSwitchedOn = isActive;
        if (isActive)
            _checkmarkHint = this.HintAfter(300, RemindOfCheckmark);
    }

    /// <summary>Lets the hand show something, at places of the stage.</summary>
    public void ShowHint(OnboardingGesture gesture, Vector2 from, Vector2? to, float time, float delay)
    {
        var middle = Stage.Position;
        Vector3[] places = to is { } end
            ? [middle + new Vector3(from, 0), middle + new Vector3(end, 0)]
            : [middle + new Vector3(from, 0)];
        if (!IsLeaving)
            Managers.OnboardingManager.Play(MainCamera, new OnboardingGesturePrompt(gesture, places, time, delay));
    }

    /// <summary>The tools of the paper, and the tray of parts.</summary>
    public static void RemoveDrawingDialogs()
    {
        foreach (var name in new[] { HudDialog, ControlsDialog, ToolsDialog, PartDialog })
            Managers.DialogManager.Remove(name);
    }

    public static void StopSound(SoundId sound) => Managers.SoundManager.StopSounds(sound);
    public void OpenToolBox() => Managers.OnboardingManager.Stop();

    /// <summary>The tray shows all parts as free, whatever the toy wears.</summary>
    public bool IsUsingPart(string id) => false;

    /// <summary>Lets a tray come in from the right; then its line is spoken.</summary>
    public void SlideIn(DialogController dialog, EaseType ease, SoundId line)
    {
        dialog.SetPosition(dialog.Position + new Vector2(OutOfSight, 0));
        var slide = Tween.CreateSet("selectionAnim");
        slide.AddTrack(0).AddUIMoveBy(dialog.Node, new(-OutOfSight, 0), TransitionTime, ease, () => Say(line));
        slide.Play();
    }

    public void Swing(IReadOnlyList<SwingJoint> joints)
    {
        foreach (var joint in joints)
        {
            joint.IsActive = true;
            joint.SetVelocity(SwingKick);
        }
    }

    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleCraftableActivityReminderNotification();
        Listen(SignalType.CraftablePartSelect, OnSelectPart);
        Listen(SignalType.CraftablePartDrop, OnSelectPart);
        Listen(SignalType.CraftableColorSelect, _paints.SelectColor);
        Listen(SignalType.CraftableColorDrop, _paints.SelectColorPosition);
        Listen(SignalType.ColoringToolsOpened, OpenToolBox);
        CurrentStep = CraftingStep.SelectPieces;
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

    protected override void Enter()
    {
        if (Toy == null)
        {
            Entered();
            SaySorry(LeaveBack);
            return;
        }

        _paper.FitPage();
        // The canvas follows the window too, and takes over what this one has set before it.
        Listen(App.Current.Get<Screen>().Resized, _paper.FitPage);
        Surface.Initialize();
        Surface.DisableInputs();
        Surface.DisablePinch();
        Managers.DialogManager.Remove(ToolsDialog);
        Managers.SoundManager.PlaySound("Crafting_Step_Transition_In_First");
        _pieces.PlayIntro();
        Entered();
    }

    protected override void Exit(bool back)
    {
        if (Surface.IsReady)
            Surface.DeactivateInputs();
        // Outside there is nothing new to see.
        if (!_reveal.IsHandedOver && _backLocation != "World")
            WorldEnvironment.ForgetStation();
        Tween.Kill("reveal", "selectionAnim", "applyDrawing", "startColor", "rotate", "craftableIntro", "paint");
        RemoveDrawingDialogs();
        Managers.DialogManager.Remove(PaintDialog);
        Exited();
    }

    protected override void SumUp()
    {
        if (!_reveal.IsHandedOver)
            return;
        Signal.Send(SignalType.ActivityComplete, "Crafting");
        if (SecondsHere > RewardTimeLimits.X)
            OweDustForTime(SecondsHere, RewardTimeLimits.Y);
    }

    private void RemindOfCheckmark()
    {
        Say("Crafting_TapTheCheckmark");
        if (ContinueButton?.UseBox() is { } button)
        {
            var place = MainCamera.ViewportToWorld(
                new(1 + button.Place.X / App.Current.Get<Screen>().Size.X, 0.5f + button.Place.Y / Screen.Height, Depth));
            var tap = new OnboardingGesturePrompt(OnboardingGesture.TAP, [place], 0.75f, 2.5f,
                FlipHand: true) { Target = ContinueButton };
            Managers.OnboardingManager.Play(MainCamera, tap);
        }
    }

    private static void SaySorry(Action? then = null) => GenericMessage_Ctrl.Show(
        "Sorry!", Managers.LocalizationManager.GetText("CraftingFailed"), then, canvas: "ForegroundDialog");

    private void ChooseCraftable()
    {
        var selector = LocationStateInfo.Get(DestinationKey.SelectorData);
        if (Managers.DataHub.GetData<CraftingData>() is not { Craftables: [var first, ..] } data)
            return;
        // Whoever comes without a wish builds the first one.
        if (selector.Length == 0)
            selector = first.Id;
        if (selector == Spaceship)
            selector += FindSlot();
        Data = data.GetCraftable(selector);
        if (Data is { Id: var id })
            _additionalSaveId = selector.Replace(id, "", StringComparison.Ordinal);
        else
            Log.Error($"There is no craftable '{selector}'.");
    }

    /// <summary>The first that is free; when all are taken, one of them is built anew.</summary>
    private static int FindSlot()
    {
        for (var slot = 1; slot <= SpaceshipSlots; slot++)
        {
            if (SaveUtil.Crafting.GetCraftableData($"{Spaceship}{slot}") == null)
                return slot;
        }

        return Chance.Range(1, SpaceshipSlots + 1);
    }

    private IEnumerator<Step> LoadCraftable()
    {
        if (Data is not { } data)
            yield break;
        foreach (var (nodes, name) in new[] { (Clouds, "Clouds"), (Ferns, "Ferns"), (Space, "Space") })
        {
            foreach (var node in nodes)
                node.IsSwitchedOn = data.BackgroundName == name;
        }

        yield return Step.Through(
            Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<Template>(data.PrefabName, false, PutOnStage));
    }

    private void PutOnStage(Template? template)
    {
        if (template == null || Data is not { } data)
            return;
        Toy = template.Spawn<Craftable>(CraftableAttachPoint);
        (Toy.Node.LocalPosition, Toy.Node.LocalScale) = (data.Offset, data.Scale);
        CraftableAttachPoint.LocalAngles = data.Rotation;
        (Toy.OnSelectPartCallback, Toy.OnDragCallback) = (TouchToy, _pieces.RotateCraftable);
        (Toy.IsRotating, Toy.CanRotate, Toy.IsInWorld) = (true, true, false);
        Toy.AdditionalSaveId = _additionalSaveId;
    }
}
