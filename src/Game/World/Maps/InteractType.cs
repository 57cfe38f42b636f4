namespace Pelmora.World.Maps;

/// <summary>What the finger on a map is doing.</summary>
public enum InteractType
{
    None,
    Tap,
    Touch,

    /// <summary>It carries an object.</summary>
    Drag,

    /// <summary>It drags a <see cref="Touchable"/>, which answers in its own way.</summary>
    Custom,
}
