namespace Pelmora.Drawing.Tools;

// While a child traces, there is only the pen, and a button for the next step.
public sealed partial class ColoringHud_Ctrl
{
    private const float AdvanceWay = 280;

    private FrameTask? _completePrompt;
    private bool _isTracing;
    private bool _isLastTracingStep;
    private bool _busy;

    /// <summary>Leads to the next step.</summary>
    public required Node TracingAdvance { get; set; }

    // Its faces: a quiet one while there is something to draw, one that asks to be pressed, and a big one for the finished
    // picture.
    public required Node QuietAdvance { get; set; }
    public required Node InvitingAdvance { get; set; }
    public required Node FinishAdvance { get; set; }

    /// <summary>The child has drawn what this step asks for.</summary>
    public void InviteToAdvance()
    {
        if (QuietAdvance.IsSwitchedOn)
            ShowAdvanceFace(InvitingAdvance);
    }

    public void AdvanceTracing()
    {
        if (_busy || Managers.LocationManager.GetCurrentLocation<IDrawingTable>() is not { } location
            || location.Surface.Tracing is { } page && !page.MayGoOn())
            return;
        _busy = true;
        if (_isLastTracingStep)
            location.CompleteTracing();
        else
            location.Surface.Tracing?.Advance(0, false);
    }

    /// <summary>The picture is kept, and nobody asks for it any more.</summary>
    public void EndTracing() => _completePrompt?.Stop();

    /// <summary>Takes the button away while a step changes.</summary>
    /// <param name="lastStep">the new step is the last one</param>
    /// <param name="waitForRedraw">the button comes back when the lines of the new step have been shown</param>
    public void UpdateTracingAdvanceButton(bool lastStep, bool waitForRedraw)
    {
        _isLastTracingStep = lastStep;
        Tween.Kill("btnSlide");
        var set = Tween.CreateSet("btnSlide", () => _busy = false);
        var slide = set.AddTrack(0);
        slide.AddUIMoveTo(TracingAdvance, Shown + new Vector2(AdvanceWay, 0), 0.15f, EaseType.EaseInQuad);
        ShowAdvanceFace(QuietAdvance);
        if (lastStep)
        {
            _completePrompt?.Stop();
            _completePrompt = this.SayAfterRest(12, "Tracing_Inactivity_TapToSave");
        }

        if (waitForRedraw)
        {
            Listen(SignalType.TracingRedrawComplete, HandleTracingRedrawComplete);
        }
        else
        {
            if (lastStep)
                ShowAdvanceFace(FinishAdvance);
            slide.AddWait(1);
            slide.AddUIMoveTo(TracingAdvance, Shown, 0.25f, EaseType.EaseInQuad);
            AddJiggle(set.AddTrack(1), 1.4f);
        }

        set.Play();
    }

    /// <summary>Where the button stands while it can be pressed.</summary>
    private static Vector2 Shown => new(0, 560);

    private void BeginTracing(IDrawingTable location)
    {
        (_showUndo, _isTracing) = (false, true);
        Signal.Send(SignalType.SelectColoringTool, ToolType.Pen);
        SendColor(TracingColor);
        Log.Message($"[TEST] Starting Pen Size is: {location.Surface.TracingPenSize}");
        location.Surface.Coloring.SetBrushSize(location.Surface.TracingPenSize);
        _isLastTracingStep = location.Surface.Tracing is { Steps.Count: <= 1 };

        UndoBtn.Box?.Place = new(-100, 80);
        RedoBtn.Box?.Place = new(100, 80);
        TracingAdvance.IsSwitchedOn = true;
        TracingAdvance.Box?.Place = Shown + new Vector2(AdvanceWay, 0);
        ToolContainer.Parent?.IsSwitchedOn = false;
        // The first lines may have been quicker than this dialog.
        if (location.Surface.Tracing is { IsDrawing: false })
            HandleTracingRedrawComplete();
        else
            Listen(SignalType.TracingRedrawComplete, HandleTracingRedrawComplete);
    }

    private void HandleTracingRedrawComplete()
    {
        StopListening(SignalType.TracingRedrawComplete, HandleTracingRedrawComplete);
        if (_isLastTracingStep)
            ShowAdvanceFace(FinishAdvance);
        Tween.Kill("btnSlide");
        var set = Tween.CreateSet("btnSlide", () => _busy = false);
        set.AddTrack(0).AddUIMoveTo(TracingAdvance, Shown, 0.25f, EaseType.EaseInQuad);
        AddJiggle(set.AddTrack(1), 0.2f);
        set.Play();
    }

    private void ShowAdvanceFace(Node shown)
    {
        foreach (var face in new[] { QuietAdvance, InvitingAdvance, FinishAdvance })
            face.IsSwitchedOn = face == shown;
    }

    private void AddJiggle(KivTween.Track track, float delay)
    {
        track.AddWait(delay);
        track.AddScaleTo(TracingAdvance, new Vector3(1.15f, 1, 1), 0.2f, EaseType.EaseOutQuad);
        track.AddScaleTo(TracingAdvance, new Vector3(0.95f, 1.05f, 1), 0.15f, EaseType.EaseInOutQuad);
        track.AddScaleTo(TracingAdvance, Vector3.One, 0.15f, EaseType.EaseInQuad);
    }
}
