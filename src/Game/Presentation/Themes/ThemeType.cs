namespace Pelmora.Presentation.Themes;

/// <summary>The seasons that the game knows by name.</summary>
public enum ThemeType
{
    None,
    Halloween,
    ValentinesDay,
    Spring,
    Christmas,
    Fall,
    Thanksgiving,
    Mermaids,
    Sharks,
    School,
    Winter,
    Camp,
}
