using Pelmora.Engine.Files;

namespace Pelmora.Presentation.Localization;

/// <summary>A string table of the content.</summary>
public sealed class LocalizationData : IAsset<LocalizationData>, ILocalizationModel
{
    public LocalizationModel Model = new();
    public string LastUpdated = "";

    public static string Kind => "string table";

    string ILocalizationModel.GroupName => Model.GroupName;
    string ILocalizationModel.Locale => Model.Locale;
    IEnumerable<ILocalizationEntry> ILocalizationModel.Entries => Model.Entries;

    public static LocalizationData Read(AssetFile file) => RecordJson.Read<LocalizationData>(file.Bytes);
}

/// <summary>The texts of one group in one language, as they are stored.</summary>
public sealed class LocalizationModel : ILocalizationModel
{
    public string GroupName = "General";
    public string Locale = "en-US";
    public List<LocalizationEntry> Entries = [];

    string ILocalizationModel.GroupName => GroupName;
    string ILocalizationModel.Locale => Locale;
    IEnumerable<ILocalizationEntry> ILocalizationModel.Entries => Entries;
}

/// <summary>One text, as it is stored.</summary>
public sealed class LocalizationEntry : ILocalizationEntry
{
    public string Id = "";
    public string Text = "";

    /// <summary>Somebody who speaks the language has read it.</summary>
    public bool IsVerified;

    string ILocalizationEntry.Id => Id;
    string ILocalizationEntry.Text => Text;
}
