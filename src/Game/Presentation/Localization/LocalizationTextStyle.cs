using Pelmora.Engine.Texts;

namespace Pelmora.Presentation.Localization;

/// <summary>The fonts in which languages are written, for those that the game's own font cannot write well.</summary>
public sealed class LocalizationTextStyle : IAsset<LocalizationTextStyle>
{
    public static string Kind => nameof(LocalizationTextStyle);

    public IReadOnlyList<LocalizationTextConfiguration> Configurations { get; set; } = [];

    public static LocalizationTextStyle Read(AssetFile file) => ContentRecord.Read<LocalizationTextStyle>(file);

    public LocalizationTextConfiguration? GetTextConfiguration(string locale) =>
        Configurations.FirstOrDefault(one => one.Locale == locale);
}

/// <summary>How one language is written.</summary>
public sealed class LocalizationTextConfiguration
{
    public string Locale { get; set; } = "";

    /// <summary>Only for those who lay out a page; letters find their direction by themselves.</summary>
    public bool RightToLeft { get; set; }

    /// <summary>None keeps the font that a text has.</summary>
    public Font? Font { get; set; }
}
