namespace Pelmora.WorldProps.Dyes;

/// <summary>Shows the average of the colours that several sources have given it.</summary>
public sealed class ColorCombiner : Component
{
    private const float CalmSeconds = 2;
    private const float HurriedSeconds = 0.5f;

    private Color[] _colors = [];
    private FrameTask? _change;
    private float _overTime;

    public required Drawable Renderer { get; set; }
    public Color InitialColor { get; set; } = Color.White;
    public int NumberOfSources { get; set; } = 2;

    private bool IsChanging => _change is { Running: true };

    /// <summary><see cref="AddColor"/> for a button, which cannot run a task.</summary>
    public void Pour(Color color, int source) => Run(AddColor(color, source));

    /// <summary>Waits for a change that is under way, and hurries it.</summary>
    public IEnumerator<Step> AddColor(Color color, int source)
    {
        if (source < 0 || source >= _colors.Length)
            yield break;
        _colors[source] = color;
        _overTime = IsChanging ? HurriedSeconds : CalmSeconds;
        while (IsChanging)
            yield return Step.NextFrame;

        // Averaged only now: of several that have waited, any may be the last to go on.
        var change = _change =
            Run(Change(new(_colors.Average(one => one.R), _colors.Average(one => one.G), _colors.Average(one => one.B))));
        while (change.Running)
            yield return Step.NextFrame;
    }

    protected override void OnStart()
    {
        _colors = [.. Enumerable.Repeat(InitialColor, NumberOfSources)];
        Renderer.OwnMaterial.Set("_Color", InitialColor);
    }

    private IEnumerator<Step> Change(Color target)
    {
        var material = Renderer.OwnMaterial;
        var start = material.GetColor("_Color");
        for (var elapsed = 0f; elapsed < _overTime; elapsed += Clock.DeltaSeconds)
        {
            material.Set("_Color", Color.Lerp(start, target, elapsed / _overTime));
            yield return Step.NextFrame;
        }

        material.Set("_Color", target);
    }
}
