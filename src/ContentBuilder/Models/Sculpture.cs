using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.ContentBuilder.Models;

/// <summary>A model at one fineness, from which meshes with more or fewer triangles are taken.</summary>
internal sealed class Sculpture
{
    /// <summary>As a share of the model's size.</summary>
    private const float LongestBorderStep = 0.05f;

    private readonly ClayModel _model;
    private readonly Field _field;
    private readonly Surface _surface;
    private readonly ColorBorders _colors;
    private readonly SkinWeights _weights;
    private readonly Vector3[] _shades;
    private readonly Simplifier _simplifier;

    /// <summary>How far corners stand out of the model that this one grows on.</summary>
    private readonly float[] _outside;
    private readonly Bounds _whole;
    private readonly float _size;

    /// <param name="detail">cells along the longest side of the whole model</param>
    public Sculpture(ClayModel model, int detail)
    {
        _model = model;
        _whole = BoundsOf((model.Base ?? model).Lumps);
        _size = Math.Max(_whole.Size.X, Math.Max(_whole.Size.Y, _whole.Size.Z));
        var cell = _size / detail;
        var own = model.Lumps.Where(lump => !lump.IsOfBase).ToList();
        var bounds = BoundsOf(own);
        // The soft joint to the base reaches a little further than the part itself.
        if (model.Base != null)
            bounds = bounds with { Size = bounds.Size + new Vector3(2 * own.Max(lump => lump.Blend) + 6 * cell) };
        _field = new(model.Lumps, bounds, cell, SoftShade.Sight * _size);
        _surface = new(_field);
        _colors = new(model, _surface, _field);
        _shades = new Vector3[_surface.Places.Length];
        _outside = new float[_surface.Places.Length];
        Shade(bounds, cell);
        _weights = new(model, _surface, _field, _size, _outside);
        _simplifier = new(_surface);
    }

    /// <param name="tolerance">how far the surface may be off, as a share of the model's size; never less than the time
    /// before</param>
    /// <param name="fineness">of small things on the surface</param>
    /// <param name="isSketch">for a toy that is seen so small that shade and the course of colour borders hardly matter</param>
    public Mesh MakeMesh(string name, float tolerance, float fineness, bool isSketch = false)
    {
        var mesh = new MeshMaker(_model, _whole);
        var corners = _simplifier.Run(tolerance * _size, isSketch ? LossInSketch : Loss);
        var made = new Dictionary<(int Corner, int Color, bool IsWhole), int>();
        int CornerOf(int corner, int color, bool isWhole)
        {
            if (made.TryGetValue((corner, color, isWhole), out var known))
                return known;
            var place = _surface.Places[corner];
            var (bones, weights) = _weights.StrongestOf(corner);
            return made[(corner, color, isWhole)] = mesh.Add(new(place, _surface.Normals[corner], mesh.DrawingAt(place),
                isWhole ? 1 : _colors.Inside(corner, color), _shades[corner], bones, weights));
        }

        foreach (var i in Enumerable.Range(0, corners.Length / 3).Select(triangle => triangle * 3)
            .OrderBy(first => TurnOf(corners[first])))
        {
            var (a, b, c) = (corners[i], corners[i + 1], corners[i + 2]);
            if (!StandsOut(a) && !StandsOut(b) && !StandsOut(c))
                continue;
            // The first colour fills the triangle, the others are put on top of it up to their borders.
            var isWhole = true;
            for (var color = 0; color < _model.Colors.Count; color++)
            {
                if (_colors[a] != color && _colors[b] != color && _colors[c] != color)
                    continue;
                mesh.AddTriangle(color, CornerOf(a, color, isWhole), CornerOf(b, color, isWhole), CornerOf(c, color, isWhole));
                isWhole = false;
            }
        }

        _model.Decorations.ForEach(new Decorator(_field, mesh, fineness).Add);
        if (_model.Tumbles)
            _model.Decorations.ForEach(new Decorator(_field, mesh, fineness, isBehind: true).Add);
        return mesh.Make(name);
    }

    private static Bounds BoundsOf(IEnumerable<Lump> lumps) =>
        lumps.Where(lump => lump.Work == Work.Add).Select(lump => lump.Shape.Bounds)
            .Aggregate((one, other) => one.Including(other));

    private void Shade(Bounds bounds, float cell)
    {
        var shade = new SoftShade(_model.Blushes, _field, _size);
        Field? FieldOf(IReadOnlyList<Lump>? lumps) => lumps == null ? null : new(lumps, bounds, cell, SoftShade.Sight * _size);
        var origin = FieldOf(_model.Base == null ? null : _model.Lumps.FindAll(lump => lump.IsOfBase));
        var originShade = FieldOf(_model.Base?.Lumps) is { } whole ? new SoftShade(_model.Blushes, whole, _size) : null;
        Parallel.For(0, _shades.Length, i =>
        {
            var (place, normal) = (_surface.Places[i], _surface.Normals[i]);
            _shades[i] = shade.At(place, normal);
            _outside[i] = origin?.At(place) ?? 1;
            // Where a part ends, it must look like what it grows on.
            if (originShade != null && _outside[i] < 2 * cell)
                _shades[i] = Vector3.Lerp(originShade.At(place, normal), _shades[i], Math.Clamp(_outside[i] / (2 * cell), 0, 1));
        });
    }

    /// <summary>Cube by cube and cube within cube, so that triangles which follow each other share their corners.</summary>
    private int TurnOf(int corner)
    {
        var cell = (_surface.Places[corner] - _field.Grid.Origin) / _field.Cell;
        var turn = 0;
        for (var bit = 9; bit >= 0; bit--)
            turn = turn << 3 | ((int)cell.X >> bit & 1) << 2 | ((int)cell.Y >> bit & 1) << 1 | (int)cell.Z >> bit & 1;
        return turn;
    }

    private bool StandsOut(int corner) => _outside[corner] > 0.03f * _field.Cell;

    /// <summary>Light, joints and colour borders need their corners too.</summary>
    private float Loss(int corner, int other)
    {
        if (_colors.IsOnBorder(corner))
            return 1;
        var shade = _shades[corner] - _shades[other];
        return 4 * shade.LengthSquared() + _weights.Difference(corner, other)
            + 4 * (1 - Vector3.Dot(_surface.Normals[corner], _surface.Normals[other]));
    }

    /// <summary>Corners may go along a colour border, but not away from it, so that no spot is lost.</summary>
    private float LossInSketch(int corner, int other)
    {
        var loss = (_shades[corner] - _shades[other]).LengthSquared() + _weights.Difference(corner, other) / 2
            + (1 - Vector3.Dot(_surface.Normals[corner], _surface.Normals[other]));
        if (!_colors.IsOnBorder(corner))
            return loss;
        var isAlong = _colors.IsOnBorder(other) && _colors[other] == _colors[corner];
        return isAlong
            ? loss + Vector3.Distance(_surface.Places[corner], _surface.Places[other]) / (LongestBorderStep * _size)
            : 1;
    }
}
