/*
 * Lets a test draw with plain calls on a DrawList and see the result through a camera. Before
 * makes the camera and the drawable; Rectangle and Corners supply the shapes for the painter. The
 * painter is kept and called for each drawing, so it sees what its captured variables hold by
 * then.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Drawing;

/// <summary>Draws whatever a test wants to see.</summary>
public sealed class Painting : Drawable
{
    public Action<DrawList> Painter { get; set; } = _ => { };
    /// <summary>
    /// Reaches 50 units each way from the node, whatever the painter draws. At the origin that
    /// overlaps the view of Before in x and y from 0 to 50.
    /// </summary>
    public override Bounds Bounds => new(Node.Position, new(100));

    protected override void Draw(DrawList list) => Painter(list);

    /// <summary>A camera that sees places from 0 to 160 and 0 to 100, and something for it to see.</summary>
    public static Painting Before(Color background, Action<DrawList> painter)
    {
        // Half the height is 50, which gives a width of 160 only in a window of 160 to 100.
        var camera = new Node("Camera") { Position = new(80, 50, -10) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size, camera.Background) = (true, 50, background);
        var painting = new Node("Painting").Add<Painting>();
        painting.Painter = painter;
        return painting;
    }

    public static void Rectangle(DrawList list, Rect rect, Color color, Texture? texture = null, Material? material = null) =>
        list.Triangles(material ?? Material.Flat, texture ?? Texture.White, Corners(rect, color),
            [0, 1, 2, 0, 2, 3], Matrix4x4.Identity);

    /// <summary>
    /// The corners run from the lowest up, across and down again; Rectangle's indices rely on this
    /// order to make two triangles along the diagonal.
    /// </summary>
    public static Vertex[] Corners(Rect rect, Color color) =>
    [
        new(new(rect.Min, 0), new(0, 0), color.ToVertex()),
        new(new(rect.X, rect.Y + rect.Height, 0), new(0, 1), color.ToVertex()),
        new(new(rect.Max, 0), new(1, 1), color.ToVertex()), new(new(rect.X + rect.Width, rect.Y, 0), new(1, 0), color.ToVertex()),
    ];
}
