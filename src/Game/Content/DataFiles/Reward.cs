namespace Pelmora.Content.DataFiles;

/// <summary>A prize that was chosen for the child.</summary>
public sealed class Reward
{
    /// <summary>The content item; "Egg" for an egg.</summary>
    public string Id { get; set; } = "";
    public InvType Type { get; set; }
}
