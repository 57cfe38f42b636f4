namespace Pelmora.Activities.Lab.Crafting;

/// <summary>Stands between the parts of two sections.</summary>
public sealed class CraftablePartDividerModule : LeaningDividerModule;
