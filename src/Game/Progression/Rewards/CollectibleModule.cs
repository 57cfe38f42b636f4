namespace Pelmora.Progression.Rewards;

/// <summary>The picture of something to collect, as an entry of a list.</summary>
public sealed class CollectibleModule : DialogModule
{
    public required Image Icon { get; set; }
}
