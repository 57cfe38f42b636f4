/*
 * Holds the pictures, templates and colours of treats and of flavours, as two separate kinds of
 * inventory item. Pictures, templates and the texture are null until set, while the three flavour
 * colours start as white.
 */
namespace Pelmora.Content.Items;

/// <summary>Something that pets eat.</summary>
public sealed class PetTreatItem : BaseInventoryData
{
    public Picture? Icon { get; set; }
    public Picture? Thumbnail { get; set; }
    public Template? TreatPrefab { get; set; }
}

/// <summary>What it tastes of.</summary>
public sealed class PetTreatFlavorItem : BaseInventoryData
{
    public Picture? Icon { get; set; }
    public Picture? Icon2 { get; set; }
    public Picture? Background { get; set; }
    public Picture? Particle { get; set; }
    public Color BaseColor { get; set; } = Color.White;
    public Color AccentColor { get; set; } = Color.White;
    public Color ShadeColor { get; set; } = Color.White;
    public Texture? TreatTexture { get; set; }
    public Template? EffectsPrefab { get; set; }
}
