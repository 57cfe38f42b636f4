namespace Pelmora.WorldProps.Habitats;

/// <summary>Marks the node that holds the ground of a habitat.</summary>
public sealed class HabitatBase : Component;
