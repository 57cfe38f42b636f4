namespace Pelmora.Activities.Pet.DressUp;

/// <summary>Hangs between two kinds of things in the row.</summary>
public sealed class CostumeDividerModule : LeaningDividerModule;
