using Pelmora.Engine.Audio;

namespace Pelmora.Activities.Learning.Matching;

/// <summary>A deck: its cards, the blanket that they lie on, and perhaps a film that introduces it.</summary>
public sealed class MatchingGameThemeConfiguration : IAsset<MatchingGameThemeConfiguration>
{
    public static string Kind => nameof(MatchingGameThemeConfiguration);

    public string ThemeId { get; set; } = "";

    /// <summary>Empty for a deck without a film.</summary>
    public string IntroVideoFileName { get; set; } = "";

    /// <summary>For a film that has no sound of its own.</summary>
    public Sound? IntroVideoAudioClip { get; set; }
    public required Picture BackgroundWithPattern { get; set; }
    public required Picture BackgroundWithoutPattern { get; set; }

    /// <summary>The ground around the blanket, and what lies about on it.</summary>
    public required Template Surroundings { get; set; }

    /// <summary>The stink bombs are among them.</summary>
    public IReadOnlyList<MatchingCardSpriteEntry> CardFronts { get; set; } = [];
    public required Picture CardBack { get; set; }
    public required Picture DeckSprite { get; set; }
    public required Template CardPrefab { get; set; }

    public static MatchingGameThemeConfiguration Read(AssetFile file) => ContentRecord.Read<MatchingGameThemeConfiguration>(file);
}

/// <summary>The front of a card.</summary>
public sealed class MatchingCardSpriteEntry : SpriteEntry
{
    public const string BombId = "bomb";

    /// <summary>Pictures that have one of these in common belong together.</summary>
    public IReadOnlyList<string> Attributes { get; set; } = [];

    public bool IsBomb => Id == BombId;
}

/// <summary>The deck of a season, from the midnight that begins its first day to the one that begins the end date.</summary>
public sealed class ScheduledMatchingGameThemeConfiguration
{
    public required MatchingGameThemeConfiguration ThemeConfiguration { get; set; }
    public required DateOnly StartDate { get; set; }
    public required DateOnly EndDate { get; set; }

    public bool Holds(DateTime localTime) => DateOnly.FromDateTime(localTime) is var day && StartDate <= day && day < EndDate;
}
