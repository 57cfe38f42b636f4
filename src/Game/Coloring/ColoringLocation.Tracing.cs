using Pelmora.Progression;

namespace Pelmora.Coloring;

// A finished tracing becomes a page that the child can colour.
public sealed partial class ColoringLocation
{
    public void CompleteTracing()
    {
        Log.Message("Tracing Complete!");
        Managers.SoundManager.PlaySound("Tracing_Save");
        Surface.ResetCameraView(() =>
        {
            Surface.Tracing?.Node.IsSwitchedOn = false;
            var page = SaveNewPage();
            Signal.Send(SignalType.ActivityComplete, "Tracing");
            Signal.Send(SignalType.SpecificActivityComplete, "Tracing", _coloringPageId);
            Managers.RewardManager.AddCreativityDust(CreativityRewardSize.Small, result => ShowInLibrary(page, result));
        });
    }

    private void ShowInLibrary(string page, CreativityFillReturnType result)
    {
        // The reward has led the child elsewhere.
        if (result == CreativityFillReturnType.RewardLink)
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
