using System.Numerics;
using Pelmora.Engine.Scenes;
using SkiaSharp;

namespace Pelmora.Engine.Splines;

/// <summary>A line to go along, in the space of its node.</summary>
public sealed class SplinePath : Component
{
    private const float LongestStep = 6;

    private string _shape = "";
    private Vector2[] _points = [default];

    /// <summary>Like the "d" of a path in an SVG drawing, where y goes down.</summary>
    public string Shape
    {
        get => _shape;
        set
        {
            _shape = value;
            (_points, Length) = Measure(value);
        }
    }

    public float Length { get; private set; }

    /// <summary>From the beginning to the end, all equally far from each other.</summary>
    public IReadOnlyList<Vector2> Points => _points;

    /// <param name="share">0 is the beginning, 1 is the end.</param>
    public Vector2 PointAt(float share)
    {
        var place = Math.Clamp(share, 0, 1) * (_points.Length - 1);
        var before = Math.Min((int)place, Math.Max(0, _points.Length - 2));
        return _points.Length == 1 ? _points[0] : Vector2.Lerp(_points[before], _points[before + 1], place - before);
    }

    private static (Vector2[] Points, float Length) Measure(string shape)
    {
        using var path = SKPath.ParseSvgPathData(shape) ?? throw new FormatException($"'{shape}' is no path");
        using var measure = new SKPathMeasure(path);
        var steps = Math.Max(1, (int)MathF.Ceiling(measure.Length / LongestStep));
        var points = new Vector2[steps + 1];
        for (var i = 0; i <= steps; i++)
        {
            var point = measure.GetPosition(measure.Length * i / steps);
            points[i] = new(point.X, -point.Y);
        }

        return (points, measure.Length);
    }
}
