namespace Pelmora.Presentation.Localization;

/// <summary>Shows another picture in some languages, such as a sign with words on it.</summary>
public sealed class LocalizedImage : Component
{
    /// <summary>The image on the same node when none is named.</summary>
    public Image? Target { get; set; }

    /// <summary>For all languages without a picture of their own.</summary>
    public Picture? Default { get; set; }
    public IReadOnlyList<LocaleSprite> Sprites { get; set; } = [];

    protected override void OnStart()
    {
        Target ??= Find<Image>();
        Show(Managers.LocalizationManager.GetLocale());
        Listen(LocalizationService.LocaleChanged, ShowAgain);
    }

    private void ShowAgain(object sender, LocaleChangedEventArgs news) => Show(news.Locale);

    private void Show(string? locale) =>
        Target?.Picture = Sprites.FirstOrDefault(sprite => sprite.Locale == locale)?.Sprite ?? Default;
}

/// <summary>The picture for one language.</summary>
public sealed class LocaleSprite
{
    public string Locale { get; set; } = "";
    public required Picture Sprite { get; set; }
}
