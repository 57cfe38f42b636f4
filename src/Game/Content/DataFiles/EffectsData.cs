namespace Pelmora.Content.DataFiles;

/// <summary>What the wand conjures up.</summary>
public sealed class EffectsData : DataFile
{
    public List<EffectData> Effects = [];

    /// <summary>The first in the child's hand.</summary>
    [NamesEntry(nameof(Effects))] public string Default = "";
}

public sealed class EffectData : BaseData
{
    /// <summary>The template that stays where the wand has been.</summary>
    [NamesAsset<Template>(MayBeEmpty = true)] public string SpawnEffect = "";

    /// <summary>The template that follows the finger.</summary>
    [NamesAsset<Template>(MayBeEmpty = true)] public string FollowEffect = "";
    [NamesEntry<BrushesData>(nameof(BrushesData.Brushes))] public string BrushId = "";
    [NamesAsset<Picture>] public string Thumb = "";

    /// <summary>How long the follower stays after the stroke, in seconds.</summary>
    public float FollowEffectKillDelay;
}
