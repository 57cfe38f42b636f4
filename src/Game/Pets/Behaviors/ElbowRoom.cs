namespace Pelmora.Pets.Behaviors;

/// <summary>
/// The manners of a pet that has nothing to do: it stands where it is seen whole and hides nothing, and keeps out of a view that
/// is full. So the child sees each pet, and can pick any.
/// </summary>
public sealed class ElbowRoom : Component
{
    private const float SecondsBetweenLooks = 0.7f;

    /// <summary>So many pets are enough for one view.</summary>
    private const int LargestCompany = 5;

    /// <summary>At each look. Now and then one leaves a view that is just full, so that others get their turn.</summary>
    private const float PercentLeavingCrowd = 20;
    private const float PercentMakingWay = 0.5f;

    /// <summary>In half screens from the middle: where pets are about to come into view.</summary>
    private const float Wings = 1.7f;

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
            // Who sleeps, plays catch or looks something over has a reason to be where it is.
            if (Pet is { Brain.CurrentAction: IdleAction
                or WanderAction, Agent: { IsOnFloor: true } legs, DragEnvObject.Map: { } map, IsFree: true })
                Behave(_room?.Map == map ? _room : _room = new(Pet, map), legs);
        }
    }

    private void Behave(StandingRoom room, FloorWalker legs)
    {
        var place = Pet.Node.Position;
        var goal = legs.HasPath ? legs.Destination with { Y = place.Y } : place;
        var across = room.Across(place);
        if (!Pet.IsSeen)
        {
            if (MathF.Abs(across) is > 1 and < Wings && MathF.Abs(room.Across(goal)) < MathF.Abs(across)
                && CountCompany(room) >= LargestCompany)
                Pet.SetDestination(place + Vector3.UnitX * (place.X - goal.X));
        }
        else if (MathF.Abs(room.Across(goal)) < Wings && !(WantsToLeave(room, place) && TryLeave(room, across))
            && room.FindBetterThan(FloorMap.Current.Nearest(goal, room.Spacing) ?? place) is { } better)
        {
            Pet.SetDestination(better);
        }
    }

    private bool WantsToLeave(StandingRoom room, Vector3 place) => CountCompany(room) switch
    {
        >= LargestCompany => room.IsAtEdge(place) || ProbabilityUtility.DiceRollPasses(PercentLeavingCrowd),
        LargestCompany - 1 => ProbabilityUtility.DiceRollPasses(PercentMakingWay),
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
        var way = (MathF.CopySign(Wings, across) - across) / acrossPerUnit;
        if (FloorMap.Current.Nearest(place + Vector3.UnitX * way, room.Spacing) is not { } away
            || !FloorMap.Current.PathExists(place, away))
            return false;

        // As if it were called there, or its next thought would stop it halfway.
        Signal.Send(SignalType.TriggerAttracted, new AttractedInfo { TargetCharacter = Pet, Destination = away });
        return true;
    }
}
