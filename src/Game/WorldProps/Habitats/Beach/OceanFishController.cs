namespace Pelmora.WorldProps.Habitats.Beach;

/// <summary>A fish in the air, and the splash with which it is gone.</summary>
public sealed class OceanFishController : Component
{
    private float _timer;
    private bool _landed;

    public required Node Fish { get; set; }
    public required Node LandSplash { get; set; }

    /// <summary>In seconds after its jump.</summary>
    public float LandTime { get; set; } = 1;
    public float DestructTime { get; set; } = 3;

    protected override void OnStart() => LandSplash.IsSwitchedOn = false;

    protected override void Update()
    {
        _timer += (float)Engine.Running.Clock.StepLength;
        if (!_landed && _timer >= LandTime)
            (_landed, LandSplash.IsSwitchedOn, Fish.IsSwitchedOn) = (true, true, false);
        else if (_landed && _timer >= DestructTime)
            Node.Destroy();
    }
}
