using Pelmora.Engine.Animation;

namespace Pelmora.World;

// Two pets that meet may walk up to each other and greet, or dance. Their brains stand still meanwhile.
public sealed partial class WorldPetDirector
{
    private const int MostGreetings = 4;
    private const float SecondsToMeet = 10;

    private readonly Dictionary<string, DateTime> _greetingAttemptTimestamps = [];
    private readonly Dictionary<string, PetGreetingConstrainer> _greetingConstrainers = [];
    private readonly CoroutineWrapper?[] _greetingCoroutines = new CoroutineWrapper?[MostGreetings];
    private readonly SpawnPool _petGreetingConstrainerPool = new();

    public float GreetingLikelihoodPercentage { get; set; } = 25;

    /// <summary>For the same two pets.</summary>
    public float MinimumDurationBetweenPetGreetingInMinutes { get; set; } = 3;

    /// <summary>
    /// They greet when they are farther apart than this, and no farther than <see cref="MinimumPetGreetingDistance"/>.
    /// </summary>
    public float MinimumSpaceRequiredBetweenPetsForGreetings { get; set; } = 1;
    public float MinimumPetGreetingDistance { get; set; } = 2;
    public float DanceOffProbabilityPercentage { get; set; } = 10;

    /// <summary>In seconds.</summary>
    public float PetDanceMoveMinimumDuration { get; set; } = 3;

    /// <summary>How long one move fades into the next, as a share of a move.</summary>
    public float PetDanceNormalizedTransitionDuration { get; set; } = 0.1f;

    /// <summary>Takes the place of a pet's own machine for a dance-off.</summary>
    public required StateMachine PetDanceController { get; set; }

    /// <summary>Holds a <see cref="PetGreetingConstrainer"/>.</summary>
    public required Template PetGreetingConstrainerPrefab { get; set; }

    /// <summary>Two pets have come near each other. Sometimes they say hello.</summary>
    public void TryInitiatePetGreeting(Character pet1, Character pet2)
    {
        if (pet1 == pet2 || !MayGreet(pet1) || !MayGreet(pet2) || pet1.Agent?.Areas != pet2.Agent?.Areas)
            return;

        var distance = Vector3.Distance(pet1.Node.Position, pet2.Node.Position);
        if (distance > DistanceBetweenPetsRequiredForGreetings || !WillBeSeen(pet1, pet2)
            || !ValidPathExistsBetweenPets(pet1, pet2))
            return;

        var key = PetInteractionKey(pet1, pet2);
        var last = _greetingAttemptTimestamps.GetValueOrDefault(key, DateTime.UnixEpoch).Ticks;
        if (!Waiting.IsOver(last, TimeSpan.FromMinutes(MinimumDurationBetweenPetGreetingInMinutes), UtcNow)
            || !ProbabilityUtility.DiceRollPasses(GreetingLikelihoodPercentage)
            || !TryGetNextUnusedGreetingCoroutineIndex(out var slot))
            return;

        var greeting = _greetingCoroutines[slot] = new(key);
        greeting.Coroutine = Run(BeginPetGreetingCoroutine(pet1, pet2, distance, key));
    }

    public bool PetIsControlledByWorldPetDirector(string petId) => PetIsInvolvedInAGreeting(petId);

    /// <summary>Ends the greeting of a pet at once; it and its friend go on with their day.</summary>
    public void KillActiveCoroutineForPet(string petId)
    {
        if (GetCoroutineWrapperForPet(petId) is not { } greeting)
            return;

        KillGreetingCoroutine(greeting);
        _greetingConstrainers.Remove(greeting.Id, out var holder);
        foreach (var pet in greeting.GetPetIds().Select(TryGetPet).OfType<Character>())
        {
            // First its own state machine comes back; the one with the dances does not know what the pet does next.
            if (pet.AnimationController.TryGetRuntimeAnimatorControllerOverrider(out var dances))
                dances.Restore();
            // A swing or a toy may have taken it on its way to the other.
            if (pet.IsHeldBy(holder) || !pet.CurrentlyConstrained)
                pet.ReleaseConstrained(reset: false, enableBehavior: true);
        }

        _petGreetingConstrainerPool.Despawn(holder?.Node);
    }

    private static string PetInteractionKey(Character pet1, Character pet2) =>
        string.CompareOrdinal(pet1.Id, pet2.Id) <= 0 ? $"{pet1.Id}_{pet2.Id}" : $"{pet2.Id}_{pet1.Id}";

    private static Vector3 Between(Character pet1, Character pet2) => (pet1.Node.Position + pet2.Node.Position) / 2;

    private static bool ValidPathExistsBetweenPets(Character pet1, Character pet2) =>
        pet1.Agent is { } one && pet2.Agent is { } other
            && ValidPathExistsToDestination(one, Between(pet1, pet2)) && ValidPathExistsToDestination(other, Between(pet1, pet2));

    private static bool IsBusy(Character pet) =>
        pet.IsDestroyed || pet.CurrentlyConstrained || pet.EngagedWithObject.Exists() || !pet.Node.IsActive;

    private static void Send(Character pet, Vector3 place)
    {
        pet.SetDestination(place);
        pet.UpdateMovement();
    }

    /// <summary>The end of a greeting sets a pet going, so one that is kept still for something else is left alone.</summary>
    private bool MayGreet(Character pet) => pet is { Id.Length: > 0, IsFree: true } && !PetIsInvolvedInAGreeting(pet.Id);

    private bool PetIsInvolvedInAGreeting(string petId) => GetCoroutineWrapperForPet(petId) != null;

    /// <summary>Two that met one behind the other, or right before a third, would be a heap with its back to the child.</summary>
    private static bool WillBeSeen(Character pet1, Character pet2)
    {
        var (way, middle) = (pet1.Node.Position - pet2.Node.Position, Between(pet1, pet2));
        if (MathF.Abs(way.X) < MathF.Abs(way.Z))
            return false;
        var world = WorldEnvironment.S_World_Environment!;
        foreach (var other in world.Characters)
        {
            if (other != pet1 && other != pet2 && other is { IsDestroyed: false, Node.IsActive: true }
                && MathF.Abs(other.Node.Position.Y - middle.Y) < Staging.Spacing
                && Staging.Gap(middle, other.Node.Position, world.CameraPosition) < Staging.Spacing * world.PetScale)
                return false;
        }

        return true;
    }

    private bool TryGetNextUnusedGreetingCoroutineIndex(out int slot) => (slot = Array.IndexOf(_greetingCoroutines, null)) >= 0;

    private CoroutineWrapper? GetCoroutineWrapperForPet(string petId)
    {
        foreach (var greeting in _greetingCoroutines)
        {
            if (greeting?.InvolvesPet(petId) == true)
                return greeting;
        }

        return null;
    }

    private void KillGreetingCoroutine(CoroutineWrapper greeting)
    {
        greeting.Coroutine?.Stop();
        _greetingCoroutines[Array.IndexOf(_greetingCoroutines, greeting)] = null;
    }

    private IEnumerator<Step> BeginPetGreetingCoroutine(Character pet1, Character pet2, float distance, string key)
    {
        LookAhead(pet1);
        LookAhead(pet2);
        BringTogether(pet1, pet2, distance);
        var latest = Clock.Seconds + SecondsToMeet;
        yield return Step.Until(() => IsBusy(pet1) || IsBusy(pet2) || HaveMet(pet1, pet2) || Clock.Seconds >= latest);

        if (!IsBusy(pet1) && !IsBusy(pet2) && HaveMet(pet1, pet2))
        {
            _greetingAttemptTimestamps[key] = UtcNow;
            var holder = _greetingConstrainers[key] =
                _petGreetingConstrainerPool.Spawn(PetGreetingConstrainerPrefab)!.Get<PetGreetingConstrainer>();
            holder.Node.Position = Between(pet1, pet2);
            holder.ConstrainPets(pet1, pet2);
            yield return Step.Through(ProbabilityUtility.DiceRollPasses(DanceOffProbabilityPercentage)
                ? PerformDanceOffCoroutine(pet1, pet2)
                : PerformGreetingCoroutine(pet1, pet2));
        }

        // By the key, since a pet that is gone has no id any more.
        KillActiveCoroutineForPet(key);
    }

    private void BringTogether(Character pet1, Character pet2, float distance)
    {
        if (distance > MinimumPetGreetingDistance)
        {
            var middle = Between(pet1, pet2);
            Send(pet1, middle);
            Send(pet2, middle);
        }
        else if (distance <= MinimumSpaceRequiredBetweenPetsForGreetings)
        {
            var apart = distance > 0 ? (pet1.Node.Position - pet2.Node.Position) / distance : Vector3.UnitX;
            var step = MinimumSpaceRequiredBetweenPetsForGreetings / 2 + 2 * pet1.Agent!.StoppingDistance;
            Send(pet1, pet1.Node.Position + apart * step);
            Send(pet2, pet2.Node.Position - apart * step);
        }
    }

    private bool HaveMet(Character pet1, Character pet2)
    {
        var (one, other) = (pet1.Node.Position, pet2.Node.Position);
        var distance = Vector3.Distance(one, other);
        return distance > MinimumSpaceRequiredBetweenPetsForGreetings && distance <= MinimumPetGreetingDistance
            && MathF.Abs(one.Y - other.Y) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(one.Y), MathF.Abs(other.Y)), 1e-5f);
    }

    /// <summary>A greeting that is going on, under the key of its pair.</summary>
    private sealed class CoroutineWrapper(string id)
    {
        public string Id => id;
        public FrameTask? Coroutine { get; set; }

        public string[] GetPetIds() => id.Split('_');

        public bool InvolvesPet(string petId) => petId.Length > 0 && id.Contains(petId, StringComparison.Ordinal);
    }
}
