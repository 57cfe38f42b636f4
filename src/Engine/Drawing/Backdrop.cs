using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// Fills the view of every camera that clears it, behind everything else, as a sky does. "uv" goes from 0 to 1 over the view.
/// </summary>
public sealed class Backdrop : Drawable
{
    /// <summary>
    /// Reaches a little over the edge of the view: far from the origin, rounding would leave a line of it bare.
    /// </summary>
    private const float Overlap = 0.002f;

    private static readonly int[] Indices = [0, 1, 2, 0, 2, 3];

    private readonly Vertex[] _corners = new Vertex[4];

    public Backdrop() => Order = int.MinValue;

    public Material? Material { get; set; }

    public override Bounds Bounds => new(Vector3.Zero, new(float.MaxValue));

    /// <summary>A camera without a background draws over the others, and must not cover them.</summary>
    protected internal override bool ShowsTo(Camera camera) => camera.Background != null;

    protected internal override void Draw(DrawList list)
    {
        Matrix4x4.Invert(list.View, out var toWorld);
        for (var i = 0; i < 4; i++)
        {
            var uv = new Vector2(i is 0 or 1 ? -Overlap : 1 + Overlap, i is 0 or 3 ? -Overlap : 1 + Overlap);
            var place = Vector4.Transform(new Vector4(uv * 2 - Vector2.One, 0.9999f, 1), toWorld);
            _corners[i] = new(new Vector3(place.X, place.Y, place.Z) / place.W, uv, Color.ToVertex());
        }

        list.Triangles(Material ?? Material.Flat, Texture.White, _corners, Indices, Matrix4x4.Identity);
    }
}
