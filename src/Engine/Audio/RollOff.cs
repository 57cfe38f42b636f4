namespace Pelmora.Engine.Audio;

/// <summary>How a sound gets quieter between its nearest and its farthest distance.</summary>
public enum RollOff
{
    /// <summary>As in nature: half as loud at twice the nearest distance. It never falls silent.</summary>
    Logarithmic,

    /// <summary>Evenly, down to silence at the farthest distance.</summary>
    Linear,

    /// <summary>By the source's own curve over 0 to 1 of the farthest distance.</summary>
    Custom,
}
