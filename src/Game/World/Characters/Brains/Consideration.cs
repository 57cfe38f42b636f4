namespace Pelmora.World.Characters.Brains;

public enum ConsiderationInputType
{
    NEVER,
    ALWAYS,
    TRAIT_SLEEPY,
    TRAIT_RESTLESS,
    TRAIT_CURIOUS,
    TRAIT_PLAYFUL,
    TRAIT_REACTIVE,
    DIST_TO_TARGET,

    /// <summary>The distance to a thing, as a share of the range from which it is noticed.</summary>
    INVESTIGATE_DIST,

    /// <summary>The seconds since the action last began.</summary>
    TIME_SINCE_PREVIOUS,
    REPEAT_COUNT,
    VISIBLE_TO_CAMERA,
    TRAIT_ATTRACTION_TO_TARGET,
}

/// <summary>One reason for or against an action.</summary>
public sealed class Consideration
{
    public string Name { get; set; } = "";
    public ConsiderationInputType InputType { get; set; }

    /// <summary>How much speaks for it, from <see cref="Min"/> of the input at 0 to <see cref="Max"/> at 1.</summary>
    public Curve ResponseCurve { get; set; } = Curve.Linear;
    public float Min { get; set; }
    public float Max { get; set; } = 1;

    public float Evaluate(float input) =>
        Math.Clamp(ResponseCurve.At(Min == Max ? 0 : Math.Clamp((input - Min) / (Max - Min), 0, 1)), 0, 1);
}
