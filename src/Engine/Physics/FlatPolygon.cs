using System.Numerics;

namespace Pelmora.Engine.Physics;

/// <summary>Any outline that does not cross itself, such as that of a jigsaw piece.</summary>
public sealed class FlatPolygon : FlatCollider
{
    private static readonly Vector2[] Nothing = [Vector2.Zero];
    private Vector2[] _points = Nothing;

    /// <summary>The corners in their order; give a new list to change them.</summary>
    public IReadOnlyList<Vector2> Points
    {
        get => _points;
        set => Change(ref _points, value.Count > 2 ? [.. value] : Nothing);
    }

    private protected override ReadOnlySpan<Vector2> Corners => _points;
}
