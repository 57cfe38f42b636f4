namespace Pelmora.Drawing.Tracing;

/// <summary>The lines of a picture that are drawn together.</summary>
public sealed class TracingStep : Component
{
    private const float SecondsPerUnit = 0.0015f;

    private KivTween.Set? _running;
    private SplineController? _traced;

    public IReadOnlyList<SplineController> Splines { get; set; } = [];

    /// <summary>Says what is to be drawn.</summary>
    public SoundId Words { get; set; }

    /// <summary>
    /// There is nothing more to draw: the step shows all that the child has made, and its line only leads sparks across it.
    /// </summary>
    public bool IsFinish { get; set; }

    /// <summary>The line that the sparks run along just now.</summary>
    public SplineController? Traced => IsDrawing ? _traced : null;

    // Strokes that the child has drawn here, and how many of them are taken back.
    public int StrokesThisStep { get; set; }
    public int StrokesUndone { get; set; }

    /// <summary>Points of the lines, in the world.</summary>
    public IEnumerable<Vector3> Samples => Splines.Select(spline => spline.Spline).OfType<SplinePath>()
        .SelectMany(path => path.Samples.Select(path.Node.ToWorld));

    /// <summary>The box around the lines, twice as wide and as high as they are.</summary>
    public Bounds SplineBounds { get; private set; }
    public bool IsDrawing => _running is { Active: true };

    /// <summary>Twice the widest line; 0 when none says how wide it is.</summary>
    public int PenSize => 2 * Splines.Select(spline => spline.PenSize).DefaultIfEmpty().Max();

    public void Initialize(Color line, Color highlight)
    {
        HideStep();
        foreach (var spline in Splines)
            (spline.Renderer.Color, spline.Renderer.DotColor) = (line, highlight);

        var (least, most) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var place in Samples)
            (least, most) = (Vector2.Min(least, new(place.X, place.Y)), Vector2.Max(most, new(place.X, place.Y)));

        SplineBounds = new(new((least + most) / 2, 5), new((most - least) * 2, 20));
        Log.Message($"[TEST] Spline Bounds: {SplineBounds}");
    }

    /// <summary>Shows the lines, one after the other unless all are wanted at once.</summary>
    public void DrawStep(bool instant)
    {
        _running?.Kill();
        foreach (var spline in Splines)
        {
            spline.ShowTo(instant ? 1 : 0);
            spline.Renderer.Node.IsSwitchedOn = true;
        }

        if (!instant)
            RunTracer(spline => spline.ShowTo, () => Signal.Send(SignalType.TracingRedrawComplete));
    }

    /// <summary>Shows the way once more.</summary>
    public void HighlightStep()
    {
        if (!IsDrawing && Assets.Current.Has<Template>(Sparkle.TemplateName))
            RunTracer(_ => _ => { });
    }

    /// <summary>Shows a share of all lines.</summary>
    public void SetLength(float share)
    {
        if (Splines.Count == 0)
            return;
        var place = share * Splines.Count;
        var index = Math.Min((int)place, Splines.Count - 1);
        Splines[index].ShowTo(place - index);
    }

    public void HideStep()
    {
        _running?.Kill();
        foreach (var spline in Splines)
            spline.Renderer.Node.IsSwitchedOn = false;
    }

    /// <summary>Runs with sparks along all lines, in their order.</summary>
    private void RunTracer(Func<SplineController, Action<float>> follow, Action? end = null)
    {
        _traced = null;
        _running = Tween.CreateSet("draw", end);
        var track = _running.AddTrack(0);
        foreach (var spline in Splines)
        {
            var draw = follow(spline);
            Sparkle? sparkle = null;
            track.AddStepFunction(
                share =>
                {
                    _traced = spline;
                    draw(share);
                    spline.MoveTracerTo(share);
                    sparkle ??= Sparkle.On(spline.Tracer.Node);
                },
                spline.Spline.Length * SecondsPerUnit, EaseType.Linear, () => sparkle?.FadeAway());
        }

        _running.Play();
    }
}
