using System.Diagnostics.CodeAnalysis;
using Pelmora.Engine.Texts;

namespace Pelmora.Presentation.Localization;

/// <summary>Lets code show a text by its key.</summary>
public static class LocalizationExtensions
{
    /// <summary>Shows a text that follows the language from now on.</summary>
    /// <param name="inserted">the values for "{0}", "{1}" and so on</param>
    [return: NotNullIfNotNull(nameof(text))]
    public static PelmoraLocalizationTextView? SetLocalizedText(
        this IText? text, string key, bool toUpper = false, params object[] inserted)
    {
        if (text is not Component component)
            return null;
        var view = component.Node.FindOrAdd<PelmoraLocalizationTextView>();
        view.SetInsertedStrings(inserted);
        view.ToUpperInvariant = toUpper;
        view.LocalizationId = key;
        return view;
    }
}
