/*
 * Carries whoever is put on the seat to another floor, one trip at a time. The seat calls
 * MovePlatform(-1), which draws a floor, stops the trip before it and starts MovePlatformRoutine.
 * That routine blocks the floors, works the door, lets Travel slide the platform and passes a pet
 * to LetOff, which empties the seat and starts the walk to an exit. A release comes back through
 * OnConstrainableReleased, which relies on _currentFloorIndex being set before the trip runs. With
 * ResetToBottomFloor the routine ends by calling MovePlatform(0).
 */
using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Space;

/// <summary>A lift that takes whoever is put on it to another floor, where a pet walks off.</summary>
public sealed class SpacePlatform : Component
{
    private const float SecondsPerFloor = 1.5f;
    private const int MostDraws = 50;
    private const float NearTheExit = 0.5f;
    private const float LongestWalkSeconds = 8;

    /// <summary>
    /// The floor that the lift is bound for, set as the trip starts and not on arrival. It is 0 at
    /// first, so the platform is taken to begin at the bottom.
    /// </summary>
    private int _currentFloorIndex;
    private FrameTask? _trip;

    /// <summary>From the bottom up.</summary>
    public required IReadOnlyList<PlatformFloor> Floors { get; set; }
    public required Node Platform { get; set; }
    public Curve PlatformCurve { get; set; } = Curve.EaseInOut;
    public required Animator DoorAnimator { get; set; }

    /// <summary>The seat; when none is named, the first one below.</summary>
    public SpacePlatformConstrainer Constrainer { get => field ??= Node.FindInChildren<SpacePlatformConstrainer>()!; set; }
    public bool ReversedDoors { get; set; }

    /// <summary>It comes down again by itself, and takes nobody meanwhile.</summary>
    public bool ResetToBottomFloor { get; set; }
    public bool RotateOnMovement { get; set; }

    /// <summary>Every second trip goes there, unless it is the bottom floor or less.</summary>
    public int PreferredFloorIndex { get; set; } = -1;
    public SpacePlatformLight? UpLight { get; set; }
    public SpacePlatformLight? DownLight { get; set; }
    public SoundId DoorOpenSoundId { get; set; }
    public SoundId DoorCloseSoundId { get; set; }
    public SoundId DingSound { get; set; }
    public SoundId PlatformUpSound { get; set; }
    public SoundId PlatformDownSound { get; set; }

    /// <summary>A trip that is under way ends where it is.</summary>
    /// <param name="targetFloorIndex">less than 0 leaves it to chance</param>
    public void MovePlatform(int targetFloorIndex)
    {
        var target = targetFloorIndex < 0 ? DrawFloor() : targetFloorIndex;
        var floorDelta = target - _currentFloorIndex;
        ShowWay(floorDelta);
        _trip?.Stop();
        _currentFloorIndex = target;
        _trip = Run(MovePlatformRoutine(target, floorDelta));
    }

    /// <summary>
    /// The field holds the target already, so a rider who is pulled off halfway opens the floor
    /// ahead.
    /// </summary>
    public void OnConstrainableReleased() => Floors[_currentFloorIndex].Block(false);

    /// <param name="skipFloor">-1 skips none</param>
    public void DisableNavMeshFloors(int skipFloor)
    {
        for (var floor = 0; floor < Floors.Count; floor++)
        {
            if (floor != skipFloor)
                Floors[floor].Block(true);
        }
    }

    /// <summary>
    /// Until then the seat knows no lift, and whoever is put on it sets off no trip.
    /// </summary>
    protected override void OnStart() => Constrainer.Initialize(this);

    private static IEnumerator<Step> PetGoToRoutine(Character targetPet, Vector3 position)
    {
        using var hold = targetPet.Hold(walks: true);
        try
        {
            yield return Step.Within(Chance.Range(0.5f, 1f), () => hold.IsOver);
            if (hold.IsOver)
                yield break;
            targetPet.SetDestination(position);
            // A pet that has not arrived after 8 seconds is no longer waited for, and turns to the
            // child where it stands.
            yield return Step.Within(
                LongestWalkSeconds, () => hold.IsOver || Vector3.Distance(targetPet.Node.Position, position) <= NearTheExit);
            if (hold.IsOver)
                yield break;
            targetPet.FaceChild();
            targetPet.Pose(AnimNames.GENERIC_Idle);
        }
        finally
        {
            // Also when the district goes before it has arrived.
            if (!targetPet.IsDragging)
                targetPet.CurrentlyConstrainable = true;
        }
    }

    /// <summary>
    /// Draws again while it gets the floor it is on: at floor 1 of 3 that leaves 0 or 2. The limit
    /// ends the loop where there is just one floor. The preferred floor wins by the toss of a coin
    /// and may be the current one; the way is then 0 floors, and both lamps stay dark.
    /// </summary>
    private int DrawFloor()
    {
        var floor = Chance.Range(0, Floors.Count);
        for (var draw = 0; draw < MostDraws && floor == _currentFloorIndex; draw++)
            floor = Chance.Range(0, Floors.Count);
        return PreferredFloorIndex >= 1 && Chance.Range(0, 2) == 1 ? PreferredFloorIndex : floor;
    }

    private void ShowWay(int floorDelta)
    {
        UpLight?.TurnOn(floorDelta > 0);
        DownLight?.TurnOn(floorDelta < 0);
    }

    /// <param name="floorDelta">less than 0 on the way down</param>
    private IEnumerator<Step> MovePlatformRoutine(int targetFloorIndex, int floorDelta)
    {
        // The rider is noted now, as the seat may be empty by the time the lift arrives. It is
        // null for a thing that is no pet, which is carried but not let off.
        var (floor, rider) = (Floors[targetFloorIndex], Constrainer.ConstrainedObject?.Pet);
        DisableNavMeshFloors(-1);
        yield return Step.Seconds(0.5f);
        // Leaving for an upper floor plays "Open" first, and a trip to the bottom plays "Close" on
        // arrival; ReversedDoors swaps the two.
        if (targetFloorIndex > 0)
        {
            MoveDoor(open: !ReversedDoors);
            yield return Step.Seconds(0.25f);
        }

        this.PlayHere(floorDelta > 0 ? PlatformUpSound : PlatformDownSound);
        // Two floors with an ExtraTravelDistance of 0.5 take 0.5 + 1.5 * 2 = 3.5 seconds.
        yield return Step.Through(Travel(floor, floor.ExtraTravelDistance + SecondsPerFloor * Math.Abs(floorDelta), rider));
        if (targetFloorIndex == 0)
            MoveDoor(open: ReversedDoors);
        if (rider != null)
            floor.Block(false);
        yield return Step.NextFrame;

        if (rider != null)
            yield return Step.Through(LetOff(rider, floor));
        ShowWay(0);
        if (!ResetToBottomFloor)
            yield break;
        yield return Step.Seconds(targetFloorIndex == 0 ? 0.5f : 2);
        // The trip down comes by here with target 0, which ends the round. MovePlatform stops the
        // very trip that calls it, so nothing may follow that call.
        if (targetFloorIndex == 0)
            Constrainer.Node.IsSwitchedOn = true;
        else
            MovePlatform(0);
    }

    private IEnumerator<Step> Travel(PlatformFloor floor, float seconds, Character? rider)
    {
        var (start, startTurn) = (Platform.LocalPosition, Platform.LocalRotation);
        var endTurn = startTurn * Angles.Turn(0, 180, 0);
        yield return Step.Through(Gradually.Over(seconds, share =>
        {
            // A rider who is dragged off on the way is released during the trip and not kept until
            // arrival.
            if (share > 0 && rider != null && !IsAboard(rider))
                EmptySeat();
            var eased = Math.Clamp(PlatformCurve.At(share), 0, 1);
            Platform.LocalPosition = Vector3.Lerp(start, floor.FloorPosition, eased);
            if (RotateOnMovement)
                Platform.LocalRotation = Quaternion.Lerp(startTurn, endTurn, eased);
        }));
        Platform.LocalPosition = floor.FloorPosition;
    }

    private IEnumerator<Step> LetOff(Character rider, PlatformFloor floor)
    {
        // Asked before EmptySeat, since the release clears ConstrainedObject.
        var isAboard = IsAboard(rider);
        EmptySeat();
        if (!isAboard)
            yield break;
        // Keeps the pet from being caught again as it leaves; PetGoToRoutine sets it back.
        rider.CurrentlyConstrainable = false;
        yield return Step.NextFrame;
        // Run by itself and not as part of _trip, so the lift can be sent off again while the pet
        // still walks.
        Run(PetGoToRoutine(rider, Chance.Pick(floor.ExitPositions).Position));
    }

    private bool IsAboard(Character rider) => Constrainer.ConstrainedObject == rider && !rider.IsDragging;

    private void EmptySeat()
    {
        Constrainer.ConstrainedObject?.ReleaseConstrained(reset: false, enableBehavior: true);
        if (ResetToBottomFloor)
            Constrainer.Node.IsSwitchedOn = false;
    }

    private void MoveDoor(bool open)
    {
        DoorAnimator.ResetAllTriggers();
        DoorAnimator.SetTrigger(open ? "Open" : "Close");
        this.PlayHere(open ? DoorOpenSoundId : DoorCloseSoundId);
        this.PlayHere(DingSound);
    }

    public sealed class PlatformFloor
    {
        /// <summary>Where the platform stands there, in its parent.</summary>
        public Vector3 FloorPosition { get; set; }
        public required IReadOnlyList<Node> ExitPositions { get; set; }

        /// <summary>Keeps pets out of the shaft.</summary>
        public required NavMeshDisabler NavMeshDisabler { get; set; }

        /// <summary>In seconds.</summary>
        public float ExtraTravelDistance { get; set; }

        public void Block(bool isBlocked)
        {
            // Riders are also let go of while the district is taken down.
            if (NavMeshDisabler.NavBlocker.Exists())
                NavMeshDisabler.SetBlockerEnabled(isBlocked);
        }
    }
}
