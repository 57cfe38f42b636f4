namespace Pelmora.ContentBuilder.Models;

/// <summary>
/// How far each corner is from the clay of each colour. Where two colours are equally near, their border runs, straight
/// through triangles.
/// </summary>
internal sealed class ColorBorders
{
    private readonly int _colorCount;
    private readonly float[] _distances;
    private readonly int[] _colors;
    private readonly bool[] _isOnBorder;

    public ColorBorders(ClayModel model, Surface surface, Field field)
    {
        _colorCount = model.Colors.Count;
        _distances = new float[surface.Places.Length * _colorCount];
        _colors = new int[surface.Places.Length];
        Parallel.For(0, _colors.Length, i =>
        {
            var own = _distances.AsSpan(i * _colorCount, _colorCount);
            own.Fill(10);
            foreach (var lump in model.Lumps)
            {
                var distance = lump.Shape.Distance(surface.Places[i]);
                // A cut colours its hollow up to the middle of the soft edge.
                var edge = lump.Work == Work.Cut ? MathF.Max(lump.Blend, 2.2f * field.Cell) / 4 : 0;
                own[lump.Color] = float.MinNative(own[lump.Color],
                    lump.Work == Work.Add ? distance : NearestBut(own, lump.Color) + distance - edge);
            }

            for (var color = 1; color < _colorCount; color++)
                _colors[i] = own[color] < own[_colors[i]] ? color : _colors[i];
        });

        _isOnBorder = new bool[_colors.Length];
        for (var i = 0; i < _colors.Length; i++)
        {
            foreach (var neighbour in surface.Neighbours[i])
                _isOnBorder[i] |= _colors[neighbour] != _colors[i];
        }
    }

    /// <summary>The colour that a corner has.</summary>
    public int this[int corner] => _colors[corner];

    public bool IsOnBorder(int corner) => _isOnBorder[corner];

    /// <summary>How far inside a colour a corner lies, seen from all colours that are put on before it.</summary>
    public float Inside(int corner, int color)
    {
        var own = _distances.AsSpan(corner * _colorCount, _colorCount);
        var nearest = float.MaxValue;
        for (var earlier = 0; earlier < color; earlier++)
            nearest = float.MinNative(nearest, own[earlier]);
        return Math.Clamp(nearest - own[color], -1, 1);
    }

    private static float NearestBut(Span<float> distances, int color)
    {
        var nearest = float.MaxValue;
        for (var other = 0; other < distances.Length; other++)
            nearest = other == color ? nearest : float.MinNative(nearest, distances[other]);
        return nearest;
    }
}
