using Pelmora.Engine.Texts;

namespace Pelmora.Presentation.Localization;

/// <summary>Shows the text of a key in the text on its node, in whatever language is set.</summary>
public abstract class LocalizationTextView : Component
{
    /// <summary>The key. Setting it later shows its text at once.</summary>
    [NamesText]
    public string LocalizationId
    {
        get;
        set
        {
            field = value;
            if (IsRunning)
                OnApplyCurrentLocaleSettings();
        }
    } = "";

    public LocalizationTextStyle? Style { get; set; }
    public bool ToUpperInvariant { get; set; }

    protected override void OnCreated() => Listen(LocalizationService.LocaleChanged, ShowAgain);
    protected override void OnEnabled() => OnApplyCurrentLocaleSettings();

    protected virtual void OnApplyCurrentLocaleSettings()
    {
        if (LocalizationService.Instance is not { } service || Find<IText>() is not { } text)
            return;
        text.Font = Style?.GetTextConfiguration(service.GetLocale())?.Font ?? text.Font;
        var content = GetText(service);
        text.Content = ToUpperInvariant ? content.ToUpperInvariant() : content;
    }

    protected virtual string GetText(LocalizationService service) => service.GetText(LocalizationId);

    private void ShowAgain(object sender, LocaleChangedEventArgs news) => OnApplyCurrentLocaleSettings();
}
