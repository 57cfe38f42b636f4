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
        return mesh.WithFaces((_, _) => true);
    }

    /// <summary>
    /// Takes the faces between touching boxes out of such a mesh. Nobody sees them, and they are more than half of all.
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
        return mesh.WithFaces((box, face) => Neighbours[face] is not { } way || !taken.Contains(corners[box] + way * 100));
    }

    private static Mesh WithFaces(this Mesh mesh, Func<int, int, bool> hasFace)
    {
        var indices = new List<int>();
        for (var box = 0; box < mesh.Positions.Length / Corners; box++)
        {
            for (var i = 0; i < BoxIndices.Length; i++)
            {
                if (hasFace(box, i / FaceIndices))
                    indices.Add(box * Corners + BoxIndices[i]);
            }
        }

        mesh.Indices = [.. indices];
        mesh.Parts = indices.Count == 0 ? [] : [new("blocks", 0, indices.Count)];
        mesh.Upload();
        return mesh;
    }
}
