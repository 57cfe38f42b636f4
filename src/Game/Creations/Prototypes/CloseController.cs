namespace Pelmora.Creations.Prototypes;

/// <summary>The button that leads from the photo bench back to the menu.</summary>
public sealed class CloseController : Component
{
    public void ClosePhotoFilter() => DemoGame.Inst.ReturnToMain();
}
