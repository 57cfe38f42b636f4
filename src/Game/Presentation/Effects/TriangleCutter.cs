/*
 * Rebuilds a mesh with its triangles split wherever a line crosses them. Cut takes the corners
 * three by three, and CutOff sends the part before each line to the mesh and keeps the part beyond
 * in _left for the next line. This is why the lines must rise.
 */
namespace Pelmora.Presentation.Effects;

/// <summary>Cuts triangles along upright or level lines, so that each line has corners of its own.</summary>
internal sealed class TriangleCutter(GraphicMesh mesh, bool isUpright)
{
    private List<GraphicVertex> _left = [];
    private List<GraphicVertex> _before = [];
    private List<GraphicVertex> _beyond = [];

    /// <summary>Puts these triangles into the mesh instead of what is there. The lines are in rising order.</summary>
    public void Cut(GraphicVertex[] corners, List<float> lines)
    {
        if (lines.Count == 0)
            return;
        mesh.Clear();
        for (var i = 0; i < corners.Length; i += 3)
        {
            _left.Clear();
            _left.AddRange(corners.AsSpan(i, 3));
            foreach (var line in lines)
                CutOff(line);
            Add(_left);
        }
    }

    /// <summary>Adds what lies before a line, and leaves the rest.</summary>
    private void CutOff(float line)
    {
        _before.Clear();
        _beyond.Clear();
        for (var i = 0; i < _left.Count; i++)
        {
            var (corner, next) = (_left[i], _left[(i + 1) % _left.Count]);
            var (from, to) = (Place(corner), Place(next));
            // A corner right on the line belongs to both pieces.
            if (from <= line)
                _before.Add(corner);
            if (from >= line)
                _beyond.Add(corner);
            // Past this check the ends lie strictly on opposite sides, so the division below is
            // never by zero. From 2 to 6 with the line at 3, the share is 0.25.
            if ((from - line) * (to - line) >= 0)
                continue;
            var cut = Between(corner, next, (line - from) / (to - from));
            _before.Add(cut);
            _beyond.Add(cut);
        }

        Add(_before);
        (_left, _beyond) = (_beyond, _left);
    }

    private void Add(List<GraphicVertex> corners)
    {
        // A line that misses or just touches a triangle can leave nothing, a point or an edge.
        if (corners.Count < 3)
            return;
        var first = mesh.VertexCount;
        foreach (var corner in corners)
            mesh.Add(corner);
        // A fan from the first corner: four corners give 0, 1, 2 and 0, 2, 3. Pieces of a cut
        // triangle are convex, so it covers them exactly.
        for (var i = 2; i < corners.Count; i++)
            mesh.AddTriangle(first, first + i - 1, first + i);
    }

    private float Place(in GraphicVertex corner) => isUpright ? corner.Position.X : corner.Position.Y;

    private static GraphicVertex Between(in GraphicVertex one, in GraphicVertex other, float share) => one with
    {
        Position = Vector3.Lerp(one.Position, other.Position, share),
        Uv0 = Vector4.Lerp(one.Uv0, other.Uv0, share),
        Uv1 = Vector4.Lerp(one.Uv1, other.Uv1, share),
    };
}
