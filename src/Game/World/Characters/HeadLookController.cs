namespace Pelmora.World.Characters;

/// <summary>Lets a character look at something: bends its chains of bones after the animation has posed them.</summary>
public sealed class HeadLookController : Component
{
    private FrameTask? _animateHeadLookToRestingCoroutine;

    /// <summary>The node whose forward and up axes are those of the character; its own when there is none.</summary>
    public Node? RootNode { get; set; }
    public List<BendingSegment> Segments { get; set; } = [];
    public List<NonAffectedJoints> NonAffectedJoints { get; set; } = [];

    /// <summary>Where the character looks at rest, and where its up is, seen from the root.</summary>
    public Vector3 HeadLookVector { get; set; } = Vector3.UnitZ;
    public Vector3 HeadUpVector { get; set; } = Vector3.UnitY;

    /// <summary>The place in the world that is looked at.</summary>
    public Vector3 Target { get; set; }

    /// <summary>Looked at instead, wherever it goes.</summary>
    public Node? TargetTransform { get; set; }

    /// <summary>0 leaves everything to the animation.</summary>
    public float Effect { get; set; } = 1;

    /// <summary>Begins in every frame from how the chains stood at the start, not from the animation.</summary>
    public bool OverrideAnimation { get; set; }

    /// <summary>In degrees, seen along an axis.</summary>
    public static float AngleAroundAxis(Vector3 dirA, Vector3 dirB, Vector3 axis)
    {
        if (axis.LengthSquared() >= float.Epsilon)
        {
            dirA -= axis * (Vector3.Dot(dirA, axis) / axis.LengthSquared());
            dirB -= axis * (Vector3.Dot(dirB, axis) / axis.LengthSquared());
        }

        var lengths = MathF.Sqrt(dirA.LengthSquared() * dirB.LengthSquared());
        var angle = lengths < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(dirA, dirB) / lengths, -1, 1)) * 57.29578f;
        return Vector3.Dot(axis, Vector3.Cross(dirA, dirB)) < 0 ? -angle : angle;
    }

    /// <summary>Changes the effect over some seconds and lets go of the node that was followed.</summary>
    public void AnimateHeadLookEffect(float goal, float duration, Action? onComplete = null)
    {
        StopAnimating();
        _animateHeadLookToRestingCoroutine = Run(Animate());

        IEnumerator<Step> Animate()
        {
            var (start, elapsed) = (Effect, 0f);
            TargetTransform = null;
            while (elapsed < duration)
            {
                elapsed += Clock.DeltaSeconds;
                Effect = start + Math.Clamp(elapsed / duration, 0, 1) * (goal - start);
                yield return Step.NextFrame;
            }

            Effect = goal;
            onComplete?.Invoke();
            _animateHeadLookToRestingCoroutine = null;
        }
    }

    internal void StopAnimating() => _animateHeadLookToRestingCoroutine?.Stop();

    protected override void OnStart()
    {
        RootNode ??= Node;
        foreach (var segment in Segments)
            segment.Start(RootNode.Rotation, HeadLookVector, HeadUpVector);
    }

    protected override void LateUpdate()
    {
        var deltaSeconds = Clock.DeltaSeconds;
        if (deltaSeconds == 0)
            return;
        if (TargetTransform.Exists())
            Target = TargetTransform.Position;
        foreach (var joint in NonAffectedJoints)
            joint.Remember();
        foreach (var segment in Segments)
        {
            if (OverrideAnimation)
                segment.RestorePose();
            segment.Bend(Target, Effect, deltaSeconds);
        }

        foreach (var joint in NonAffectedJoints)
            joint.HoldOn();
    }
}

/// <summary>Takes over a character's look for a while and gives it back softly.</summary>
public sealed class HeadLookControllerOverrider : Component
{
    private const float RestoreSeconds = 0.25f;

    private HeadLookController? _headLookController;
    private OnceSettable<bool> _originalEnabledValue;
    private OnceSettable<float> _originalEffectValue;
    private OnceSettable<Node?> _originalTargetTransformValue;

    public void Override(bool enabled, float effect, Node? targetNode)
    {
        if (!_headLookController.Exists())
            return;
        // The last look may still be fading, and would end this one with it.
        _headLookController.StopAnimating();
        _originalEnabledValue.Set(_headLookController.Enabled);
        _originalEffectValue.Set(_headLookController.Effect);
        _originalTargetTransformValue.Set(_headLookController.TargetTransform);
        (_headLookController.Enabled, _headLookController.TargetTransform, _headLookController.Effect) =
            (enabled, targetNode, effect);
    }

    public void Restore()
    {
        if (!_headLookController.Exists())
            return;
        if (_originalEffectValue.TryGet(out var effect))
            _headLookController.AnimateHeadLookEffect(effect, RestoreSeconds, Finish);
        else
            Finish();
    }

    protected override void OnCreated() => _headLookController = Node.Find<HeadLookController>();

    private void Finish()
    {
        if (_originalTargetTransformValue.TryGet(out var target))
            _headLookController!.TargetTransform = target;
        if (_originalEnabledValue.TryGet(out var isEnabled))
            _headLookController!.Enabled = isEnabled;
        Destroy();
    }
}
