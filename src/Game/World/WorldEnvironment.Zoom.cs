namespace Pelmora.World;

// The camera's depth is that of its region, until two fingers or the wheel choose another.
public sealed partial class WorldEnvironment : IPinchListener
{
    private const float ZoomProbeDistance = 25;
    private const float SpaceZoomFarLimit = -18;
    private const float ManualZoomSeconds = 10;

    private readonly DampenedFloat _zoom = new(smoothTime: 0.3f);
    private FrameTask? _manualZoomCoroutine;
    private float _previousSpread;

    /// <summary>Depths; the near one is the greater.</summary>
    public float ZoomNearLimit { get; set; } = -8;
    public float ZoomFarLimit { get => IsInSpace ? SpaceZoomFarLimit : field; set; } = -19;

    /// <summary>1 keeps what lies under two fingers between them.</summary>
    public float ZoomStrength { get; set; } = 1;
    public IReadOnlyList<WorldZoomRegion> ZoomRegions { get; set; } = [];

    /// <summary>Whether a pinch counts.</summary>
    public bool ZoomEnabled { get; private set; } = true;

    public WorldZoomRegion? GetCurrentZoomRegion(Vector3 point)
    {
        for (var i = 0; i < ZoomRegions.Count; i++)
        {
            if (ZoomRegions[i].InBounds(point))
                return ZoomRegions[i];
        }

        return null;
    }

    public void OnPinchStart(Vector2 first, Vector2 second)
    {
        _previousSpread = Vector2.Distance(first, second);
        // After a flight, the region chooses the depth.
        if (ZoomEnabled && !CameraMovementDisabled)
            RestartManualZoom();
    }

    public void OnPinchUpdate(Vector2 first, Vector2 second)
    {
        var (before, now) = (_previousSpread, Vector2.Distance(first, second));
        _previousSpread = now;
        if (CameraMovementDisabled || !ZoomEnabled || before == 0 || now == 0)
            return;

        EndCameraSlide();
        var (place, forward) = (CameraPosition, EnvCam.Node.Forward);
        var nearness = MathF.Max(ZoomNearLimit + 1 - place.Z, 1);
        var depth = Math.Clamp(place.Z + forward.Z * nearness * ZoomStrength * (1 - before / now), ZoomFarLimit, ZoomNearLimit);
        // Along the line of sight, and no farther than the depth goes: at a limit the camera would creep up or down otherwise.
        CameraPosition = place + forward * ((depth - place.Z) / forward.Z);
    }

    public void OnPinchEnd(Vector2 first, Vector2 second) { }

    /// <summary>The depth for this frame: a step nearer to that of the region.</summary>
    private float CalculateTargetZoom()
    {
        var probe = CameraPosition + EnvCam.Node.Forward * ZoomProbeDistance;
        if (_manualZoomCoroutine is { Running: true } || GetCurrentZoomRegion(probe) is not { } region)
            return CameraPosition.Z;
        _zoom.CurrentValue = CameraPosition.Z;
        return _zoom.Update(region.DepthAt(probe.Y));
    }

    /// <summary>Leaves the depth to the region again.</summary>
    private void EndManualZoom() => _manualZoomCoroutine?.Stop();

    private void RestartManualZoom()
    {
        EndManualZoom();
        _manualZoomCoroutine = Run(ManualZoomRoutine());
    }

    private IEnumerator<Step> ManualZoomRoutine()
    {
        yield return Step.Until(() => _dragging);
        yield return Step.Seconds(ManualZoomSeconds);
    }
}
