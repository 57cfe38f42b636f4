using System.Diagnostics.CodeAnalysis;

namespace Pelmora.World;

/// <summary>
/// Gives the pets of the world a social life: they greet each other, watch what the child carries, and come to what it plays
/// with.
/// </summary>
public sealed partial class WorldPetDirector : Component
{
    private const float GreatestHeightBetweenPets = 2.5f;
    private const float LookEffect = 0.5f;

    /// <summary>The pets in the world, in the order in which they came.</summary>
    private readonly List<string> _petIds = [];

    /// <summary>Pets that are farther apart than this do not greet; they go looking for each other.</summary>
    public float DistanceBetweenPetsRequiredForGreetings { get; set; } = 15;

    private static DateTime UtcNow => Clock.UtcNow;

    /// <summary>The nearest pet that it can walk to, of those that are at least the minimum distance away.</summary>
    public bool TryGetClosestPet(Character source, float minimumDistance, [NotNullWhen(true)] out Character? closest)
    {
        (closest, var least) = (null, float.PositiveInfinity);
        if (source.Agent is not { } agent || !_petIds.Contains(source.Id))
            return false;

        foreach (var id in _petIds)
        {
            if (TryGetPet(id) is not { } pet || pet == source || pet.Agent?.Areas != agent.Areas)
                continue;

            var distance = Vector3.Distance(source.Node.Position, pet.Node.Position);
            if (distance >= minimumDistance && distance < least && ValidPathExistsToDestination(agent, pet.Node.Position))
                (closest, least) = (pet, distance);
        }

        return closest != null;
    }

    protected override void OnCreated()
    {
        Listen(SignalType.LocationEnterFinishing, OnLocationChange);
        Listen(SignalType.WorldPetSpawned, OnWorldPetSpawned);
        Listen(SignalType.WorldPetDespawned, OnWorldPetDespawned);
        Listen(SignalType.EnvObjectDragBegan, OnEnvObjectDragBegan);
        Listen(SignalType.EnvObjectDragEnded, OnEnvObjectDragEnded);
        Listen(SignalType.WorldPetTeleported, KillActiveCoroutineForPet);
        Listen(SignalType.PetEnteredPortal, KillActiveCoroutineForPet);
    }

    protected override void OnDestroyed() => _petGreetingConstrainerPool.DestroyAll();

    private static Character? TryGetPet(string petId) => WorldEnvironment.S_World_Environment?.GetPetCharacter(petId);

    private static bool ValidPathExistsToDestination(FloorWalker agent, Vector3 place) =>
        agent.IsOnFloor && MathF.Abs(agent.NextPosition.Y - place.Y) <= GreatestHeightBetweenPets
        && FloorMap.Current.PathExists(agent.NextPosition, place, agent.Areas);

    private static void LookAhead(Character? pet) => pet?.Find<HeadLookControllerOverrider>()?.Restore();

    private void OnLocationChange(string from, string destination)
    {
        if (destination == "World")
            return;

        _petIds.Clear();
        foreach (var greeting in _greetingCoroutines)
            greeting?.Coroutine?.Stop();
        Array.Clear(_greetingCoroutines);
    }

    private void OnWorldPetSpawned(string petId) => _petIds.Add(petId);

    private void OnWorldPetDespawned(string petId)
    {
        KillActiveCoroutineForPet(petId);
        _petIds.Remove(petId);
    }

    private void OnEnvObjectDragBegan(EnvObject dragged)
    {
        var carried = (dragged as PetDrag)?.Pet;
        if (carried != null)
            KillActiveCoroutineForPet(carried.Id);
        foreach (var id in _petIds)
        {
            if (TryGetPet(id) is { CurrentlyConstrained: false } pet && pet != carried)
                pet.Node.FindOrAdd<HeadLookControllerOverrider>().Override(enabled: true, LookEffect, dragged.MoveTarget);
        }
    }

    private void OnEnvObjectDragEnded(EnvObject dragged)
    {
        foreach (var id in _petIds)
            LookAhead(TryGetPet(id));
    }
}
