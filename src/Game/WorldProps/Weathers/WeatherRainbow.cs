using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Weathers;

/// <summary>A rainbow, moved by the animator on its node. It has all colours, whichever is chosen.</summary>
public sealed class WeatherRainbow : SwitchedWeather
{
    protected override void Begin() => Ask("On");

    protected override void End() => Ask("Fade");

    private void Ask(string trigger)
    {
        // Of two requests that still wait, the older one might win.
        var animator = Node.Get<Animator>();
        animator.ResetAllTriggers();
        animator.SetTrigger(trigger);
    }
}
