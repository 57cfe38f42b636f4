namespace Pelmora.Frame.Tweens;

/// <summary>Something about a node that a clip can change, and the kind of the clip that brings it to a target.</summary>
internal sealed record TweenValue(Func<Node, Vector3> Get, Action<Node, Vector3> Set, KivTweenType TweenType)
{
    public static readonly TweenValue Position =
        new(static node => node.Position, static (node, value) => node.Position = value, KivTweenType.MoveTo);

    public static readonly TweenValue LocalPosition =
        new(static node => node.LocalPosition, static (node, value) => node.LocalPosition = value, KivTweenType.LocalMoveTo);

    public static readonly TweenValue Scale =
        new(static node => node.LocalScale, static (node, value) => node.LocalScale = value, KivTweenType.ScaleTo);

    public static readonly TweenValue Angles =
        new(static node => node.WorldAngles, static (node, value) => node.WorldAngles = value, KivTweenType.RotateTo);

    public static readonly TweenValue LocalAngles =
        new(static node => node.LocalAngles, static (node, value) => node.LocalAngles = value, KivTweenType.RotateTo);

    /// <summary>The place of an interface node, seen from its anchors.</summary>
    public static readonly TweenValue Place = new(
        static node => new(node.UseBox().Place, 0), static (node, value) => node.UseBox().Place = new(value.X, value.Y),
        KivTweenType.UIMoveTo);

    /// <summary>What a scroll view shows, from 0 to 1 each way.</summary>
    public static readonly TweenValue Scroll = new(
        static node => new(node.Get<ScrollView>().Position, 0),
        static (node, value) => node.Get<ScrollView>().Position = new(value.X, value.Y),
        KivTweenType.UIScrollTo);
}
