using System.Numerics;

namespace Pelmora.ContentBuilder.Models;

/// <summary>The skin of the clay as triangles, evenly spread and exactly on the surface.</summary>
internal sealed class Surface
{
    private readonly Field _field;

    public Surface(Field field)
    {
        _field = field;
        (Places, Corners) = Wrap(field.Grid);
        Neighbours = new(Places.Length, Corners);
        Relax(0.6f);
        Relax(0.6f);
        Relax(0);
        Normals = new Vector3[Places.Length];
        Parallel.For(0, Places.Length,
            i => Normals[i] = Vector3.Normalize(field.Slope(Places[i], field.Cell * 0.25f) + new Vector3(0, 1e-9f, 0)));
    }

    public Vector3[] Places { get; private set; }
    public Vector3[] Normals { get; }

    /// <summary>Three for each triangle, clockwise for who looks at it from outside.</summary>
    public int[] Corners { get; }
    public Neighbours Neighbours { get; }

    /// <summary>
    /// Puts one corner into each cell that the surface passes, in the middle of where it crosses the cell's edges, and
    /// joins the four cells around each crossed edge.
    /// </summary>
    private static (Vector3[] Places, int[] Corners) Wrap(Grid grid)
    {
        var samples = grid.Samples;
        int[] step = [1, grid.CountX, grid.CountX * grid.CountY];
        var cornerOf = new int[samples.Length];
        var places = new List<Vector3>();
        var corners = new List<int>();
        Span<float> cell = stackalloc float[8];
        for (var z = 0; z < grid.CountZ - 1; z++)
        {
            for (var y = 0; y < grid.CountY - 1; y++)
            {
                for (var x = 0; x < grid.CountX - 1; x++)
                {
                    var at = z * step[2] + y * step[1] + x;
                    // The surface passes no cell that has a corner this far from it.
                    if (MathF.Abs(samples[at]) > 4 * grid.Cell)
                        continue;
                    var inside = 0;
                    for (var i = 0; i < 8; i++)
                    {
                        cell[i] = samples[at + (i & 1) + (i >> 1 & 1) * step[1] + (i >> 2) * step[2]];
                        inside |= cell[i] < 0 ? 1 << i : 0;
                    }

                    if (inside is 0 or 255)
                        continue;
                    cornerOf[at] = places.Count;
                    places.Add(grid.PlaceOf(x, y, z) + Crossing(cell) * grid.Cell);

                    for (var axis = 0; axis < 3; axis++)
                    {
                        var (one, other) = ((axis + 1) % 3, (axis + 2) % 3);
                        var starts = (inside & 1) != 0;
                        var ends = (inside >> (1 << axis) & 1) != 0;
                        if (starts == ends || new Vector3(x, y, z)[one] == 0 || new Vector3(x, y, z)[other] == 0)
                            continue;
                        var (a, b, c, d) = (cornerOf[at], cornerOf[at - step[one]], cornerOf[at - step[one] - step[other]],
                            cornerOf[at - step[other]]);
                        corners.AddRange(starts ? [a, c, b, a, d, c] : [a, b, c, a, c, d]);
                    }
                }
            }
        }

        return ([.. places], [.. corners]);
    }

    private static Vector3 Crossing(ReadOnlySpan<float> cell)
    {
        var sum = Vector3.Zero;
        var count = 0;
        for (var from = 0; from < 8; from++)
        {
            for (var axis = 0; axis < 3; axis++)
            {
                var to = from | 1 << axis;
                if (to == from || cell[from] < 0 == cell[to] < 0)
                    continue;
                var place = new Vector3(from & 1, from >> 1 & 1, from >> 2);
                place[axis] = cell[from] / (cell[from] - cell[to]);
                sum += place;
                count++;
            }
        }

        return sum / count;
    }

    /// <summary>Draws each corner towards the middle of its neighbours, then back onto the surface.</summary>
    private void Relax(float strength)
    {
        var moved = new Vector3[Places.Length];
        Parallel.For(0, moved.Length, i =>
        {
            var middle = Vector3.Zero;
            foreach (var neighbour in Neighbours[i])
                middle += Places[neighbour];
            var place = Vector3.Lerp(Places[i], middle / Math.Max(Neighbours[i].Length, 1), strength);
            var (distance, slope) = _field.LookAround(place, _field.Cell * (strength > 0 ? 0.2f : 0.05f));
            moved[i] = place - slope * (distance / Math.Max(slope.LengthSquared(), 0.2f));
        });
        Places = moved;
    }
}

/// <summary>Which corners of a surface are joined to which.</summary>
internal sealed class Neighbours
{
    private readonly int[] _starts;
    private readonly int[] _all;

    public Neighbours(int count, int[] corners)
    {
        // On a closed surface each edge runs once in each direction, so one of them is enough.
        _starts = new int[count + 1];
        foreach (var corner in corners)
            _starts[corner + 1]++;
        for (var i = 0; i < count; i++)
            _starts[i + 1] += _starts[i];
        _all = new int[corners.Length];
        var filled = new int[count];
        for (var i = 0; i < corners.Length; i++)
        {
            var next = i % 3 == 2 ? i - 2 : i + 1;
            _all[_starts[corners[i]] + filled[corners[i]]++] = corners[next];
        }
    }

    public ReadOnlySpan<int> this[int corner] => _all.AsSpan(_starts[corner], _starts[corner + 1] - _starts[corner]);
}
