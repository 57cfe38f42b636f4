namespace Pelmora.Frame.Tweens;

/// <summary>Something about a node that a clip can change.</summary>
internal sealed record TweenValue(Func<Node, Vector3> Get, Action<Node, Vector3> Set)
{
    public static readonly TweenValue Position = new(static node => node.Position, static (node, value) => node.Position = value);
    public static readonly TweenValue LocalPosition = new(static node => node.LocalPosition, static (node, value) => node.LocalPosition = value);
    public static readonly TweenValue Scale = new(static node => node.LocalScale, static (node, value) => node.LocalScale = value);
    public static readonly TweenValue Angles = new(static node => node.WorldAngles, static (node, value) => node.WorldAngles = value);
    public static readonly TweenValue LocalAngles = new(static node => node.LocalAngles, static (node, value) => node.LocalAngles = value);

    /// <summary>The place of an interface node, seen from its anchors.</summary>
    public static readonly TweenValue Place = new(
        static node => new(node.UseBox().Place, 0), static (node, value) => node.UseBox().Place = new(value.X, value.Y));
}
