/*
 * Covers the matching game from the dealer's rules to whole rounds on the table. Deals are checked
 * directly over many seeds, while rounds alone, for two children and against the computer are
 * played by touch. The Begin helper leads from the visit to a table of dealt cards; tests that
 * need another grid visit first, change the level and only then choose a mode, since that choice
 * starts the deal. Others cover the way back, the choice of deck and the layout after a resize.
 */
using Pelmora.Activities.Learning.Matching;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Effects;
using Pelmora.Engine.Running;
using Pelmora.Tests.Activities.Pet;
using static Pelmora.Testing.CardPairs;

namespace Pelmora.Tests.Activities.Learning.Matching;

public sealed class MatchingTests() : Outing<MatchingLocation>("MatchingGame")
{
    [Test]
    public void EveryDealFillsItsGridWithPairsThatCannotBeMixedUp()
    {
        Visit();
        var (decks, levels) = (Place.ThemeConfigurations, Place.ClassicLevels.Concat(Place.VersusLevels).ToArray());
        for (var seed = 0; seed < 10_000; seed++)
        {
            // The remainder picks the deck and the quotient the level, so each deck meets each
            // level. With three decks, seeds 0 to 2 share the first level and seeds 3 to 5 the
            // next.
            var level = levels[seed / decks.Count % levels.Length];
            var deal = new MatchingDealer(decks[seed % decks.Count].CardFronts, new(seed)).Deal(level);
            var fronts = deal.Select(card => card.Front).Where(front => !front.IsBomb).ToArray();
            // Cells outside the grid are dropped and doubles merged, so a misplaced card makes the
            // count fall short of CardCount.
            var cells = deal.Select(card => card.Cell).Where(cell => cell.Column < level.Columns && cell.Row < level.Rows);
            // A front is counted among its own matches, so 2 means itself and exactly one partner;
            // a third match would let pairs be mixed up. In an exact level both partners share an
            // id, which gives half as many ids as fronts, while in other levels each front has its
            // own.
            var isSound = cells.Distinct().Count() == level.CardCount && deal.Count - fronts.Length == level.NumberOfBombs
                && fronts.All(
                    one => fronts.Count(other => MatchingDealer.IsPair(one.Id, one.Attributes, other.Id, other.Attributes)) == 2)
                && fronts.DistinctBy(front => front.Id)
                    .Count() == fronts.Length / (level.MatchingType == MatchingType.Exact ? 2 : 1);
            if (!isSound)
                Assert.Fail($"Seed {seed} deals {string.Join(' ', deal.Select(card => card.Front.Id))}");
        }
    }

    [Test]
    public void ASmallDeckMakesDoAndAnOddGridIsRefused()
    {
        Visit();
        var dealer = new MatchingDealer([.. Place.ThemeConfigurations[0].CardFronts.Take(2)], new Chance(1));
        var level = new MatchingGameLevel { GridSize = new(4, 3), MatchingType = MatchingType.Content, NumberOfBombs = 2 };

        Assert.That(dealer.Suffices(level), Is.False);
        // The two fronts have to fill all 4 × 3 = 12 places. A single id across all twelve also
        // shows that the two bombs asked for do not appear under an id of their own.
        Assert.That(dealer.Deal(level).CountBy(card => card.Front.Id).Single().Value, Is.EqualTo(12));
        // Nine cards cannot be split into pairs, so the dealer throws instead of leaving one over.
        Assert.That(() => dealer.Deal(new() { GridSize = new(3, 3) }), Throws.TypeOf<InvalidDataException>());
    }

    [TestCase(null, "6", "ColorMatch_AfterGame", TestName = "The first result is kept without ado")]
    [TestCase("7", "6", "ColorMatch_BestScore", TestName = "Fewer flips are a new best")]
    [TestCase("4", "4", "ColorMatch_AfterGame", TestName = "More flips leave the best alone")]
    [TestCase("1", "6", "ColorMatch_AfterGame", TestName = "An impossible best does not count")]
    public void ARoundAlone(string? before, string after, string said)
    {
        if (before != null)
            SaveUtil.Misc.DataSet.SetValue("2x2", before);
        Begin("Classic");
        // This mismatch costs two flips and finding both pairs four, hence the result of 6. A 2x2
        // grid cannot be cleared in fewer than four flips, which is why a stored best of 1 is
        // ignored.
        Play.TurnCards(Pictures[0], Pictures[2]);
        // The pictures are copied before the pairs are found, so that the dealt cards can be
        // compared with those on display afterwards.
        var dealt = Pictures.Select(card => card.Front.Picture).ToArray();
        Play.FindAllPairs();

        var found = Place.FoundPairs.Node.FindAll<MatchingFoundPair>();
        Assert.That(found.SelectMany(pair => new[] { pair.First.Picture, pair.Second.Picture }), Is.EquivalentTo(dealt));
        Assert.That(SaveUtil.Misc.DataSet.GetValue("2x2"), Is.EqualTo(after));
        Assert.That(Play.Sounds, Has.Some.StartWith(said));
        Assert.That(Place.Node.FindAll<Particles>().Any(), Is.EqualTo(said == "ColorMatch_BestScore"), "confetti");
        Assert.That(Completed, Is.EqualTo(["MatchingGame"]));
        Assert.That(Dust, Is.Empty);
        Play.Tap("Deal");
        Play.Advance(0.5f);
        // The next deal is larger than the first: six cards instead of four.
        Assert.That(Pictures, Has.Length.EqualTo(6));
    }

    [Test]
    public void TheFirstCardDealtDoesNotWinTheGame()
    {
        Visit();
        Place.ClassicLevels[0].GridSize = new(6, 4);
        Touch("Classic");
        Play.Until(() => Place.Cards.Any(card => card.Active));
        // The first card is touched as soon as it is active, while others may still be on their
        // way. Of 6 × 4 = 24 cards, 23 must be active later, so turning the only card on the table
        // must not end the game.
        Play.TouchTable(Place.Cards.First(card => card.Active).Node);
        Play.Advance(4);

        Assert.That(Place.Cards.Count(card => card.Active), Is.EqualTo(23));
    }

    [TestCase(2, 2, 0.3f)]
    [TestCase(5, 2, 0.2f)]
    [TestCase(6, 5, 0.15f)]
    public void FewCardsAreLargeAndManyStillLieOnTheBlanket(int columns, int rows, float apart)
    {
        Visit();
        // The grid is changed after the visit, which provides the level, and before the mode is
        // touched, which deals from it.
        Place.ClassicLevels[0].GridSize = new(columns, rows);
        Touch("Classic");
        Play.Advance(2);
        Play.AwaitCards();

        var heights = Place.Cards.Select(card => Place.TargetCamera.WorldToViewport(card.Node.Position).Y)
            .Distinct().Order().ToArray();
        Assert.That(heights[1] - heights[0], Is.GreaterThan(apart));
        // The lowest row keeps half a step from the bottom edge, and the highest the same from
        // 0.85 of the view. For a step of 0.3, the rows must lie between 0.15 and 0.7.
        Assert.That((heights[0] > apart / 2, heights[^1] < 0.85f - apart / 2), Is.EqualTo((true, true)));
        Assert.That(Place.Cards.Average(card => card.Node.Position.X), Is.Zero.Within(0.1));
    }

    [Test]
    public void AStinkBombEndsTheTurnAndTheFriendWins()
    {
        Begin("Versus", bombs: 2);
        var first = Pictures[0];
        Play.TurnCards(first, Place.Cards.Last());
        Play.Advance(0.5f);
        // The bomb ends the turn, and the card turned before it must be back in play, not lost
        // with the bomb.
        Assert.That(first.Active, Is.True);
        Play.Advance(60);
        Assert.That(Play.Sounds.Count(sound => sound.Contains("StinkBomb") || sound == "ColorMatch_WatchOut"), Is.EqualTo(1),
            "nothing smells any more");
        Play.FindAllPairs();

        // The bomb cost the first child the turn before a pair was found, so both pairs go to the
        // friend: 0 against 2.
        Assert.That(Place.ResultDisplays.Select(one => (one.ScoreText, one.WinIndicator!.IsActive)),
            Is.EqualTo([("0", false), ("2", true)]));
        Assert.That(Play.Sounds, Does.Contain("ColorMatch_FriendsTurn"));
        Assert.That(Place.Cards, Is.Empty);
    }

    [TestCase("Versus", "ColorMatch_WellPlayed", TestName = "Two children are both praised")]
    [TestCase("Practice", "ColorMatch_YouWin", TestName = "Whoever beats the robot hears it")]
    [TestCase("Practice", "ColorMatch_RobotWins", TestName = "Whoever loses to the robot is asked for another game")]
    public void SomebodySpeaksAtTheEndOfAGameForTwo(string mode, string said)
    {
        Begin(mode);
        // To lose on purpose, the child turns the same two unlike cards whenever taps are taken,
        // so only the robot finds pairs. The other cases skip this loop and find the pairs below.
        while (said == "ColorMatch_RobotWins" && Place.GameState != GameState.Results)
        {
            if (Place.TakesTaps)
                Play.TurnCards(Pictures[0], Pictures[2], waits: false);
            Play.Advance(0.5f);
        }

        if (Place.GameState != GameState.Results)
            Play.FindAllPairs();
        Assert.That(Play.Sounds, Does.Contain(said));
    }

    [Test]
    public void WhoHasChosenTheAnimalsIsShownHowToBegin()
    {
        Visit();
        Touch("Versus");
        Play.Advance(2);
        Touch("Frog");
        Touch("Panda");
        // Sounds up to here are left out of the check, because the request to choose an animal may
        // rightly have been heard earlier.
        var heard = Play.Sounds.Count();
        Play.DoAsShown();
        Play.AwaitCards();
        Assert.That(Play.Sounds.Skip(heard), Has.None.EqualTo("ColorMatch_2PlayerAvatar"), "nothing is left to choose");
    }

    [Test]
    public void TheComputerPlaysUndisturbedAndBackLeadsOutOfItsTurn()
    {
        Begin("Practice");
        Play.TurnCards(Pictures[0], Pictures[2], waits: false);
        // After the mismatch it is the computer's turn, and a visible blocker is the sign of it.
        // The touch that follows must turn no card.
        Play.Until(() => Place.Blocker.Color.A > 0);
        Play.TouchTable(Pictures[4].Node);
        Assert.That(Place.Cards.Where(card => card.IsFaceUp), Is.Empty);
        Play.Until(() => Place.Cards.Count(card => card.IsFaceUp) == 2);

        Play.Tap("BackToModes");
        // Four seconds give the interrupted turn time to carry on by mistake. No card may come
        // back, and the blocker must be clear again.
        Play.Advance(4);
        Assert.That((Place.GameState, Place.Cards.Count(), Place.Blocker.Color.A), Is.EqualTo((GameState.ModeSelection, 0, 0f)));
        Play.Tap("LeaveCards");
        Play.Until(() => !Launch.IsShowing("MatchingGame"));
    }

    [Test]
    public void EscapeGoesBackOneScreenAndAsksNothing()
    {
        Begin("Classic");
        Escape();
        Play.Tap("Decks");
        Play.Advance(1);
        Escape();
        Play.Press("Escape");
        Play.Until(() => !Launch.IsShowing("MatchingGame"));

        // Used once from the table and once from the open deck choice, and both must end at the
        // mode selection without a dialog. Only the third Escape, pressed from there, leaves the
        // game.
        void Escape()
        {
            Play.Press("Escape");
            Play.Advance(1);
            Assert.That((Place.GameState, Managers.DialogManager.ShowingDialog), Is.EqualTo((GameState.ModeSelection, false)));
        }
    }

    [TestCase("Town", "Town")]
    [TestCase("NoSuchDeck", "Winter")]
    public void AWishBeatsTheSeason(string wanted, string deck)
    {
        // The game that the setup began is ended and another begun on a December day, because the
        // season must be set before the visit chooses a deck. A wished deck wins; an unknown one
        // falls back to Winter.
        End();
        BeginOn(new(2026, 12, 10));
        Visit((DestinationKey.ThemeId, wanted));
        Assert.That(Place.SelectedDeck, Is.EqualTo(deck));
    }

    [Test]
    public void AChosenDeckShowsItsFilmEachTimeAndStays()
    {
        Visit((DestinationKey.ThemeId, "Town"));
        // Animals is chosen twice, first with Town in the middle and then with itself already
        // there, so choosing the current deck again must also show the film.
        foreach (var before in new[] { "Town", "Animals" })
        {
            ChooseDeck("Animals", middle: before);
            Play.Advance(5);
            Assert.That(Managers.DialogManager.IsActiveUI("SingleVideoDialog"), Is.True);
            Play.Press("Escape");
            Play.Until(() => !Managers.DialogManager.IsActiveUI("SingleVideoDialog"));
            Play.Advance(1);
        }

        Touch("Classic");
        Play.Advance(1.2f);
        Play.Tap("BackToModes");
        Play.Advance(0.5f);
        Assert.That((Place.GameState, Place.SelectedDeck), Is.EqualTo((GameState.ModeSelection, "Animals")));
    }

    [Test]
    public void TheDecksFitAWindowThatChangesItsShape()
    {
        Visit();
        var screen = Play.App.Get<Screen>();
        screen.Resize(840, 360);
        Play.Tap("Decks");
        Play.Advance(1);
        var row = Managers.DialogManager.GetDialog<DeckSelectionDialog>("DeckSelectionDialog")!.DeckScroll;
        // Gliding one deck along moves the row off its starting position, so keeping the middle
        // deck through the resize cannot be mistaken for a reset.
        row.GlideBy(1);
        Play.Advance(1);
        var (middle, wide) = (row.CenterItemId, row.HorzSpacing);

        screen.Resize(512, 384);
        Play.Advance(1);
        var places = row.Container!.Children.Select(slot => slot.UseBox().Place.X).Order().ToList();
        Assert.That((row.CenterItemId, row.HorzSpacing < wide), Is.EqualTo((middle, true)));
        // The places are sorted, so neighbours can be compared whatever order the slots are in.
        // Each gap must equal the new spacing, or some slot has kept its old place.
        Assert.That(places.Zip(places.Skip(1), (one, next) => next - one), Is.All.EqualTo(row.HorzSpacing).Within(0.1));
    }

    /// <summary>
    /// Visits, starts the given mode and returns once the cards are dealt. Classic deals by itself,
    /// Practice needs one animal and Versus two before Deal is tapped. The bombs are set on the
    /// first versus level only, so they have no effect on a classic round.
    /// </summary>
    private void Begin(string mode, int bombs = 0)
    {
        Visit();
        Place.VersusLevels[0].NumberOfBombs = bombs;
        Touch(mode);
        Play.Advance(2);
        if (mode != "Classic")
        {
            Touch("Frog");
            if (mode == "Versus")
                Touch("Panda");
            Play.Tap("Deal");
        }

        Play.AwaitCards();
    }

    private void Touch(string name) => Play.TouchTable(NodeOf(name));

    private void ChooseDeck(string deck, string middle)
    {
        Play.Tap("Decks");
        Play.Advance(1);
        var row = Managers.DialogManager.GetDialog<DeckSelectionDialog>("DeckSelectionDialog")!.DeckScroll;
        Assert.That(row.CenterItemId, Is.EqualTo(middle));
        // The row may hold a deck more than once, so the copy whose parent lies nearest to the
        // middle is tapped.
        Play.Tap(row.GetAllScrollModules<DeckDisplayModule>()
            .Where(module => module.Id == deck).MinBy(module => MathF.Abs(module.Node.Parent!.Position.X))!.Node);
    }
}
