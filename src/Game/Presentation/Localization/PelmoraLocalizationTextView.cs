using System.Globalization;

namespace Pelmora.Presentation.Localization;

/// <summary>
/// Shows a text of the game. The text may have places for values, "{0}", "{1}" and so on, and "\n" where a new line begins.
/// </summary>
public sealed class PelmoraLocalizationTextView : LocalizationTextView
{
    private object[] _insertedStrings = [];

    /// <summary>They are put in when the text is shown the next time; without any, those from before stay.</summary>
    public void SetInsertedStrings(params object[] values)
    {
        if (values.Length > 0)
            _insertedStrings = [.. values.Select(value => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "")];
    }

    protected override string GetText(LocalizationService service)
    {
        var text = Managers.LocalizationManager.GetText(LocalizationId);
        return Insert(text).Replace("\\n", "\n", StringComparison.Ordinal);
    }

    private string Insert(string text)
    {
        try
        {
            return _insertedStrings.Length > 0 ? string.Format(CultureInfo.InvariantCulture, text, _insertedStrings) : text;
        }
        catch (FormatException)
        {
            Log.Error($"The text of '{LocalizationId}' has no places for {_insertedStrings.Length} values: {text}");
            return text;
        }
    }
}
