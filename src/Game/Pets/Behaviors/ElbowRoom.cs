namespace Pelmora.Pets.Behaviors;

/// <summary>A pet that stands about makes room when it is too close to another, so that the child sees both and can pick either.</summary>
public sealed class ElbowRoom : Component
{
    private const float SecondsBetweenLooks = 0.7f;

    /// <summary>As a share of <see cref="Staging.Spacing"/>. It steps further than it must, or it would shuffle all the time.</summary>
    private const float TooClose = 0.85f;
    private const float FarEnough = 1.15f;

    public required Character Pet { get; set; }

    protected override void OnEnabled() => Run(LookAround());

    private static bool IsStanding(Character pet) => pet is { IsDestroyed: false, Node.IsActive: true, IsDragging: false, Agent.HasPath: false };

    private IEnumerator<Step> LookAround()
    {
        while (true)
        {
            yield return Step.Seconds(SecondsBetweenLooks * Chance.Range(0.5f, 1.5f));
            // Who sleeps, plays catch or looks something over has a reason to be where it is.
            if (Pet is { IsFree: true, Brain.CurrentAction: IdleAction or WanderAction, DragEnvObject.Map: { } map } && IsStanding(Pet))
                StepAside(map.Characters);
        }
    }

    private void StepAside(List<Character> company)
    {
        var (place, spacing) = (Pet.Node.Position, Staging.Spacing * Pet.Node.LocalScale.X);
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
            if (other == Pet || other is not { IsDestroyed: false, Node.IsActive: true, IsDragging: false }
                || MathF.Abs(other.Node.Position.Y - place.Y) > Staging.Spacing)
                continue;

            room = MathF.Min(room, Staging.Gap(place, other.Agent is { HasPath: true } walker ? walker.Destination : other.Node.Position));
        }

        return room;
    }
}
