using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// A picture that is not seen itself, but where sprites show that want to be inside of masks. Inside a
/// <see cref="SortingGroup"/> it works only on that group.
/// </summary>
public sealed class SpriteMask : Component
{
    private static readonly int[] Indices = [0, 1, 2, 0, 2, 3];

    private readonly Vertex[] _corners = new Vertex[4];

    public Picture? Picture { get; set; }

    /// <summary>Only what is more opaque than this belongs to the mask.</summary>
    public float AlphaCutoff { get; set; } = 0.2f;

    /// <summary>The lowest and highest order of the sprites that it works on.</summary>
    public int BackOrder { get; set; } = int.MinValue;
    public int FrontOrder { get; set; } = int.MaxValue;

    internal bool WorksOn(Drawable thing) =>
        thing.Order >= BackOrder && thing.Order <= FrontOrder
        && (Node.FindInParents<SortingGroup>() is not { } group || thing.Node.IsBelow(group.Node));

    internal void Draw(DrawList list)
    {
        if (Picture == null)
            return;
        var size = Picture.Size / Picture.PixelsPerUnit;
        var uv = Picture.Uv;
        for (var i = 0; i < 4; i++)
        {
            var corner = new Vector2(i is 0 or 1 ? 0 : 1, i is 0 or 3 ? 0 : 1);
            _corners[i] = new(new((corner - Picture.Pivot) * size, 0), uv.Min + corner * uv.Size, uint.MaxValue);
        }

        list.Triangles(Material.Flat, Picture.Texture, _corners, Indices, Node.WorldMatrix);
    }
}
