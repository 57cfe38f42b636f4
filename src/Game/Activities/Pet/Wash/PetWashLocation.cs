namespace Pelmora.Activities.Pet.Wash;

/// <summary>The tub room: one muddy pet after the other is soaped, rinsed and blown dry.</summary>
public sealed partial class PetWashLocation : PetActivityLocation, IDragListener
{
    /// <summary>In the order of the first states of a wash.</summary>
    public enum PetWashOnboardingStep
    {
        DragSoap,
        DragWater,
        SlideFan,
    }

    private const float HintDelaySeconds = 10;

    /// <summary>For who has washed a pet already, and only needs to be reminded.</summary>
    private const float ReminderDelaySeconds = 25;

    // Where the hint leads soap and water, seen from the face: one touch is not enough.
    private static readonly Vector3[] _rubbing =
        [new(-1.2f, 0.9f, 0), new(1.2f, 0.4f, 0), new(-1.2f, -0.1f, 0), new(1, -1.2f, 0), new(-1, -1.8f, 0), new(1, -2.4f, 0)];
    private static readonly Vector3[] _rinsing = [new(-1.8f, 2, 0), new(1.8f, 2, 0), new(-1.8f, 2, 0), new(1.8f, 2, 0)];

    private float _hintDelaySeconds = HintDelaySeconds;
    private WashItem? _draggedItem;

    public required Camera Cam { get; set; }
    public required WashRoom Room { get; set; }

    /// <summary>The one that the hint shows; there may be more.</summary>
    public required WashSoap Soap { get; set; }
    public required WashSpout Spout { get; set; }
    public required WashFanLever FanLever { get; set; }

    /// <summary>What the soap would lie on under this place of the screen.</summary>
    public RayHit? DragWallCast(Vector2 position) => Cam.CheckTouch(position, Layers.Mask("EnvWall"));

    public void OnDragStart(Vector2 position)
    {
        if (_washState is WashState.CELEBRATE or WashState.INTRO)
            return;
        _draggedItem = ToolAt(position);
        if (_draggedItem == null)
            return;
        _draggedItem.DragStart();
        Managers.InputManager.Hold();
        // It may be the wrong one, or not be used for long enough.
        StartOnboardingDelayPrompt((PetWashOnboardingStep)_washState);
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta) => _draggedItem?.DragUpdate(position);

    public void OnDragEnd(Vector2 position)
    {
        _draggedItem?.DragEnd();
        _draggedItem = null;
    }

    protected override void Initialize()
    {
        Hints.AreForEveryVisit = true;
        ChooseFirstPet();
        Room.Dress();
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.Through(LoadContent());
        CallPet();
    }

    protected override void Enter()
    {
        Listen(Managers.InputManager.Drags, this);
        Listen(Managers.InputManager.Taps, OnTap);
        Entered();
        this.PlayOwnSound("PetWash_Ambience");
        this.DelayPlaySound(1, "PetWash_Intro");
        StartOnboardingDelayPrompt(PetWashOnboardingStep.DragSoap);
    }

    protected override void Exit(bool back)
    {
        StopListening();
        OnDragEnd(default);
        Tween.Kill("CelebrateWait", "WashIntro", "WashOutro");
        Managers.SoundManager.StopSounds("PetWash_Ambience");
        Exited();
    }

    protected override void SumUp() => Signal.Send(SignalType.ActivityComplete, "PetWash");

    private WashItem? ToolAt(Vector2 position) => Cam.CheckRay<WashItem>(position, Layers.Mask("EnvObject"));

    private void OnTap(Vector2 position) => ToolAt(position)?.Node.FindInChildren<WashInvitation>()?.Squeeze();

    private void StartOnboardingDelayPrompt(PetWashOnboardingStep step) =>
        Hints.Start(step, _hintDelaySeconds, () => ShowOnboardingStep(step));

    private void RemindOfAllSteps()
    {
        Hints.StartOver();
        _hintDelaySeconds = ReminderDelaySeconds;
        StartOnboardingDelayPrompt(PetWashOnboardingStep.DragSoap);
    }

    /// <summary>Only what the pet no longer needs is learnt, and not what was merely touched.</summary>
    private void FinishOnboardingStep(PetWashOnboardingStep step)
    {
        Hints.Complete(step);
        if (step < PetWashOnboardingStep.SlideFan)
            StartOnboardingDelayPrompt(step + 1);
    }

    private void ShowOnboardingStep(PetWashOnboardingStep step)
    {
        if (_petBase?.GetSocketTransform(PetSocket.GLASSES) is not { Position: var face })
            return;
        Vector3[] way = step switch
        {
            PetWashOnboardingStep.DragSoap => [Soap.Node.Position, .. _rubbing.Select(place => face + place)],
            PetWashOnboardingStep.DragWater => [Spout.Node.Position, .. _rinsing.Select(place => face + place)],
            // The fan blows only while the lever is held up.
            _ => [FanLever.Node.Position, .. Enumerable.Repeat(FanLever.Node.Position + new Vector3(0, 2.5f, 0), 4)],
        };
        Managers.SoundManager.PlaySound("PetWash_Step", (int)step);
        Managers.OnboardingManager.Play(Cam,
            new OnboardingGesturePrompt(OnboardingGesture.DRAG, way, (way.Length - 1) * 0.75f, 0.5f));
    }
}
