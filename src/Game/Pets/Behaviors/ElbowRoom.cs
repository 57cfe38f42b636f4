namespace Pelmora.Pets.Behaviors;

/// <summary>
/// The manners of a pet that has nothing to do: it stands where it is seen whole and hides nothing, and keeps out of a view that
/// is full. So the child sees each pet, and can pick any.
/// </summary>
public sealed class ElbowRoom : Component
{
    private const float SecondsBetweenLooks = 0.7f;

    /// <summary>A view with this many pets in it is full.</summary>
    private const int MostPetsInView = 5;

    /// <summary>At each look. Now and then one leaves a view that is just full, so that others get their turn.</summary>
    private const float PercentLeavingCrowd = 20;
    private const float PercentMakingWay = 0.5f;

    /// <summary>From the middle of the screen, whose edge is at 1. A pet here is about to come into view.</summary>
    private const float BesideViewHalfScreens = 1.7f;

    private readonly AttractedInfo _call = new() { ArriveDistance = 0.3f };
    private FrameTask? _lookingAround;
    private StandingRoom? _room;

    public required Character Pet { get; set; }

    protected override void OnEnabled() => _lookingAround = Run(LookAround());

    protected override void OnDisabled() => _lookingAround?.Stop();

    private IEnumerator<Step> LookAround()
    {
        while (true)
        {
            yield return Step.Seconds(SecondsBetweenLooks * Chance.Range(0.5f, 1.5f));
            if (Pet is not { Agent: { IsOnFloor: true } legs, DragEnvObject.Map: { } map, IsFree: true })
                continue;
            if (_room?.Map != map)
                _room = new(Pet, map);
            if (Pet.Brain!.CurrentAction is IdleAction or WanderAction)
                Behave(_room, legs);
            else if (Pet is { IsSeen: true, Brain.CurrentAction: SleepAction or InvestigateAction } && !legs.HasPath)
                StepOut(_room);
        }
    }

    private void Behave(StandingRoom room, FloorWalker legs)
    {
        var place = Pet.Node.Position;
        var goal = legs.HasPath ? legs.Destination with { Y = place.Y } : place;
        var across = room.Across(place);
        if (!Pet.IsSeen)
        {
            if (MathF.Abs(across) is > 1 and < BesideViewHalfScreens && MathF.Abs(room.Across(goal)) < MathF.Abs(across)
                && CountCompany(room) >= MostPetsInView)
                Pet.SetDestination(place + Vector3.UnitX * (place.X - goal.X));
        }
        else if (MathF.Abs(room.Across(goal)) < BesideViewHalfScreens && !(WantsToLeave(room, place) && TryLeave(room, across)))
        {
            if (room.FindBetterThan(FloorMap.Current.Nearest(goal, room.Spacing) ?? place) is { } better)
                Pet.SetDestination(better);
            else if (!legs.HasPath && room.IsAtEdge(place))
                StepOut(room);
        }
    }

    /// <summary>
    /// Who sleeps or looks something over has a reason to be where it is, but not in a toy or in somebody else. And who finds no
    /// room in view does not stay cut off by its edge.
    /// </summary>
    private void StepOut(StandingRoom room)
    {
        var place = Pet.Node.Position;
        if (room.FindBetterThan(place, StandingRoom.GraveFault, mayLeave: true) is { } better)
            Call(better, place + Pet.Node.Forward * room.Spacing);
    }

    private bool WantsToLeave(StandingRoom room, Vector3 place) => CountCompany(room) switch
    {
        >= MostPetsInView => room.IsAtEdge(place) || ProbabilityUtility.DiceRollPasses(PercentLeavingCrowd),
        MostPetsInView - 1 => ProbabilityUtility.DiceRollPasses(PercentMakingWay),
        _ => false,
    };

    /// <summary>Those who are called somewhere are only passing through.</summary>
    private static int CountCompany(StandingRoom room)
    {
        var count = 0;
        foreach (var other in room.Map.Characters)
        {
            if (room.IsCompany(other) && other is { IsSeen: true, IsAttracted: false })
                count++;
        }

        return count;
    }

    /// <summary>By the nearer edge, if the floor goes on there.</summary>
    private bool TryLeave(StandingRoom room, float across)
    {
        var place = Pet.Node.Position;
        var acrossPerUnit = room.Across(place + Vector3.UnitX) - across;
        var way = (MathF.CopySign(BesideViewHalfScreens, across) - across) / acrossPerUnit;
        if (FloorMap.Current.Nearest(place + Vector3.UnitX * way, room.Spacing) is not { } away
            || !FloorMap.Current.PathExists(place, away))
            return false;

        Call(away);
        return true;
    }

    /// <summary>On its own account its next thought would stop it halfway.</summary>
    private void Call(Vector3 place, Vector3? attraction = null)
    {
        (_call.TargetCharacter, _call.Destination, _call.Attraction) = (Pet, place, attraction);
        Signal.Send(SignalType.TriggerAttracted, _call);
    }
}
