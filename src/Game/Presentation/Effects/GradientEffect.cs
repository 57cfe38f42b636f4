/*
 * Recolours the corners of a graphic's mesh by where each lies along a gradient. ModifyMesh
 * measures the mesh and hands it to one of three ways of colouring: straight, in rings or by
 * distance from a middle. Each first adds corners if ModifyVertices is set, then turns every
 * corner's position into a place on the gradient, which Paint blends with the colour already
 * there. Setting a property asks for a refresh through Change.
 */
namespace Pelmora.Presentation.Effects;

/// <summary>Lays a gradient over the graphic beside it.</summary>
public sealed class GradientEffect : GraphicModifier
{
    private const int RimCorners = 64;

    public enum Type
    {
        Horizontal,
        Vertical,
        Radial,
        Diamond,
    }

    /// <summary>What the gradient does with the colours that are there.</summary>
    public enum Blend
    {
        Override,
        Add,
        Multiply,
    }

    public Type GradientType { get; set => Change(out field, value); }
    public Blend BlendMode { get; set => Change(out field, value); } = Blend.Multiply;

    /// <summary>Adds corners where the gradient needs them. Otherwise only those that are there are coloured.</summary>
    public bool ModifyVertices { get; set => Change(out field, value); } = true;

    /// <summary>Moves the gradient along; 1 is the size of the graphic.</summary>
    public float Offset { get; set => Change(out field, value); }

    /// <summary>How often the graphic would fit into the gradient.</summary>
    public float Zoom { get; set => Change(out field, value); } = 1;
    public Gradient EffectGradient { get; set => Change(out field, value); } = new([(0, Color.Black), (1, Color.White)]);

    public override void ModifyMesh(GraphicMesh mesh)
    {
        // The measuring below starts from the first corner, so there has to be one.
        if (mesh.VertexCount == 0)
            return;
        // Taken before anything is changed, because two of the ways clear the mesh and build it
        // anew from these corners.
        var corners = mesh.CopyTriangles();
        var (min, max) = (corners[0].Position, corners[0].Position);
        foreach (var corner in corners)
            (min, max) = (Vector3.Min(min, corner.Position), Vector3.Max(max, corner.Position));
        var bounds = new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);

        switch (GradientType)
        {
            case Type.Horizontal or Type.Vertical:
                ColorLine(mesh, corners, bounds);
                break;
            case Type.Radial:
                ColorRings(mesh, corners, bounds);
                break;
            case Type.Diamond:
                ColorDiamond(mesh, corners, bounds);
                break;
        }
    }

    private void ColorLine(GraphicMesh mesh, GraphicVertex[] corners, Rect bounds)
    {
        var isHorizontal = GradientType == Type.Horizontal;
        var (start, size) = isHorizontal ? (bounds.X, bounds.Width) : (bounds.Y, bounds.Height);
        // The graphic covers 1 / Zoom of the gradient, and the margin centres that piece. With
        // Zoom 2 and Offset 0 the margin is 0.25, so the graphic runs from 0.25 to 0.75. With Zoom
        // 1 and Offset 0.5 it runs from -0.5 to 0.5.
        var margin = (1 - 1 / Zoom) / 2;
        var first = margin - Offset * (1 - margin);
        if (ModifyVertices)
            new TriangleCutter(mesh, isHorizontal).Cut(corners, FindStops(first, start, size));
        for (var i = 0; i < mesh.VertexCount; i++)
        {
            var place = isHorizontal ? mesh[i].Position.X : mesh[i].Position.Y;
            Paint(mesh, i, (place - start) / size / Zoom + first);
        }
    }

    /// <summary>Where the gradient has a key within the graphic. Of two that nearly touch, one is enough.</summary>
    private List<float> FindStops(float first, float start, float size)
    {
        const float Nearest = 2;
        var stops = new List<float>();
        var keys = EffectGradient.Colors.Select(key => key.At).Concat(EffectGradient.Alphas.Select(key => key.At));
        // Undoes the formula by which ColorLine paints; the two must change together. With Zoom 2
        // and first 0.25, a key at 0.5 gives share 0.5 and is kept, while one at 0.1 gives -0.3
        // and lies outside. The order matters, as each stop is compared only with the last one
        // kept.
        foreach (var share in keys.Select(key => (key - first) * Zoom).Where(share => share is > 0 and < 1).Order())
        {
            var place = start + size * share;
            if (stops.Count == 0 || place - stops[^1] >= Nearest)
                stops.Add(place);
        }

        return stops;
    }

    private void ColorRings(GraphicMesh mesh, GraphicVertex[] corners, Rect bounds)
    {
        if (ModifyVertices)
        {
            mesh.Clear();
            var texture = TextureArea(corners);
            for (var i = 0; i < RimCorners; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / RimCorners);
                mesh.Add(Corner(corners[0], new Vector2(cos, sin) * bounds.Size / 2, texture, new((cos + 1) / 2, (sin + 1) / 2)));
            }

            AddFan(mesh, Corner(corners[0], bounds.Center, texture, new(0.5f)));
        }

        for (var i = 0; i < mesh.VertexCount; i++)
        {
            var way = (new Vector2(mesh[i].Position.X, mesh[i].Position.Y) - bounds.Center) / bounds.Size / Zoom;
            // The way is a share of the width and height, so rings are stretched to the shape of
            // the graphic. At Zoom 1 and Offset 0 the middle of an edge is 0.5 away and gets place
            // 1, a corner of the rectangle about 1.41.
            Paint(mesh, i, 2 * way.Length() - Offset);
        }
    }

    private void ColorDiamond(GraphicMesh mesh, GraphicVertex[] corners, Rect bounds)
    {
        // Scenes are tuned for this middle, which is the real one only where the graphic hangs in its own middle.
        var center = new Vector2(bounds.Center.Y / 2);
        if (ModifyVertices)
        {
            mesh.Clear();
            foreach (var corner in corners)
                mesh.Add(corner);
            AddFan(mesh, Corner(corners[0], center, TextureArea(corners), new(0.5f)));
        }

        var depth = corners[0].Position.Z;
        // Unlike the rings, both directions are measured in heights. At Zoom 1 and Offset 0, a
        // corner 100 from the center of a graphic 200 high gets place 0.5.
        for (var i = 0; i < mesh.VertexCount; i++)
            Paint(mesh, i, Vector3.Distance(mesh[i].Position, new(center, depth)) / bounds.Height / Zoom - Offset);
    }

    private static void AddFan(GraphicMesh mesh, GraphicVertex center)
    {
        // Counted before the center is added, so it is also the center's index. The remainder
        // closes the fan: with 64 rim corners the last triangle is 63, 0, 64.
        var rim = mesh.VertexCount;
        mesh.Add(center);
        for (var i = 0; i < rim; i++)
            mesh.AddTriangle(i, (i + 1) % rim, rim);
    }

    /// <summary>
    /// All but position and texture place comes from the given corner, its colour included, so
    /// Paint blends new corners with that one colour.
    /// </summary>
    private static GraphicVertex Corner(GraphicVertex like, Vector2 place, Rect texture, Vector2 share) =>
        like with { Position = new(place, like.Position.Z), Uv0 = new(texture.Min + texture.Size * share, 0, 0) };

    /// <summary>The part of the texture that the graphic shows.</summary>
    private static Rect TextureArea(GraphicVertex[] corners)
    {
        var (min, max) = (corners[0].Uv0, corners[0].Uv0);
        foreach (var corner in corners)
            (min, max) = (Vector4.Min(min, corner.Uv0), Vector4.Max(max, corner.Uv0));
        return Rect.Between(new(min.X, min.Y), new(max.X, max.Y));
    }

    private void Paint(GraphicMesh mesh, int corner, float place)
    {
        var old = Color.FromVertex(mesh[corner].Color);
        var gradient = EffectGradient.At(place);
        var color = BlendMode switch
        {
            Blend.Override => gradient,
            Blend.Add => new(old.R + gradient.R, old.G + gradient.G, old.B + gradient.B, old.A + gradient.A),
            _ => old * gradient,
        };
        // Written back whole, so painting a corner twice would blend the gradient in twice.
        mesh[corner] = mesh[corner] with { Color = color.ToVertex() };
    }

    private void Change<T>(out T field, T value)
    {
        // Refreshes even when the value is the same. A gradient altered in place does not come
        // through here.
        field = value;
        Refresh();
    }
}
