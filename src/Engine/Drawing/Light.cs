using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

public enum LightKind
{
    /// <summary>Shines on everything along its node's forward axis and throws shadows. The first running one counts.</summary>
    Sun,

    /// <summary>The same without shadows, to brighten what the sun leaves dark. The first running one counts.</summary>
    Fill,

    /// <summary>A cone from its node's place. Four can shine at a time.</summary>
    Spot,
}

/// <summary>A lamp of the scene. All its values may change in every frame.</summary>
public sealed class Light : Component
{
    public LightKind Kind { get; set; }
    public Color Color { get; set; } = Surroundings.SunColor;
    public float Strength { get; set; } = 1;

    /// <summary>In kelvin: 2700 is a candle's orange, 6500 white, 10000 a blue shade. 0 leaves the colour as it is.</summary>
    public float Temperature { get; set; }

    /// <summary>How far a spot reaches, and how wide it opens, in degrees from edge to edge.</summary>
    public float Reach { get; set; } = 10;
    public float Angle { get; set; } = 40;

    internal Color Shown => Temperature > 0 ? Color * OfTemperature(Temperature) : Color;

    /// <summary>The colour of a glowing body, close enough for the eye between 1000 and 15000 kelvin.</summary>
    private static Color OfTemperature(float kelvin)
    {
        var t = Math.Clamp(kelvin, 1000, 15000) / 100;
        var red = t <= 66 ? 1 : 1.293f * MathF.Pow(t - 60, -0.1332f);
        var green = t <= 66 ? 0.39f * MathF.Log(t) - 0.6318f : 1.13f * MathF.Pow(t - 60, -0.0755f);
        var blue = t >= 66 ? 1 : t <= 19 ? 0 : 0.5432f * MathF.Log(t - 10) - 1.1963f;
        return new(Math.Clamp(red, 0, 1), Math.Clamp(green, 0, 1), Math.Clamp(blue, 0, 1));
    }
}
