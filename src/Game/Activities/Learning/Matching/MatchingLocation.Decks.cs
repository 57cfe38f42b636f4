/*
 * Chooses the deck and dresses the scene with it. DetermineThemeId finds a name when the mode
 * screen opens, OnSelectDeck takes one from the dialog, and both end in UseDeck, which swaps the
 * backgrounds, the button picture and the surroundings. A choice is also written to the location's
 * state, where DetermineThemeId looks first. A deck with a film plays it after it has been chosen.
 */
using Pelmora.Engine.Audio;

namespace Pelmora.Activities.Learning.Matching;

// Which deck lies on the blanket.
public sealed partial class MatchingLocation
{
    private const string ThemeKey = "ThemeId";
    [NamesDialog] private const string DeckDialog = "DeckSelectionDialog";
    [NamesDialog] private const string FilmDialog = "SingleVideoDialog";

    private MatchingGameThemeConfiguration? _themeConfiguration;
    private Node? _surroundings;

    public required IReadOnlyList<MatchingGameThemeConfiguration> ThemeConfigurations { get; set; }
    public IReadOnlyList<ScheduledMatchingGameThemeConfiguration> ScheduledThemeConfigurations { get; set; } = [];
    public required Sprite BackgroundWithoutPattern { get; set; }

    /// <summary>Fades in for a game.</summary>
    public required Sprite BackgroundWithPattern { get; set; }

    /// <summary>Holds the surroundings of the deck.</summary>
    public required Node Ground { get; set; }
    public required Node DeckSelectorButton { get; set; }
    public required Image DeckSelectorImage { get; set; }

    public string SelectedDeck => Deck.ThemeId;

    /// <summary>
    /// Falls back to the first deck, so there must be at least one.
    /// </summary>
    private MatchingGameThemeConfiguration Deck => _themeConfiguration ?? ThemeConfigurations[0];

    /// <summary>The deck that was asked for, else that of the season, else any. A name that no deck bears is passed over.</summary>
    public string DetermineThemeId()
    {
        var wanted = LocationStateInfo.Get(DestinationKey.ThemeId);
        var now = Managers.TimeManager.LocalNow;
        var seasonal = ScheduledThemeConfigurations.Where(season => season.Holds(now)).Select(season => season.ThemeConfiguration.ThemeId);
        // The wanted name goes before the seasonal ones, and the first that FindDeck knows wins. A
        // seasonal deck therefore has to be in ThemeConfigurations too. If none is left, chance
        // picks.
        return seasonal.Prepend(wanted).FirstOrDefault(id => FindDeck(id) != null) ?? Chance.Pick(ThemeConfigurations).ThemeId;
    }

    public void OnDeckSelectorPressed()
    {
        // Once a mode is chosen the deck stays as it is.
        if (_level != null || IsLeaving)
            return;
        Sounds.PlaySound("General_Button_Press");
        ShowDialog<DeckSelectionDialog>(DeckDialog, dialog => dialog.Initialize(ThemeConfigurations, this), canvas: "Dialog");
    }

    public void OnSelectDeck(string themeId)
    {
        LocationStateInfo.Set(DestinationKey.ThemeId, themeId);
        UseDeck(themeId);
        // Without a film the dialog closes at once; otherwise ShowVideoRoutine closes it later.
        if (Deck.IntroVideoFileName.Length == 0)
            Managers.DialogManager.Remove(DeckDialog);
        else
            Run(ShowVideoRoutine(Deck.IntroVideoFileName, Deck.IntroVideoAudioClip));
    }

    private IEnumerator<Step> ShowVideoRoutine(string fileName, Sound? sound)
    {
        SingleVideoDialog? film = null;
        ShowDialog<SingleVideoDialog>(FilmDialog, canvas: "Dialog", setUp: dialog =>
        {
            film = dialog;
            (dialog.ShowCloseButton, dialog.VideoURL) = (false, Path.Combine(App.Current.Settings.ContentFolder, "IP", fileName));
        });
        // The film's dialog is set up through a callback, so the deck dialog stays until that has
        // run and there is something to take its place.
        yield return Step.Until(() => film != null);
        Managers.DialogManager.Remove(DeckDialog);
        if (sound != null)
            Sounds.PlaySoundClip(sound);
        // Ends when the film's dialog is gone or reports that it has exited, whichever comes
        // first.
        yield return Step.Until(() => !film.Exists() || film.IsExited);
        yield return Step.Seconds(0.5f);
    }

    private MatchingGameThemeConfiguration? FindDeck(string themeId) => ThemeConfigurations.FirstOrDefault(deck => deck.ThemeId == themeId);

    private void UseDeck(string themeId)
    {
        // An unknown name leaves null here, and the lines below then show the first deck.
        _themeConfiguration = FindDeck(themeId);
        BackgroundWithPattern.Picture = Deck.BackgroundWithPattern;
        BackgroundWithoutPattern.Picture = Deck.BackgroundWithoutPattern;
        DeckSelectorImage.Picture = Deck.DeckSprite;
        // The surroundings belong to this class: the old ones go before the new ones are spawned,
        // or both would lie on the ground.
        _surroundings?.Destroy();
        _surroundings = Deck.Surroundings.Spawn(Ground);
    }

    private void CheckDecks()
    {
        // Only warns: such a level can still be played, with equal pictures where matching ones
        // are lacking.
        foreach (var deck in ThemeConfigurations)
        {
            var dealer = new MatchingDealer(deck.CardFronts, Chance);
            foreach (var level in ClassicLevels.Concat(VersusLevels).Where(level => !dealer.Suffices(level)))
                Log.Warning($"The deck '{deck.ThemeId}' lacks cards for the level {level.GridKey}, dealing equal pictures instead");
        }
    }
}
