namespace Pelmora.Activities.Pet.Feed;

/// <summary>The snack bar: a pet asks for a treat in a flavour, round after round, and the child makes and tosses it.</summary>
public sealed class PetFeedLocation : PetActivityLocation, IDragListener
{
    public const int DragSurfaceMask = 1 << 12;
    public const int TreatMask = 1 << 13;
    private const int ButtonMask = 1 << 17;

    /// <summary>Treats are as large as heads, and would seem to float at the usual pull.</summary>
    private static readonly Vector3 Gravity = new(0, -50, 0);

    private readonly FeedRounds _rounds;
    private readonly TreatTossing _tossing;
    private readonly FeedingPet _guest;
    private readonly FeedHints _hints;
    private Vector3? _gravityElsewhere;
    private TreatActionButton? _clickButton;
    private (Vector3 Treats, Vector3 Flavor, float WallX)? _narrowLayout;

    public PetFeedLocation()
    {
        (_rounds, _tossing) = (new(this), new(this));
        _guest = new(this, _rounds, _tossing);
        _hints = new(this, _rounds, _tossing, _guest);
    }

    public enum PetFeedOnboardingStep
    {
        TapForTreat,
        DragAndTapSpray,
        DragTreatToFeed,
    }

    public required Camera Cam { get; set; }
    public required Node PetContainer { get; set; }

    /// <summary>How the pet moves while it is here.</summary>
    public required Engine.Animation.StateMachine PetMoves { get; set; }
    public required TreatDispenser Treats { get; set; }
    public required FlavorDispenser Flavor { get; set; }

    /// <summary>The space under the nozzle.</summary>
    public required TreatTrigger FlavorTargetArea { get; set; }

    /// <summary>The mouth, and all around it that the pet can snap at.</summary>
    public required TreatTrigger ChompTrigger { get; set; }

    /// <summary>Crumbs that fall from the mouth.</summary>
    public Template? ChewFX { get; set; }

    /// <summary>The puff in which a treat goes.</summary>
    public required Template TreatEatenFX { get; set; }

    /// <summary>Where a treat is put to be sprayed.</summary>
    public required Node FlavorStationPedestal { get; set; }
    public required Node NextFlavorButton { get; set; }
    public required Node PrevFlavorButton { get; set; }

    /// <summary>They keep treats on the screen.</summary>
    public required Node LeftWall { get; set; }
    public required Node RightWall { get; set; }

    /// <summary>More floor, for the widest windows.</summary>
    public required Node IPhoneXFloorGuard { get; set; }

    public required List<TreatActionButton> TreatButtons { get; set; }

    /// <summary>The last number holds for all later rounds.</summary>
    public required List<int> ButtonsPerRound { get; set; }
    public required Template RequestBubblePrefab { get; set; }

    /// <summary>Lies behind the flavour in its bubble, as in the machine: an apple may be a treat too.</summary>
    public required Template FlavorFramePrefab { get; set; }
    public Color RequestTreatIconColor { get; set; } = Color.White;

    /// <summary>A mask of layers.</summary>
    public int RequestTreatBubbleLayer { get; set; } = ButtonMask;

    public required Node TreatSpawn { get; set; }

    /// <summary>What a treat in the hand turns to.</summary>
    public required Node LookTarget { get; set; }

    /// <summary>Flies a little ahead of a tossed treat, so that the mouth opens in time.</summary>
    public required Node Predictor { get; set; }

    /// <summary>Lies on the floor under each ordered treat.</summary>
    public required Template TreatShadow { get; set; }

    /// <summary>The puff in which a treat makes room for a new one.</summary>
    public required Template TreatClearedFX { get; set; }

    /// <summary>A treat in the hand stays above this height, and this far from the walls: behind them it would be lost.</summary>
    public float LowestHold { get; set; }
    public float WallClearance { get; set; }

    public Character? Pet { get; private set; }
    public TreatRequest Request => _rounds.Request;
    public bool IsBiting => _guest.IsBiting;

    /// <inheritdoc cref="TreatTossing.NewestTreat"/>
    public PetTreat? NewestTreat => _tossing.NewestTreat;

    protected override IReadOnlyList<InvType> ItemKinds => [InvType.PetPart, InvType.PetTreat, InvType.PetTreatFlavor];

    public TreatActionButton? GetTreatButton(string treatId) => _rounds.GetTreatButton(treatId);

    /// <inheritdoc cref="FeedingPet.TriggerChomp"/>
    public void TriggerChomp(PetTreat? treat) => _guest.TriggerChomp(treat);
    public void TriggerInterest(PetTreat treat) => _guest.TriggerInterest(treat);
    public void TriggerInterestExit(PetTreat treat) => _guest.TriggerInterestExit(treat);
    public void SpawnTreat(string treatId) => _tossing.SpawnTreat(treatId);
    public void StartOnboardingDelayPrompt(PetFeedOnboardingStep step) => _hints.StartOnboardingDelayPrompt(step);
    public void SpawnSelection(TreatActionButton button) => SpawnTreat(button.TreatId);

    /// <summary>Each wish may be the one that a child does not understand.</summary>
    public void AskAgain() => Managers.SoundManager.PlaySound("Feeding_Intro");

    public void NextFlavor()
    {
        Flavor.GoToNextFlavor();
        _hints.OnFlavorChanged();
    }

    public void PrevFlavor()
    {
        Flavor.GoToPrevFlavor();
        _hints.OnFlavorChanged();
    }

    public void ApplyFlavor()
    {
        if (Flavor.CurrentFlavor.Item is not { } flavor)
            return;
        Flavor.ApplyFlavor();
        var treats = FlavorTargetArea.GetContainedTreats();
        foreach (var treat in treats)
            treat.ApplyFlavor(flavor);
        if (treats.Count == 0)
            return;
        Hints.Complete(PetFeedOnboardingStep.DragAndTapSpray);
        StartOnboardingDelayPrompt(PetFeedOnboardingStep.DragTreatToFeed);
    }

    public bool IsOnButton(Vector2 position) => ButtonAt(position) != null;
    public void OnDragStart(Vector2 position) => _tossing.OnDragStart(position);

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (_clickButton != null && ButtonAt(position) != _clickButton)
            ReleaseButton();
        _tossing.DragTreat(position, delta);
    }

    public void OnDragEnd(Vector2 position) => _tossing.OnDragEnd(position);

    public override void Terminate()
    {
        if (_gravityElsewhere is { } gravity)
            PhysicsWorld.Current.Gravity = gravity;
        base.Terminate();
    }

    public void TriggerPetAnimation(string state) => Pet?.AnimationController.GoToState(state);

    protected override void Initialize()
    {
        (_gravityElsewhere, PhysicsWorld.Current.Gravity) = (PhysicsWorld.Current.Gravity, Gravity);
        InitForScreenSize();
        Listen(App.Current.Get<Screen>().Resized, InitForScreenSize);
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.Through(LoadContent());
        _rounds.LoadDispenser();
        Flavor.Initialize();
        Pet = InstantiatePet(PetContainer);
        Pet?.AnimationController.AddRuntimeAnimatorControllerOverrider().Override(PetMoves);
        _guest.Arrive(Pet);
        _rounds.LoadRequestBubbles();
    }

    protected override void Enter()
    {
        Listen(Managers.InputManager.Downs, OnDown);
        Listen(Managers.InputManager.Ups, OnUp);
        Listen(Managers.InputManager.Taps, _tossing.OnTap);
        Listen(Managers.InputManager.Drags, this);
        _rounds.BeginRound();
        Tween.Wait(0.5f, () => Treats.SpawnContainerTreats(_rounds.TreatOptions));
        Managers.SoundManager.PlaySound("Feeding_DispenserFill");
        AskAgain();
        StartOnboardingDelayPrompt(PetFeedOnboardingStep.TapForTreat);
        Entered();
    }

    protected override void Exit(bool back)
    {
        StopListening();
        Tween.Kill(FeedRounds.NextRequestTag, FeedRounds.AnimateButtonTag, TreatTossing.DropTag);
        _guest.Leave();
        Exited();
    }

    protected override void SumUp() => _guest.JudgeBite();

    protected override void Update() => _tossing.MovePredictor();

    private void OnDown(Vector2 position)
    {
        if (ButtonAt(position) is { } button)
        {
            _clickButton = button;
            button.Press();
        }

        _rounds.TouchBubble(position);
    }

    private TreatActionButton? ButtonAt(Vector2 position) => Cam.CheckRay<TreatActionButton>(position, ButtonMask);

    private void OnUp(Vector2 position)
    {
        if (ReleaseButton() is { } button)
            button.Action.Invoke(button);
    }

    /// <summary>Gives the one that was held down.</summary>
    private TreatActionButton? ReleaseButton()
    {
        var button = _clickButton;
        _clickButton = null;
        button?.Release();
        return button;
    }

    private void InitForScreenSize()
    {
        var narrow = _narrowLayout ??= (Treats.Node.Position, Flavor.Node.Position, RightWall.LocalPosition.X);
        var (treatsShift, wallX) = Managers.Game.ScreenType switch
        {
            ScreenAspectType.Phone => (-0.8f, 9.5f),
            ScreenAspectType.X => (-1, 10),
            _ => (0, narrow.WallX),
        };
        Flavor.Node.Position = narrow.Flavor + Vector3.UnitX * ((Managers.Game.AspectRatio - 1.33f) * 1.7f);
        Treats.Node.Position = narrow.Treats + Vector3.UnitX * treatsShift;
        (LeftWall.LocalPosition, RightWall.LocalPosition) = (new(-wallX, 0, 1), new(wallX, 0, 1));
        IPhoneXFloorGuard.IsSwitchedOn = Managers.Game.ScreenType == ScreenAspectType.X;
    }
}
