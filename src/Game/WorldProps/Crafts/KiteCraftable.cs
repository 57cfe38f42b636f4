using Pelmora.Activities.Lab.Crafting;
using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Crafts;

/// <summary>The child's kite. Each sail flies a way of its own, and the tail swings behind.</summary>
public sealed class KiteCraftable : WindCraftable
{
    private readonly List<Vector3> _stringPoints = [];
    private Node? _tailAttachTransformCurrent;
    private Node? _kiteLineAttachPointCurrent;

    public required Craftable Craftable { get; set; }

    /// <summary>What the tail hangs on.</summary>
    public IReadOnlyList<SwingJoint> Joints { get; set; } = [];

    /// <summary>How the wind pulls at them, in units a second for each second.</summary>
    public Vector3 RandomJointForce { get; set; }

    /// <summary>One of them is there: the sail that the child has chosen.</summary>
    public IReadOnlyList<Node> KiteBodies { get; set; } = [];
    public IReadOnlyList<Node> KiteTails { get; set; } = [];

    // One for each of the sails.
    [OneForEach(nameof(KiteBodies))] public IReadOnlyList<Node> TailAttachTransforms { get; set; } = [];
    [OneForEach(nameof(KiteBodies))] public IReadOnlyList<Node> KiteLineAttachPoints { get; set; } = [];
    [OneForEach(nameof(KiteBodies))] [NamesParameter(nameof(Animator))] public IReadOnlyList<string> AnimTrigger { get; set; } =
        ["PathButterfly", "PathDiamond", "PathStingray", "PathStingray", "PathStingray"];

    /// <summary>From the hand, or the reel, to the kite.</summary>
    public required Line String { get; set; }
    public required Animator Animator { get; set; }

    protected override SoundId DragSound => "Craftable_Kite_Movement";
    protected override string FadeTag => "kite_fade";

    protected override void OnCreated()
    {
        base.OnCreated();
        Craftable.OnSetupComplete = FlyLikeTheSail;
    }

    protected override void OnStart()
    {
        base.OnStart();
        _stringPoints.AddRange(String.Points);
        while (_stringPoints.Count < 2)
            _stringPoints.Add(Vector3.Zero);
        String.Points = _stringPoints;
    }

    protected override void Update()
    {
        var (seconds, wind) = (Clock.DeltaSeconds, Wind);
        for (var i = 0; i < Joints.Count; i++)
            Joints[i].AddForce(wind * RandomJointForce * seconds);
        if (IsDragging)
            return;
        if (Vector3.Distance(Node.Position, StartPosition) > 1)
            Node.Position += (StartPosition - Node.Position) * Math.Clamp(seconds * 0.1f, 0, 1);
        Node.Position += FloatDistance * wind * Math.Clamp(seconds, 0, 1);
    }

    /// <summary>After the kite has moved.</summary>
    protected override void LateUpdate()
    {
        if (_kiteLineAttachPointCurrent is { } end)
            _stringPoints[1] = String.Node.ToLocal(end.Position);
        if (_tailAttachTransformCurrent is not { } place)
            return;
        for (var i = 0; i < KiteTails.Count; i++)
            KiteTails[i].Position = place.Position;
    }

    /// <summary>The child's own sail is known when the design is back.</summary>
    private void FlyLikeTheSail()
    {
        for (var i = 0; i < KiteBodies.Count; i++)
        {
            if (!KiteBodies[i].IsActive)
                continue;
            (_tailAttachTransformCurrent, _kiteLineAttachPointCurrent) = (TailAttachTransforms[i], KiteLineAttachPoints[i]);
            Animator.SetTrigger(AnimTrigger[i]);
        }
    }
}
