/*
 * Looks up the colour that a thing takes for a WeatherColor, so that the cloud and the lightning
 * can share one choice and still look different.
 */
namespace Pelmora.WorldProps.Weathers;

/// <summary>How one thing looks in each colour of the weather station.</summary>
public sealed class WeatherColors
{
    public required Color Default { get; set; }
    public required Color Blue { get; set; }
    public required Color Purple { get; set; }
    public required Color Pink { get; set; }
    public required Color Red { get; set; }
    public required Color Yellow { get; set; }
    public required Color Green { get; set; }

    /// <summary>
    /// A new member of WeatherColor needs an arm here, or it shows as Default.
    /// </summary>
    public Color Of(Weather.WeatherColor color) => color switch
    {
        Weather.WeatherColor.Blue => Blue,
        Weather.WeatherColor.Purple => Purple,
        Weather.WeatherColor.Pink => Pink,
        Weather.WeatherColor.Red => Red,
        Weather.WeatherColor.Yellow => Yellow,
        Weather.WeatherColor.Green => Green,
        _ => Default,
    };
}
