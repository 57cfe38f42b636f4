namespace Pelmora.WorldProps.Seats;

/// <summary>Bobs in the air, sinks and lights up under a load, and rises when it is rid of it.</summary>
public sealed class FloatingPlatform : Constrainer
{
    private const float MoveSeconds = 0.5f;
    private const int TurningFrames = 20;

    private FrameTask? _movementCoroutine;
    private Vector3 _startPosition;
    private IConstrainable? _constrainedObject;

    /// <summary>How far below its first place it rests when loaded, and how far above it afterwards.</summary>
    public float TravelAmount { get; set; } = 0.5f;

    /// <summary>In units a second.</summary>
    public float HoverSpeed { get; set; } = 0.2f;
    public Curve MovementCurve { get; set; } = Curve.EaseInOut;
    public Node? Light { get; set; }
    public SoundId PetSound { get; set; }
    public SoundId ObjectSound { get; set; }
    public SoundId ReleaseSound { get; set; }

    public override void ReleaseConstraint(IConstrainable constrainable)
    {
        Light?.IsSwitchedOn = false;
        _constrainedObject = null;
        MovePlatform();
        base.ReleaseConstraint(constrainable);

        // When it goes with its district, so have its sounds.
        if (Node is { IsActive: true, IsDestroyed: false })
            this.PlayHere(ReleaseSound);
    }

    protected override void OnStart()
    {
        _startPosition = Node.Position;
        Run(HoverRoutine());
    }

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        Light?.IsSwitchedOn = true;
        _constrainedObject = constrainable;
        MovePlatform();
        base.OnConstrainObject(constrainable);
        this.PlayHere(constrainable.Pet != null ? PetSound : ObjectSound);
    }

    private void MovePlatform()
    {
        if (Node is not { IsActive: true, IsDestroyed: false })
            return;
        _movementCoroutine?.Stop();
        _movementCoroutine = Run(MovePlatformRoutine());
    }

    private IEnumerator<Step> MovePlatformRoutine()
    {
        var isLoaded = _constrainedObject != null;
        if (!isLoaded)
            yield return Step.NextFrame;
        var (from, to) = (Node.Position, _startPosition + Vector3.UnitY * (isLoaded ? -TravelAmount : TravelAmount));
        yield return Step.Through(Gradually.Over(MoveSeconds,
            share => Node.Position = Vector3.Lerp(from, to, Math.Clamp(MovementCurve.At(share), 0, 1))));
        Node.Position = to;
    }

    private IEnumerator<Step> HoverRoutine()
    {
        var steadyFrames = Chance.Range(45, 100);
        yield return Step.Seconds(Chance.Range(0, 0.5f));
        for (var sign = 1; ; sign = -sign)
        {
            for (var frame = -steadyFrames; frame <= 2 * TurningFrames; frame++)
            {
                while (_movementCoroutine is { Running: true })
                    yield return Step.NextFrame;

                // Full speed one way, and then evenly through 0 to full speed the other way.
                var share = 1 - MathF.Max(frame, 0) / TurningFrames;
                Node.Position += Vector3.UnitY * (HoverSpeed * share * sign * Clock.DeltaSeconds);
                yield return Step.NextFrame;
            }
        }
    }
}
