namespace Pelmora.Presentation.Themes;

/// <summary>The seasons for which the game dresses up, and when they are.</summary>
[DataAsset("ThemeCalendar")]
public sealed class ThemesData : DataFile
{
    /// <summary>The reference of a window is the id of its theme.</summary>
    [NamesEntry(nameof(Themes), In = nameof(ScheduleData.Reference))] public SchedulesData Schedule = new();
    public List<ThemeData> Themes = [];
}

/// <summary>What a season brings along.</summary>
public sealed class ThemeData : BaseData
{
    /// <summary>One of <see cref="ThemeType"/>, in exactly its letters.</summary>
    public string ThemeName = "";

    /// <summary>The name of its <see cref="ThemeDecorDefinition"/>.</summary>
    [NamesAsset<ThemeDecorDefinition>] public string DecorAsset = "";

    /// <summary>The news that announce it.</summary>
    public string NewsFeedId = "";
    public string Type = "";
    [NamesAsset<Texture>(MayBeEmpty = true)] public string DanceOffBackground = "";
    [NamesAsset<Texture>(MayBeEmpty = true)] public string DressUpBackground = "";
    [NamesAsset<Texture>(MayBeEmpty = true)] public string DressUpPlatform = "";

    /// <summary>Three, four, six or eight hexadecimal digits.</summary>
    public string DanceOffBackgroundColor = "";

    /// <summary>The child has these while the season lasts.</summary>
    public List<UnlockData> Unlocks = [];

    /// <summary>The child can win these for good.</summary>
    public List<UnlockData> Rewards = [];
}
