/*
 * Accepts a key when at least one LocalizationData table has an entry whose Id equals it,
 * searching the tables anew on each call.
 */
namespace Pelmora.Presentation.Localization;

/// <summary>The key of a text.</summary>
public sealed class NamesTextAttribute : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) => Exists(name) ? null : $"no text '{name}'";

    public static bool Exists(string key) => Assets.Current.NamesOf<LocalizationData>()
        .Any(table => Assets.Current.Find<LocalizationData>(table)?.Model.Entries.Exists(entry => entry.Id == key) == true);
}
