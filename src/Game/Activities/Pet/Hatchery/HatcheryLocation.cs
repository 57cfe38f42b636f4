using Pelmora.Engine.Platform;

namespace Pelmora.Activities.Pet.Hatchery;

/// <summary>
/// Where a child makes a pet. An egg rides through a chain of stations: it gets a colour, is drawn on, dries, and is tapped open.
/// What comes out wears the drawing.
/// </summary>
public sealed partial class HatcheryLocation : ActivityLocation, ISurfaceManagerReference, IBaseColorTaker
{
    private readonly EnumStates<States> _hatchState = new("Hatchery States");
    private HatchArea? _currentArea;
    private string _userTexturePath = "";
    private bool _tutorialActive;

    public delegate void ColorToolsOpenedEvent();
    public delegate void OnTappedEvent();

    public enum States
    {
        Start,
        BaseColor,
        Drawing,
        Drying,
        Hatching,
        Hatched,
        Locaiton,
        Transitioning,
    }

    /// <summary>The child has opened the drawer of tools.</summary>
    public event ColorToolsOpenedEvent? OnColorToolsOpened;

    /// <summary>The child has touched the screen.</summary>
    public event OnTappedEvent? OnTapped;

    public required HatchArea StartingArea { get; set; }

    /// <summary>Sees the stations.</summary>
    public required Camera Cam { get; set; }

    /// <summary>Carries the egg from station to station.</summary>
    public required Node EggPlatform { get; set; }
    public required PetEgg Egg { get; set; }

    /// <summary>Sees the new pet.</summary>
    public Camera? PetCamera { get; set; }
    public Node? PetContainer { get; set; }

    /// <summary>Where new pets live at first.</summary>
    public string DefaultHabitatId { get; set; } = "HabitatBeach";
    public required SurfaceManager Surface { get; set; }

    /// <summary>Answer a touch while the child does not draw.</summary>
    public required Particles TouchSparkles { get; set; }

    public override IReadOnlyList<string> SoundBundles => ["audio/coloring", "audio/pets", "audio/world/ftue"];

    /// <summary>The egg has been drawn on, or has left that behind, and no pet comes out of it yet.</summary>
    protected override bool WouldLoseWork => _preparation == null && (Surface.HasWork || _userTexturePath.Length > 0);

    protected override Rect Work
    {
        get
        {
            var egg = Egg.EggSprite.Bounds;
            return Rect.Between(Cam.WorldToViewport(egg.Min).AsVector2(), Cam.WorldToViewport(egg.Max).AsVector2());
        }
    }

    protected override IReadOnlyList<InvType> ItemKinds =>
        [InvType.Color, InvType.Tool, InvType.Brush, InvType.Pattern, InvType.Stamp, InvType.PetPart];

    ISurfaceManager? ISurfaceManagerReference.SurfaceManager => Surface;

    public void SetBaseColor(Color color) => Egg.ChangeEggColor(color);
    public void SetState(States state) => _hatchState.SetState(state);
    public void SetUserTexturePath(string path) => _userTexturePath = path;

    /// <summary>Moves the egg to the next station.</summary>
    public void Advance()
    {
        if (_currentArea is not { NextArea: { } next } area || _hatchState.Is(States.Transitioning))
            return;
        Surface.ForceUp();
        _hatchState.SetState(States.Transitioning);
        area.ExitArea(quitting: false);
        next.Activate();

        var slide = Tween.CreateSet("slideCam", () =>
        {
            area.Deactivate();
            _currentArea = next;
            _hatchState.SetState(next.State);
        });
        slide.AddTrack(0).AddMoveTo(Cam.Node, next.Target.Position, 1, EaseType.EaseInOutCubic);
        slide.AddTrack(1).AddWait(0.35f, next.EnterArea);
        slide.AddTrack(2).AddMoveTo(EggPlatform, next.PlatformTarget.Position, 1.25f, EaseType.EaseInOutQuad);
        slide.Play();
    }

    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleHatcheryActivityReminderNotification();
        Listen(Managers.InputManager.Downs, OnDown);
        Listen(Managers.InputManager.Taps, OnTap);

        _hatchState.CreateStates(EnumUtils.GetEnumArray<States>());
        _hatchState.GetState(States.BaseColor).OnEnter = EnterStateBaseColor;
        _hatchState.GetState(States.BaseColor).OnExit = ExitStateBaseColor;
        _hatchState.GetState(States.Drawing).OnExit = ExitStateDrawing;
        _hatchState.GetState(States.Hatched).OnEnter = () => _invitation = Run(InviteHome());
        _currentArea = StartingArea;
        _hatchState.Begin(StartingArea.State);
        // The sounds of this place are not loaded yet.
        Egg.ChangeEggColor(Color.White, isSilent: true);

        // Whoever leaves before the hatch takes no pet along.
        Managers.LocationManager.SetDestinationData(DestinationKey.PetId, "");
        Managers.LocationManager.SetDestinationData(DestinationKey.ChooseHome, false);
        Run(InitializeAsync());
    }

    protected override void Enter()
    {
        _currentArea?.Activate();
        Entered();
    }

    protected override void Exit(bool back)
    {
        StopListening(Managers.InputManager.Downs, OnDown);
        StopListening(Managers.InputManager.Taps, OnTap);

        Tween.Kill("DryEgg", "bounceCam", "slideCam", "RevealPet");
        _invitation?.Stop();
        _currentArea?.ExitArea(quitting: true);
        Managers.DialogManager.Remove("HatcheryConfirmDialog");
        Managers.DialogManager.Remove("ColorSelectionDialog");
        Managers.SoundManager.StopAllSounds();
        Exited();
    }

    public override void Terminate()
    {
        if (_petId.Length > 0)
            Run(RememberPet(base.Terminate));
        else
            base.Terminate();
    }

    /// <summary>A pet that has come out, or is about to.</summary>
    protected override void KeepUnfinished()
    {
        if (Lifecycle.Current.IsClosing && _preparation != null)
            Lifecycle.Current.StayOpenFor(Run(TakePortrait()));
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        var start = Clock.Seconds;
        Log.Message($"==>* HatcheryLocation: START  {start}");
        yield return Step.Through(LoadContent());
        // The first body takes longest to make. Nobody waits for it when that happens behind the curtain.
        Managers.PetBuilder.InstantiatePet(PetBuilder.GenerateDefaultPet(), PetContainer)?.Destroy();
        Listen(SignalType.ColoringToolsOpened, FireOnColoringDrawerOpened);

        // A child without a pet of its own stays until it has one.
        if (!Managers.PetBuilder.HasNonCompanionPet)
            NavigationStyle = NavigationButtonType.None;
        var now = Clock.Seconds;
        Log.Message($"==>* HatcheryLocation: END  Time: {now}  Delta: {now - start}");
        InitComplete();
        _tutorialActive = Managers.TutorialManager.CurrentRunningTutorial == "PetCreation";
        PlayIntro();
    }

    private void PlayIntro()
    {
        var arrival = Tween.CreateSet("bounceCam", Advance);
        var track = arrival.AddTrack(0);
        track.AddWait(1.5f, () => Managers.SoundManager.PlayVoiceOver(
            _tutorialActive ? "FTUE_39_Female_EggPet1" : "PetHatch_Intro", TutorialCharacter.PINK, 3.2f));
        track.AddWait(_tutorialActive ? 3.2f : 0, () => Managers.SoundManager.PlaySound("Hatchery_Elevator"));
        track.AddMoveBy(EggPlatform, new(0, -20, 0), 0.5f, EaseType.EaseInOutQuad);
        arrival.Play();
    }

    private void EnterStateBaseColor()
    {
        Managers.DialogManager.ShowAsync<HatcheryConfirm_Ctrl>("HatcheryConfirmDialog", "Standard");
        Managers.DialogManager.ShowAsync("ColorSelectionDialog", "Standard");
    }

    private void ExitStateBaseColor()
    {
        Managers.DialogManager.Remove("HatcheryConfirmDialog");
        Managers.DialogManager.Remove("ColorSelectionDialog");
    }

    private static void ExitStateDrawing() => Managers.DialogManager.Remove("HatcheryConfirmDialog");

    private void OnDown(Vector2 position)
    {
        FireOnTappedEvent();
        if (!Cam.Node.IsSwitchedOn || _hatchState.Is(States.Drawing) && Managers.DialogManager.GetDialog("ColoringHud") != null
            && Surface.IsPointInsideSurface(Surface.ConvertScreenPointToSurfacePoint(position)))
            return;
        TouchSparkles.Node.Position = Cam.ScreenToWorld(new(position, 0)) with { Z = 0 };
        TouchSparkles.Emit(6);
        Managers.SoundManager.PlaySound("Hatchery_Twinkle");
    }

    private void OnTap(Vector2 position)
    {
        FireOnTappedEvent();
        if (_hatchState.Is(States.Hatched))
        {
            // "Keep tapping!", the child has heard, and goes on for a while. Whoever wants to leave at once has the button.
            if (_hasGreeted)
                GoToHabitatSelect();
        }
        else if (!_hatchState.Is(States.Drawing) && !_hatchState.Is(States.Transitioning))
            _currentArea?.HandleTap(Cam.ScreenToWorld(new(position, 0)));
    }

    private void FireOnTappedEvent() => OnTapped?.Invoke();
    private void FireOnColoringDrawerOpened() => OnColorToolsOpened?.Invoke();
}
