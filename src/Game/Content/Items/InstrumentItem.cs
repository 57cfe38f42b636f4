/*
 * Holds an instrument's prefab, sound and icon, each null until its load delivers it.
 */
namespace Pelmora.Content.Items;

/// <summary>A musical instrument.</summary>
public sealed class InstrumentItem : BaseInventoryData
{
    public Template? InstrumentPrefab { get; set; }
    public AudioItem? InstrumentAudio { get; set; }
    public Picture? Icon { get; set; }
}
