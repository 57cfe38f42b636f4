namespace Pelmora.Creations.PhotoPages;

// A photo whose parts can be rubbed out, and that then becomes a sticker.
public sealed partial class CreateAPageLocation
{
    /// <summary>For any control that has a photo to offer.</summary>
    public void TransitionToPhotoModify(Texture photo)
    {
        Log.Warning("Modify Photo!", isRoutine: true);
        ShowDialog(ModifyDialog);
        PhotoMgr.Deactivate();
        PhotoCanvas.IsSwitchedOn = false;
        DesignCanvas.IsSwitchedOn = true;
        SurfaceMgr.EnableColoringSurface(exclusive: true);
        SurfaceMgr.Coloring.DrawFullscreenTextureToSurface(photo);
        SurfaceMgr.SetZoomFactor(0.7f);
        var sheet = SurfaceMgr.Coloring.Node.UseBox();
        var way = sheet.Size.Y + 200;
        sheet.Place = new(0, way);
        Tween.UIMoveBy(SurfaceMgr.Coloring.Node, new(0, -way), 1, EaseType.EaseOutQuint);
    }

    public void LeavePhotoModify()
    {
        Log.Message("Start Photo Modification");
        var (width, height) = SurfaceMgr.Coloring.CalculateRenderTextureSize();
        if (SurfaceMgr.CaptureCamera is not { } camera)
        {
            Log.Error("Cannot find template sticker.");
            return;
        }

        var photo = Picture.Of(ImageCapturer.CaptureImage(camera, width, height));
        var sticker = new StickerItem(new() { Id = "p_1", Asset = "Photo" }) { Sticker = photo, StickerIcon = photo, DragOut = true };
        Managers.DialogManager.Remove(ModifyDialog, _ =>
        {
            if (IsLeaving)
                return;
            ShowDesign(1);
            Managers.DialogManager.ShowAsync(NavigationDialog, "Standard");
            ShowDialog(HudDialog, _ => Signal.Send(SignalType.SelectSticker, sticker, App.Current.Get<Screen>().Size / 2));
        });
    }

    /// <summary>Takes another photo instead.</summary>
    public void GoBackToPhotoFromModify()
    {
        HideDesign();
        Managers.DialogManager.Remove(ModifyDialog, _ =>
        {
            if (IsLeaving)
                return;
            ShowDialog(CaptureDialog);
            PhotoCanvas.IsSwitchedOn = true;
            PhotoMgr.Activate(null);
        });
    }
}
