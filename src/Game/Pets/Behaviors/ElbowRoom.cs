namespace Pelmora.Pets.Behaviors;

/// <summary>A pet that stands about steps aside from another, and walks away from a crowd, so that the child sees each and can pick any.</summary>
public sealed class ElbowRoom : Component
{
    private const float SecondsBetweenLooks = 0.7f;

    /// <summary>As a share of <see cref="Staging.Spacing"/>. It steps further than it must, or it would shuffle all the time.</summary>
    private const float TooClose = 0.85f;
    private const float FarEnough = 1.15f;

    /// <summary>In spacings too: about half a screenful to each side, and the way that leads out of sight.</summary>
    private const float CrowdReach = 3.5f;
    private const float WayFromCrowd = 5.2f;
    private const int LargestCompany = 4;
    private const float PercentLeaving = 20;

    private FrameTask? _lookingAround;

    public required Character Pet { get; set; }

    private float Spacing => Staging.Spacing * Pet.Node.LocalScale.X;

    protected override void OnEnabled() => _lookingAround = Run(LookAround());

    protected override void OnDisabled() => _lookingAround?.Stop();

    private IEnumerator<Step> LookAround()
    {
        while (true)
        {
            yield return Step.Seconds(SecondsBetweenLooks * Chance.Range(0.5f, 1.5f));
            // Who sleeps, plays catch or looks something over has a reason to be where it is.
            if (Pet is { IsFree: true, Agent: { IsOnFloor: true, HasPath: false }, Brain.CurrentAction: IdleAction or WanderAction, DragEnvObject.Map: { } map }
                && !TryLeaveCrowd(map.Characters))
                StepAside(map.Characters);
        }
    }

    private bool TryLeaveCrowd(List<Character> company)
    {
        var (place, near, sumX) = (Pet.Node.Position, 0, 0f);
        foreach (var other in company)
        {
            if (IsCompany(other) && !other.IsAttracted && MathF.Abs(other.Node.Position.X - place.X) < CrowdReach * Spacing)
                (near, sumX) = (near + 1, sumX + other.Node.Position.X);
        }

        if (near <= LargestCompany || !ProbabilityUtility.DiceRollPasses(PercentLeaving))
            return false;

        var outwards = place.X < sumX / near ? -Vector3.UnitX : Vector3.UnitX;
        if (FloorMap.Current.Nearest(place + outwards * WayFromCrowd * Spacing, Spacing) is not { } away)
            return false;

        // As if it were called there, or its next thought would stop it halfway.
        Signal.Send(SignalType.TriggerAttracted, new AttractedInfo { TargetCharacter = Pet, Destination = away });
        return true;
    }

    private bool IsCompany(Character other) => other != Pet && other is { IsDestroyed: false, Node.IsActive: true, IsDragging: false }
        && MathF.Abs(other.Node.Position.Y - Pet.Node.Position.Y) <= Staging.Spacing;

    private void StepAside(List<Character> company)
    {
        var (place, spacing) = (Pet.Node.Position, Spacing);
        if (RoomAt(place, company) >= spacing * TooClose)
            return;

        var (best, mostRoom) = (place, 0f);
        // The nearest places first: half a step to the left and to the right, then a whole one, and so on.
        for (var tried = 2; tried < 10 && mostRoom < spacing; tried++)
        {
            var way = tried / 2 * (tried % 2 - 0.5f) * spacing * FarEnough;
            if (FloorMap.Current.Nearest(place + Vector3.UnitX * way, 1) is { } floor && RoomAt(floor, company) is var room && room > mostRoom)
                (best, mostRoom) = (floor, room);
        }

        Pet.SetDestination(best);
    }

    /// <summary>Who is walking counts where it is going.</summary>
    private float RoomAt(Vector3 place, List<Character> company)
    {
        var room = float.PositiveInfinity;
        foreach (var other in company)
        {
            if (IsCompany(other))
                room = MathF.Min(room, Staging.Gap(place, other.Agent is { HasPath: true } walker ? walker.Destination : other.Node.Position));
        }

        return room;
    }
}
