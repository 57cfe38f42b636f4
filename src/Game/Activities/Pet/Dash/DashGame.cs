/*
 * Drives the game frame by frame. Between runs Update only moves the camera at the speed that the
 * truck scene sets; in a run it reads the jump press, moves the pet and lets the camera follow;
 * with all crayons collected it brakes the pet. When the pet stands still, control goes to the
 * RestartGame task, which leads through the truck scene to the next run. OnStart must have
 * prepared the street before the camera is moved.
 */
namespace Pelmora.Activities.Pet.Dash;

/// <summary>A run that cannot be lost: the pet runs by itself, jumps at a touch, and stops when it has all its crayons.</summary>
public sealed partial class DashGame : Component
{
    /// <summary>Where the runner is on the screen, from the left.</summary>
    private const float PlayerScreenRatio = 0.15f;

    private PetDash_Ctrl? _dialog;
    private float _currentSpeed;
    private bool _hasReleased = true;
    private bool _wasOnGround = true;
    /// <summary>
    /// How many places of the bar are filled; it trails the pet's own count and is also the index
    /// of the next place.
    /// </summary>
    private int _completedObjectives;

    public required Camera Camera { get; set; }
    public required DashPlayer Player { get; set; }
    public int TargetCrayons { get; set; } = 10;

    /// <summary>How many units high the camera sees.</summary>
    public float ReferenceHeight { get; set; } = 16;

    public required Node RunEffect { get; set; }
    public required Node JumpEffect { get; set; }
    public required Node LandEffect { get; set; }

    public bool GameIsRunning { get; private set; }

    private float ReferenceWidth => ReferenceHeight * App.Current.Get<Screen>().Aspect;
    private float CameraX => Camera.Node.Position.X;

    public void OnLocationReady(PetDash_Ctrl? dialog)
    {
        _dialog = dialog;
        dialog?.LoadObjectives(TargetCrayons);
        // The dialog may come before or during a run, so the bar takes the state that the game is
        // in now.
        ShowBar(GameIsRunning);
    }

    /// <summary>Everything stands still for good.</summary>
    public void Stop()
    {
        StopTasks();
        Enabled = false;
    }

    protected override void OnStart()
    {
        // Comes first because MoveCameraToLocation reads the first and last active section.
        PrepareStreet();
        RunEffect.IsSwitchedOn = JumpEffect.IsSwitchedOn = LandEffect.IsSwitchedOn = false;
        Player.Node.LocalPosition = new(-0.25f * ReferenceWidth, Player.Node.LocalPosition.Y, 0);
        MoveCameraToLocation(0, populateCrayons: false);
        Player.Node.IsSwitchedOn = GoPrompt.IsSwitchedOn = false;
        // Taken once, after the pet is placed; the search for the first crayon uses its height
        // with the pet's current X.
        _groundPos = Player.Node.Position;
        BeginRound();
    }

    protected override void Update()
    {
        // The press that ends the hint is also the jump that it asks for, however short it is.
        if (IsPaused && !TakeHintPress())
            return;
        if (!GameIsRunning)
        {
            // The pet's own physics rests between runs, so crates that fall on it are looked for
            // here.
            Player.BurstCrates();
            if (_currentSpeed > 0)
                MoveCameraToLocation(CameraX + Clock.DeltaSeconds * _currentSpeed, populateCrayons: false);
        }
        else if (Player.CollectionCount >= TargetCrayons && Player.IsOnGround)
        {
            // Reached only on the ground: a pet that takes its last crayon in mid-air first lands
            // at full speed through RunOn.
            SlowDown();
        }
        else
        {
            RunOn();
        }
    }

    private static void SetXPosition(Node node, float x, bool isLocal)
    {
        if (isLocal)
            node.LocalPosition = node.LocalPosition with { X = x };
        else
            node.Position = node.Position with { X = x };
    }

    private static bool IsJumpHeld => InputState.Current.IsDown("Space") || InputState.Current.Leading is { IsDown: true };
    private static bool IsJumpPressed =>
        InputState.Current.WasPressed("Space") || InputState.Current.Leading is { Phase: TouchPhase.Began };

    /// <summary>
    /// Negative, as the pet runs left of the middle: a width of 28 gives 28 * (0.15 - 0.5) = -9.8.
    /// </summary>
    private float GetPlayerCenterOffset() => ReferenceWidth * (PlayerScreenRatio - 0.5f);

    private void RunOn()
    {
        // Another finger may press while a thumb rests.
        _hasReleased |= IsJumpPressed || !IsJumpHeld;
        // One press gives one jump, however long it is held. A press made in the air and still
        // held on landing does count, since the release before it has set the flag.
        if (IsJumpHeld && _hasReleased && Player is { IsDead: false, IsOnGround: true })
        {
            _hasReleased = false;
            Player.Jump();
        }

        // Follows the jump, so the new velocity already lifts the pet in this frame.
        Advance(doneWithGame: false);
        if (Player.IsOnGround != _wasOnGround)
        {
            _wasOnGround = Player.IsOnGround;
            if (_wasOnGround)
                RunEffect.FindInChildren<Particles>(evenInactive: true)?.Play();
            else
                RunEffect.FindInChildren<Particles>(evenInactive: true)?.Stop();
            (_wasOnGround ? LandEffect : JumpEffect).Restart();
        }

        if (_checkForCrayons)
            LookForFirstCrayon();
    }

    private void SlowDown()
    {
        RunEffect.IsSwitchedOn = false;
        if (Player.CurrentSpeed > 0)
        {
            Advance(doneWithGame: true);
            return;
        }

        // Must be off before the next frame, or Update would go on with the run and the
        // celebration would not stay a single task.
        GameIsRunning = false;
        Player.EndGame();
        Run(RestartGame());
    }

    private void Advance(bool doneWithGame)
    {
        UpdateObjectives();
        // Read before the physics step, which is where crayons are picked up. Only the step that
        // goes from 9 to 10 of 10 sends the signal and owes the dust; crayons taken while braking
        // do not repeat it.
        var hadAll = Player.CollectionCount >= TargetCrayons;
        Player.UpdatePhysics(doneWithGame);
        if (!hadAll && Player.CollectionCount >= TargetCrayons)
        {
            Signal.Send(SignalType.ActivityComplete, "PetDash");
            Street?.OweDust(RewardSize);
        }

        MoveCameraToLocation(Player.Node.Position.X - GetPlayerCenterOffset(), populateCrayons: true);
    }

    /// <summary>Fills one place of the bar in each frame, until it shows all that was collected.</summary>
    private void UpdateObjectives()
    {
        if (_dialog == null || _completedObjectives >= Player.CollectionCount)
            return;
        // Three crayons taken in one frame fill their places over three frames. Without a dialog
        // the index stays put, so one that comes later catches up.
        _dialog.ColorObjective(_completedObjectives, Player.CollectionColors[_completedObjectives]);
        _dialog.CompleteObjective(_completedObjectives++);
    }

    private void ShowBar(bool isShown) => _dialog?.DialogGrp.Alpha = isShown ? 1 : 0;
}
