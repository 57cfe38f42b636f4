namespace Pelmora.Presentation.Localization;

/// <summary>Shows another picture on computers that speak British or Irish English.</summary>
public sealed class UKLocalizer : Component
{
    public Image? TargetImage { get; set; }
    public required Picture UkSprite { get; set; }

    protected override void OnStart()
    {
        if (Managers.RemoteManager.IsUKLanguage)
            TargetImage?.Picture = UkSprite;
    }
}
