namespace Pelmora.Presentation.Themes;

/// <summary>How a season looks.</summary>
public sealed class ThemeDecorDefinition : IAsset<ThemeDecorDefinition>
{
    public static string Kind => nameof(ThemeDecorDefinition);

    /// <summary>The colours of all five sections; with any other number they keep their own.</summary>
    public IReadOnlyList<GameSectionInfo> SectionsInfo { get; set; } = [];

    /// <summary>The pattern on the walls of the activity maps.</summary>
    public IReadOnlyList<Picture> ActivityMapIcons { get; set; } = [];
    public bool RotateActivtyMapIcons { get; set; }
    public float MinActivityMapIconScale { get; set; } = 1;
    public float MaxActivityMapIconScale { get; set; } = 1;
    public IReadOnlyList<ThemeSceneDressing> SceneDressing { get; set; } = [];

    public static ThemeDecorDefinition Read(AssetFile file) => ContentRecord.Read<ThemeDecorDefinition>(file);
}

/// <summary>What a season adds to one location.</summary>
public sealed class ThemeSceneDressing
{
    /// <summary>The name of the location.</summary>
    [NamesLocation] public required string SceneName { get; set; }
    public required Template SceneDressing { get; set; }
}
