namespace Pelmora.Activities.Arcade.RainbowRush.Contents;

/// <summary>Tells the pet what to do when it comes by, such as a trick in the air.</summary>
public sealed class RainbowRushAnimationTrigger : Component, IMetByRunner
{
    private bool _isTriggered;

    /// <summary>A trigger of the pet's movements.</summary>
    public required string AnimationTrigger { get; set; }

    public void OnRunnerEnter()
    {
        if (_isTriggered)
            return;
        _isTriggered = true;
        Signal.Send(SignalType.RainbowRushAnimate, this);
    }
}
