namespace Pelmora.WorldProps;

/// <summary>Keeps a line taut between its own node and another.</summary>
public sealed class TautLine : Component
{
    private readonly Vector3[] _ends = new Vector3[2];

    public required Line Line { get; set; }
    public required Node End { get; set; }

    protected override void OnCreated() => Line.Points = _ends;

    protected override void LateUpdate() => _ends[1] = Line.Node.ToLocal(End.Position);
}
