namespace Pelmora.Activities.Pet.Feed;

public static class FeedSignals
{
    extension(SignalType)
    {
        /// <summary>A treat was eaten, or cleared away.</summary>
        public static SignalType<PetTreat> TreatRemoved => new();
    }
}

/// <summary>Marks the trigger that flies ahead of a tossed treat.</summary>
public sealed class TreatDropPredictor : Component;

/// <summary>A space that knows which treats are in it, and tells the location of those that come and go.</summary>
public sealed class TreatTrigger : Component, ITriggerEnter, ITriggerExit
{
    public enum TriggerType
    {
        /// <summary>Around the pet.</summary>
        INTEREST,

        /// <summary>At its mouth.</summary>
        CHOMP,

        /// <summary>Under the nozzle.</summary>
        FLAVOR,
    }

    private readonly List<PetTreat> _enteredTreats = [];

    public required PetFeedLocation Location { get; set; }
    public TriggerType Type { get; set; }
    public required Collider Collider { get; set; }

    public bool ContainsTreat(PetTreat treat) => _enteredTreats.Contains(treat);
    public bool ContainsPos(Vector3 position) => Collider.Bounds.Contains(position);

    /// <summary>The live list, in the order in which they came.</summary>
    public IReadOnlyList<PetTreat> GetContainedTreats() => _enteredTreats;

    public void OnTriggerEnter(Collider other)
    {
        if (Type == TriggerType.CHOMP && other.Find<TreatDropPredictor>() != null)
            Location.TriggerChomp(null);
        if (other.Find<PetTreat>() is not { } treat || ContainsTreat(treat))
            return;
        _enteredTreats.Add(treat);
        if (Type == TriggerType.INTEREST)
            Location.TriggerInterest(treat);
        else if (Type == TriggerType.CHOMP && treat.IsEatable)
            Location.TriggerChomp(treat);
    }

    public void OnTriggerExit(Collider other)
    {
        if (other.Find<PetTreat>() is { } treat)
            HandleExit(treat);
    }

    protected override void OnStart() => Listen(SignalType.TreatRemoved, OnTreatRemoved);

    private void OnTreatRemoved(PetTreat treat) => HandleExit(treat);

    private void HandleExit(PetTreat treat)
    {
        if (_enteredTreats.Remove(treat) && Type == TriggerType.INTEREST)
            Location.TriggerInterestExit(treat);
    }
}
