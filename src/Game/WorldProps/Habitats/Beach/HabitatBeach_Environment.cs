namespace Pelmora.WorldProps.Habitats.Beach;

/// <summary>The beach, with its wreck and its clam.</summary>
public sealed class HabitatBeach_Environment : Habitat_Environment;
