namespace Pelmora.WorldProps.Rides;

/// <summary>Where something is in its swing: at one end at phase 0, at the other at 1, and back at 2.</summary>
public sealed class Pendulum(float phase)
{
    private float _before = phase;
    private float _reached = phase;

    public float Phase { get; private set; } = phase;

    /// <summary>In the last step it has come back to where it began.</summary>
    public bool HasWrapped => _reached > 2;

    /// <summary>Rises from 0 to 1 and falls again, for ever.</summary>
    public static float PingPong(float phase) => 1 - MathF.Abs(phase - 2 * MathF.Floor(phase / 2) - 1);

    public void Advance(float by)
    {
        (_before, _reached) = (Phase, Phase + by);
        Phase = HasWrapped ? _reached - 2 : _reached;
    }

    /// <summary>Whether the last step has gone over this phase.</summary>
    public bool HasPassed(float mark) => _before < mark && mark <= _reached;

    /// <summary>Goes the other way from where it is.</summary>
    public void Reverse() => Phase = 2 - Phase;

    /// <param name="lag">for what swings a little later</param>
    public float Between(float low, float high, float lag = 0) =>
        Easing.Ease(EaseType.EaseInOutQuad, low, high, PingPong(Phase - lag));
}
