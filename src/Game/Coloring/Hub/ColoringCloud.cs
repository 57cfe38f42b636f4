namespace Pelmora.Coloring.Hub;

/// <summary>Drifts along x, also while the game stands still, and is gone at the end of its way.</summary>
public sealed class ColoringCloud : Component
{
    private float _targetDist;
    private float _currentDist;
    private float _speed;
    private bool _active;

    /// <summary>Both are negative for a way to the left.</summary>
    public void Initialize(float distance, float speed) => (_targetDist, _speed, _active) = (distance, speed, true);

    protected override void Update()
    {
        if (!_active)
            return;
        var step = Clock.UnscaledDeltaSeconds * _speed;
        Node.LocalPosition += Vector3.UnitX * step;
        _currentDist += step;
        if (_targetDist > 0 ? _currentDist >= _targetDist : _currentDist <= _targetDist)
            Node.Destroy();
    }
}
