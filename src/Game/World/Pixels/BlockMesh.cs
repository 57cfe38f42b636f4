namespace Pelmora.World.Pixels;

/// <summary>Makes one mesh of many upright boxes, each with eight corners of its own and one colour.</summary>
public static class BlockMesh
{
    private const int Corners = 8;
    private const int FaceIndices = 6;

    /// <summary>Front, back, top, bottom, right and left. In a corner's number, 1 means right, 2 up and 4 back.</summary>
    private static readonly int[] BoxIndices =
    [
        0, 2, 1, 2, 3, 1,
        5, 6, 4, 5, 7, 6,
        2, 6, 3, 6, 7, 3,
        1, 4, 0, 1, 5, 4,
        3, 5, 1, 7, 5, 3,
        4, 2, 0, 2, 4, 6,
    ];

    /// <summary>Where a box would stand that hides each of those faces.</summary>
    private static readonly Vector2?[] Neighbours = [null, null, Vector2.UnitY, -Vector2.UnitY, Vector2.UnitX, -Vector2.UnitX];

    /// <param name="boxes">with their lower left corners; in depth all are centred on 0</param>
    public static Mesh Of(IReadOnlyList<(Vector2 Corner, Color Color)> boxes, float size, float depth)
    {
        var count = boxes.Count * Corners;
        var mesh = new Mesh { Positions = new Vector3[count], Normals = new Vector3[count], Uvs = new Vector2[count],
            Colors = new uint[count] };
        for (var i = 0; i < count; i++)
        {
            var (corner, color) = boxes[i / Corners];
            var back = (i & 4) == 0 ? -1 : 1;
            mesh.Uvs[i] = new(i & 1, i >> 1 & 1);
            mesh.Positions[i] = new(corner + mesh.Uvs[i] * size, back * depth / 2);
            mesh.Normals[i] = new(0, 0, back);
            mesh.Colors[i] = color.ToVertex();
        }

        if (count > 0)
            mesh.Bounds = Bounds.Between(mesh.Positions.Aggregate(Vector3.Min), mesh.Positions.Aggregate(Vector3.Max));
        return mesh.WithFaces(boxes.Count, (box, _) => box * Corners);
    }

    /// <summary>
    /// Takes the faces between touching boxes out of such a mesh. Nobody sees them, and they are more than half of all. The
    /// sides of its black outline take the nearest colour, so that a figure is still known when it has turned.
    /// </summary>
    public static Mesh WithoutInnerFaces(this Mesh mesh)
    {
        if (mesh.Positions.Length == 0)
            return mesh;
        var size = mesh.Positions[1].X - mesh.Positions[0].X;
        // In whole hundredths of a box, so that rounding cannot part two that touch.
        var corners = mesh.Positions.Where((_, i) => i % Corners == 0)
            .Select(corner => Vector2.Round((corner - mesh.Positions[0]).AsVector2() / size * 100)).ToArray();
        var taken = corners.ToHashSet();
        var sides = mesh.AddSides(corners);
        return mesh.WithFaces(corners.Length, (box, face) => Neighbours[face] is not { } way ? box * Corners
            : taken.Contains(corners[box] + way * 100) ? null : sides[box]);
    }

    /// <summary>Gives boxes of the outline more corners for their sides, and tells the first one of each box.</summary>
    private static int[] AddSides(this Mesh mesh, Vector2[] places)
    {
        var (first, colors) = (new int[places.Length], mesh.Colors.Where((_, i) => i % Corners == 0).ToArray());
        var colored = Enumerable.Range(0, places.Length).Where(box => !IsBlack(colors[box])).ToArray();
        var (outline, sides) = (new List<int>(), new List<uint>());
        for (var box = 0; box < places.Length; box++)
        {
            first[box] = box * Corners;
            if (colored.Length == 0 || !IsBlack(colors[box]))
                continue;
            first[box] = mesh.Positions.Length + outline.Count;
            outline.AddRange(Enumerable.Range(box * Corners, Corners));
            var nearest = colored.MinBy(other => Vector2.DistanceSquared(places[other], places[box]));
            sides.AddRange(Enumerable.Repeat(colors[nearest], Corners));
        }

        mesh.Colors = [.. mesh.Colors, .. sides];
        mesh.Positions = [.. mesh.Positions, .. outline.Select(corner => mesh.Positions[corner])];
        mesh.Normals = [.. mesh.Normals, .. outline.Select(corner => mesh.Normals[corner])];
        mesh.Uvs = [.. mesh.Uvs, .. outline.Select(corner => mesh.Uvs[corner])];
        return first;

        static bool IsBlack(uint color) => (color & 0xFFFFFF) == 0;
    }

    /// <param name="cornersFor">the first corner of a box for one of its faces; none when it lacks that face</param>
    private static Mesh WithFaces(this Mesh mesh, int boxes, Func<int, int, int?> cornersFor)
    {
        var indices = new List<int>();
        for (var box = 0; box < boxes; box++)
        {
            for (var i = 0; i < BoxIndices.Length; i++)
            {
                if (cornersFor(box, i / FaceIndices) is { } corner)
                    indices.Add(corner + BoxIndices[i]);
            }
        }

        mesh.Indices = [.. indices];
        mesh.Parts = indices.Count == 0 ? [] : [new("blocks", 0, indices.Count)];
        mesh.Upload();
        return mesh;
    }
}
