namespace Pelmora.Frame.Nodes;

/// <summary>Destroys its node a while after it was switched on, whatever the speed of the game.</summary>
public sealed class SelfDestructUtil : Component
{
    private float _timer;

    /// <summary>In seconds.</summary>
    public float Durration { get; set; }

    public void SelfDestruct() => Node.Destroy();

    protected override void OnEnabled() => _timer = 0;

    protected override void Update()
    {
        _timer += Clock.UnscaledDeltaSeconds;
        if (_timer >= Durration)
            SelfDestruct();
    }
}
