/*
 * Holds the type, colour and icon of one activity; unset, the colour is black.
 */
namespace Pelmora.Content.Items;

/// <summary>Something that pets ask for.</summary>
public sealed class PetActivityItem : BaseInventoryData
{
    public PetActivityType PetActivityType { get; set; }
    public Color Color { get; set; } = Color.Black;
    public Picture? Icon { get; set; }
}
