/*
 * Switches between the three panels for choosing, filming and viewing. Each step turns off the
 * panels it can be reached from before it turns on its own, and a photo, chosen or taken, ends in
 * FilterDialog.ProcessImage.
 */
namespace Pelmora.Creations.Prototypes.PhotoFilter;

/// <summary>Leads through the photo bench: choose or take a photo, then look at the layers that are made of it.</summary>
public sealed class PhotoSceneControl : Component
{
    public required ImageSelectController ImageSelectDialog { get; set; }
    public required ScanDialogController CameraDialog { get; set; }
    public required ArtCanvas FilterDialog { get; set; }

    /// <summary>Those that can be chosen.</summary>
    public IReadOnlyList<Texture> Photos { get; set; } = [];

    public void TakeAPhoto()
    {
        ImageSelectDialog.Deactivate();
        FilterDialog.Deactivate();
        CameraDialog.Activate();
    }

    public void SelectAPhoto(int index)
    {
        ImageSelectDialog.Deactivate();
        FilterDialog.Activate();
        if (index >= 0 && index < Photos.Count)
            FilterDialog.ProcessImage(Photos[index]);
    }

    public void CapturePhoto(Texture image)
    {
        ImageSelectDialog.Deactivate();
        CameraDialog.Deactivate();
        // Activate forgets the last view, so it has to come before ProcessImage, which shows a
        // view at its end.
        FilterDialog.Activate();
        FilterDialog.ProcessImage(image);
    }

    public void ChangeImage()
    {
        CameraDialog.Deactivate();
        FilterDialog.Deactivate();
        ImageSelectDialog.Activate();
    }

    public void ViewLast() => FilterDialog.ViewLast();

    protected override void OnStart()
    {
        // Registered first, because the panels reach this bench through DemoGame.Inst.PhotoScene
        // and would otherwise find null.
        DemoGame.Inst.ActivatePhotoScene(this);
        ChangeImage();
    }
}
