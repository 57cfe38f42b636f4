namespace Pelmora.Content.DataFiles;

/// <summary>
/// All colours of the game, and which of them each place offers. Some callers take a colour by its place in the list, so the
/// id of a colour is its place, and there are at least 72.
/// </summary>
public sealed class ColorsData : DataFile
{
    public List<SwatchData> Colors = [];

    public List<string> BasicColors = [];
    public List<string> StampColors = [];
    public List<string> EggColors = [];
    public List<string> ColorPopColors = [];
    public List<string> CrayonSortColors = [];
    public List<string> ColorBotsColors = [];
    public List<string> ShapesColors = [];
    public List<string> LettersColors = [];
    public List<string> GlitterDotColors = [];
    public List<string> GlowColors = [];
}

/// <summary>A colour that a child can take.</summary>
public sealed class SwatchData : BaseInventoryData
{
    public string Name = "";

    /// <summary>As RRGGBB.</summary>
    public string Color = "";

    /// <summary>The template that shows it, when it is not the one of its list.</summary>
    public string Module = "";

    /// <summary>The sound of taking it.</summary>
    public string Audio = "";

    /// <summary>The tool that comes with it. <see cref="ToolType.None"/> takes on the tool of the drawer that it lies in.</summary>
    public ToolType ToolType;

    /// <summary>The colour itself; clear when the text is none.</summary>
    public Engine.Values.Color ToColor() => Engine.Values.Color.TryParse(Color, out var color) ? color : Engine.Values.Color.Clear;
}
