namespace Pelmora.Activities.Pet.Feed;

/// <summary>What a pet wishes to eat, and what it thinks of what it gets.</summary>
public readonly record struct TreatRequest(string TreatId, string FlavorId)
{
    /// <summary>The spoken verdicts, from the best to the worst.</summary>
    public static IReadOnlyList<SoundId> Verdicts { get; } =
    ["Feeding_Correct", "Feeding_WrongShape", "Feeding_WrongFlavor", "Feeding_Wrong"];

    public SoundId VerdictOn(PetTreat treat) =>
        Verdicts[(treat.TypeId == TreatId ? 0 : 1) + (treat.FlavorId == FlavorId ? 0 : 2)];

    /// <summary>A bite is tasted as a whole: the shape may come from one treat, and the flavour from another.</summary>
    public (bool Shape, bool Flavor) HitsIn(IReadOnlyList<PetTreat> bite)
    {
        var (treatId, flavorId) = this;
        return (bite.Any(treat => treat.TypeId == treatId), bite.Any(treat => treat.FlavorId == flavorId));
    }
}
