namespace Pelmora.Drawing.Tracing;

/// <summary>
/// A picture that a child draws after, step by step. Only the lines of one step show at a time. Nobody judges what the child
/// draws: it goes on when it wants to, and undo and redo lead back and forth between the steps.
/// </summary>
public sealed class TracingPage : Component
{
    private const int DefaultPenSize = 15;
    private const int MinPenSize = 8;
    private const int MaxPenSize = 30;
    private const float HighlightThreshold = 15;
    private const float SecondsUntilReminder = 15;

    /// <summary>After this rest a child is shown the way again; before that its view is its own.</summary>
    private const float RestSeconds = 4;

    private static readonly Color LineColor = Color.Hex("FF009238");
    private static readonly Color HighlightColor = Color.Hex("fe34be");

    private int _currentStep = -1;
    private bool _advancing;
    private float _advanceDelay;
    private float _advanceTicker;
    private float _highlightTicker;
    private float _previousRetrace;
    private FrameTask? _reminder;

    public IReadOnlyList<TracingStep> Steps { get; set; } = [];

    /// <summary>What it is going to be.</summary>
    public Picture? Model { get; set; }

    /// <summary>Another step shows now.</summary>
    public event Action? StepChanged;

    /// <summary>The child asks for the finished picture, and has not drawn a line.</summary>
    public event Action? NothingDrawn;

    public int CurrentStep => _currentStep;
    public TracingStep? Step => _currentStep >= 0 && _currentStep < Steps.Count ? Steps[_currentStep] : null;

    /// <summary>0 to 100: shows this much of the whole picture. A movement of the template may set it.</summary>
    public float Retrace { get; set; }

    public int CurrentPenSize => (Step ?? Steps.FirstOrDefault())?.PenSize is > 0 and var size
        ? Math.Clamp(size, MinPenSize, MaxPenSize)
        : DefaultPenSize;

    /// <summary>The lines of the step are still coming.</summary>
    public bool IsDrawing => Step is { IsDrawing: true };

    private static IDrawingTable? Location => Managers.LocationManager.GetCurrentLocation<IDrawingTable>();
    private bool IsLast => _currentStep >= Steps.Count - 1;

    public void Initialize()
    {
        foreach (var step in Steps)
            step.Initialize(LineColor, HighlightColor);
        Listen(SignalType.ColoringStrokeSaved, HandleStroke);
        _currentStep = 0;
        Step?.DrawStep(instant: false);
        ResetBrush();
        ShowStep();
        _reminder = this.SayAfterRest(SecondsUntilReminder, "Tracing_Inactivity_TapTheCheckMark");
        StepChanged?.Invoke();
    }

    /// <summary>False before the finish of an empty sheet: there is nothing to celebrate or to keep yet.</summary>
    public bool MayGoOn()
    {
        if (Steps.ElementAtOrDefault(_currentStep + 1) is not { IsFinish: true }
            || Steps.Any(step => step.StrokesThisStep > step.StrokesUndone))
            return true;
        NothingDrawn?.Invoke();
        return false;
    }

    /// <summary>Goes on to the next step, now or after a while.</summary>
    public void Advance(float delay, bool instant)
    {
        _reminder?.Stop();
        if (_advancing)
            return;
        Log.Message($"[TEST] Tracing Page Advancing From Step: {_currentStep} to: {_currentStep + 1}");
        _highlightTicker = 0;
        if (delay <= 0)
            InternalAdvance(instant);
        else
            (_advancing, _advanceDelay, _advanceTicker) = (true, delay, 0);
    }

    public void Complete() => Location?.CompleteTracing();

    public void HandleStroke()
    {
        if (Step is not { } step)
            return;
        if (step.StrokesUndone > 0)
        {
            // What was taken back can no longer be redone, here or further on.
            Log.Message("[TEST] TracingPage - Reseting Undo strokes");
            (step.StrokesThisStep, step.StrokesUndone) = (step.StrokesThisStep - step.StrokesUndone, 0);
            foreach (var later in Steps.Skip(_currentStep + 1))
                (later.StrokesThisStep, later.StrokesUndone) = (0, 0);
        }

        step.StrokesThisStep++;
        Log.Message($"[TEST] TracingPage - Stroke: {step.StrokesThisStep} of Step: {_currentStep}");
    }

    /// <summary>Goes to where the child draws now.</summary>
    public void ShowStep()
    {
        if (Step is { } step)
            Location?.Surface.SetCameraView(step.SplineBounds);
    }

    /// <summary>Shows the way once more, also to a child whose fingers have pushed it out of sight.</summary>
    public void ShowWay()
    {
        if (Step is { } step && Location?.Surface is { } canvas && !step.Samples.Any(canvas.Shows))
            ShowStep();
        Step?.HighlightStep();
    }

    /// <summary>The canvas has taken back a stroke.</summary>
    public void HandleUndo()
    {
        if (Step is not { } step)
            return;
        if (step.StrokesUndone >= step.StrokesThisStep)
        {
            step.StrokesUndone = step.StrokesThisStep;
            Log.Message("[TEST] Tracing Page Undo - Going Back a step");
            Regress();
        }

        while (_currentStep > 0 && Step is { StrokesThisStep: 0 })
            Regress();
        if (Step is { StrokesThisStep: > 0 } undone)
        {
            undone.StrokesUndone = Math.Min(undone.StrokesUndone + 1, undone.StrokesThisStep);
            Log.Message(
                $"[TEST] Tracing Page Undo - Strokes Undone: {undone.StrokesUndone} of {undone.StrokesThisStep} CurrentStep: {_currentStep}");
        }
        else
        {
            Log.Message("[TEST] Tracing Page - No Stroke to undo");
        }

        ResetBrush();
    }

    /// <summary>The canvas has brought back a stroke.</summary>
    public void HandleRedo()
    {
        if (Step == null)
            return;
        while (Step is { StrokesUndone: 0 } && !IsLast && !_advancing)
            Advance(0, instant: true);
        if (Step is { StrokesUndone: > 0 } step)
        {
            step.StrokesUndone--;
            Log.Message(
                $"[TEST] Tracing Page Redoing stroke: {step.StrokesThisStep - step.StrokesUndone} of: {step.StrokesThisStep} strokes. CurrentStep: {_currentStep}");
        }

        ResetBrush();
    }

    protected override void Update()
    {
        if (MathF.Abs(Retrace - _previousRetrace) > 1e-4f)
            DrawTo(_previousRetrace = Retrace);

        _highlightTicker += Clock.DeltaSeconds;
        if (_highlightTicker >= HighlightThreshold)
        {
            _highlightTicker = 0;
            if (Rest.Current.Seconds() > RestSeconds)
                ShowWay();
            else
                Step?.HighlightStep();
        }

        if (!_advancing)
            return;
        _advanceTicker += Clock.DeltaSeconds;
        if (_advanceTicker >= _advanceDelay)
            InternalAdvance(instant: false);
    }

    private static void TellHud(bool lastStep, bool waitForRedraw) =>
        Managers.DialogManager.GetDialog<ColoringHud_Ctrl>("ColoringHud")?.UpdateTracingAdvanceButton(lastStep, waitForRedraw);

    private static void ResetBrush()
    {
        if (Location?.Surface is { } canvas)
            canvas.Coloring.SetBrushSize(canvas.TracingPenSize);
    }

    private void InternalAdvance(bool instant)
    {
        _advancing = false;
        if (IsLast)
            return;
        Step?.HideStep();
        _currentStep++;
        Step?.DrawStep(instant);
        ResetBrush();
        TellHud(IsLast, waitForRedraw: !instant);
        ShowStep();
        StepChanged?.Invoke();
    }

    private void Regress()
    {
        if (_currentStep <= 0)
            return;
        Log.Message($"Going back from step: {_currentStep} to step: {_currentStep - 1}");
        Step?.HideStep();
        _currentStep--;
        Step?.DrawStep(instant: true);
        ResetBrush();
        TellHud(false, waitForRedraw: false);
        StepChanged?.Invoke();
    }

    private void DrawTo(float percent)
    {
        var percentPerStep = 100f / Math.Max(1, Steps.Count);
        var index = (int)(percent / percentPerStep);
        if (index < 0 || index >= Steps.Count)
            return;
        var share = percent / percentPerStep - index;
        if (share >= 1)
        {
            Log.Error($"Val was too high: {share}");
            share = 1;
        }

        Log.Message($"Drawing Step: {Steps[index].Node.Name} at: {share}%  - PercentPerStep = {percentPerStep}");
        Steps[index].SetLength(share);
    }
}
