/*
 * Picks a deck by its id and lays it out. DetermineThemeId only yields an id; UseDeck makes that
 * the current deck, changes the pictures and swaps the surroundings, and Deck and SelectedDeck
 * report it from then on. CheckDecks stands apart and only logs the levels that a deck cannot
 * fill.
 */
namespace Pelmora.Activities.Learning.Matching;

/// <summary>Which deck of cards lies on the blanket.</summary>
public sealed class CardDecks(MatchingLocation game)
{
    private MatchingGameThemeConfiguration? _themeConfiguration;
    private Node? _surroundings;

    public string SelectedDeck => Deck.ThemeId;

    /// <summary>
    /// Before UseDeck, or after an id that FindDeck does not know, the first configured deck
    /// counts, so that list may not be empty.
    /// </summary>
    public MatchingGameThemeConfiguration Deck => _themeConfiguration ?? game.ThemeConfigurations[0];

    private static Chance Chance => App.Current.Get<Chance>();

    /// <summary>
    /// The deck that was asked for, else that of the season, else any. A name that no deck bears is passed over.
    /// </summary>
    public string DetermineThemeId()
    {
        var wanted = game.LocationStateInfo.Get(DestinationKey.ThemeId);
        var now = Managers.TimeManager.LocalNow;
        var seasonal = game.ScheduledThemeConfigurations.Where(season => season.Holds(now)).Select(
            season => season.ThemeConfiguration.ThemeId);
        // The wish stands before the seasonal ids, and FindDeck drops unknown ones: with an
        // unknown wish and one known season, the season wins.
        return seasonal.Prepend(wanted).FirstOrDefault(id => FindDeck(id) != null)
            ?? Chance.Pick(game.ThemeConfigurations).ThemeId;
    }

    public void UseDeck(string themeId)
    {
        _themeConfiguration = FindDeck(themeId);
        game.BackgroundWithPattern.Picture = Deck.BackgroundWithPattern;
        game.BackgroundWithoutPattern.Picture = Deck.BackgroundWithoutPattern;
        game.DeckSelectorImage.Picture = Deck.DeckSprite;
        // The old surroundings go first, or both would stand on the ground.
        _surroundings?.Destroy();
        _surroundings = Deck.Surroundings.Spawn(game.Ground);
    }

    public void CheckDecks()
    {
        foreach (var deck in game.ThemeConfigurations)
        {
            var dealer = new MatchingDealer(deck.CardFronts, Chance);
            foreach (var level in game.ClassicLevels.Concat(game.VersusLevels).Where(level => !dealer.Suffices(level)))
                Log.Warning(
                    $"The deck '{deck.ThemeId}' lacks cards for the level {level.GridKey}, dealing equal pictures instead");
        }
    }

    private MatchingGameThemeConfiguration? FindDeck(string themeId) =>
        game.ThemeConfigurations.FirstOrDefault(deck => deck.ThemeId == themeId);
}
