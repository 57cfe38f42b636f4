using System.Numerics;

namespace Pelmora.ContentBuilder.Models;

/// <summary>
/// Takes out corners that are not missed, most useless first: flat and evenly lit places end up with few large triangles.
/// The corners that stay keep everything they know.
/// </summary>
internal sealed class Simplifier(Surface surface)
{
    private static readonly (int To, float Cost) NoOffer = (-1, 1);

    private readonly Vector3[] _places = surface.Places;
    private readonly int[] _corners = [.. surface.Corners];
    private readonly List<int>[] _trianglesOf = TrianglesOf(surface);
    private readonly Flatness[] _flatness = FlatnessOf(surface);
    private readonly (int To, float Cost)[] _offers = new (int, float)[surface.Places.Length];
    private readonly PriorityQueue<int, float> _merges = new();
    private readonly int[] _marks = new int[surface.Places.Length];
    private int _mark;
    private float _tolerance;
    private Func<int, int, float> _loss = (_, _) => 0;

    /// <summary>The corners of the triangles that are left. A second run with more tolerance goes on from the first.</summary>
    /// <param name="loss">What is lost besides shape when the first corner is merged into the second; 1 is too much.</param>
    public int[] Run(float tolerance, Func<int, int, float> loss)
    {
        (_tolerance, _loss) = (tolerance, loss);
        Array.Fill(_offers, NoOffer);
        for (var i = 0; i < _places.Length; i++)
            Offer(i);
        while (_merges.TryDequeue(out var from, out var cost))
        {
            var offer = _offers[from];
            if (offer.Cost != cost)
                continue;
            _offers[from] = NoOffer;
            if (CanMerge(from, offer.To))
                Merge(from, offer.To);
            else
                Offer(from, isChecked: true);
        }

        return [.. _corners.Where(corner => corner >= 0)];
    }

    private static List<int>[] TrianglesOf(Surface surface)
    {
        var triangles = new List<int>[surface.Places.Length];
        for (var i = 0; i < triangles.Length; i++)
            triangles[i] = new(8);
        for (var i = 0; i < surface.Corners.Length; i++)
            triangles[surface.Corners[i]].Add(i / 3);
        return triangles;
    }

    private static Flatness[] FlatnessOf(Surface surface)
    {
        var flatness = new Flatness[surface.Places.Length];
        for (var first = 0; first < surface.Corners.Length; first += 3)
        {
            var corners = surface.Corners.AsSpan(first, 3);
            var plane = Flatness.Of(
                Plane.CreateFromVertices(surface.Places[corners[0]], surface.Places[corners[1]], surface.Places[corners[2]]));
            foreach (var corner in corners)
                flatness[corner] += plane;
        }

        return flatness;
    }

    /// <summary>Puts the best way to lose a corner into the queue, if there is a good one.</summary>
    /// <param name="isChecked">most offers are replaced before their turn, so at first nobody asks whether they are
    /// possible</param>
    private void Offer(int corner, bool isChecked = false)
    {
        var (best, least) = NoOffer;
        foreach (var triangle in _trianglesOf[corner])
        {
            var other = Next(triangle, corner);
            var cost = _flatness[corner].Error(_places[other]) / (_tolerance * _tolerance);
            if (cost >= least || (cost += _loss(corner, other)) >= least || isChecked && !CanMerge(corner, other))
                continue;
            (best, least) = (other, cost);
        }

        if (best >= 0 && _offers[corner] != (best, least))
            _merges.Enqueue(corner, least);
        _offers[corner] = (best, least);
    }

    /// <summary>No triangle may turn over, and no two sheets may grow together.</summary>
    private bool CanMerge(int from, int to)
    {
        _mark++;
        foreach (var triangle in _trianglesOf[to])
        {
            for (var i = 0; i < 3; i++)
                _marks[_corners[triangle * 3 + i]] = _mark;
        }

        var shared = 0;
        foreach (var triangle in _trianglesOf[from])
        {
            var (a, b, c) = (_corners[triangle * 3], _corners[triangle * 3 + 1], _corners[triangle * 3 + 2]);
            var next = Next(triangle, from);
            if (next != to && _marks[next] == _mark)
                shared++;
            if (a == to || b == to || c == to)
                continue;
            var before = Vector3.Cross(_places[b] - _places[a], _places[c] - _places[a]);
            Vector3 Moved(int corner) => _places[corner == from ? to : corner];
            var after = Vector3.Cross(Moved(b) - Moved(a), Moved(c) - Moved(a));
            if (Vector3.Dot(before, after) <= 0.5f * before.Length() * after.Length())
                return false;
        }

        return shared == 2;
    }

    /// <summary>The corner that follows another one in a triangle.</summary>
    private int Next(int triangle, int corner)
    {
        var first = triangle * 3;
        return _corners[first] == corner ? _corners[first + 1] : _corners[first + 1] == corner ? _corners[first + 2]
            : _corners[first];
    }

    private void Merge(int from, int to)
    {
        _flatness[to] += _flatness[from];
        foreach (var triangle in _trianglesOf[from])
        {
            var corners = _corners.AsSpan(triangle * 3, 3);
            if (!corners.Contains(to))
            {
                corners[corners.IndexOf(from)] = to;
                _trianglesOf[to].Add(triangle);
                continue;
            }

            foreach (var corner in corners)
            {
                if (corner != from)
                    _trianglesOf[corner].Remove(triangle);
            }

            corners.Fill(-1);
        }

        _trianglesOf[from].Clear();
        // Each neighbour comes next to the corner in one of its triangles.
        Offer(to);
        foreach (var triangle in _trianglesOf[to])
            Offer(Next(triangle, to));
    }

    /// <summary>Remembers planes, and tells how far on average a place is from them, squared.</summary>
    private readonly record struct Flatness(Matrix4x4 Sum, float Count)
    {
        public static Flatness Of(Plane plane)
        {
            var (n, d) = (plane.Normal, plane.D);
            return float.IsNaN(n.X) ? default : new(new(
                n.X * n.X, n.X * n.Y, n.X * n.Z, n.X * d, n.Y * n.X, n.Y * n.Y, n.Y * n.Z, n.Y * d,
                n.Z * n.X, n.Z * n.Y, n.Z * n.Z, n.Z * d, d * n.X, d * n.Y, d * n.Z, d * d), 1);
        }

        public float Error(Vector3 place)
        {
            var at = new Vector4(place, 1);
            return Math.Abs(Vector4.Dot(at, Vector4.Transform(at, Sum))) / Math.Max(Count, 1);
        }

        public static Flatness operator +(Flatness one, Flatness other) => new(one.Sum + other.Sum, one.Count + other.Count);
    }
}
