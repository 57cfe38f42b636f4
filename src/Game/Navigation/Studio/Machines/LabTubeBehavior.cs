namespace Pelmora.Navigation.Studio.Machines;

/// <summary>A glass pipe through which one colour after another flows.</summary>
public sealed class LabTubeBehavior : Component
{
    private float _timer;
    private int _currentColor;
    private bool _ready = true;

    public required IReadOnlyList<Color> CycleColors { get; set; }

    /// <summary>Its stretches, in the order in which a new colour reaches them.</summary>
    public required IReadOnlyList<Sprite> Fill { get; set; }
    public float CyclesPerMinute { get; set; } = 6;

    /// <summary>How many seconds one stretch takes to change.</summary>
    public float TransitionTime { get; set; } = 1;

    protected override void OnStart()
    {
        foreach (var sprite in Fill)
            sprite.Color = CycleColors[0];
    }

    protected override void Update()
    {
        if (_ready && (_timer += Clock.UnscaledDeltaSeconds) >= 60 / CyclesPerMinute)
            FlowTo((_currentColor + 1) % CycleColors.Count);
    }

    private void FlowTo(int nextColor)
    {
        _ready = false;
        var (from, to) = (CycleColors[_currentColor], CycleColors[nextColor]);
        var set = Tween.CreateSet("labTube", () => (_timer, _ready, _currentColor) = (0, true, nextColor));
        foreach (var (i, sprite) in Fill.Index())
        {
            var track = set.AddTrack(i);
            track.AddWait(TransitionTime * 0.3f * i);
            track.AddStepFunction(share => sprite.Color = Color.Lerp(from, to, share), TransitionTime, EaseType.Linear);
        }

        set.Play();
    }
}
