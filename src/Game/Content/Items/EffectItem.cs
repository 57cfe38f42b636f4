namespace Pelmora.Content.Items;

/// <summary>Something that the wand conjures up; see <see cref="EffectData"/>.</summary>
public sealed class EffectItem : BaseInventoryData
{
    public Template? SpawnEffect { get; set; }
    public Template? FollowEffect { get; set; }
    public Picture? Thumb { get; set; }
    public string BrushId { get; set; } = "";
    public float FollowEffectKillDelay { get; set; }
}
