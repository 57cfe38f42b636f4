namespace Pelmora.Frame.Locations;

/// <summary>One way from a map to another location.</summary>
public sealed record LocationNavSetting
{
    /// <summary><see cref="GameSection.NONE"/> leaves the section as it is.</summary>
    public GameSection Section { get; set; }
    [NamesLocation] public string Location { get; set; } = "";

    /// <summary>What the map's camera turns to.</summary>
    public Node? NavTarget { get; set; }
    public BoundEvent OnSelect { get; } = new();
}
