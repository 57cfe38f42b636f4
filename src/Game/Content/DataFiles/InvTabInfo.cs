namespace Pelmora.Content.DataFiles;

/// <summary>A tab of the page on which those who try the game out see all items.</summary>
public sealed class InvTabInfo
{
    public string Label { get; set; } = "";
    public string Id { get; set; } = "";
}
