/*
 * Passes the child's two choices on to the cloud, the liquid and the weathers. SetColor and
 * SetActiveWeather can come in either order: the colour is remembered for a weather chosen later,
 * and a weather that is already chosen is recoloured. The loop that sounds is the one in
 * WeatherSoundTrigger.SoundFX, which StopWeatherSound reads.
 */
namespace Pelmora.WorldProps.Weathers;

/// <summary>The weather station: the child chooses a colour and a weather, and a pet comes to watch.</summary>
public sealed class CloudWeatherController : Component
{
    private static readonly SoundId[] WeatherSounds =
    [
        "Cloud_Snow_Loop", "Cloud_Thunder_Lightning", "Cloud_Sun_Rays", "Cloud_Rain", "Cloud_Rainbow",
    ];

    private Weather? _currentWeather;
    private Weather.WeatherColor _currentColor;

    public required WeatherStationLiquid Liquid { get; set; }
    public required SoundTrigger WeatherSoundTrigger { get; set; }
    public required WeatherCloud Cloud { get; set; }

    /// <summary>Snow, lightning, sun, rain and rainbow.</summary>
    [OneForEach(nameof(WeatherSounds))] public required IReadOnlyList<Weather> WeatherEffects { get; set; }

    public void SetColor(int color)
    {
        AttractPet();
        // Kept unchecked: for a number that is no WeatherColor, the cloud stays with its last
        // colour and the lightning ignores it.
        _currentColor = (Weather.WeatherColor)color;
        Liquid.SetNewColor(color);
        Cloud.SetNewColor(color);
        Cloud.ActivateWeather(true);
        // Null until a weather has been chosen.
        _currentWeather?.SetNewColor(color);
        Managers.SoundManager.PlaySound("Color_Tank_Color_Button");
        Managers.SoundManager.PlaySound("Cloud_Color_Changing_Tank");
    }

    public void SetActiveWeather(int index)
    {
        AttractPet();
        Cloud.ActivateWeather(true);
        Liquid.ActivateWeather(true);
        _currentWeather = WeatherEffects[index];
        _currentWeather.SetNewColor((int)_currentColor);
        // Choosing the running weather again does not restart a SwitchedWeather, which ignores a
        // call that changes nothing.
        for (var i = 0; i < WeatherEffects.Count; i++)
            WeatherEffects[i].ActivateWeather(i == index);

        Managers.SoundManager.PlaySound("Cloud_Color_Dial");
        // Must come before SoundFX is replaced, or the old loop could no longer be found to stop
        // it.
        StopWeatherSound();
        WeatherSoundTrigger.SoundFX = WeatherSounds.ElementAtOrDefault(index);
        WeatherSoundTrigger.PlaySound();
    }

    /// <summary>The world spares these loops when it changes districts, so they would go on where no weather is.</summary>
    protected override void OnDisabled() => StopWeatherSound();

    private void StopWeatherSound()
    {
        // Also runs from OnDisabled, when the managers may be gone already.
        if (!WeatherSoundTrigger.SoundFX.IsNone && ManagerDirector.Inst != null)
            Managers.SoundManager.StopSounds(WeatherSoundTrigger.SoundFX);
    }

    private void AttractPet() =>
        WorldEnvironment.S_World_Environment?.WorldPetDirector.AttractPet(Node, "CloudWeatherController");
}
