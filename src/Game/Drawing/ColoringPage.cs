namespace Pelmora.Drawing;

/// <summary>A page of a colouring book.</summary>
public sealed class ColoringPage
{
    public string Id { get; set; } = "";

    /// <summary>The line art, which may be a mesh, and the regions between the lines.</summary>
    public string Asset { get; set; } = "";
    public string RegionsAsset { get; set; } = "";
    public bool Vector { get; set; }
    public ColoringType OriginType { get; set; }
}
