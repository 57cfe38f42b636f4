namespace Pelmora.Creations.Prototypes.PhotoFilter;

/// <summary>The photos to choose from, and the way to the camera.</summary>
public sealed class ImageSelectController : Component
{
    public void Activate() => Node.IsSwitchedOn = true;
    public void Deactivate() => Node.IsSwitchedOn = false;

    public void TakeAPhoto() => DemoGame.Inst.PhotoScene?.TakeAPhoto();

    public void SelectPhoto(int index)
    {
        Log.Message($"Select Photo: {index}");
        DemoGame.Inst.PhotoScene?.SelectAPhoto(index);
    }
}
