namespace Pelmora.Presentation.Localization;

/// <summary>Tells the new language.</summary>
public sealed class LocaleChangedEventArgs(string locale) : EventArgs
{
    public string Locale => locale;
}

/// <summary>
/// Holds the texts of all languages. A key without a text in the current one is shown itself: there is no falling back to
/// another language, so every table must be complete.
/// </summary>
public sealed class LocalizationService : ILocalizationService
{
    private readonly Dictionary<string, Dictionary<string, ILocalizationEntry>> _localeToEntries = [];
    private readonly List<string> _locales = [];
    private readonly Dictionary<string, List<ILocalizationTextProcessor>> _textProcessors = [];
    private string _locale = "en-US";

    public LocalizationService() => App.Current.Get<Shared>().Instance = this;

    /// <summary>Also raised when the language is set that was set already, to have all texts shown anew.</summary>
    public static Listeners<Action<object, LocaleChangedEventArgs>> LocaleChanged => App.Current.Get<Shared>().LocaleChanged;

    /// <summary>The one that was made last.</summary>
    public static LocalizationService? Instance => App.Current.Get<Shared>().Instance;

    public IMissingLocalizationEntryHandler? MissingLocalizationEntryHandler { get; set; }

    public void ImportModel(ILocalizationModel model)
    {
        var known = EntriesOf(model.Locale);
        foreach (var entry in model.Entries)
        {
            if (known.ContainsKey(entry.Id))
                Log.Error(
                    $"Localization key {entry.Id} in locale {model.Locale} already exists. Overwriting with value from group {model.GroupName}.");
            known[entry.Id] = entry;
        }
    }

    /// <summary>Takes the place of older texts without a word.</summary>
    public void Import(string locale, IEnumerable<ILocalizationEntry> entries)
    {
        var known = EntriesOf(locale);
        foreach (var entry in entries)
            known[entry.Id] = entry;
    }

    public string GetText(string key)
    {
        if (!_localeToEntries.TryGetValue(_locale, out var entries) || !entries.TryGetValue(key, out var entry))
            return MissingLocalizationEntryHandler?.GetText(this, key) ?? key;
        var text = entry.Text;
        foreach (var processor in _textProcessors.GetValueOrDefault(_locale, []))
            text = processor.Process(key, text);
        return text;
    }

    /// <summary>In the order in which their first texts came.</summary>
    public IEnumerable<string> GetSupportedLocales() => _locales;

    public void AddProcessor(string locale, ILocalizationTextProcessor processor)
    {
        if (!_textProcessors.TryGetValue(locale, out var processors))
            _textProcessors[locale] = processors = [];
        if (!processors.Contains(processor))
            processors.Add(processor);
    }

    public void SetLocale(string locale)
    {
        _locale = locale;
        LocaleChanged.Tell(this, new LocaleChangedEventArgs(locale));
    }

    public string GetLocale() => _locale;

    private Dictionary<string, ILocalizationEntry> EntriesOf(string locale)
    {
        if (_localeToEntries.TryGetValue(locale, out var known))
            return known;
        _locales.Add(locale);
        return _localeToEntries[locale] = [];
    }

    private sealed class Shared
    {
        public Listeners<Action<object, LocaleChangedEventArgs>> LocaleChanged { get; } = new();

        public LocalizationService? Instance { get; set; }
    }
}
