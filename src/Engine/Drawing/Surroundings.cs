using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// The light that comes from everywhere, and the distance. A scene without one has a clear morning; caves, night and space
/// change the colours.
/// </summary>
public sealed class Surroundings : Component
{
    public const float NoShadowFloor = -1e9f;

    internal static readonly Color SunColor = Color.Hex("FFF3DF");

    public Color SkyColor { get; set; } = Color.Hex("CBE2FF");
    public float SkyStrength { get; set; } = 0.62f;

    /// <summary>What the ground throws back onto whatever stands on it.</summary>
    public Color GroundColor { get; set; } = Color.Hex("E7D4B5");
    public float GroundStrength { get; set; } = 0.56f;

    /// <summary>What lies far away takes on this colour; its alpha says how much of it at most.</summary>
    public Color HazeColor { get; set; } = Color.Hex("C8F0FF").WithAlpha(0.45f);
    public float HazeStart { get; set; } = 20;
    public float HazeEnd { get; set; } = 40;

    /// <summary>How far the edges of shadows blur, in units; 0 for no shadows.</summary>
    public float ShadowSoftness { get; set; } = 0.09f;

    /// <summary>What is farther from the camera throws no shadow.</summary>
    public float ShadowReach { get; set; } = 60;

    /// <summary>Below this height nothing lies in shadow, such as the clouds under a floor that throws none.</summary>
    public float ShadowFloor { get; set; } = NoShadowFloor;
}
