namespace Pelmora.Activities.Learning.Matching;

/// <summary>A deck as an item of a carousel.</summary>
public sealed class DeckData : BaseInventoryData
{
    public required Picture DeckSprite { get; init; }

    /// <summary>It is the one on the blanket now.</summary>
    public bool Selected { get; init; }
}

/// <summary>Shows all decks in a row, and tells the card game which one the child wants.</summary>
public sealed class DeckSelectionDialog : DialogController
{
    private const float DeckSpacing = 512;

    private MatchingLocation? _location;

    public required InfiniteScroll DeckScroll { get; set; }
    public required AspectScaler AspectScaler { get; set; }

    /// <summary>A deck was chosen, or the dialog is closing.</summary>
    public bool Exiting { get; set; }

    public static int NumberOfDefaultSlots => WorldEnvironment.S_Env_Camera?.Aspect switch
    {
        > 2.15f => 5,
        > 1.76f => 4,
        _ => 3,
    };

    public void Initialize(IReadOnlyList<MatchingGameThemeConfiguration> decks, MatchingLocation location)
    {
        _location = location;
        DeckScroll.FillToFit(() => Fill(decks, location.SelectedDeck));
    }

    public void OnSelectDeck(string id) => _location?.OnSelectDeck(id);

    public void OnBackButtonPressed()
    {
        Exiting = true;
        Managers.DialogManager.Remove(Name);
    }

    protected override void OnInitialize() => DeckScroll.ScrollingIsEnabled = true;

    private void Fill(IReadOnlyList<MatchingGameThemeConfiguration> decks, string selected)
    {
        if (NumberOfDefaultSlots >= decks.Count)
            DeckScroll.Width = decks.Count;
        DeckScroll.HorzSpacing = AspectScaler.ScaleAmount(App.Current.Get<Screen>().Aspect) * DeckSpacing;
        DeckData[] items = [.. decks.Select(
            deck => new DeckData { Id = deck.ThemeId, DeckSprite = deck.DeckSprite, Selected = deck.ThemeId == selected })];
        DeckScroll.SetItems(items, this, InvType.None, "DeckDisplayModule", items.FirstOrDefault(deck => deck.Selected));
    }
}
