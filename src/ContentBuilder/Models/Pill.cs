using System.Numerics;
using Pelmora.Engine.Values;
using static System.MathF;

namespace Pelmora.ContentBuilder.Models;

/// <summary>A sausage along a smooth line through some places, thicker at one end if wanted.</summary>
internal sealed class Pill : Shape
{
    private const int PiecesBetweenPlaces = 6;

    // No distance is asked for more often than this one, so as many pieces are measured at once as the processor can.
    private readonly Pieces[] _pieces;

    public Pill(IReadOnlyList<Vector3> through, float firstRadius, float lastRadius)
    {
        var count = through.Count == 2 ? 1 : (through.Count - 1) * PiecesBetweenPlaces;
        Joint[] joints = [.. Enumerable.Range(0, count + 1).Select(i => (float)i / count)
            .Select(share => new Joint(Along(through, share * (through.Count - 1)), float.Lerp(firstRadius, lastRadius, share)))];
        _pieces = [.. joints.Zip(joints.Skip(1), (from, to) => new Piece(from, to)).Chunk(Vector<float>.Count)
            .Select(some => new Pieces(some))];
        Bounds = joints.Select(joint => new Bounds(joint.Place, new(joint.Radius * 2)))
            .Aggregate((one, other) => one.Including(other));
    }

    public override Bounds Bounds { get; }

    public override float Distance(Vector3 place)
    {
        var nearest = new Vector<float>(float.MaxValue);
        foreach (var pieces in _pieces)
            nearest = Vector.MinNative(nearest, pieces.Distances(place));
        var least = nearest[0];
        for (var i = 1; i < Vector<float>.Count; i++)
            least = float.MinNative(least, nearest[i]);
        return least;
    }

    /// <summary>A curve that passes through all places with an even swing.</summary>
    private static Vector3 Along(IReadOnlyList<Vector3> places, float at)
    {
        var i = Math.Min((int)at, places.Count - 2);
        var t = at - i;
        var (before, from, to, after) =
            (places[Math.Max(i - 1, 0)], places[i], places[i + 1], places[Math.Min(i + 2, places.Count - 1)]);
        return places.Count == 2
            ? Vector3.Lerp(from, to, t)
            : 0.5f * (2 * from + (to - before) * t + (2 * before - 5 * from + 4 * to - after) * t * t
                + (3 * from - before - 3 * to + after) * t * t * t);
    }

    private readonly record struct Joint(Vector3 Place, float Radius);

    /// <summary>Two balls and the cone that wraps them.</summary>
    private readonly record struct Piece(Joint From, Joint To)
    {
        public float Length => Max(Vector3.Distance(From.Place, To.Place), 1e-6f);
        public Vector3 Axis => (To.Place - From.Place) / Length;
        public float Taper => Math.Clamp((From.Radius - To.Radius) / Length, -1, 1);
    }

    private sealed class Pieces(Piece[] some)
    {
        private readonly Vector<float> _x = Of(some, piece => piece.From.Place.X);
        private readonly Vector<float> _y = Of(some, piece => piece.From.Place.Y);
        private readonly Vector<float> _z = Of(some, piece => piece.From.Place.Z);
        private readonly Vector<float> _axisX = Of(some, piece => piece.Axis.X);
        private readonly Vector<float> _axisY = Of(some, piece => piece.Axis.Y);
        private readonly Vector<float> _axisZ = Of(some, piece => piece.Axis.Z);
        private readonly Vector<float> _length = Of(some, piece => piece.Length);
        private readonly Vector<float> _radius = Of(some, piece => piece.From.Radius);
        private readonly Vector<float> _narrowing = Of(some, piece => (piece.From.Radius - piece.To.Radius) / piece.Length);
        private readonly Vector<float> _lean = Of(some, piece => piece.Taper / Sqrt(Max(1 - piece.Taper * piece.Taper, 1e-6f)));

        public Vector<float> Distances(Vector3 place)
        {
            var x = new Vector<float>(place.X) - _x;
            var y = new Vector<float>(place.Y) - _y;
            var z = new Vector<float>(place.Z) - _z;
            var along = x * _axisX + y * _axisY + z * _axisZ;
            var asideSquared = Vector.MaxNative(x * x + y * y + z * z - along * along, Vector<float>.Zero);
            // The wrap leans by the taper, so the nearest of the balls that it is made of lies further back on the axis.
            var ball = Vector.ClampNative(along - Vector.SquareRoot(asideSquared) * _lean, Vector<float>.Zero, _length);
            return Vector.SquareRoot(asideSquared + (along - ball) * (along - ball)) - _radius + ball * _narrowing;
        }

        /// <summary>The last piece fills what room is left.</summary>
        private static Vector<float> Of(Piece[] some, Func<Piece, float> part) =>
            new([.. Enumerable.Range(0, Vector<float>.Count).Select(i => part(some[Math.Min(i, some.Length - 1)]))], 0);
    }
}
