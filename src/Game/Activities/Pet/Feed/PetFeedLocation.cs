namespace Pelmora.Activities.Pet.Feed;

/// <summary>The snack bar: a pet asks for a treat in a flavour, round after round, and the child makes and tosses it.</summary>
public sealed partial class PetFeedLocation : PetActivityLocation, IDragListener
{
    private const int DragSurfaceMask = 1 << 12;
    private const int TreatMask = 1 << 13;
    private const int ButtonMask = 1 << 17;

    /// <summary>A finger that slides farther, in reference pixels, did not mean the button.</summary>
    private const float SlideOffDistance = 10;

    /// <summary>Treats are as large as heads, and would seem to float at the usual pull.</summary>
    private static readonly Vector3 Gravity = new(0, -50, 0);

    private Vector3? _gravityElsewhere;
    private Character? _pet;
    private Vector2 _touchPosition;
    private TreatActionButton? _clickButton;

    public required Camera Cam { get; set; }
    public required Node PetContainer { get; set; }

    /// <summary>How the pet moves while it is here.</summary>
    public required Engine.Animation.StateMachine PetMoves { get; set; }
    public required TreatDispenser Treats { get; set; }
    public required FlavorDispenser Flavor { get; set; }

    /// <summary>The space under the nozzle.</summary>
    public required TreatTrigger FlavorTargetArea { get; set; }

    protected override IReadOnlyList<InvType> ItemKinds => [InvType.PetPart, InvType.PetTreat, InvType.PetTreatFlavor];

    public void SpawnSelection(TreatActionButton button) => SpawnTreat(button.TreatId);
    public void NextFlavor() => Flavor.GoToNextFlavor();
    public void PrevFlavor() => Flavor.GoToPrevFlavor();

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

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (_clickButton != null && Vector2.Distance(position, _touchPosition) > SlideOffDistance)
            ReleaseButton();
        DragTreat(position, delta);
    }

    public override void Terminate()
    {
        if (_gravityElsewhere is { } gravity)
            PhysicsWorld.Current.Gravity = gravity;
        base.Terminate();
    }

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
        LoadDispenser();
        Flavor.Initialize();
        _pet = InstantiatePet(PetContainer);
        _pet?.AnimationController.AddRuntimeAnimatorControllerOverrider().Override(PetMoves);
        _headLook = _pet?.Find<HeadLookController>();
        LoadRequestBubbles();
    }

    protected override void Enter()
    {
        Listen(Managers.InputManager.Downs, OnDown);
        Listen(Managers.InputManager.Ups, OnUp);
        Listen(Managers.InputManager.Taps, OnTap);
        Listen(Managers.InputManager.Drags, this);
        BeginRound();
        Tween.Wait(0.5f, () => Treats.SpawnContainerTreats(_treatOptions));
        Managers.SoundManager.PlaySound("Feeding_DispenserFill");
        Managers.SoundManager.PlaySound("Feeding_Intro");
        StartOnboardingDelayPrompt(PetFeedOnboardingStep.TapForTreat);
        Entered();
    }

    protected override void Exit(bool back)
    {
        StopListening();
        KivTween.KillTweensWithTag(NextRequestTag);
        KivTween.KillTweensWithTag(AnimateButtonTag);
        _drop?.Kill();
        _bite?.Stop();
        _lookAnim?.Kill();
        StopLooking();
        Exited();
    }

    private void OnDown(Vector2 position)
    {
        if (Cam.CheckRay<TreatActionButton>(position, ButtonMask) is { } button)
        {
            (_touchPosition, _clickButton) = (position, button);
            button.Press();
        }

        if (_treatBubble != null && Cam.CheckRay<BoxCollider>(position, RequestTreatBubbleLayer) == _treatBubble.TouchCollider)
            OnTouchTreatRequest();
    }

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

    private void TriggerPetAnimation(string state) => _pet?.AnimationController.GoToState(state);
}
