using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Effects;

/// <summary>
/// A band that its node leaves behind. Each new point takes the width and the colour of its moment and keeps them, so a shader
/// may also read other things than a colour from it.
/// </summary>
public sealed class Trail : Drawable
{
    private readonly List<Point> _points = [];
    private readonly Ribbon _ribbon = new();

    /// <summary>How long a point stays.</summary>
    public float Lifetime { get; set; } = 0.5f;
    public float Width { get; set; } = 0.2f;

    /// <summary>Shares of the width and the colour, from new (0) to about to go (1).</summary>
    public Curve WidthOverLife { get; set; } = Curve.Constant(1);
    public Gradient ColorOverLife { get; set; } = Gradient.White;

    /// <summary>How far the node goes before it sets the next point.</summary>
    public float PointDistance { get; set; } = 0.1f;

    /// <summary>Goes on with the trail; what is there fades in any case.</summary>
    public bool IsEmitting { get; set; } = true;

    /// <summary>Lies in the plane of the node, such as paint on a road, instead of turning to whoever looks.</summary>
    public bool IsFlat { get; set; }
    public Picture? Picture { get; set; }

    public override Bounds Bounds => _ribbon.Bounds;

    public void Clear()
    {
        _points.Clear();
        _ribbon.Clear();
    }

    protected internal override void OnDisabled() => Clear();

    protected internal override void LateUpdate()
    {
        var seconds = App.Current.Clock.DeltaSeconds;
        var gone = 0;
        for (var i = 0; i < _points.Count; i++)
        {
            _points[i] = _points[i] with { Age = _points[i].Age + seconds };
            if (_points[i].Age >= Lifetime)
                gone = i + 1;
        }

        _points.RemoveRange(0, gone);
        var here = new Point(Node.Position, Width, Color, IsFlat ? Node.Forward : null, 0);
        if (IsEmitting && (_points.Count == 0 || Vector3.Distance(_points[^1].Place, here.Place) >= PointDistance))
            _points.Add(here);

        _ribbon.Clear();
        for (var i = 0; i < _points.Count; i++)
            Add(_points[i]);
        // Between two points the band already reaches up to the node.
        if (IsEmitting)
            Add(here);
    }

    protected internal override void Draw(DrawList list) =>
        _ribbon.Draw(list, Materials.Count > 0 ? Materials[0] : Material.Flat,
            Picture?.Texture ?? Texture.White, hasRoundEnds: false);

    private void Add(in Point point)
    {
        var age = point.Age / Lifetime;
        _ribbon.Add(point.Place, point.Width * WidthOverLife.At(age),
            (point.Color * ColorOverLife.At(age)).ToVertex(), 1 - age, point.Face);
    }

    private readonly record struct Point(Vector3 Place, float Width, Color Color, Vector3? Face, float Age);
}
