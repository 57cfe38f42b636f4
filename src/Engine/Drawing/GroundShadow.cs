using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>The soft dark patch under something that stands. It lies flat at its node's place.</summary>
public sealed class GroundShadow : Drawable
{
    private static readonly int[] Indices = [0, 1, 2, 0, 2, 3];

    private readonly Vertex[] _corners = new Vertex[4];

    public GroundShadow() => (Order, Color) = (-10000, Color.Hex("1E3A2A").WithAlpha(0.5f));

    /// <summary>Where it has faded away, in units.</summary>
    public float Radius { get; set; } = 0.5f;

    public override Bounds Bounds => new Bounds(Vector3.Zero, new(Radius * 2, 0, Radius * 2)).Transformed(Node.WorldMatrix);

    protected internal override void Draw(DrawList list)
    {
        for (var i = 0; i < 4; i++)
        {
            var corner = new Vector2(i is 0 or 1 ? -1 : 1, i is 0 or 3 ? -1 : 1);
            // A little above the ground, which would swallow it otherwise.
            _corners[i] = new(new(corner.X * Radius, Radius * 0.02f, corner.Y * Radius), corner, Color.ToVertex());
        }

        list.Triangles(Materials.Count > 0 ? Materials[0] : CommonLooks.Current.Patch, Texture.White, _corners,
            Indices, Node.WorldMatrix);
    }
}
