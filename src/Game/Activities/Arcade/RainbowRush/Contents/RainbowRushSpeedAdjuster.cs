namespace Pelmora.Activities.Arcade.RainbowRush.Contents;

/// <summary>Makes the pet faster or slower for a while.</summary>
public sealed class RainbowRushSpeedAdjuster : Component, IMetByRunner
{
    /// <summary>Times the speed at which it comes.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>In seconds.</summary>
    public float Delay { get; set; }

    public void OnRunnerEnter() => Signal.Send(SignalType.RainbowRushSpeed, this);
}
