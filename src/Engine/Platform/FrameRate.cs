using Pelmora.Engine.Running;

namespace Pelmora.Engine.Platform;

/// <summary>How often the window is really drawn, whatever the game's own clock says.</summary>
public sealed class FrameRate
{
    private double _seconds = Clock.StepLength;

    public static FrameRate Current => App.Current.Get<FrameRate>();

    /// <summary>Frames in a second, smoothed over the last half second or so.</summary>
    public float PerSecond => (float)(1 / _seconds);

    /// <summary>One more frame was drawn.</summary>
    public void Add(double frameSeconds) => _seconds += (Math.Clamp(frameSeconds, 0.001, 1) - _seconds) * 0.05;
}
