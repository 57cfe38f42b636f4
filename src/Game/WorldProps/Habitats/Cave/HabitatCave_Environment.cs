namespace Pelmora.WorldProps.Habitats.Cave;

/// <summary>The ice cave, with its mine carts.</summary>
public sealed class HabitatCave_Environment : FramedHabitat;
