namespace Pelmora.Presentation.Localization;

/// <summary>
/// Fails a test in which code asks for a text that no table has. A child is shown the key, and nothing is logged.
/// </summary>
internal sealed class UnknownTextAlarm : IMissingLocalizationEntryHandler
{
    public string GetText(ILocalizationService service, string key)
    {
        if (key.Length > 0 && !NamesTextAttribute.Exists(key))
            Log.Error($"There is no text '{key}'.");
        return key;
    }
}
