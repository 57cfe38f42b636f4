namespace Pelmora.WorldProps.Seats;

/// <summary>
/// Stepping stones: a pet hops from the nearer end to the other, and walks on. It takes pets only, on one attach point.
/// </summary>
public sealed class JumpPoint : Constrainer
{
    private const float HopSeconds = 0.5f;
    private const float RestSeconds = 0.1f;

    private FrameTask? _jumpRoutine;

    /// <summary>The stones, from one end to the other.</summary>
    public required IReadOnlyList<Node> JumpPoints { get; set; }

    /// <summary>Leaves out the stone at which the pet begins.</summary>
    public bool SkipFirstPoint { get; set; }

    /// <summary>Heard at each stone, one clip after the other.</summary>
    public SoundId LandSound { get; set; }

    private Node Carrier => AttachPoints[0];

    public override bool TryConstrainObject(IConstrainable constrainable)
    {
        // Otherwise the pet would first be pulled to where the last one got off.
        if (CanConstrain(constrainable))
            Carrier.Position = constrainable.SceneObject.Position;
        return base.TryConstrainObject(constrainable);
    }

    public override void ReleaseConstraint(IConstrainable constrainable)
    {
        base.ReleaseConstraint(constrainable);
        _jumpRoutine?.Stop();
        constrainable.ShowShadow(true);
    }

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        base.OnConstrainObject(constrainable);
        _jumpRoutine?.Stop();
        _jumpRoutine = Run(JumpRoutine(constrainable));
        constrainable.ShowShadow(false);
    }

    private IEnumerator<Step> JumpRoutine(IConstrainable pet)
    {
        var place = Carrier.Position;
        var isForward = Vector3.Distance(place, JumpPoints[0].Position) < Vector3.Distance(place, JumpPoints[^1].Position);
        Node[] stones = [.. isForward ? JumpPoints : JumpPoints.Reverse()];
        Carrier.Position = pet.SceneObject.Position = place with { Y = stones[0].Position.Y };
        foreach (var stone in stones.Skip(SkipFirstPoint ? 1 : 0))
            yield return Step.Through(JumpTo(pet, stone));
        pet.Pose(AnimNames.GENERIC_Idle);
        pet.ReleaseConstrained(reset: false, enableBehavior: true);
    }

    private IEnumerator<Step> JumpTo(IConstrainable pet, Node stone)
    {
        pet.Pose("Jump");
        var start = Carrier.Position;
        Carrier.LookAt(stone.Position with { Y = start.Y });
        yield return Step.Through(
            Gradually.Over(HopSeconds, share => Carrier.Position = Vector3.Lerp(start, stone.Position, share)));
        this.PlayHere(LandSound);
        yield return Step.Seconds(RestSeconds);
    }
}
