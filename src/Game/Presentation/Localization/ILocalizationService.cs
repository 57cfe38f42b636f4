namespace Pelmora.Presentation.Localization;

/// <summary>A text by its key.</summary>
public interface ILocalizationEntry
{
    string Id { get; }
    string Text { get; }
}

/// <summary>The texts of one group in one language.</summary>
public interface ILocalizationModel
{
    string GroupName { get; }
    string Locale { get; }
    IEnumerable<ILocalizationEntry> Entries { get; }
}

/// <summary>Changes every text of a language before it is shown.</summary>
public interface ILocalizationTextProcessor
{
    string Process(string key, string text);
}

/// <summary>Answers for keys that have no text.</summary>
public interface IMissingLocalizationEntryHandler
{
    string GetText(ILocalizationService service, string key);
}

/// <summary>Gives the text of a key in the language that is set.</summary>
public interface ILocalizationService
{
    IMissingLocalizationEntryHandler? MissingLocalizationEntryHandler { get; set; }
    void Import(string locale, IEnumerable<ILocalizationEntry> entries);
    void ImportModel(ILocalizationModel model);
    string GetText(string key);
    IEnumerable<string> GetSupportedLocales();
    void AddProcessor(string locale, ILocalizationTextProcessor processor);
    void SetLocale(string locale);
    string GetLocale();
}
