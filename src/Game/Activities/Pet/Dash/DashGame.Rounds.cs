/*
 * Plays the scenes between two runs as tasks that wait for one another. The truck drives by while
 * the street scrolls, the camera brakes where the pet is put, and then GameIsRunning hands control
 * to the frame update. Once the pet has stopped with all its crayons, RestartGame celebrates,
 * waits for the reward and begins the next round. The camera speed is shared with the update,
 * which moves the camera by it only while no run is on.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet.Dash;

// Between two runs: the party, the dust, and the truck that loses crayons again.
public sealed partial class DashGame
{
    private int _round;
    private bool _rewardRecieved;

    public CreativityRewardSize RewardSize { get; set; } = CreativityRewardSize.Medium;

    /// <summary>Hangs on the camera, with its rear end at its node.</summary>
    public required Animator Truck { get; set; }

    public float TruckWidth { get; set; } = 15;

    /// <summary>How fast the street goes by while the truck is followed.</summary>
    public float TruckSpeed { get; set; } = 24;

    /// <summary>Seconds in which the camera comes to a stop when the truck is gone.</summary>
    public float TruckStopTime { get; set; } = 1;

    public required Node CrayonBurst { get; set; }
    public required Node GoPrompt { get; set; }
    public required Node CelebrationEffect { get; set; }

    private static PetDashLocation? Street => Managers.LocationManager.GetCurrentLocation<PetDashLocation>();

    private void BeginRound()
    {
        Run(TruckScene());
        Run(ScenaryScroll());
    }

    private IEnumerator<Step> ScenaryScroll()
    {
        // DriveBy also waits 1.5 seconds (1.25 + 0.25) before the truck moves, so street and truck
        // set off together. Full speed comes at 3 seconds, well before BrakeAtPlayer sets it to
        // zero.
        yield return Step.Seconds(1.5f);
        yield return Step.Through(Gradually.Over(1.5f, share => _currentSpeed = TruckSpeed * share));
    }

    private IEnumerator<Step> TruckScene()
    {
        ShowBar(false);
        CelebrationEffect.IsSwitchedOn = CrayonBurst.IsSwitchedOn = false;
        yield return Step.Through(DriveBy());
        yield return Step.Through(BrakeAtPlayer());

        GoPrompt.Position = new(CameraX, 0, 0);
        GoPrompt.Restart();
        Managers.SoundManager.PlaySound("PetDash_Go");
        _dialog?.ResetObjectives();
        ShowBar(true);
        yield return Step.Seconds(0.25f);
        RunEffect.IsSwitchedOn = true;
        yield return Step.Seconds(0.25f);

        Player.StartGame();
        GameIsRunning = true;
        CheckForOnboarding();
    }

    private IEnumerator<Step> DriveBy()
    {
        var sounds = Managers.SoundManager;
        var truckMax = ReferenceWidth / 2;
        // The node is the truck's rear, so a width of 28 gives -29 (front at the left edge), -0.5
        // (truck centred in the right half) and 14 (rear at the right edge).
        var (truckMin, truckMiddle) = (-(truckMax + TruckWidth), (truckMax - TruckWidth) / 2);
        SetXPosition(Truck.Node, truckMin, isLocal: true);
        Truck.Node.IsSwitchedOn = true;
        yield return Step.Seconds(1.25f);

        sounds.PlaySound("PetDash_Truck_Enter");
        var motor = sounds.PlaySound("PetDash_Truck_Loop");
        yield return Step.Seconds(0.25f);
        yield return Drive(truckMin, truckMiddle, share => 1 - (1 - share) * (1 - share));
        yield return Step.Through(Bump(0.5f));
        // Not waited for: this bump comes 2 seconds from now, which is 0.8 seconds into the drive
        // away.
        Run(Bump(2));
        yield return Step.Seconds(1.2f);

        if (_round > 0)
            sounds.PlaySound("PetDash_NextRound");
        sounds.StopSound(motor);
        sounds.PlaySound("PetDash_Truck_Exit");
        yield return Drive(truckMiddle, truckMax, share => share * share);
        Truck.Node.IsSwitchedOn = false;

        Step Drive(float from, float to, Func<float, float> ease) =>
            Step.Through(Gradually.Over(2, share => SetXPosition(Truck.Node, float.Lerp(from, to, ease(share)), isLocal: true)));
    }

    private IEnumerator<Step> Bump(float waitBefore)
    {
        yield return Step.Seconds(waitBefore);
        Truck.SetTrigger("Bump");
        yield return Step.Seconds(0.25f);
        Managers.SoundManager.PlaySound("PetDash_Truck_Bump");
        CrayonBurst.Restart();
    }

    /// <summary>The pet is put where the camera will come to rest.</summary>
    private IEnumerator<Step> BrakeAtPlayer()
    {
        // Braking evenly from TruckSpeed to zero covers half of speed times time, here 24 * 1 / 2
        // = 12 units. The curve share * (2 - share) below starts at just that speed, so the camera
        // does not jerk.
        var (cameraStart, way) = (CameraX, TruckSpeed * TruckStopTime / 2);
        // X must be set before SendToFloor, which looks for ground straight below. The offset
        // matches the one in Advance, so the camera does not jump when the run begins.
        SetXPosition(Player.Node, cameraStart + way + GetPlayerCenterOffset(), isLocal: false);
        Player.SendToFloor();
        Player.Node.IsSwitchedOn = true;
        _currentSpeed = 0;
        return Gradually.Over(TruckStopTime,
            share => MoveCameraToLocation(cameraStart + way * share * (2 - share), populateCrayons: false));
    }

    private IEnumerator<Step> RestartGame()
    {
        Player.Celebrate();
        SetXPosition(CelebrationEffect, CameraX, isLocal: false);
        yield return Step.Seconds(0.3f);

        CelebrationEffect.IsSwitchedOn = true;
        Managers.SoundManager.PlaySound("PetDash_Win");
        Managers.SoundManager.PlaySound("PetDash_Encourage");
        ShowBar(false);
        yield return Step.Seconds(1.5f);

        // Cleared before the call, so that an answer which comes at once is not lost.
        _rewardRecieved = false;
        Street?.PayOwedDust(FinishRewardRecieved);
        while (!_rewardRecieved)
            yield return Step.NextFrame;

        // EndGame has set the pet's count to zero; unless this follows, the bar would stay empty
        // for the first crayons of the next run.
        _completedObjectives = 0;
        _round++;
        BeginRound();
    }

    private void FinishRewardRecieved(CreativityFillReturnType outcome) => _rewardRecieved = true;
}
