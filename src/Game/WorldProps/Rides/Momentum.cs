namespace Pelmora.WorldProps.Rides;

/// <summary>
/// How wide a ride swings or how fast it spins. Pushes raise the target, which ebbs away; what is seen follows softly.
/// </summary>
public sealed class Momentum
{
    /// <summary>A push lasts longer than it takes a ride to get going.</summary>
    public const float SlowEbb = 0.3f;

    public float Target { get; set; }
    public float Current { get; set; }

    public static float Follow(float value, float towards, float share) => float.Lerp(value, towards, Math.Clamp(share, 0, 1));

    public void Push(float by, float most = float.PositiveInfinity) => Target = MathF.Min(Target + by, most);

    /// <param name="ebb">the rate at which a target above the rest comes down to it</param>
    /// <param name="rise">the rate at which one below comes up</param>
    public void Relax(float rest, float seconds, float ebb = 1, float rise = 1)
    {
        Target = Follow(Target, rest, (Target > rest ? ebb : rise) * seconds);
        Current = Follow(Current, Target, seconds);
    }
}
