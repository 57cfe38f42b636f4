namespace Pelmora.Frame.Tweens;

/// <summary>How a change speeds up and slows down on its way.</summary>
public enum EaseType
{
    Linear,
    EaseInQuad,
    EaseOutQuad,
    EaseInOutQuad,
    EaseInCubic,
    EaseOutCubic,
    EaseInOutCubic,
    EaseInQuart,
    EaseOutQuart,
    EaseInOutQuart,
    EaseInQuint,
    EaseOutQuint,
    EaseInOutQuint,
    EaseInSine,
    EaseOutSine,
    EaseInOutSine,
    EaseInExpo,
    EaseOutExpo,
    EaseInOutExpo,
    EaseInCirc,
    EaseOutCirc,
    EaseInOutCirc,
    EaseInBounce,
    EaseOutBounce,
    EaseInOutBounce,
    EaseInBack,
    EaseOutBack,
    EaseInOutBack,
    EaseInElastic,
    EaseOutElastic,
    EaseInOutElastic,
}

/// <summary>Called with the eased progress: exactly 0 first, exactly 1 last.</summary>
public delegate void TweenFunction(float value);

/// <summary>The easing equations. All but the straight one go on beyond their ends for progress outside 0 to 1.</summary>
public static partial class Easing
{
    public delegate float Function(float start, float end, float value);

    private const float Overshoot = 1.70158f;

    // Each family is one curve; "out" is that curve turned round, "in-out" is both at half size.
    private static readonly Func<float, float>[] Curves =
    [
        v => v * v,
        v => v * v * v,
        v => v * v * v * v,
        v => v * v * v * v * v,
        v => 1 - MathF.Cos(v * MathF.PI / 2),
        v => MathF.Pow(2, 10 * (v - 1)),
        v => 1 - MathF.Sqrt(1 - v * v),
        v => 1 - Bounce(1 - v),
        v => Back(v, Overshoot),
        Elastic,
    ];

    private static readonly Function[] Functions = [.. Enum.GetValues<EaseType>().Select(Make)];

    /// <summary>The equation, or none for a number that is no <see cref="EaseType"/>.</summary>
    public static Function? EaseFunction(EaseType type) =>
        (uint)type < (uint)Functions.Length ? Functions[(int)type] : null;

    /// <summary>For code that eases a value of its own.</summary>
    public static float Ease(EaseType type, float start, float end, float value) => Functions[(int)type](start, end, value);

    public static Vector3 EaseVector(Function ease, Vector3 start, Vector3 end, float value) =>
        new(ease(start.X, end.X, value), ease(start.Y, end.Y, value), ease(start.Z, end.Z, value));

    /// <summary>Swings a little around the end before it rests there.</summary>
    public static float Spring(float start, float end, float value)
    {
        value = Math.Clamp(value, 0, 1);
        var swing = MathF.Sin(value * MathF.PI * (0.2f + 2.5f * value * value * value)) * MathF.Pow(1 - value, 2.2f);
        return start + (end - start) * (swing + value) * (1 + 1.2f * (1 - value));
    }

    /// <summary>For degrees: takes the shorter way round.</summary>
    public static float Clerp(float start, float end, float value) => start + value * (end - start) switch
    {
        < -180 => end - start + 360,
        > 180 => end - start - 360,
        var way => way,
    };

    private static Function Make(EaseType type)
    {
        if (type == EaseType.Linear)
            return static (start, end, value) => start + (end - start) * Math.Clamp(value, 0, 1);

        var (family, direction) = Math.DivRem((int)type - 1, 3);
        var curve = Curves[family];
        // The wider swing keeps the overshoot of the half-size curve visible.
        var half = type == EaseType.EaseInOutBack ? static v => Back(v, Overshoot * 1.525f) : curve;
        return direction switch
        {
            0 => (start, end, value) => start + (end - start) * curve(value),
            1 => (start, end, value) => start + (end - start) * (1 - curve(1 - value)),
            _ =>
            (start, end, value) => start + (end - start) * (value < 0.5f ? half(2 * value) / 2 : 1 - half(2 - 2 * value) / 2),
        };
    }

    private static float Back(float v, float overshoot) => v * v * ((overshoot + 1) * v - overshoot);

    private static float Bounce(float v)
    {
        const float Height = 7.5625f;
        const float Part = 1 / 2.75f;
        return v switch
        {
            < Part => Height * v * v,
            < 2 * Part => Height * (v - 1.5f * Part) * (v - 1.5f * Part) + 0.75f,
            < 2.5f * Part => Height * (v - 2.25f * Part) * (v - 2.25f * Part) + 0.9375f,
            _ => Height * (v - 2.625f * Part) * (v - 2.625f * Part) + 0.984375f,
        };
    }

    private static float Elastic(float v)
    {
        const float Period = 0.3f;
        if (v is 0 or 1)
            return v;
        return -MathF.Pow(2, 10 * (v - 1)) * MathF.Sin((v - 1 - Period / 4) * MathF.Tau / Period);
    }
}
