namespace Pelmora.Content.DataFiles;

/// <summary>What guests order at the pizza stand.</summary>
public sealed class CosmicPizzaData : DataFile;
