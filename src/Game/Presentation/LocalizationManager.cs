using Pelmora.Engine.Files;

namespace Pelmora.Presentation;

/// <summary>Gives the texts of the game in the language that was chosen.</summary>
public sealed class LocalizationManager : ManagerBase
{
    private readonly Dictionary<string, string> _texts = [];

    public override IEnumerator<Step> RunInitialization()
    {
        foreach (var name in Assets.Current.NamesOf<TextAsset>().Where(name => name.EndsWith("_en-US", StringComparison.Ordinal)))
        {
            foreach (var entry in RecordJson.Read<StringTable>(Assets.Current.Find<TextAsset>(name)!.Text).Entries)
                _texts[entry.Id] = entry.Text;
        }

        return base.RunInitialization();
    }

    /// <summary>The text, or the key itself when it has none.</summary>
    public string GetText(string key) => _texts.GetValueOrDefault(key, key);
}

/// <summary>The texts of one group in one language.</summary>
public sealed class StringTable
{
    public string GroupName = "";
    public string Locale = "";
    public List<StringEntry> Entries = [];
}

public sealed class StringEntry
{
    public string Id = "";
    public string Text = "";
    public bool IsVerified;
}
