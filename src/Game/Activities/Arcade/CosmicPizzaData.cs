namespace Pelmora.Activities.Arcade;

/// <summary>What guests order at the pizza stand.</summary>
public sealed class CosmicPizzaData : DataFile;
