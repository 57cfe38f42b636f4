using static System.MathF;

namespace Pelmora.Engine.Animation;

/// <summary>How a value comes to its next key.</summary>
public enum Ease
{
    /// <summary>Sets off and arrives gently.</summary>
    Smooth,
    Linear,

    /// <summary>Stays, then jumps.</summary>
    Hold,

    /// <summary>Sets off gently and arrives at full speed, as things fall.</summary>
    In,

    /// <summary>Sets off at full speed and arrives gently, as things are thrown.</summary>
    Out,

    /// <summary>Shoots over the mark and comes back.</summary>
    Back,
    Bounce,
    Elastic,
}

/// <summary>How far a value has come when a share of its time has passed.</summary>
public static class Eases
{
    public static float At(this Ease ease, float share) => ease switch
    {
        Ease.Linear => share,
        Ease.Hold => share < 1 ? 0 : 1,
        Ease.In => share * share,
        Ease.Out => share * (2 - share),
        Ease.Back => 1 + 2.70158f * Pow(share - 1, 3) + 1.70158f * (share - 1) * (share - 1),
        Ease.Bounce => Bounce(share),
        Ease.Elastic => share is 0 or 1 ? share : 1 + Pow(2, -9 * share) * Sin((share * 9 - 0.75f) * 2 * PI / 3),
        _ => share * share * (3 - 2 * share),
    };

    private static float Bounce(float share)
    {
        // Falls, then jumps half and a quarter as long.
        var (middle, half) = share < 0.36f ? (0, 0.36f) : share < 0.73f ? (0.545f, 0.185f) : share < 0.91f ? (0.82f, 0.09f)
            : (0.955f, 0.045f);
        var fall = (share - middle) / half;
        return 1 - (1 - fall * fall) * half * half / (0.36f * 0.36f);
    }
}
