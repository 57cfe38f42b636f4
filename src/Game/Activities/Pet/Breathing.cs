namespace Pelmora.Activities.Pet;

/// <summary>How a thing on a stage says that it is the next one to touch.</summary>
public static class Breathing
{
    /// <summary>For every frame. From whatever size the node has, it glides into the breath, or back to 1.</summary>
    /// <param name="depth">the share by which it swells</param>
    public static void Breathe(this Node node, bool isInviting, float depth)
    {
        var clock = App.Current.Clock;
        var size = isInviting ? 1 + depth * (1 + (float)Math.Sin(clock.Seconds * Math.PI)) / 2 : 1;
        node.LocalScale = MathUtils.SmoothedVector(node.LocalScale, new(size), 0.5f, clock.DeltaSeconds);
    }
}
