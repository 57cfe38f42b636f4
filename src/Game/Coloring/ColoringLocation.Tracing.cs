using Pelmora.Coloring.Tracing;
using Pelmora.Engine.Platform;

namespace Pelmora.Coloring;

// A finished tracing becomes a page that the child can colour.
public sealed partial class ColoringLocation
{
    private TracingEasel? _easel;
    private bool _isTracingComplete;
    private string? _tracedPage;

    /// <summary>What stands around the page while the child traces.</summary>
    public Template? Easel { get; set; }

    /// <summary>The lines to draw after.</summary>
    public void SetTracing(ColoringPage? page, Template tracing)
    {
        (_page, PageType, DefaultTool) = (page, ColoringType.Tracing, ToolType.Pen);
        Surface.SetTracingPage(tracing);
        NavigationStyle = TracingNavigationOverride;
        _easel = Easel?.Spawn(Node).Find<TracingEasel>();
        _easel?.SetUp(this);
        Listen(Lifecycle.Current.Closing, KeepTracingBeforeTheEnd);
    }

    public void CompleteTracing()
    {
        // The button, the way back and the page itself may all ask for it.
        if (_isTracingComplete || IsLeaving)
            return;
        _isTracingComplete = true;
        Log.Message("Tracing Complete!");
        Managers.SoundManager.PlaySound("Tracing_Save");
        Surface.ResetCameraView(() =>
        {
            var page = KeepTracing();
            Signal.Send(SignalType.ActivityComplete, "Tracing");
            Signal.Send(SignalType.SpecificActivityComplete, "Tracing", _coloringPageId);
            PayDust(CreativityRewardSize.Small, result => ShowInLibrary(page, result));
        });
    }

    private void KeepTracingBeforeTheEnd()
    {
        if (_isTracingComplete || _easel is { IsWhole: true })
            KeepTracing();
    }

    private string KeepTracing()
    {
        Surface.Tracing?.Node.IsSwitchedOn = false;
        return _tracedPage ??= SaveNewPage();
    }

    private void ShowInLibrary(string page, CreativityFillReturnType result)
    {
        // The reward has led the child elsewhere, or it has gone by itself meanwhile.
        if (result == CreativityFillReturnType.RewardLink || IsLeaving)
            return;
        PointLibraryTo(page, "1");
        Managers.LocationManager.GoTo(BackLocation);
    }

    private string SaveNewPage()
    {
        var id = ColoringSerialization.GenerateUserCreatedPageId();
        var picture = ColoringSerialization.GetUserCreatedPagePath(id, ColoringType.Tracing);
        var thumbnail = ColoringSerialization.GetUserCreatedPageThumbnailPath(id, ColoringType.Tracing);
        if (Surface.CaptureCamera is not { } camera)
            return id;

        ShowSurroundings(false);
        var (width, height) = Surface.Coloring.CalculateRenderTextureSize(highRes: true);
        ImageCapturer.CaptureJPG(camera, width, height, picture, 100);
        ShowSurroundings(true);
        ColoringSerialization.CaptureThumbnail(camera, thumbnail);
        Managers.ArtOrganizer.SaveUserColoringPage(id, "TracingPage", picture, thumbnail, ColoringType.Tracing);
        return id;
    }

    private void ShowSurroundings(bool areShown)
    {
        GlowEffect?.IsSwitchedOn = areShown;
        PaperImageObject.IsSwitchedOn = areShown;
    }
}
