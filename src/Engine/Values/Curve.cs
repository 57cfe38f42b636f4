namespace Pelmora.Engine.Values;

/// <summary>A point of a curve with the slopes at which the curve arrives and leaves.</summary>
public readonly record struct CurveKey(float Time, float Value, float SlopeIn = 0, float SlopeOut = 0);

/// <summary>A smooth line through points; before the first and after the last it stays level.</summary>
public sealed class Curve(IReadOnlyList<CurveKey> keys)
{
    public static readonly Curve Linear = new([new(0, 0, 1, 1), new(1, 1, 1, 1)]);
    public static readonly Curve EaseInOut = new([new(0, 0), new(1, 1)]);

    public IReadOnlyList<CurveKey> Keys => keys;

    public static Curve Constant(float value) => new([new(0, value)]);

    public float At(float time)
    {
        if (keys.Count == 0)
            return 0;
        if (time <= keys[0].Time)
            return keys[0].Value;

        for (var i = 1; i < keys.Count; i++)
        {
            var (from, to) = (keys[i - 1], keys[i]);
            if (time >= to.Time)
                continue;
            var span = to.Time - from.Time;
            var t = (time - from.Time) / span;
            var (square, cube) = (t * t, t * t * t);
            return (2 * cube - 3 * square + 1) * from.Value + (cube - 2 * square + t) * span * from.SlopeOut
                + (3 * square - 2 * cube) * to.Value + (cube - square) * span * to.SlopeIn;
        }

        return keys[^1].Value;
    }
}
