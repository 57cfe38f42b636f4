namespace Pelmora.World.Characters;

/// <summary>A chain of bones that bends towards what a character looks at.</summary>
public sealed class BendingSegment
{
    private float _angleH;
    private float _angleV;
    private Vector3 _dirUp;
    private Vector3 _referenceLookDir;
    private Vector3 _referenceUpDir;
    private Quaternion[] _origRotations = [];

    /// <summary>The top of the chain.</summary>
    public required Node FirstTransform { get; set; }

    /// <summary>The end of the chain, which looks.</summary>
    public required Node LastTransform { get; set; }

    /// <summary>Smaller angles, in degrees, leave the chain alone.</summary>
    public float ThresholdAngleDifference { get; set; }

    /// <summary>The share of the way that the chain bends.</summary>
    public float BendingMultiplier { get; set; } = 0.6f;

    /// <summary>The chain may stop this many degrees short of what is looked at.</summary>
    public float MaxAngleDifference { get; set; } = 30;
    public float MaxBendingAngle { get; set; } = 80;

    /// <summary>The share of the missing angle that is made up for in a second.</summary>
    public float Responsiveness { get; set; } = 5;

    private Quaternion ParentRotation => FirstTransform.Parent?.Rotation ?? Quaternion.Identity;

    internal void Start(Quaternion rootRotation, Vector3 look, Vector3 up)
    {
        var toParent = Quaternion.Inverse(ParentRotation);
        _referenceLookDir = Vector3.Transform(Vector3.Transform(Vector3.Normalize(look), rootRotation), toParent);
        _referenceUpDir = _dirUp = Vector3.Transform(Vector3.Transform(Vector3.Normalize(up), rootRotation), toParent);
        var chain = new List<Quaternion>();
        for (var node = LastTransform; node != null; node = node == FirstTransform ? null : node.Parent)
            chain.Insert(0, node.LocalRotation);
        _origRotations = [.. chain];
    }

    internal void RestorePose()
    {
        var node = LastTransform;
        for (var i = _origRotations.Length - 1; i >= 0; i--, node = node!.Parent)
            node!.LocalRotation = _origRotations[i];
    }

    internal void Bend(Vector3 target, float effect, float deltaSeconds)
    {
        if (_origRotations.Length == 0 || !LastTransform.Exists())
            return;
        if (effect == 0)
        {
            // Otherwise the next look would begin with a jerk towards what was looked at last.
            (_angleH, _angleV, _dirUp) = (0, 0, _referenceUpDir);
            return;
        }

        var parent = ParentRotation;
        var way = target - LastTransform.Position;
        var goal = way.Length() > 1e-5f ? Vector3.Transform(Vector3.Normalize(way), Quaternion.Inverse(parent)) : Vector3.Zero;
        var flat = goal - _referenceUpDir * Vector3.Dot(goal, _referenceUpDir);
        var follow = Math.Clamp(deltaSeconds * Responsiveness, 0, 1);
        _angleH += (Limit(HeadLookController.AngleAroundAxis(_referenceLookDir, goal, _referenceUpDir)) - _angleH) * follow;
        _angleV += (Limit(HeadLookController.AngleAroundAxis(flat, goal, Vector3.Cross(_referenceUpDir, goal))) - _angleV)
            * follow;

        var across = Vector3.Normalize(Vector3.Cross(_referenceUpDir, _referenceLookDir));
        var look = Vector3.Transform(Vector3.Transform(_referenceLookDir, Turn(across, _angleV)), Turn(_referenceUpDir, _angleH));
        _dirUp = Upright(Vector3.Lerp(_dirUp, Upright(_referenceUpDir, look), Math.Clamp(deltaSeconds * 5, 0, 1)), look);

        var turn =
            parent * Angles.Facing(look, _dirUp) * Quaternion.Inverse(parent * Angles.Facing(_referenceLookDir, _referenceUpDir));
        var step = Quaternion.Slerp(Quaternion.Identity, turn, effect / _origRotations.Length);
        var node = LastTransform;
        for (var i = 0; i < _origRotations.Length; i++, node = node!.Parent)
            node!.Rotation = Quaternion.Normalize(step * node.Rotation);
    }

    private float Limit(float angle)
    {
        var beyond = MathF.Max(0, MathF.Abs(angle) - ThresholdAngleDifference);
        var bent = MathF.Max(beyond * MathF.Abs(BendingMultiplier), MathF.Abs(angle) - MaxAngleDifference);
        return Math.Clamp(bent * Sign(angle) * Sign(BendingMultiplier), -MaxBendingAngle, MaxBendingAngle);
    }

    private static float Sign(float number) => number < 0 ? -1 : 1;
    private static Quaternion Turn(Vector3 axis, float degrees) => Quaternion.CreateFromAxisAngle(axis, degrees * MathF.PI / 180);
    private static Vector3 Upright(Vector3 up, Vector3 look) =>
        Vector3.Normalize(up - look * Vector3.Dot(up, look) / look.LengthSquared());
}

/// <summary>A joint that goes on pointing where the animation had it, such as an ear.</summary>
public sealed class NonAffectedJoints
{
    private Vector3 _pointing;

    public Node? Joint { get; set; }

    /// <summary>0 keeps its direction, 1 lets it go along.</summary>
    public float Effect { get; set; }

    internal void Remember() => _pointing = Pointing();

    internal void HoldOn()
    {
        var now = Pointing();
        if (now.LengthSquared() < 1e-10f || _pointing.LengthSquared() < 1e-10f)
            return;
        var between = Angles.Between(now, _pointing);
        Joint!.Rotation = Quaternion.Normalize(Quaternion.Slerp(between, Quaternion.Identity, Effect) * Joint.Rotation);
    }

    private Vector3 Pointing() =>
        Joint.Exists() && Joint.Children.Count > 0 ? Joint.Children[0].Position - Joint.Position : Vector3.Zero;
}
