namespace Pelmora.WorldProps.Weathers;

/// <summary>
/// A part of the weather station that takes its colour and can be started: the cloud, the liquid, or one of the weathers.
/// </summary>
public abstract class Weather : Component
{
    public enum WeatherColor
    {
        Default,
        Blue,
        Purple,
        Pink,
        Red,
        Yellow,
        Green,
    }

    public virtual void SetNewColor(int color) { }

    public virtual void ActivateWeather(bool isOn) { }

    /// <summary>Shows a change in equal steps, the first of them after one interval.</summary>
    protected static IEnumerator<Step> InSteps(int steps, float seconds, Action<float> show)
    {
        for (var step = 1; step <= steps; step++)
        {
            yield return Step.Seconds(seconds / steps);
            show((float)step / steps);
        }
    }
}

/// <summary>A weather that is on or off. Starting it while it runs, or stopping it while it rests, does nothing.</summary>
public abstract class SwitchedWeather : Weather
{
    public bool IsOn { get; private set; }

    public sealed override void ActivateWeather(bool isOn)
    {
        if (isOn == IsOn)
            return;
        IsOn = isOn;
        if (isOn)
            Begin();
        else
            End();
    }

    protected abstract void Begin();

    protected abstract void End();
}
