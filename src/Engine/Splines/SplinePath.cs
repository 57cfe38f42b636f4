using System.Numerics;
using Pelmora.Engine.Scenes;
using SkiaSharp;

namespace Pelmora.Engine.Splines;

public enum SplineKind
{
    /// <summary>Passes through all points without loops or overshoot.</summary>
    Smooth,

    /// <summary>Two points to pass with two handles between them, and so on.</summary>
    Bezier,
    Straight,
}

/// <summary>A line to go along, in the space of its node.</summary>
public sealed class SplinePath : Component
{
    private const int StepsOfAPart = 16;

    /// <summary>Of a drawing, whose units are pixels.</summary>
    private const float LongestStep = 6;

    private readonly List<Vector3> _points = [];
    private Vector3[] _samples = [Vector3.Zero];
    private float _length;
    private bool _isStale;

    /// <summary>Like the "d" of a path in an SVG drawing, where y goes down. It takes the place of the points.</summary>
    public string Shape
    {
        get;
        set
        {
            field = value;
            _points.Clear();
            _isStale = false;
            (_samples, _length) = Measure(value);
        }
    } = "";

    public IReadOnlyList<Vector3> Points
    {
        get => _points;
        set
        {
            _points.Clear();
            _points.AddRange(value);
            _isStale = true;
        }
    }

    public SplineKind Kind { get; set => Change(ref field, value); }

    /// <summary>Goes on from the last point to the first.</summary>
    public bool IsClosed { get; set => Change(ref field, value); }

    public float Length
    {
        get
        {
            Refresh();
            return _length;
        }
    }

    /// <summary>From the beginning to the end, all equally far from each other.</summary>
    public IReadOnlyList<Vector3> Samples
    {
        get
        {
            Refresh();
            return _samples;
        }
    }

    /// <summary>Counts up when the path has changed.</summary>
    internal int Version { get; private set; }

    public void AddPoint(Vector3 place)
    {
        _points.Add(place);
        _isStale = true;
    }

    public void MovePoint(int index, Vector3 place)
    {
        _points[index] = place;
        _isStale = true;
    }

    /// <param name="share">0 is the beginning, 1 is the end.</param>
    public Vector3 PointAt(float share)
    {
        Refresh();
        var place = Math.Clamp(share, 0, 1) * (_samples.Length - 1);
        var before = Math.Min((int)place, Math.Max(0, _samples.Length - 2));
        return _samples.Length == 1 ? _samples[0] : Vector3.Lerp(_samples[before], _samples[before + 1], place - before);
    }

    /// <summary>Where the path leads at a point; straight ahead when it leads nowhere.</summary>
    public Vector3 DirectionAt(float share)
    {
        Refresh();
        var reach = 0.5f / Math.Max(_samples.Length - 1, 1);
        var way = PointAt(MathF.Min(share + reach, 1)) - PointAt(MathF.Max(share - reach, 0));
        return way == Vector3.Zero ? Vector3.UnitZ : Vector3.Normalize(way);
    }

    private static (Vector3[] Samples, float Length) Measure(string shape)
    {
        using var path = SKPath.ParseSvgPathData(shape) ?? throw new FormatException($"'{shape}' is no path");
        using var measure = new SKPathMeasure(path);
        var steps = Math.Max(1, (int)MathF.Ceiling(measure.Length / LongestStep));
        var samples = new Vector3[steps + 1];
        for (var i = 0; i <= steps; i++)
        {
            var point = measure.GetPosition(measure.Length * i / steps);
            samples[i] = new(point.X, -point.Y, 0);
        }

        return (samples, measure.Length);
    }

    private void Change<T>(ref T field, T value)
    {
        field = value;
        _isStale |= _points.Count > 0;
    }

    private void Refresh()
    {
        if (!_isStale)
            return;
        _isStale = false;
        Version++;
        var curve = Curve();
        _length = 0;
        for (var i = 1; i < curve.Count; i++)
            _length += Vector3.Distance(curve[i - 1], curve[i]);

        if (_samples.Length != Math.Max(curve.Count, 1))
            _samples = new Vector3[Math.Max(curve.Count, 1)];
        _samples[0] = curve.Count > 0 ? curve[0] : Vector3.Zero;
        var (part, passed) = (1, 0f);
        for (var i = 1; i < _samples.Length; i++)
        {
            var distance = _length * i / (_samples.Length - 1);
            while (part < curve.Count - 1 && passed + Vector3.Distance(curve[part - 1], curve[part]) < distance)
                passed += Vector3.Distance(curve[part - 1], curve[part++]);
            var step = Vector3.Distance(curve[part - 1], curve[part]);
            _samples[i] = Vector3.Lerp(curve[part - 1], curve[part], step > 0 ? Math.Min((distance - passed) / step, 1) : 0);
        }
    }

    /// <summary>The line itself, in steps that are short enough but not equal.</summary>
    private List<Vector3> Curve()
    {
        var curve = new List<Vector3>();
        var stride = Kind == SplineKind.Bezier ? 3 : 1;
        var last = IsClosed ? _points.Count : _points.Count - 1;
        for (var i = 0; i + stride <= last; i += stride)
        {
            for (var step = 0; step < StepsOfAPart; step++)
                curve.Add(Along(i, (float)step / StepsOfAPart));
        }

        if (_points.Count > 0)
            curve.Add(PointOf(last - last % stride));
        return curve;
    }

    private Vector3 Along(int start, float t)
    {
        var (one, two) = (PointOf(start), PointOf(start + 1));
        return Kind switch
        {
            SplineKind.Straight => Vector3.Lerp(one, two, t),
            SplineKind.Bezier => Bezier(one, two, PointOf(start + 2), PointOf(start + 3), t),
            _ => Smooth(start > 0 || IsClosed ? PointOf(start - 1) : one * 2 - two, one, two,
                start + 2 < _points.Count || IsClosed ? PointOf(start + 2) : two * 2 - one, t),
        };
    }

    private Vector3 PointOf(int index) => _points[(index + _points.Count) % _points.Count];

    private static Vector3 Bezier(Vector3 from, Vector3 leaving, Vector3 arriving, Vector3 to, float t)
    {
        var rest = 1 - t;
        return from * (rest * rest * rest) + leaving * (3 * rest * rest * t) + arriving * (3 * rest * t * t) + to * (t * t * t);
    }

    /// <summary>From the second to the third point. Far points weigh by the root of their distance.</summary>
    private static Vector3 Smooth(Vector3 before, Vector3 from, Vector3 to, Vector3 after, float t)
    {
        var first = Spacing(before, from);
        var second = first + Spacing(from, to);
        var third = second + Spacing(to, after);
        var at = float.Lerp(first, second, t);
        var (a, b, c) = (Between(before, from, 0, first), Between(from, to, first, second), Between(to, after, second, third));
        return Mix(Mix(a, b, 0, second), Mix(b, c, first, third), first, second);

        Vector3 Between(Vector3 one, Vector3 other, float start, float end) => Mix(one, other, start, end);
        Vector3 Mix(Vector3 one, Vector3 other, float start, float end) => Vector3.Lerp(one, other, (at - start) / (end - start));
    }

    private static float Spacing(Vector3 one, Vector3 other) => MathF.Max(MathF.Sqrt(Vector3.Distance(one, other)), 1e-3f);
}
