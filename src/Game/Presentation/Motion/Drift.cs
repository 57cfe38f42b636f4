namespace Pelmora.Presentation.Motion;

/// <summary>Lets everything below its node drift to the right, and come in again from the left.</summary>
public sealed class Drift : Component
{
    public float MetersPerSecond { get; set; } = 0.1f;

    /// <summary>How far it is from one end to the other, around the node.</summary>
    public float Width { get; set; } = 20;

    protected override void Update()
    {
        var way = MetersPerSecond * Clock.DeltaSeconds;
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            var x = child.LocalPosition.X + way;
            child.LocalPosition = child.LocalPosition with { X = x > Width / 2 ? x - Width : x };
        }
    }
}
