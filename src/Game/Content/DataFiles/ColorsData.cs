namespace Pelmora.Content.DataFiles;

/// <summary>
/// All colours of the game, and which of them each place offers. Some callers take a colour by its place in the list, so the
/// id of a colour is its place, and there are at least 72.
/// </summary>
public sealed class ColorsData : DataFile
{
    public List<SwatchData> Colors = [];

    [NamesEntry(nameof(Colors))] public List<string> BasicColors = [];
    [NamesEntry(nameof(Colors))] public List<string> StampColors = [];
    [NamesEntry(nameof(Colors))] public List<string> EggColors = [];
    [NamesEntry(nameof(Colors))] public List<string> ColorPopColors = [];
    [NamesEntry(nameof(Colors))] public List<string> CrayonSortColors = [];
    [NamesEntry(nameof(Colors))] public List<string> ColorBotsColors = [];
    [NamesEntry(nameof(Colors))] public List<string> ShapesColors = [];
    [NamesEntry(nameof(Colors))] public List<string> LettersColors = [];
    [NamesEntry(nameof(Colors))] public List<string> GlitterDotColors = [];
    [NamesEntry(nameof(Colors))] public List<string> GlowColors = [];
}

/// <summary>A colour that a child can take.</summary>
public sealed class SwatchData : BaseInventoryData
{
    public string Name = "";

    /// <summary>As RRGGBB.</summary>
    [NamesColor] public string Color = "";

    /// <summary>The template that shows it, when it is not the one of its list.</summary>
    [NamesAsset<Template>(MayBeEmpty = true)] public string Module = "";

    /// <summary>The sound of taking it.</summary>
    [NamesSound(MayBeEmpty = true)] public string Audio = "";

    /// <summary>
    /// The tool that comes with it. <see cref="ToolType.None"/> takes on the tool of the drawer that it lies in.
    /// </summary>
    public ToolType ToolType;

    /// <summary>The colour itself; clear when the text is none.</summary>
    public Engine.Values.Color ToColor() =>
        Engine.Values.Color.TryParse(Color, out var color) ? color : Engine.Values.Color.Clear;
}
