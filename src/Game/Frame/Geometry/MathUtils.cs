namespace Pelmora.Frame.Geometry;

/// <summary>Small sums that many activities share.</summary>
public static class MathUtils
{
    /// <summary>
    /// Goes a share of the way in each frame. The factor is what is left of the way after 1/15 s at any frame rate.
    /// </summary>
    public static float SmoothedFloat(float source, float dest, float smoothingFactor, float dt) =>
        source + (dest - source) * Share(smoothingFactor, dt);

    public static Vector3 SmoothedVector(Vector3 source, Vector3 dest, float smoothingFactor, float dt) =>
        source + (dest - source) * Share(smoothingFactor, dt);

    public static Quaternion SmoothedRotation(Quaternion source, Quaternion dest, float smoothingFactor, float dt) =>
        Quaternion.Slerp(source, dest, Share(smoothingFactor, dt));

    /// <summary>Brings a value from one range into another, beyond the ends too.</summary>
    public static float RemapValue(float value, float startMin, float startMax, float endMin, float endMax) =>
        startMax == startMin ? endMin : (value - startMin) / (startMax - startMin) * (endMax - endMin) + endMin;

    /// <summary>
    /// True with a chance of one more than this number in a hundred; always from 100 on, and never from 0 down.
    /// </summary>
    public static bool RandomChance(int perc, Chance? chance = null) =>
        perc > 0 && (perc >= 100 || (chance ?? App.Current.Get<Chance>()).Range(0, 100) <= perc);

    private static float Share(float factor, float dt) => Math.Clamp(1 - MathF.Pow(factor, 15 * dt), 0, 1);
}

public static class ProbabilityUtility
{
    public static bool DiceRollPasses(float probabilityFrom0To100) =>
        App.Current.Get<Chance>().Range(0f, 100f) <= Math.Clamp(probabilityFrom0To100, 0, 100);
}
