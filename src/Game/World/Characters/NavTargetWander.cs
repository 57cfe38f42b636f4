namespace Pelmora.World.Characters;

/// <summary>Sends a pet from place to place within the box on this node, with a rest in between.</summary>
public sealed class NavTargetWander : Component
{
    private FrameTask? _wanderCoroutine;

    public required Character Character { get; set; }

    /// <summary>The shortest and the longest rest, in seconds.</summary>
    public Vector2 WaitRange { get; set; } = new(1, 3);

    private BoxCollider Region => field ??= Node.Get<BoxCollider>();

    protected override void OnStart() => _wanderCoroutine = Run(Wander());

    protected override void Update()
    {
        if (_wanderCoroutine is not { Running: true } && Character is { IsDestroyed: false, Agent: { } agent }
            && agent.RemainingDistance <= agent.StoppingDistance)
            _wanderCoroutine = Run(Wander());
        // While it rests it looks at the child.
        if (_wanderCoroutine is { Running: true } && Character is { IsDestroyed: false })
            Character.ShowFace();
    }

    private IEnumerator<Step> Wander()
    {
        yield return Step.Seconds(Chance.Range(WaitRange.X, WaitRange.Y));
        var (least, most) = (Region.Bounds.Min, Region.Bounds.Max);
        Character.SetNavigationEnabled(true);
        Character.SetDestination(
            new(Chance.Range(least.X, most.X), Chance.Range(least.Y, most.Y), Chance.Range(least.Z, most.Z)));
    }
}
