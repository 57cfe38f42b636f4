/*
 * Sends a pet to the destination of an AttractedInfo and lets it linger there. The brain stores
 * the info and raises ATTRACTION_TO_TARGET; GetPotentialTargets then offers the destination,
 * SetTarget keeps it, and Begin starts the walk. UpdateAction passes from walking to lingering,
 * and MoveOn hands the choice back to the brain.
 */
namespace Pelmora.World.Characters.Actions;

/// <summary>Goes where it was called and has a look. For a while nothing can keep it from that.</summary>
public sealed class AttractedAction : CharacterAction
{
    private const float UsualArriveDistance = 2;

    private const float TimeoutDuration = 10;
    private const float DurationToLingerAfterArriving = 4;

    private TargetStock<PositionTarget> _stock = null!;
    private AttractedInfo? _info;
    private Vector3? _target;
    private double _timeActionBegan;
    private double _timeArrivedAtTarget;
    private State _state;

    private enum State
    {
        None,
        MovingTowardTarget,
        ArrivedAtTarget,
    }

    public override void Init(Character character)
    {
        base.Init(character);
        // Copies of an action are shallow, so a stock made in the field's initializer would be
        // shared between pets.
        _stock = new();
    }

    public override void GetPotentialTargets(List<ActionTarget> targets)
    {
        if (Brain.GetAttractedInfo() is { } call)
            _stock.AddTo(targets).Target = call.Destination;
    }

    public override void SetTarget(ActionTarget? target)
    {
        if (target is PositionTarget)
            _target = target.GetPos();
    }

    /// <summary>
    /// The brain calls SetTarget before this, so the place is already known; the info is read again
    /// for its ArriveDistance and Attraction.
    /// </summary>
    public override void Begin(Character character)
    {
        base.Begin(character);
        (_info, _state, _timeActionBegan) = (Brain.GetAttractedInfo(), State.MovingTowardTarget, Now);
        if (_target is { } place)
        {
            Character.SetDestination(place);
            return;
        }

        Log.Error($"Unable to begin {nameof(AttractedAction)}.");
        MoveOn();
    }

    public override void UpdateAction()
    {
        if (_target is not { } place)
            return;
        if (_state == State.ArrivedAtTarget)
        {
            Face(_info?.Attraction ?? place);
            if (Now > _timeArrivedAtTarget + DurationToLingerAfterArriving)
                MoveOn();
        }
        else if (_state == State.MovingTowardTarget
            && Vector3.Distance(Place, place) < (_info is { ArriveDistance: > 0 } ? _info.ArriveDistance : UsualArriveDistance))
        {
            StopHard();
            GoToState(AnimNames.PET_Investigate);
            (_timeArrivedAtTarget, _state) = (Now, State.ArrivedAtTarget);
        }
    }

    /// <summary>
    /// With a beginning at 100 it refuses until the clock is past 110, whether the pet is walking
    /// or lingering. CompleteAction lifts the refusal sooner by emptying _info.
    /// </summary>
    public override bool Interruptible() => _state == State.None || _info == null || Now > _timeActionBegan + TimeoutDuration;

    /// <summary>Whoever has picked it up decides where it is now.</summary>
    public override void SetEnabled(bool enabled)
    {
        base.SetEnabled(enabled);
        if (!enabled)
            CompleteAction();
    }

    public override void End()
    {
        base.End();
        CompleteAction();
    }

    public void CompleteAction()
    {
        (_info, _state) = (null, State.None);
        Brain.ClearAttractedInfo();
        Brain.SetTraitValue(TraitType.ATTRACTION_TO_TARGET, 0);
    }

    private void MoveOn()
    {
        // Must come before the choice: while _info is set, Interruptible can still say no, and
        // ChooseAction would return without effect.
        CompleteAction();
        Brain.ChooseAction(immediate: false);
    }
}
