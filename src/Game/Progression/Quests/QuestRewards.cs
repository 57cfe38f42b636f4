namespace Pelmora.Progression.Quests;

/// <summary>A sticker that the book can hold.</summary>
public sealed class QuestRewards
{
    public required Texture Texture { get; set; }

    /// <summary>The quest or event that it is earned with.</summary>
    [NamesEntry<StickersData>(nameof(StickersData.Stickers))] public required string QuestID { get; set; }
}
