namespace Pelmora.Engine.Interface.Controls;

/// <summary>How content stands behind its window along one axis.</summary>
/// <param name="Window">Where the window begins.</param>
/// <param name="Content">Where the content begins.</param>
internal readonly record struct ScrollAxis(float Window, float WindowLength, float Content, float ContentLength)
{
    /// <summary>0 when the beginnings lie together, 1 when the ends do.</summary>
    public float Position =>
        ContentLength <= WindowLength ? (Window > Content ? 1 : 0) : (Window - Content) / (ContentLength - WindowLength);

    /// <summary>How far the content would stand beyond its end after a step.</summary>
    /// <param name="side">The end at which content that is shorter than the window stands: 0 or 1.</param>
    public float Beyond(float step, float side)
    {
        var free = WindowLength - ContentLength;
        var content = Content + step;
        var beyond = free >= 0
            ? content - (Window + free * side)
            : Math.Max(content - Window, 0) + Math.Min(content - (Window + free), 0);
        // Rounding must not keep a resting list in motion.
        return Math.Abs(beyond) < 0.01f ? 0 : beyond;
    }

    /// <summary>How far the content follows a finger that pulls it beyond its end: less and less.</summary>
    public float Stretch(float beyond) =>
        (1 - 1 / (Math.Abs(beyond) * 0.55f / Math.Max(WindowLength, 1) + 1)) * WindowLength * Math.Sign(beyond);

    /// <summary>The next step of content that springs back, damped just so much that it does not swing over.</summary>
    public static float SpringBack(float beyond, ref float velocity, float elasticSeconds, float seconds)
    {
        var stiffness = 2 / Math.Max(elasticSeconds, 0.001f);
        var decay = MathF.Exp(-stiffness * seconds);
        var pull = (velocity + stiffness * beyond) * seconds;
        velocity = (velocity - stiffness * pull) * decay;
        var left = (beyond + pull) * decay;
        if (Math.Abs(left) >= 0.5f)
            return left - beyond;
        velocity = 0;
        return -beyond;
    }
}
