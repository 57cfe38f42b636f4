namespace Pelmora.WorldProps.Homes;

/// <summary>A pet that comes by goes in, flushes and comes out again. One more may wait for its turn.</summary>
public sealed class Outhouse : Component, ITriggerEnter, ITriggerExit
{
    private const float OpenDegrees = 110;
    private const float SwingsPerSecond = 4;
    private const float InsideSquared = 0.9f;

    /// <summary>A pet that does not get in, for whatever reason, must not keep the door for ever.</summary>
    private const float MostSecondsToGetIn = 10;

    private bool _isOpen;
    private float _doorShare;
    private Character? _currentPet;
    private Character? _waitPet;
    private FrameTask? _using;
    private FrameTask? _waiting;
    private FrameTask? _swinging;

    /// <summary>Turns about its y axis.</summary>
    public required Node Door { get; set; }

    /// <summary>Bars the way in until the first visit.</summary>
    public required FloorBlocker Obstacle { get; set; }

    /// <summary>Both lie on a floor, and inside its trigger.</summary>
    public required Node InsidePosition { get; set; }
    public required Node OutsidePosition { get; set; }

    public void OnTriggerEnter(Collider other)
    {
        // Who is wheeled past in a cart cannot get out.
        if (other.Find<PetDrag>()?.Pet is not { CurrentlyConstrained: false } pet || pet == _currentPet || pet == _waitPet)
            return;
        if (!_currentPet.Exists())
            Admit(pet);
        else if (!_waitPet.Exists())
            Queue(pet);
    }

    public void OnTriggerExit(Collider other)
    {
        if (other.Find<PetDrag>()?.Pet is { } pet && (pet == _currentPet || pet == _waitPet))
            SendAway(pet);
    }

    public void OnClick()
    {
        if (_currentPet.Exists())
            return;
        if (_isOpen)
        {
            CloseDoor();
            return;
        }

        WorldEnvironment.S_World_Environment?.WorldPetDirector.AttractPet(Node, "neighborhood_outhouse", isExpected: true);
        OpenDoor();
    }

    /// <summary>Forgets a pet that waits or is inside. Whoever has taken it away keeps it.</summary>
    public void Cancel(Character pet)
    {
        if (pet == _currentPet)
        {
            _using?.Stop();
            _currentPet = null;
        }

        if (pet == _waitPet)
        {
            _waiting?.Stop();
            _waitPet = null;
        }

        pet.BeingTransferred = false;
        if (pet.DragEnvObject is not PetDrag drag)
            return;
        StopListening(drag.OnSelect, SendAway);
        StopListening(drag.OnDrag, SendAway);
    }

    private void Admit(Character pet)
    {
        _using?.Stop();
        _currentPet = pet;
        _using = Run(Use(pet));
    }

    private void Queue(Character pet)
    {
        _waiting?.Stop();
        _waitPet = pet;
        _waiting = Run(Wait(pet));
    }

    private void SendAway(Character pet)
    {
        Cancel(pet);
        pet.LetGo(this);
    }

    /// <summary>Waits until the pet stands on its own feet, and takes over its mind.</summary>
    private IEnumerator<Step> TakeOver(Character pet)
    {
        yield return Step.Until(() => !pet.Exists() || pet.Agent is { IsRunning: true, IsStopped: false });
        if (pet.DragEnvObject is PetDrag drag)
        {
            Listen(drag.OnSelect, SendAway);
            Listen(drag.OnDrag, SendAway);
        }

        pet.Brain?.ClearInvestigateInfo();
        pet.Hold(this, walks: true);

        // It would otherwise walk on to wherever it was going, and out of reach.
        pet.WarpAgent();
        yield return Step.Seconds(0.5f);
    }

    private IEnumerator<Step> Wait(Character pet)
    {
        yield return Step.Through(TakeOver(pet));
        pet.SetDestination(OutsidePosition.Position);
        yield return Step.Until(() => !_currentPet.Exists());
        _waitPet = null;
        if (pet.Exists())
            Admit(pet);
    }

    private IEnumerator<Step> Use(Character pet)
    {
        Obstacle.Enabled = false;
        // It was there when the child went away, and would come out through the closed door.
        if (!_isOpen && IsBehindDoor(pet))
            OpenDoor();
        yield return Step.Through(TakeOver(pet));
        if (!pet.Exists())
            yield break;
        if (!_isOpen)
        {
            pet.SetDestination(OutsidePosition.Position);
            yield return Step.Seconds(1);
            yield return Step.After(OpenDoor());
        }

        bool IsInside() => pet.Exists() && Vector3.DistanceSquared(pet.Node.Position, InsidePosition.Position) <= InsideSquared;
        pet.SetDestination(InsidePosition.Position);
        yield return Step.Within(MostSecondsToGetIn, () => !pet.Exists() || IsInside());
        if (IsInside())
        {
            yield return Step.After(CloseDoor());
            yield return Step.Seconds(1.5f);
            this.PlayHere("Neighborhood_Toilet_Flush");
            yield return Step.Seconds(1);
            yield return Step.After(OpenDoor());
            yield return Step.Through(WalkOut(pet));
        }

        CloseDoor();
        SendAway(pet);
        if (pet.Exists())
            pet.Brain?.ChooseAction(immediate: true);
    }

    private bool IsBehindDoor(Character pet) =>
        Vector3.DistanceSquared(pet.Node.Position, InsidePosition.Position)
            < Vector3.DistanceSquared(pet.Node.Position, OutsidePosition.Position);

    private IEnumerator<Step> WalkOut(Character pet)
    {
        pet.SetNavigationEnabled(true);
        yield return Step.NextFrame;
        pet.SetDestination(OutsidePosition.Position);
        yield return Step.Frames(2);
        yield return Step.Seconds(2);
        pet.WarpAgent();
        pet.Pose(AnimNames.GENERIC_Idle);
    }

    private FrameTask OpenDoor() => SwingDoor(isOpen: true);
    private FrameTask CloseDoor() => SwingDoor(isOpen: false);

    private FrameTask SwingDoor(bool isOpen)
    {
        this.PlayHere("Neighborhood_Door");
        _isOpen = isOpen;
        _swinging?.Stop();
        return _swinging = Run(Gradually.Towards(_doorShare, isOpen ? 1 : 0, SwingsPerSecond, share =>
            Door.LocalAngles = Door.LocalAngles with { Y = (_doorShare = share) * OpenDegrees }));
    }
}
