namespace Pelmora.Content.DataFiles;

/// <summary>A deck of cards as it stands in the list that a child chooses from. Its id is that of its theme.</summary>
public sealed class DeckData : BaseInventoryData
{
    public Picture? DeckSprite { get; set; }

    /// <summary>It is the one in use.</summary>
    public bool Selected { get; set; }
}
