using System.Diagnostics.CodeAnalysis;

namespace Pelmora.World;

/// <summary>Brings the pets of the world together, and to whatever the child has just played with.</summary>
public sealed class WorldPetDirector(WorldEnvironment world)
{
    private const int MostGreetings = 4;
    private const int MostVisits = 3;
    private const float GreatestHeightBetweenPets = 2.5f;
    private const float GreetingDistance = 3;
    private const float GreetingLikelihoodPercent = 25;

    private static readonly TimeSpan TimeBetweenGreetings = TimeSpan.FromMinutes(3);
    private static readonly TimeSpan TimeForVisits = TimeSpan.FromMinutes(1);

    private readonly Dictionary<string, DateTime> _lastGreetings = [];
    private readonly List<DateTime> _attractions = [];
    private string _mostRecentAttractorName = "";

    /// <summary>Pets that are farther apart than this go looking for each other.</summary>
    public float DistanceBetweenPetsRequiredForGreetings => 15;

    /// <summary>The nearest pet that it can walk to, of those that are at least so far away.</summary>
    public bool TryGetClosestPet(Character source, float minimumDistance, [NotNullWhen(true)] out Character? closest)
    {
        (closest, var least) = (null, float.PositiveInfinity);
        if (source.Agent is not { } agent || !world.Characters.Contains(source))
            return false;
        foreach (var pet in world.Characters)
        {
            var distance = Vector3.Distance(source.Node.Position, pet.Node.Position);
            if (pet != source && pet.Exists() && pet.Agent?.Areas == agent.Areas && distance >= minimumDistance && distance < least
                && ValidPathExistsToDestination(agent, pet.Node.Position))
                (closest, least) = (pet, distance);
        }

        return closest != null;
    }

    /// <summary>Two pets have come near each other. Sometimes they say hello.</summary>
    public void TryInitiatePetGreeting(Character pet, Character friend)
    {
        if (FindFree(pet) is not { } one || FindFree(friend) is not { } other || one == other
            || Vector3.Distance(one.Node.Position, other.Node.Position) > GreetingDistance)
            return;
        var pair = string.Join('_', new[] { pet.Id, friend.Id }.Order(StringComparer.Ordinal));
        var now = App.Current.Clock.UtcNow;
        if (now - _lastGreetings.GetValueOrDefault(pair) < TimeBetweenGreetings
            || App.Current.Get<Chance>().Range(0f, 100f) > GreetingLikelihoodPercent
            || world.Pets.Count(static pet => pet.Friend != null) >= 2 * MostGreetings)
            return;
        _lastGreetings[pair] = now;
        one.Greet(other);
    }

    public bool PetIsControlledByWorldPetDirector(string petId) => world.Pets.Any(pet => pet.Node.Name == petId && pet.Friend != null);

    /// <summary>Calls the nearest pet that has time. A thing that has just had enough visitors gets no more for a while.</summary>
    public void AttractPet(Node attractor, string name)
    {
        if (name != _mostRecentAttractorName)
            _attractions.Clear();
        _mostRecentAttractorName = name;
        var now = App.Current.Clock.UtcNow;
        _attractions.RemoveAll(time => now - time > TimeForVisits);
        if (_attractions.Count == MostVisits
            || world.Pets.Where(static pet => pet.IsFree).MinBy(pet => Vector3.DistanceSquared(pet.Node.Position, attractor.Position)) is not { } pet)
            return;
        _attractions.Add(now);
        pet.Visit(attractor);
    }

    private static bool ValidPathExistsToDestination(FloorWalker agent, Vector3 place) =>
        agent.IsOnFloor && MathF.Abs(agent.NextPosition.Y - place.Y) <= GreatestHeightBetweenPets
        && FloorMap.Current.PathExists(agent.NextPosition, place, agent.Areas);

    private MeadowPet? FindFree(Character pet) =>
        pet.CurrentlyConstrained ? null : world.Pets.FirstOrDefault(free => free is { IsFree: true, Friend: null } && free.Node.Name == pet.Id);
}
