namespace Pelmora.World.Holders;

/// <summary>
/// Lets its node go along with another, without becoming its child: it stays in its own scene when the other one goes.
/// </summary>
public sealed class ParentConstraint : Component
{
    private Vector3 _positionOffset;
    private Quaternion _rotationOffset;
    private float? _ownZDegrees;
    private Vector3? _scaleOffset;

    /// <summary>What it goes along with, until it is released.</summary>
    public Node? Source { get; private set; }
    public bool FollowsScale => _scaleOffset != null;

    /// <param name="positionOffset">turned with the source, but not scaled</param>
    /// <param name="followsZ">otherwise it keeps its own turn about z</param>
    /// <param name="followsScale">it grows with the source, and has its present size where that has a scale of 1</param>
    public void Follow(Node source, Vector3 positionOffset, Vector3 rotationOffset, bool followsZ, bool followsScale)
    {
        (Source, _positionOffset, _rotationOffset) = (source, positionOffset, Angles.Turn(rotationOffset));
        _ownZDegrees = followsZ ? null : Node.WorldAngles.Z;
        _scaleOffset = followsScale ? Node.WorldScale : null;
        LateUpdate();
    }

    /// <summary>The node stays as it is now.</summary>
    public void Release() => (Source, _scaleOffset) = (null, null);

    protected override void LateUpdate()
    {
        if (Source is not { IsDestroyed: false } source)
            return;
        var turn = source.Rotation;
        Node.Position = source.Position + Vector3.Transform(_positionOffset, turn);
        Node.Rotation = _ownZDegrees is { } z
            ? Angles.Turn(Angles.Of(turn * _rotationOffset) with { Z = z })
            : turn * _rotationOffset;
        if (_scaleOffset is { } scale)
            Node.WorldScale = source.WorldScale * scale;
    }
}
