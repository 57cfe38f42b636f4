using Pelmora.Engine.Platform;

namespace Pelmora.Presentation.Localization;

/// <summary>
/// Gives the texts of the game in the language that the child's computer speaks, or that a grown-up has chosen.
/// </summary>
public sealed class LocalizationManager : ManagerBase
{
    private const string Standard = "en-US";

    private LocalizationService? _localizationService;
    private List<string> _supportedLocales = [];
    private int _currentLocaleIndex = -1;

    /// <summary>All tables of the content when none are named.</summary>
    public IReadOnlyList<LocalizationData>? LocalizationModels { get; set; }

    public IReadOnlyList<string> SupportedLocals => _supportedLocales;

    /// <summary>Shows keys in the place of texts, from the next time that the language is set.</summary>
    public bool ShowIdsOnly { get; set; }

    public override IEnumerator<Step> RunInitialization()
    {
        _localizationService =
            new() { MissingLocalizationEntryHandler = App.Current.Settings.ThrowFailures ? new UnknownTextAlarm() : null };
        var names = Assets.Current.NamesOf<LocalizationData>();
        foreach (ILocalizationModel model in LocalizationModels
            ?? [.. names.Select(Assets.Current.Find<LocalizationData>).OfType<LocalizationData>()])
            _localizationService.ImportModel(model);
        _supportedLocales = [.. _localizationService.GetSupportedLocales()];
        Run(ChooseLocale());
        return base.RunInitialization();
    }

    /// <summary>The text, or the key itself when it has none.</summary>
    public string GetText([NamesText] string key) => ShowIdsOnly ? key : _localizationService?.GetText(key) ?? key;

    public string GetLocale() => _localizationService?.GetLocale() ?? Standard;

    /// <summary>In dates. All others begin with the day.</summary>
    public bool PutsMonthFirst => GetLocale() == "en-US";

    /// <summary>Changes what is shown, but not what is remembered.</summary>
    public void SetLocale(string locale)
    {
        // It may be chosen from a list, and the next one is counted from there.
        _currentLocaleIndex = _supportedLocales.IndexOf(locale);
        _localizationService?.SetLocale(locale);
    }

    public bool IsLocaleSupported(string locale) => _supportedLocales.Contains(locale);

    /// <summary>Goes on to the next language, or back to the one before, and remembers it.</summary>
    public void SetNextLocal(bool increase = true)
    {
        if (Managers.SaveManager is not { SaveFile: { } save } saves || _supportedLocales.Count == 0)
            return;
        _currentLocaleIndex += increase ? 1 : -1;
        if (_currentLocaleIndex >= _supportedLocales.Count)
            _currentLocaleIndex = 0;
        else if (_currentLocaleIndex < 0)
            _currentLocaleIndex = _supportedLocales.Count - 1;
        save.LanguageId = _supportedLocales[_currentLocaleIndex];
        SetLocale(save.LanguageId);
        Run(saves.SavePlayerData(force: true));
    }

    protected override void OnEnabled() => Listen(Assets.Current.Replaced, TakeInChanges);

    private IEnumerator<Step> ChooseLocale()
    {
        yield return Step.Until(() => Managers.SaveManager.SaveFile != null);
        var save = Managers.SaveManager.SaveFile!;
        if (string.IsNullOrEmpty(save.LanguageId))
            save.LanguageId = FindOwnersLocale();
        _currentLocaleIndex = _supportedLocales.IndexOf(save.LanguageId);
        if (_currentLocaleIndex < 0)
            save.LanguageId = Standard;
        _localizationService?.SetLocale(save.LanguageId);
    }

    private string FindOwnersLocale()
    {
        var tag = Device.Current.Language.Replace('_', '-');
        if (IsLocaleSupported(tag))
            return tag;
        return tag.Length >= 2 && IsLocaleSupported(tag[..2]) ? tag[..2] : Standard;
    }

    /// <summary>An author has saved a table while the game runs.</summary>
    private void TakeInChanges(string kind, string name)
    {
        if (kind != LocalizationData.Kind || _localizationService == null
            || Assets.Current.Find<LocalizationData>(name) is not { Model: var model })
            return;
        _localizationService.Import(model.Locale, model.Entries);
        SetLocale(GetLocale());
    }
}
