namespace Pelmora.World.Maps;

/// <summary>Tells the analytics how long the camera stayed over a part of the world.</summary>
public sealed class DwellArea : Component
{
    private const float CheckSeconds = 0.1f;

    private Node? _cameraTransform;
    private float _dwellTime;

    public string Id { get; set; } = "";

    /// <summary>Where the area begins and ends, along x and along y.</summary>
    public Vector2 XBounds { get; set; }
    public Vector2 YBounds { get; set; }

    protected override void OnStart() => Run(Watch());
    protected override void OnDestroyed() => Report();

    private bool IsCameraInside()
    {
        if (!_cameraTransform.Exists())
            _cameraTransform = Camera.Main?.Node;
        return _cameraTransform?.Position is { } at && at.X >= XBounds.X && at.X <= XBounds.Y
            && at.Y >= YBounds.X && at.Y <= YBounds.Y;
    }

    private IEnumerator<Step> Watch()
    {
        while (true)
        {
            yield return Step.Seconds(CheckSeconds);
            if (IsCameraInside())
            {
                _dwellTime += CheckSeconds;
            }
            else if (_dwellTime > 0)
            {
                yield return Step.NextFrame;
                Report();
            }
        }
    }

    private void Report()
    {
        if (_dwellTime <= 0)
            return;
        // When the game closes, the manager may have gone first.
        Managers.GetManager<AnalyticsManager>()?.LogEvent(AnalyticsStrings.AREA_TIME_SPENT,
            new() { [AnalyticsStrings.area_id] = Id, [AnalyticsStrings.time_spent] = _dwellTime }, AnalyticsFlags.ALL);
        _dwellTime = 0;
    }
}
