using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>A meadow: flat around its node, where one plays, and rolling away to pale hills behind.</summary>
public sealed class Hills : Drawable
{
    private const float WidestColumn = 1.8f;
    private const int Rows = 60;

    /// <summary>A meadow may be many screens wide, so it is cut into strips, and only those in view are drawn.</summary>
    private const int Strips = 16;
    private const int FewestInAStrip = 5;

    private int _columnsInAStrip;
    private readonly Mesh _mesh = new();

    /// <summary>From left to right, and from front to back, in units.</summary>
    public Vector2 Size { get; set; } = new(44, 34);

    /// <summary>How much of the ground is in front of the node.</summary>
    public float Front { get; set; } = 7;

    /// <summary>Where the flat part ends behind the node.</summary>
    public float FlatUntil { get; set; } = 3.4f;

    /// <summary>1 for gentle hills.</summary>
    public float Height { get; set; } = 1;

    public Color GrassColor { get; set; } = Color.Hex("54A845");
    public Color LightColor { get; set; } = Color.Hex("78BF4A");
    public Color FarColor { get; set; } = Color.Hex("7CC287");

    public override Bounds Bounds => _mesh.Bounds.Transformed(Node.WorldMatrix);

    /// <summary>How high the ground is at a place, seen from the node.</summary>
    public float HeightAt(float x, float z)
    {
        var behind = MathF.Max(z - FlatUntil, 0);
        var rise = behind * behind * 0.0085f / (1 + behind * 0.07f);
        return Height * rise * (1 + 0.35f * MathF.Sin(x * 0.42f + 1) + 0.2f * MathF.Sin(x * 0.9f - z * 0.3f));
    }

    protected internal override void OnCreated()
    {
        _columnsInAStrip = Math.Max((int)MathF.Ceiling(Size.X / Strips / WidestColumn), FewestInAStrip);
        var columns = _columnsInAStrip * Strips;
        var count = (columns + 1) * (Rows + 1);
        _mesh.Positions = new Vector3[count];
        _mesh.Normals = new Vector3[count];
        _mesh.Colors = new uint[count];
        for (var i = 0; i < count; i++)
        {
            var (column, row) = (i % (columns + 1), i / (columns + 1));
            // Closer together in front, where one looks at them from nearby.
            var depth = (float)row / Rows;
            var (x, z) = (((float)column / columns - 0.5f) * Size.X, depth * (0.5f + 0.5f * depth) * Size.Y - Front);
            _mesh.Positions[i] = new(x, HeightAt(x, z), z);
            _mesh.Normals[i] = Vector3.Normalize(new(
                HeightAt(x - 0.1f, z) - HeightAt(x + 0.1f, z), 0.2f, HeightAt(x, z - 0.1f) - HeightAt(x, z + 0.1f)));
            _mesh.Colors[i] = ColorAt(x, z).ToVertex();
        }

        _mesh.Indices = [.. Enumerable.Range(0, Strips).SelectMany(IndicesOf)];
        var inAStrip = _mesh.Indices.Length / Strips;
        _mesh.Parts = [.. Enumerable.Range(0, Strips).Select(strip => new SubMesh("ground", strip * inAStrip, inAStrip))];
        _mesh.Bounds = Bounds.Between(new(-Size.X / 2, 0, -Front), new(Size.X / 2, Height * Size.Y * 0.2f, Size.Y - Front));
        if (Materials.Count == 0)
            Materials = [new("Matte") { Name = "ground" }];
    }

    protected internal override void Draw(DrawList list)
    {
        var view = new ViewVolume(Node.WorldMatrix * list.View);
        var (middle, size) = (_mesh.Bounds.Center, _mesh.Bounds.Size with { X = Size.X / Strips });
        for (var strip = 0; strip < Strips; strip++)
        {
            if (view.Touches(new(middle with { X = (strip + 0.5f) * size.X - Size.X / 2 }, size)))
                list.Mesh(_mesh, strip, Materials[0], Node.WorldMatrix, color: Color, castsShadow: false);
        }
    }

    private IEnumerable<int> IndicesOf(int strip) =>
        from row in Enumerable.Range(0, Rows)
        let width = _columnsInAStrip * Strips + 1
        from corner in Enumerable.Range(row * width + strip * _columnsInAStrip, _columnsInAStrip)
        from further in (int[])[0, width, width + 1, 0, width + 1, 1]
        select corner + further;

    /// <summary>Soft patches of two greens, larger and paler in the distance.</summary>
    private Color ColorAt(float x, float z)
    {
        var far = Math.Clamp((z - 4) / 18, 0, 1);
        far = far * far * (3 - 2 * far);
        var near = Patches(x * 0.9f, z * 0.9f) * 0.6f + Patches(x * 2.3f, z * 2.3f) * 0.4f;
        var share = near + (Patches(x * 0.35f, z * 0.35f) - near) * Math.Min(far * 2.5f, 1);
        var grass = Color.Lerp(GrassColor, LightColor, Math.Clamp((share - 0.25f) * 2, 0, 1));
        return Color.Lerp(grass, FarColor, far * 0.6f);
    }

    /// <summary>Smooth chance between 0 and 1 that is always the same at the same place.</summary>
    private static float Patches(float x, float y)
    {
        var (column, row) = (MathF.Floor(x), MathF.Floor(y));
        var (aside, up) = (x - column, y - row);
        (aside, up) = (aside * aside * (3 - 2 * aside), up * up * (3 - 2 * up));
        return float.Lerp(
            float.Lerp(Chance(column, row), Chance(column + 1, row), aside),
            float.Lerp(Chance(column, row + 1), Chance(column + 1, row + 1), aside), up);

        static float Chance(float column, float row)
        {
            var mixed = MathF.Sin(column * 127.1f + row * 311.7f) * 43758.547f;
            return mixed - MathF.Floor(mixed);
        }
    }
}
