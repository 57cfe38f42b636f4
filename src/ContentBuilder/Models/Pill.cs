using System.Numerics;
using Pelmora.Engine.Values;
using static System.MathF;

namespace Pelmora.ContentBuilder.Models;

/// <summary>A sausage along a smooth line through some places, thicker at one end if wanted.</summary>
internal sealed class Pill : Shape
{
    private const int PiecesBetweenPlaces = 6;

    private readonly Vector3[] _places;
    private readonly float[] _radii;

    public Pill(IReadOnlyList<Vector3> through, float firstRadius, float lastRadius)
    {
        var pieces = through.Count == 2 ? 1 : (through.Count - 1) * PiecesBetweenPlaces;
        _places = new Vector3[pieces + 1];
        _radii = new float[pieces + 1];
        for (var i = 0; i <= pieces; i++)
        {
            var share = (float)i / pieces;
            _places[i] = Along(through, share * (through.Count - 1));
            _radii[i] = firstRadius + (lastRadius - firstRadius) * share;
        }
    }

    public override float Distance(Vector3 place)
    {
        var nearest = float.MaxValue;
        for (var i = 1; i < _places.Length; i++)
            nearest = Min(nearest, ToPiece(place, _places[i - 1], _places[i], _radii[i - 1], _radii[i]));
        return nearest;
    }

    public override Bounds Bounds
    {
        get
        {
            var bounds = new Bounds(_places[0], new(_radii[0] * 2));
            for (var i = 1; i < _places.Length; i++)
                bounds = bounds.Including(new(_places[i], new(_radii[i] * 2)));
            return bounds;
        }
    }

    /// <summary>A curve that passes through all places with an even swing.</summary>
    private static Vector3 Along(IReadOnlyList<Vector3> places, float at)
    {
        var i = Math.Min((int)at, places.Count - 2);
        var t = at - i;
        var (before, from, to, after) = (places[Math.Max(i - 1, 0)], places[i], places[i + 1], places[Math.Min(i + 2, places.Count - 1)]);
        return places.Count == 2
            ? Vector3.Lerp(from, to, t)
            : 0.5f * (2 * from + (to - before) * t + (2 * before - 5 * from + 4 * to - after) * t * t + (3 * from - before - 3 * to + after) * t * t * t);
    }

    /// <summary>The distance to two balls and the cone that wraps them.</summary>
    private static float ToPiece(Vector3 place, Vector3 from, Vector3 to, float fromRadius, float toRadius)
    {
        var axis = to - from;
        var length = axis.Length();
        if (length < 1e-6f)
            return (place - from).Length() - Max(fromRadius, toRadius);
        var taper = Math.Clamp((fromRadius - toRadius) / length, -1, 1);
        var along = Vector3.Dot(place - from, axis) / length;
        var aside = Sqrt(Max((place - from).LengthSquared() - along * along, 0));
        // The wrap leans by the taper, so its nearest place lies further back on the axis.
        var onWrap = along - aside * taper / Sqrt(Max(1 - taper * taper, 1e-6f));
        if (onWrap <= 0)
            return (place - from).Length() - fromRadius;
        if (onWrap >= length)
            return (place - to).Length() - toRadius;
        return aside * Sqrt(1 - taper * taper) + along * taper - fromRadius;
    }
}
