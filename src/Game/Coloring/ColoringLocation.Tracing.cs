using Pelmora.Coloring.Tracing;

namespace Pelmora.Coloring;

// A finished tracing becomes a page that the child can colour.
public sealed partial class ColoringLocation
{
    [NamesText] private const string NotSaved = "create-a-page-not-saved";

    private readonly string _tracingId = ColoringSerialization.GenerateUserCreatedPageId();
    private TracingEasel? _easel;
    private bool _isTracingComplete;
    private string? _tracedPage;

    /// <summary>What stands around the page while the child traces.</summary>
    public Template? Easel { get; set; }

    /// <summary>Lead a beginner to the page and away from it; a picture with steps has a way of its own.</summary>
    public IReadOnlyList<BeginnerHand> BeginnerHands { get; set; } = [];

    private bool IsTraced => _isTracingComplete || _easel is { IsWhole: true };

    /// <summary>The lines to draw after.</summary>
    public void SetTracing(ColoringPage? page, Template tracing)
    {
        (_page, PageType, DefaultTool) = (page, ColoringType.Tracing, ToolType.Pen);
        Surface.SetTracingPage(tracing);
        NavigationStyle = TracingNavigationOverride;
        foreach (var hand in BeginnerHands)
            hand.Enabled = false;
        _easel = Easel?.Spawn(Node).Find<TracingEasel>();
        _easel?.SetUp(this);
    }

    public void CompleteTracing()
    {
        // The button, the way back and the page itself may all ask for it.
        if (_isTracingComplete || IsLeaving)
            return;
        _isTracingComplete = true;
        Log.Message("Tracing Complete!");
        Hud?.EndTracing();
        Managers.SoundManager.PlaySound("Tracing_Save");
        Surface.ResetCameraView(() =>
        {
            if (KeepTracing(mayWait: false) is not { } page)
            {
                // The tracing is still there, and can be saved once there is room, or left behind.
                (_isTracingComplete, BackOverride) = (false, null);
                Hud?.UpdateTracingAdvanceButton(lastStep: true, waitForRedraw: false);
                Say("CreateAPage_NotSaved");
                GenericMessage_Ctrl.Show("Sorry!", Managers.LocalizationManager.GetText(NotSaved));
                return;
            }

            EndVisit();
            PayOwedDust(result => ShowInLibrary(page, result));
        });
    }

    /// <summary>The child still looks at its finished picture, and computers get switched off.</summary>
    public void KeepMeanwhile()
    {
        if (_isTracingComplete || IsLeaving || Surface.CaptureCamera is not { } camera)
            return;
        Surface.Tracing?.Node.IsSwitchedOn = false;
        ColoringSerialization.WritePageMeanwhile(_tracingId, ColoringType.Tracing, CapturePage(camera, isSmooth: false), camera);
        Surface.Tracing?.Node.IsSwitchedOn = true;
    }

    protected override void KeepUnfinished()
    {
        if (IsTraced)
            KeepTracing(mayWait: true);
    }

    private void SumUpTracing()
    {
        if (!IsTraced)
            return;
        Signal.Send(SignalType.ActivityComplete, "Tracing");
        Signal.Send(SignalType.SpecificActivityComplete, "Tracing", _coloringPageId);
        OweDust(CreativityRewardSize.Small);
    }

    /// <summary>None when the page cannot be written.</summary>
    /// <param name="mayWait">Nothing else is left of the picture, so one that the disk does not take stays in memory and is
    /// listed.</param>
    private string? KeepTracing(bool mayWait)
    {
        Surface.Tracing?.Node.IsSwitchedOn = false;
        _tracedPage ??= SaveNewPage(mayWait);
        Surface.Tracing?.Node.IsSwitchedOn = _tracedPage == null;
        return _tracedPage;
    }

    private void ShowInLibrary(string page, CreativityFillReturnType result)
    {
        // The reward has led the child elsewhere, or it has gone by itself meanwhile.
        if (result == CreativityFillReturnType.RewardLink || IsLeaving)
            return;
        PointLibraryTo(page, "1");
        Managers.LocationManager.GoTo(BackLocation);
    }

    private string? SaveNewPage(bool mayWait)
    {
        if (Surface.CaptureCamera is not { } camera)
            return _tracingId;
        if (!ColoringSerialization.WritePage(
            _tracingId, ColoringType.Tracing, CapturePage(camera, isSmooth: true), camera, mayWait))
            return null;
        Managers.ArtOrganizer.SaveUserColoringPage(
            _tracingId, "TracingPage", ColoringSerialization.GetUserCreatedPagePath(_tracingId, ColoringType.Tracing),
            ColoringSerialization.GetUserCreatedPageThumbnailPath(_tracingId, ColoringType.Tracing), ColoringType.Tracing);
        return _tracingId;
    }

    private Texture CapturePage(Camera camera, bool isSmooth)
    {
        ShowSurroundings(false);
        var (width, height) = Surface.Coloring.CalculateRenderTextureSize(highRes: true);
        var page = ImageCapturer.CaptureImage(camera, width, height, isSmooth: isSmooth);
        ShowSurroundings(true);
        return page;
    }

    private void ShowSurroundings(bool areShown)
    {
        GlowEffect?.IsSwitchedOn = areShown;
        PaperImageObject.IsSwitchedOn = areShown;
    }
}
