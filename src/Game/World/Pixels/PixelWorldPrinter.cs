using Pelmora.Engine.Animation;

namespace Pelmora.World.Pixels;

/// <summary>The machine in the street in which a new figure grows, and from which it leaps to its place.</summary>
public sealed class PixelWorldPrinter : Component
{
    private const float WaitSeconds = 1;
    private const float DeploySeconds = 3.1f;

    /// <summary>Half as wide as a figure, with some air.</summary>
    private const float HalfFigure = 1.2f;

    private Vector3 _destination;
    private FrameTask? _printing;

    public required Animator Animator { get; set; }

    /// <summary>Holds the figure meanwhile; the animation lets it grow and jump.</summary>
    public required Node PixelObjectParent { get; set; }

    /// <summary>Lies above the holder, and carries it sideways during that jump.</summary>
    public required Node Carrier { get; set; }

    /// <summary>Where the child does not see the machine, the figure stands in its place at once.</summary>
    public void Print(Node pixelObject)
    {
        if (IsInView(Node.Position))
            _printing = Run(PrintRoutine(pixelObject, _printing));
    }

    /// <summary>The animation calls it when the figure takes off.</summary>
    public void Deliver(float seconds)
    {
        Tween.MoveTo(Carrier, _destination, seconds, EaseType.EaseInOutQuad);
        // The places in view may all be taken.
        if (WorldEnvironment.S_World_Environment is { } world
            && !(IsInView(_destination - Vector3.UnitX * HalfFigure) && IsInView(_destination + Vector3.UnitX * HalfFigure)))
            world.PanCamera(world.CameraPosition with { X = _destination.X }, seconds * 2, restartZoomHold: true, remember: true);
    }

    protected override void OnStart() => Managers.PixelBuilder.WorldPrinter = this;

    private static bool IsInView(Vector3 place) => WorldEnvironment.S_Env_Camera is { } camera
        && camera.WorldToViewport(place) is { X: > 0 and < 1, Y: > 0 and < 1 };

    private IEnumerator<Step> PrintRoutine(Node pixelObject, FrameTask? before)
    {
        // News and questions wait until it is done.
        using var turn = Attention.Ask(Moment.Arrival);
        // Not by its size, which it notes with its first frame, and takes again whenever it is put down.
        pixelObject.IsSwitchedOn = false;
        if (before is { Running: true })
            yield return Step.After(before);
        var parent = pixelObject.Parent;
        _destination = pixelObject.Position;
        // Nothing may take the figure out of the machine, or note that as its place.
        var busy = pixelObject.FindAll<Component>(evenInactive: true)
            .FindAll(part => part is Collider or PersistentWorldAttribute && part.Enabled);
        busy.ForEach(part => part.Enabled = false);
        Carrier.LocalPosition = default;
        pixelObject.SetParent(PixelObjectParent);
        (pixelObject.LocalPosition, pixelObject.LocalScale) = (Vector3.Zero, Vector3.One);
        yield return Step.Until(() => Managers.LocationManager.IsReady);
        yield return Step.Seconds(WaitSeconds);

        pixelObject.IsSwitchedOn = true;
        Animator.SetTrigger("Deploy");
        yield return Step.Seconds(DeploySeconds);

        if (!pixelObject.Exists())
            yield break;
        pixelObject.SetParent(parent);
        pixelObject.LocalScale = Vector3.One;
        busy.ForEach(part => part.Enabled = true);
    }
}
