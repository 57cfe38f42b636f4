using Pelmora.Engine.Texts;

namespace Pelmora.Presentation.Localization;

/// <summary>What kind of computer the game runs on.</summary>
public enum PlatformKind
{
    Windows,
    Mac,
    Linux,
    Android,
    IPhone,
}

/// <summary>Shows words that fit the computer, such as the name of its own store.</summary>
public sealed class PlatformText : Component
{
    public required Text UIText { get; set; }

    /// <summary>Of several that fit, the last one counts.</summary>
    public IReadOnlyList<PlatformTextSetting> Settings { get; set; } = [];

    public static PlatformKind Current =>
        OperatingSystem.IsWindows() ? PlatformKind.Windows :
        OperatingSystem.IsMacOS() ? PlatformKind.Mac :
        OperatingSystem.IsAndroid() ? PlatformKind.Android :
        OperatingSystem.IsIOS() ? PlatformKind.IPhone :
        PlatformKind.Linux;

    protected override void OnStart()
    {
        foreach (var setting in Settings.Where(setting => setting.Platforms.Contains(Current)))
        {
            if (setting.LocalizationId.Length > 0)
                UIText.SetLocalizedText(setting.LocalizationId);
            else
                UIText.Content = setting.Text;
        }
    }
}

/// <summary>The words for some kinds of computers: a text as it is, or the key of one in all languages.</summary>
public sealed class PlatformTextSetting
{
    public IReadOnlyList<PlatformKind> Platforms { get; set; } = [];
    public string Text { get; set; } = "";
    [NamesText] public string LocalizationId { get; set; } = "";
}
