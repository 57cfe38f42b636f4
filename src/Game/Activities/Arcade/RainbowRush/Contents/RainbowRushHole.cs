/*
 * Sends one signal for both entering and leaving the hole, with true or false telling them apart.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Contents;

/// <summary>Where there is no floor.</summary>
public sealed class RainbowRushHole : Component, IMetByRunner
{
    public void OnRunnerEnter() => Signal.Send(SignalType.RainbowRushHole, this, true);
    public void OnRunnerExit() => Signal.Send(SignalType.RainbowRushHole, this, false);
}
