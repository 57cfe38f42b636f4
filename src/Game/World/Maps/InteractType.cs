namespace Pelmora.World.Maps;

/// <summary>What the finger on a map is doing.</summary>
public enum InteractType
{
    None,
    Tap,
    Touch,

    /// <summary>It carries an object.</summary>
    Drag,

    /// <summary>It drags a touchable, which makes of it what it likes.</summary>
    Custom,
}
