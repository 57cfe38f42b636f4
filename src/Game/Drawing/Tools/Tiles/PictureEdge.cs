/*
 * Draws each picture found through Target 16 times, shifted around a circle, in the Color of this
 * graphic, which makes the edge. Populate builds the mesh and notes which image showed which
 * picture; Update compares these notes with the present pictures and asks for a refresh when one
 * differs.
 */
namespace Pelmora.Drawing.Tools.Tiles;

/// <summary>A white edge around all pictures on another node, as if they were cut out together.</summary>
public sealed class PictureEdge : Graphic
{
    private const int Directions = 16;

    private readonly List<(Image Image, Picture? Picture)> _cutOut = [];

    public required Node Target { get; set; }
    public float Width { get; set; } = 11;

    // The pictures may have changed while it was not seen.
    protected override void OnEnabled() => Refresh();

    protected override void Update()
    {
        foreach (var (image, picture) in _cutOut)
        {
            if (image.Picture == picture)
                continue;
            Refresh();
            // One difference is enough, and the loop must end here because Populate clears the
            // list that it walks.
            return;
        }
    }

    protected override void Populate(GraphicMesh mesh)
    {
        _cutOut.Clear();
        foreach (var image in Target.FindAll<Image>())
        {
            // Images without a picture are noted too, so that one which gets its picture later is
            // noticed.
            _cutOut.Add((image, image.Picture));
            if (image.Picture is not { } picture)
                continue;
            var (page, way) = (mesh.AddPage(picture.Texture, Material ?? Material.Flat), image.Node.MatrixTo(Node));
            for (var i = 0; i < Directions; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / Directions);
                // The shift comes after the way into this node, so Width is measured here and not
                // scaled with the image. Step 0 shifts by (11, 0) and step 4 by (0, 11) at the
                // usual Width.
                var moved = way * Matrix4x4.CreateTranslation(cos * Width, sin * Width, 0);
                AddCopy(mesh, image.Node.UseBox().Rect, picture.Uv, page, moved);
            }
        }

        if (mesh.VertexCount == 0)
            mesh.AddPage(Texture.White, Material ?? Material.Flat);
    }

    private void AddCopy(GraphicMesh mesh, Rect rect, Rect uv, int page, Matrix4x4 way)
    {
        var first = Add(rect.Min, uv.Min);
        Add(new(rect.X, rect.Max.Y), new(uv.X, uv.Max.Y));
        Add(rect.Max, uv.Max);
        Add(new(rect.Max.X, rect.Y), new(uv.Max.X, uv.Y));
        // Both triangles share the diagonal from first to first + 2, so the corners must be added
        // in order around the rectangle.
        mesh.AddTriangle(first, first + 1, first + 2);
        mesh.AddTriangle(first + 2, first + 3, first);

        int Add(Vector2 corner, Vector2 place) => mesh.Add(
            new(Vector3.Transform(new(corner, 0), way), new(place, 0, 0), Color.ToVertex()) { Page = page });
    }
}
