/*
 * Gives three lines one shared array of points and refills it in place in Update, in the node's
 * own space; point 0 stays at zero, where the node is.
 */
namespace Pelmora.WorldProps.Space;

/// <summary>Three lines that reach from its node to a target in a soft S.</summary>
public sealed class TractorBeam : Component
{
    private Vector3[] _points = [];

    public required Line LineA { get; set; }
    public required Line LineB { get; set; }
    public required Line LineC { get; set; }
    public required Node Target { get; set; }
    public int LinePointCount { get; set; } = 12;

    protected override void OnStart() => LineA.Points = LineB.Points = LineC.Points = _points = new Vector3[LinePointCount];

    protected override void Update()
    {
        var target = Node.ToLocal(Target.Position);
        for (var i = 1; i < _points.Length; i++)
        {
            var share = (float)i / (_points.Length - 1);
            // Y eases in and out: at a share of 0.25 it has gone about 0.16 of its way.
            _points[i] = target * new Vector3(share, share * share * (3 - 2 * share), share);
        }
    }
}
