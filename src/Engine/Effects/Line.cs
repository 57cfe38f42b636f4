using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Splines;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Effects;

/// <summary>A line through points, such as a string, a beam or a stroke that draws itself.</summary>
public sealed class Line : Drawable
{
    private readonly Ribbon _ribbon = new();

    /// <summary>In the space of the node.</summary>
    public IReadOnlyList<Vector3> Points { get; set; } = [];

    /// <summary>Goes along this path instead of the points.</summary>
    public SplinePath? Path { get; set; }

    public float Width { get; set; } = 0.1f;

    /// <summary>Its share of the width, from the beginning of what shows (0) to the end (1).</summary>
    public Curve WidthAlong { get; set; } = Curve.Constant(1);
    public Gradient ColorAlong { get; set; } = Gradient.White;

    /// <summary>Plain colour when there is none.</summary>
    public Picture? Picture { get; set; }

    /// <summary>Repeats the picture, which has to be one with <c>wrap="Repeat"</c>, instead of stretching it.</summary>
    public bool IsTiled { get; set; }
    public bool HasRoundEnds { get; set; }

    /// <summary>Lies in the plane of the node, instead of turning to whoever looks.</summary>
    public bool IsFlat { get; set; }

    /// <summary>The part that shows: 0 is the beginning of the line, 1 is its end.</summary>
    public float From { get; set; }
    public float To { get; set; } = 1;

    public override Bounds Bounds
    {
        get
        {
            Lay();
            return _ribbon.Bounds;
        }
    }

    protected internal override void Draw(DrawList list)
    {
        Lay();
        var material = Materials.Count > 0 ? Materials[0] : Material.Flat;
        _ribbon.Draw(list, material, Picture?.Texture ?? Texture.White, HasRoundEnds);
    }

    private void Lay()
    {
        _ribbon.Clear();
        var (points, home) = Path.Exists() ? (Path.Samples, Path.Node.WorldMatrix) : (Points, Node.WorldMatrix);
        var length = 0f;
        for (var i = 1; i < points.Count; i++)
            length += Vector3.Distance(points[i - 1], points[i]);
        var (start, end) = (Math.Clamp(From, 0, 1) * length, Math.Clamp(To, 0, 1) * length);
        if (end <= start)
            return;

        Vector3? face = IsFlat ? Node.Forward : null;
        var width = Width * Vector3.TransformNormal(Vector3.UnitY, home).Length();
        var distance = 0f;
        for (var i = 1; i < points.Count && distance < end; i++)
        {
            var part = Vector3.Distance(points[i - 1], points[i]);
            if (distance + part > start && part > 0)
            {
                if (distance <= start)
                    Add(Vector3.Lerp(points[i - 1], points[i], (start - distance) / part), start);
                var reached = MathF.Min(distance + part, end);
                Add(Vector3.Lerp(points[i - 1], points[i], (reached - distance) / part), reached);
            }

            distance += part;
        }

        void Add(Vector3 point, float at)
        {
            var share = (at - start) / (end - start);
            var along = IsTiled && Picture != null ? (at - start) / Width * Picture.Size.Y / Picture.Size.X : share;
            _ribbon.Add(Vector3.Transform(point, home), width * WidthAlong.At(share),
                (ColorAlong.At(share) * Color).ToVertex(), along, face);
        }
    }
}
