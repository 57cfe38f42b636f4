/*
 * Plays the pizza activity in a headless game and checks its steps, sounds and scores. Begin
 * launches the scene afresh for each test, skips the first day and starts to listen for signals;
 * End disposes of the game. In between, PizzaCook does the work at the stations, Place shows the
 * state of the activity, and _game moves time on, sends touches and records sounds. Most tests
 * reach a station, do something unusual there and then compare steps, counts of sounds or the
 * order. Time passes only through calls on the game or the cook, so the pauses between actions are
 * part of what is tested.
 */
using System.Numerics;
using Pelmora.Activities.Arcade.Pizza;
using Pelmora.Activities.Pet;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;
using Step = Pelmora.Activities.Arcade.Pizza.CosmicPizzaLocation.PizzaStep;

namespace Pelmora.Tests.Activities.Arcade.Pizza;

/// <summary>The diner, from the first guest to the way home.</summary>
public sealed class CosmicPizzaTests
{
    /// <summary>
    /// Filled by the listeners that Begin adds: the names of completed activities, and below them
    /// the amounts of creativity awarded. NUnit by default uses one instance of the fixture for all
    /// tests, so the lists outlive a test and must be emptied.
    /// </summary>
    private readonly List<string> _completed = [];
    private readonly List<float> _dust = [];
    /// <summary>
    /// Set by Begin before each test, hence null! instead of a nullable type.
    /// </summary>
    private HeadlessGame _game = null!;

    private static CosmicPizzaLocation Place => PizzaCook.Place;

    /// <summary>
    /// The order matters: the scene has to be showing and at rest before the first day can be
    /// skipped, and the lists are emptied before the listeners are added, so they hold only what
    /// the test itself causes.
    /// </summary>
    [SetUp]
    public void Begin()
    {
        _game = new(320, 200);
        _game.Start("CosmicPizza");
        _game.Until(() => Launch.IsShowing("CosmicPizza") && Launch.IsIdle);
        FirstDay.Skip();
        FirstDay.TakePrizes();
        _completed.Clear();
        _dust.Clear();
        Signal.AddListener(SignalType.ActivityComplete, _completed.Add);
        Signal.AddListener(SignalType.CreativityAwarded, _dust.Add);
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void AGoodCookPleasesFourGuestsAndTheFifthIsStillServed()
    {
        var cook = new PizzaCook(_game);
        // The number of the guest is also the expected count: after the third pizza both the
        // streak and the total have to be 3.
        for (var guest = 1; guest <= 4; guest++)
        {
            cook.MakePizza();
            // Judged before the wait for the next order, because IsCorrect and Describe both read
            // the current one. The message is a lambda, so it is only put together if the check
            // fails.
            Assert.That(Place.Order.IsCorrect(), Is.True, () => $"guest {guest}: {Describe()}");
            _game.Until(() => Place.CurrentStep == Step.Order);
            Assert.That((Place.Order.NumCorrect, Place.TotalOrderCount), Is.EqualTo((guest, guest)));
        }

        Leave();
        // Joining the distinct names shows in one string that all five signals name the same
        // activity; a second name would give two words. Four pizzas and the way out make five
        // signals, yet creativity is awarded only once.
        Assert.That((string.Join(' ', _completed.Distinct()), _completed.Count, _dust.Count), Is.EqualTo(("CosmicPizza", 5, 1)));
        Assert.That(SaveUtil.Scores.DataSet.GetIntScore("cosmic_pizza_score"), Is.EqualTo(4));
    }

    [Test]
    public void TheRollingPinRollsWhileItIsExplained()
    {
        var cook = new PizzaCook(_game);
        // The loop stops at the moment the step changes, so the explanation is still to come and
        // the drag below falls into it.
        while (Place.CurrentStep != Step.SpreadDough)
            cook.WorkAtStation();
        _game.Until(() => _game.Sounds.Contains("CosmicPizza_FTUE_RollingPin"));
        var pin = Place.RollingPin.Node;
        // Touches are given as fractions of the screen, so a place in screen units is divided by
        // the size: on 320 by 200, (112, 100) becomes (0.35, 0.5).
        _game.Drag(1, Fingers.PlaceOf(pin) / _game.App.Get<Screen>().Size, new Vector2(0.35f, 0.5f));
        Assert.That(_game.Sounds, Has.Some.StartsWith("CosmicPizza_Dough_Ball_Roll"));
    }

    [Test]
    public void TheHandComesAgainAndTheDoughItselfCanBeRubbedAndTheHandlePulled()
    {
        var cook = new PizzaCook(_game);
        cook.ReachStation(Step.SpreadDough);
        _game.Until(() => Managers.OnboardingManager.IsSeen, 15);
        Vector2 left = new(0.4f, 0.5f), right = new(0.6f, 0.5f);
        // Eight points make seven strokes across the middle. They have to finish the dough, and
        // the hand that showed how must be gone by then.
        _game.Drag(4, left, right, left, right, left, right, left, right);
        Assert.That((Place.Pizza.IsFinal, Managers.OnboardingManager.IsSeen), Is.EqualTo((true, false)));

        cook.ReachStation(Step.Oven);
        _game.Until(() => Managers.OnboardingManager.IsSeen, 15);
        var handle = Fingers.PlaceOf(Place.Oven.Bellow) / _game.App.Get<Screen>().Size;
        var low = handle - new Vector2(0, 0.1f);
        // Six points hold three pulls from the handle down to the low point, with two returns
        // between them. Only the pulls down may pump, hence three sounds and not five.
        _game.Drag(2, handle, low, handle, low, handle, low);
        Assert.That(Heard("CosmicPizza_Bellow_Pump"), Is.EqualTo(3));
    }

    [Test]
    public void WhoHesitatesOverALaterPizzaIsToldWhatToDoNow()
    {
        var cook = new PizzaCook(_game);
        // The first pizza is made in full, so that the hints below belong to a later one.
        cook.MakePizza();
        _game.Until(() => Place.CurrentStep == Step.Order);
        // The stations stand in the order in which a pizza passes them, since the cook walks on
        // from one to the next within the same pizza.
        foreach (var (station, line) in new[]
        {
            (Step.Order, "FTUE_GoOn"), (Step.SelectDough, "FTUE_Dough"), (Step.SelectSauce, "FTUE_Sauce"),
            (Step.Cheese, "FTUE_Cheese"), (Step.Slicing, "FTUE_TapCut"),
        })
        {
            cook.ReachStation(station);
            // There is not time enough to hesitate everywhere.
            Place.Monitor.IsTimerActive = false;
            // Whatever is said on arrival falls into these five seconds and is left out by Skip
            // below. Only a line spoken in the 27 seconds of idleness after them counts.
            _game.Advance(5);
            var heard = _game.Sounds.Count();
            _game.Advance(27);
            Assert.That(_game.Sounds.Skip(heard), Does.Contain($"CosmicPizza_{line}"), $"{station}");
        }
    }

    [Test]
    public void WhoTapsThePictureOfTheDoughIsToldButNotShownWhichBallToTake()
    {
        new PizzaCook(_game).ReachStation(Step.SelectDough);
        _game.Advance(4);
        // The line may have been spoken on arrival already, so the tap is measured by the
        // difference and not by the total.
        var heard = Heard("CosmicPizza_FTUE_Dough");
        _game.Tap(Place.Monitor.Dough);
        Assert.That(Heard("CosmicPizza_FTUE_Dough"), Is.EqualTo(heard + 1));
        // Twenty idle seconds follow, in which the hand might still appear; being told must not
        // lead to being shown.
        _game.Advance(20);
        Assert.That(Managers.OnboardingManager.IsSeen, Is.False);
    }

    [Test]
    public void WhoTakesItsTimeOverTheCheeseIsNotToldToBegin()
    {
        new PizzaCook(_game).ReachStation(Step.Cheese);
        _game.Advance(4);
        var heard = Heard("CosmicPizza_FTUE_Cheese");
        _game.Tap(Place.Cheeses.Cheeses[0].Node);
        // Six pieces, each after 8 seconds, take 48 seconds in all. That is longer than the 32
        // after which an idle cook has heard the hint in the test of later pizzas, so each piece
        // has to put the hint off. The taps move from 0.45 to 0.55 across the pizza.
        for (var piece = 0; piece < 6; piece++)
        {
            _game.Advance(8);
            _game.Tap(0.45f + piece * 0.02f, 0.6f);
        }

        Assert.That(Heard("CosmicPizza_FTUE_Cheese"), Is.EqualTo(heard));
    }

    [Test]
    public void AQuickWipeOverThePizzaScattersMoreThanASlowOne()
    {
        new PizzaCook(_game).ReachStation(Step.Cheese);
        _game.Tap(Place.Cheeses.Cheeses[0].Node);
        // Wipes twice along the same path, in 0.3 and in 4 seconds, and counts the pieces by the
        // sound each makes when set down. ToArray runs the wipes once and in this order; a lazy
        // query could not be indexed and would wipe again whenever it was read.
        var pieces = new[] { 0.3f, 4 }.Select(seconds =>
        {
            var heard = Heard("Open_Prop_Set_Down");
            _game.Drag(seconds, new(0.38f, 0.45f), new(0.62f, 0.45f));
            return Heard("Open_Prop_Set_Down") - heard;
        }).ToArray();
        Assert.That(pieces[0], Is.GreaterThan(pieces[1]));
        // The slow wipe must leave something too, or the comparison above would also hold for a
        // wipe that scatters nothing.
        Assert.That(pieces[1], Is.Positive);
    }

    [Test]
    public void TheHandShowsABeginnerTheCutAndNotTheWayPastIt()
    {
        new PizzaCook(_game).ReachStation(Step.Slicing);
        // Without any rewards the player counts as a beginner, to whom the hand is shown.
        SaveUtil.Rewards.TotalRewards = 0;
        _game.DoAsShown();
        _game.Advance(1);
        // Following the hand has to make a cut, so there are two slices, and must not press the
        // way on, so the step is still slicing.
        Assert.That((Place.CurrentStep, Place.Order.Current.Slicing), Is.EqualTo((Step.Slicing, CosmicPizzaCuts.Type.Two)));
    }

    [Test]
    public void AClumsyCookFinishesTheFirstPizzaInTime()
    {
        // A thumb rests near the left edge during the whole pizza, so the cook's touches have to
        // work beside it.
        _game.RestThumb(0.02f, 0.3f);
        new PizzaCook(_game, trembles: 1.2f).MakePizza();
        // The first pizza has 330 seconds, as PizzaOrderTests checks, so more than 60 left means
        // fewer than 270 used. Whether the pizza is right is only written out below, for trembling
        // may spoil it.
        Assert.That(Place.Monitor.TimeLeft, Is.GreaterThan(60));
        TestContext.Out.WriteLine($"{330 - Place.Monitor.TimeLeft:0} s, right: {Place.Order.IsCorrect()}");
    }

    [Test]
    public void AWrongPizzaEndsTheStreakWhichIsKept()
    {
        var cook = new PizzaCook(_game);
        // Stands for three pleased guests, without the time it takes to cook for them.
        Place.Order.NumCorrect = 3;
        cook.ReachStation(Step.Slicing);
        // Nothing is cut.
        cook.GoOn();
        // Takes the uncut pizza through the steps that remain. Its slicing cannot match the wish,
        // so the order is wrong.
        cook.MakePizza();
        _game.Until(() => Place.CurrentStep == Step.Streak && Place.StreakContinueButton.IsActive);
        // The streak of 3 is stored although the pizza that ended it failed; the record and the
        // error are each heard once.
        Assert.That(
            (SaveUtil.Scores.DataSet.GetIntScore("cosmic_pizza_score"), Heard("CosmicPizza_New_Record"),
                Heard("CosmicPizza_Error_Beep")), Is.EqualTo((3, 1, 1)));
        _game.Until(() => Managers.OnboardingManager.IsSeen, 60);
        _game.Tap("Again");
        _game.Until(() => Place.CurrentStep == Step.Order);
        Assert.That(Place.Order.NumCorrect, Is.Zero);
        // In the viewport 1 is the upper edge, so a greater Y means that the receipt has left the
        // screen at the top.
        Assert.That(Place.EnvCamera.WorldToViewport(Place.OrderWindow.Receipt.Position).Y, Is.GreaterThan(1),
            "the last receipt is gone");
    }

    [Test]
    public void WhoDrumsOnTheWayOnDoesNotBoxAnUncutPizza()
    {
        var cook = new PizzaCook(_game);
        cook.ReachStation(Step.Oven);
        while (!Place.ContinueButton.IsActive)
            cook.Pump();
        _game.Advance(1);
        // The place is taken once, while the button is there. Tapping by place goes on hitting
        // that spot whether or not a button is under it, as an impatient child would.
        var button = Fingers.PlaceOf(HeadlessGame.Find("Continue")!) / _game.App.Get<Screen>().Size;
        // Twenty taps at 0.3 seconds apart drum for about six seconds. The first may lead on to
        // slicing; none of the others may lead past it.
        for (var i = 0; i < 20; i++)
        {
            _game.Tap(button.X, button.Y);
            _game.Advance(0.3f);
        }

        Assert.That(Place.CurrentStep, Is.EqualTo(Step.Slicing));
        // After a pause of one second the same button must work again, even though nothing has
        // been cut.
        _game.Advance(1);
        _game.Tap("Continue");
        _game.Until(() => Place.CurrentStep == Step.Boxing);
    }

    /// <summary>
    /// The first number is the stored best, the second the streak just reached: no boxes at all, a
    /// new best, and a tall old pile beside a small new one.
    /// </summary>
    [TestCase(0, 0)]
    [TestCase(1, 3)]
    [TestCase(14, 2)]
    public void EachPileHasAsManyBoxesAsTheNumberBesideItSays(int best, int score)
    {
        SaveUtil.Scores.DataSet.SetIntScore("cosmic_pizza_score", best);
        var streak = Place.Streak;
        // Switched on by hand, because the streak is shown here without playing up to it.
        streak.Node.IsSwitchedOn = true;
        streak.DisplayStreak(score);
        _game.Advance(3);
        var old = streak.HighScoreBoxes.Where(box => box.Node.IsActive).ToList();
        // The last box of the own pile is held apart from the others, so it has to be added before
        // counting.
        var own = streak.CurrentScoreBoxes.Append(streak.FinalCurrentScoreBox).Where(box => box.Node.IsActive).ToList();
        Assert.That((old.Count, own.Count), Is.EqualTo((best, score)));
        // Even the pile of 14 must stay below the upper edge of the view.
        Assert.That(old.Concat(own).Select(box => Place.EnvCamera.WorldToViewport(box.Node.Position).Y), Is.All.LessThan(0.95f));
        Assert.That(old.Select(box => box.Node.Position.X - streak.HighScorePlate.Position.X), Is.All.EqualTo(0).Within(0.01f));
        // The crown belongs to a streak that at least equals the best, but never to zero: 3
        // against 1 has it, 2 against 14 has not, and 0 against 0 has not either.
        Assert.That(streak.CurrentScoreCrown.IsActive, Is.EqualTo(score > 0 && score >= best));
    }

    /// <summary>
    /// Watches for half a minute on a less wide screen, since the moon moves and a single look
    /// could miss the moment when it comes too close.
    /// </summary>
    [Test]
    public void TheMoonDoesNotDriftUnderTheWayBack()
    {
        _game.App.Get<Screen>().Resize(320, 240);
        Place.Streak.Node.IsSwitchedOn = true;
        var moon = HeadlessGame.Find("Moon")!.Get<Sprite>();
        // A point to the right of the back button and below it, in units of the screen. The moon's
        // disc may not reach it.
        var corner = Fingers.PlaceOf(HeadlessGame.Find("Top/Back")!) + new Vector2(77, -77);
        for (var second = 0; second < 30; second++)
        {
            _game.Advance(1);
            var middle = Place.EnvCamera.WorldToScreen(moon.Node.Position);
            // Without the light around it.
            var radius = 0.75f * (Place.EnvCamera.WorldToScreen(moon.Bounds.Max).Y - middle.Y);
            Assert.That(Vector2.Distance(new(middle.X, middle.Y), corner), Is.GreaterThan(radius), $"after {second} s");
        }
    }

    /// <summary>
    /// The loop below stops as soon as the step changes, so the small number of seconds lands in
    /// the middle of a movement that has only just begun.
    /// </summary>
    [TestCase(Step.SelectDough, 0.1f, TestName = "The time is up while the dough is on its way")]
    [TestCase(Step.SpreadSauce, 0.5f, TestName = "The time is up while sauce is painted")]
    [TestCase(Step.Cheese, 0.05f, TestName = "The time is up while a tray slides")]
    [TestCase(Step.Oven, 0.05f, TestName = "The time is up while the curtain falls")]
    public void TimeOut(Step step, float secondsInto)
    {
        var cook = new PizzaCook(_game);
        while (Place.CurrentStep != step)
            cook.WorkAtStation();
        _game.Advance(secondsInto);
        // Called directly instead of letting the clock run down, so that it strikes at the chosen
        // moment.
        Place.TimeRanOut();
        _game.Until(() => Place.CurrentStep == Step.Streak && Place.StreakContinueButton.IsActive);
        // An unfinished pizza still counts as one order and one completed activity. The baking has
        // to be None also when the time ran out at the oven.
        Assert.That((Place.TotalOrderCount, _completed.Count, Place.Order.Current.Baking),
            Is.EqualTo((1, 1, CosmicPizzaOven.BakeType.None)));
        _game.Advance(1);
        _game.Tap("Again");
        // Whatever the interrupted movement left behind must not block the next round, and its
        // clock has to run.
        cook.ReachStation(Step.SpreadDough);
        Assert.That(Place.Monitor.IsTimerActive, Is.True);
    }

    [Test]
    public void WhatWasInTheHandWhenTheTimeWasUpCanBeTakenAgain()
    {
        var cook = new PizzaCook(_game);
        cook.ReachStation(Step.Cheese);
        var cheddar = Place.Cheeses.Cheeses.Single(cheese => cheese.Type == CosmicPizzaCheeses.Type.Cheddar);
        // Arranged before the drag starts, so that the time is up while the cheese is still held
        // by the finger.
        KivTween.Wait(0.1f, Place.TimeRanOut);
        cook.Drag(cheddar.Icon, Place.Pizza.Node);
        _game.Until(() => Place.CurrentStep == Step.Streak && Place.StreakContinueButton.IsActive);
        _game.Advance(1);
        _game.Tap("Again");

        cook.ReachStation(Step.Cheese);
        cook.Drag(cheddar.Icon, Place.Pizza.Node);
        _game.Advance(0.5f);
        // The same cheese is dragged twice in the new round and may stand in the order only once.
        cook.Drag(cheddar.Icon, Place.Pizza.Node);
        Assert.That(Place.Order.Current.Cheeses, Is.EqualTo(new[] { CosmicPizzaCheeses.Type.Cheddar }));
    }

    [Test]
    public void NothingTicksWhileThePizzaIsBoxed()
    {
        bool IsTicking() => Managers.SoundManager.FindPlaying("CosmicPizza_Timer_Ticking") != null;
        // After three right pizzas the clock starts at 100 seconds instead of 330, which brings
        // the ticking within the 100 that the wait below allows.
        Place.Order.NumCorrect = 3;
        var cook = new PizzaCook(_game);
        cook.ReachStation(Step.Slicing);
        _game.Until(IsTicking, 100);
        cook.GoOn();
        _game.Until(() => Place.CurrentStep == Step.Boxing);
        _game.Advance(0.1f);
        Assert.That(IsTicking(), Is.False);
    }

    /// <summary>
    /// From a spreading station undo leads back to the choice before it, while the oven begins
    /// again in its own place.
    /// </summary>
    [TestCase(Step.SpreadDough, Step.SelectDough)]
    [TestCase(Step.SpreadSauce, Step.SelectSauce)]
    [TestCase(Step.Oven, Step.Oven)]
    public void UndoBeginsAStationAnew(Step from, Step to)
    {
        var cook = new PizzaCook(_game);
        cook.ReachStation(from);
        _game.Advance(0.2f);
        Place.OnUndo();
        // For the oven the step is already the wanted one, so the wait also needs the transition
        // to be over.
        _game.Until(() => Place.CurrentStep == to && !Place.IsTransitioning);
        // Finishing the pizza shows whether undo cleared the station: remains of the first attempt
        // would make the order wrong.
        cook.MakePizza();
        Assert.That(Place.Order.IsCorrect(), Is.True, Describe);
    }

    [Test]
    public void TheArrowWorksAsSoonAsItIsSpokenOf()
    {
        var cook = new PizzaCook(_game);
        // Stops while the explanations at the dough are still running, so the arrow is pressed
        // during its own.
        while (Place.CurrentStep != Step.SpreadDough)
            cook.WorkAtStation();
        _game.Until(() => Place.UndoButtonLower.IsActive);
        Assert.That(_game.Sounds.Last(), Is.EqualTo("CosmicPizza_FTUE_Undo"));
        _game.Advance(0.3f);
        _game.Tap(Place.UndoButtonLower);
        _game.Until(() => Place.CurrentStep == Step.SelectDough && !Place.IsTransitioning, 2);
        cook.MakePizza();
        // Going back drops the explanation of the rolling pin that was still to come, and the
        // second visit does not give it either, hence a count of zero.
        Assert.That((Place.Order.IsCorrect(), Heard("CosmicPizza_FTUE_RollingPin")), Is.EqualTo((true, 0)), Describe);
    }

    [Test]
    public void TheBoxClosesAsSoonAsItIsSpokenOf()
    {
        var cook = new PizzaCook(_game);
        while (Place.CurrentStep != Step.Boxing)
            cook.WorkAtStation();
        // Waits for the spoken line itself and taps 0.3 seconds later, while it can still be
        // heard. The lid has to obey at once and not only after the speech.
        _game.Until(() => _game.Sounds.Last() == "CosmicPizza_Box_It_Up");
        _game.Advance(0.3f);
        _game.Tap(Place.Box.Node);
        Assert.That(_game.Sounds.Last(), Does.StartWith("CosmicPizza_Box_Shuffling"));
        _game.Until(() => Place.CurrentStep == Step.Results, 3);
    }

    [Test]
    public void NobodyIsShownTheWayOnWhoHasGoneBackToTheDough()
    {
        new PizzaCook(_game).ReachStation(Step.SpreadDough);
        // Spreads without letting time pass, and undo follows directly. What the finished dough
        // sets going must therefore be called off, or the button or the hand would appear within
        // the next 8 seconds.
        while (!Place.Pizza.IsFinal)
            Place.Pizza.Spread();
        Place.OnUndo();
        _game.Advance(8);
        Assert.That((Place.CurrentStep, Place.ContinueButton.IsActive, Managers.OnboardingManager.IsPlaying),
            Is.EqualTo((Step.SelectDough, false, false)));
    }

    [Test]
    public void WhatIsPutBackAndWhatMovesWithItsRowIsNotTaken()
    {
        var cook = new PizzaCook(_game);
        cook.ReachStation(Step.SelectDough);
        _game.Advance(1);
        var ball = PlaceOf(Place.Doughs.Doughs[2].Node);
        // Lifts the ball and brings it back to where it was, which must not count as a choice.
        _game.Drag(0.7f, ball, ball + new Vector2(0, 0.15f), ball);
        _game.Advance(1.5f);
        Assert.That(Place.CurrentStep, Is.EqualTo(Step.SelectDough));

        cook.ReachStation(Step.Toppings);
        _game.Advance(1);
        var topping = PlaceOf(Place.Toppings.Toppings[2].Icon);
        // A sideways pull of 0.15 moves the whole row, so no topping may be marked as selected.
        _game.Drag(0.5f, topping, topping - new Vector2(0.15f, 0));
        _game.Advance(1);
        Assert.That(Place.Toppings.Toppings.Where(one => one.SelectedIcon.IsActive), Is.Empty);

        Vector2 PlaceOf(Node thing) => Fingers.PlaceOf(thing) / _game.App.Get<Screen>().Size;
    }

    [Test]
    public void WhoPullsTheFirstPotOntoThePizzaLeavesOnlySauceThere()
    {
        new PizzaCook(_game).ReachStation(Step.SelectSauce);
        _game.Advance(1);
        var (pot, pizza) = (Fingers.PlaceOf(HeadlessGame.Find("PotRed")!), Fingers.PlaceOf(Place.Pizza.Node));
        _game.Touch(TouchPhase.Began, pot);
        // The finger reaches the pizza at step 20 and stays there for 40 more, while the added
        // offset keeps it moving to the right by 2 each step, up to 120. It is never lifted, so
        // the paint is examined in the middle of the drag.
        for (var step = 1; step <= 60; step++)
            _game.Touch(TouchPhase.Moved, Vector2.Lerp(pot, pizza, MathF.Min(step / 20f, 1)) + new Vector2(step * 2, 0));
        var paint = Place.Surface.Coloring.PaintTexture;
        // Turns a running number into column and row: in a texture 4 wide, 6 is column 2 of row 1.
        // Almost transparent pixels are left out.
        var colors = Enumerable.Range(0, paint.Width * paint.Height)
            .Select(at => paint.GetPixel(at % paint.Width, at / paint.Width)).Where(color => color.A > 0.2f).ToList();
        Assert.That(colors, Is.Not.Empty);
        // Sauce from the red pot has more red than blue, so a pixel that is bluer was painted by
        // something else.
        Assert.That(colors.Count(color => color.B > color.R), Is.Zero);
    }

    [Test]
    public void WhoeverHurriesToTheBoxKeepsTheLastCutAndHasToCloseTheLid()
    {
        var cook = new PizzaCook(_game);
        cook.ReachStation(Step.Slicing);
        // Returns before the last cut has come to its end, so that the tap on the way on overtakes
        // it.
        cook.Cut(waitsForTheLast: false);
        _game.Tap("Continue");
        _game.Advance(2.5f);
        // The last cut has to be in the order all the same. The button is inactive, and the step
        // is still boxing, because only closing the lid leads on.
        Assert.That((Place.CurrentStep, Place.ContinueButton.IsActive, Place.Order.Current.Slicing),
            Is.EqualTo((Step.Boxing, false, Place.Order.Request.Slicing)));
    }

    [Test]
    public void WhoeverLeavesBeforeTheFirstPizzaIsNotPaid()
    {
        new PizzaCook(_game).ReachStation(Step.SpreadSauce);
        Leave();
        // The counterpart to the four pleased guests: without a finished order, leaving alone
        // gives neither a completion nor an award.
        Assert.That((_completed.Count, _dust.Count), Is.EqualTo((0, 0)));
    }

    [Test]
    public void ThingsCanBeUsedWhileTheyAreExplainedAndThatIsOnceADay()
    {
        var cook = new PizzaCook(_game);
        while (Place.CurrentStep != Step.SelectSauce)
            cook.WorkAtStation();
        Assert.That(Place.IsTransitioning, Is.True, "somebody is speaking");
        _game.Tap("PotRed");
        // Half a second is too short for waiting until the speech ends, so the pot must have
        // answered during it.
        _game.Until(() => Place.CurrentStep == Step.SpreadSauce, 0.5f);

        Leave();
        // The record of sounds runs on through both visits; only what comes after this count
        // belongs to the second.
        var heard = _game.Sounds.Count();
        Managers.LocationManager.GoTo("CosmicPizza");
        _game.Until(() => Launch.IsShowing("CosmicPizza") && Launch.IsIdle);
        new PizzaCook(_game).ReachStation(Step.SpreadDough);
        Assert.That(_game.Sounds.Skip(heard), Has.None.Contains("FTUE"));
    }

    [Test]
    public void ThingsAreDraggedOutOfTheirTrays()
    {
        var cook = new PizzaCook(_game);
        cook.ReachStation(Step.SelectDough);
        cook.Drag(Place.Doughs.Doughs[2].Node, Place.Pizza.Node);
        _game.Until(() => Place.CurrentStep == Step.SpreadDough);
        Assert.That(Place.Order.Current.Dough, Is.EqualTo(CosmicPizzaDoughs.Type.Blue));

        cook.ReachStation(Step.SelectSauce);
        foreach (var pot in Place.Sauces.Sauces.Take(2))
        {
            cook.Drag(pot.Node, Place.Pizza.Node);
            _game.Until(() => Place.CurrentStep == Step.SpreadSauce);
            _game.Advance(1);
            // The arrow at the pot shows that sauce is already on the pizza before the wipe
            // begins.
            Assert.That(Place.Sauces.SauceColliders.UndoButton.IsActive, "it has left sauce already");
            cook.Wipe(-4.2f, 4.2f);
            // Also in the second round the list holds just the pot of that round, not both.
            Assert.That(Place.Sauces.PlacedSauces, Is.EqualTo(new[] { pot.Type }));
        }

        cook.ReachStation(Step.Toppings);
        var worm = Place.Toppings.Toppings.Single(topping => topping.Type == CosmicPizzaToppings.Type.Worm);
        cook.Drag(worm.Icon, Place.Pizza.Node);
        _game.Advance(0.5f);
        // Dragging the worm a second time adds more of it, but its type may enter the order only
        // once.
        cook.Drag(worm.Icon, Place.Pizza.Node);
        Assert.That(Place.Order.Current.Toppings, Is.EqualTo(new[] { CosmicPizzaToppings.Type.Worm }));

        var place = worm.Icon.Position.X;
        var neighbour = Place.Toppings.Toppings.Single(topping => topping.Type == CosmicPizzaToppings.Type.Cookies);
        cook.Drag(neighbour.Icon, worm.Icon);
        // The pull towards the worm goes along the row. It has to shift the tray by more than 2 to
        // the left, and the topping under the finger must not come loose.
        Assert.That((worm.Icon.Position.X < place - 2, neighbour.IsDragging), Is.EqualTo((true, false)),
            "a finger that goes sideways moves the tray");
    }

    [TestCase("Bell", "CosmicPizza_Oven_Ding")]
    [TestCase("Bottles", "CosmicPizza_Ladle_Sauce_Can")]
    [TestCase("Wish", "Shapes_BubbleAsk")]
    public void WhatStandsOnTheCounterAnswersATouch(string thing, string sound)
    {
        // The counter is touched while the first order is shown, as soon as the guest can be
        // served.
        _game.Until(() => Place.ContinueButton.IsActive);
        var heard = Heard(sound);
        _game.Tap(thing);
        _game.Advance(0.1f);
        Assert.That(Heard(sound), Is.EqualTo(heard + 1));
    }

    [Test]
    public void TheGuestIsTicklishAlsoWhileItTastes()
    {
        new PizzaCook(_game).ReachStation(Step.SelectDough);
        // Brings the guest to the results without a finished pizza.
        Place.TimeRanOut();
        _game.Until(() => Place.CurrentStep == Step.Results);
        _game.Advance(2);
        _game.Tap(Place.OrderWindow.Node.FindInChildren<TicklishSpot>()!.Node);
        Assert.That(Heard("Pet_Tickled"), Is.EqualTo(1));
    }

    [TestCase(Step.SelectSauce, "PotRed")]
    [TestCase(Step.Cheese, "Cheddar")]
    [TestCase(Step.Slicing, "Vertical/First")]
    public void WhoTouchesThePizzaWithNothingInTheHandSeesWhatCanBeTaken(Step station, string thing)
    {
        new PizzaCook(_game).ReachStation(station);
        _game.Advance(0.5f);
        // Remembers the scale of the thing and of all its parts before the tap. Any part that
        // differs afterwards proves that it moves to draw attention.
        var moving = HeadlessGame.Find(thing)!.SelfAndDescendants().ToDictionary(part => part, part => part.LocalScale);
        var middle = Place.EnvCamera.WorldToViewport(Place.Pizza.Node.Position);
        _game.Tap(middle.X, middle.Y);
        Assert.That(moving.Any(part => part.Key.LocalScale != part.Value));
        Assert.That(_game.Sounds.Last(), Does.StartWith("General_ObjectDrop"));
    }

    [Test]
    public void AnIngredientThatIsChosenIsHeard()
    {
        new PizzaCook(_game).ReachStation(Step.Cheese);
        var heard = Heard("General_ObjectPickUp");
        _game.Tap("Cheddar");
        Assert.That(Heard("General_ObjectPickUp"), Is.EqualTo(heard + 1));
    }

    [Test]
    public void TheNextGuestIsNotTheOneWhoIsLeaving()
    {
        // With only two pets a careless choice would soon repeat itself. The nine guests give
        // eight neighbouring pairs, and in none may both be the same.
        Managers.PetBuilder.PetsList.Clear();
        for (var pets = 0; pets < 2; pets++)
            Managers.PetBuilder.AddUserPet(Managers.PetBuilder.GenerateRandomPet(), save: false);
        var guests = Enumerable.Range(0, 9).Select(_ =>
        {
            Place.OrderWindow.SetupRandomPet();
            // Lets the game run one step, so that the new guest is in place before its Id is read.
            _game.Step(1);
            return Place.OrderWindow.Node.FindInChildren<Character>()!.Id;
        }).ToArray();
        Assert.That(guests.Zip(guests.Skip(1)), Has.None.Matches<(string Last, string Next)>(pair => pair.Last == pair.Next));
    }

    [TestCase(CosmicPizzaToppings.Type.Pepperoni)]
    [TestCase(CosmicPizzaToppings.Type.Cracker)]
    public void TheToppingThatIsAskedForIsInView(CosmicPizzaToppings.Type wanted)
    {
        var cook = new PizzaCook(_game);
        cook.ReachStation(Step.SelectDough);
        // The wish is changed before the toppings are reached, since the tray has to come to rest
        // with the wanted one in view.
        Place.Order.Request.Toppings.Clear();
        Place.Order.Request.Toppings.Add(wanted);
        cook.ReachStation(Step.Toppings);
        // Three shapes of screen, from very wide to nearly square; after each change the topping
        // gets a second to find its place.
        foreach (var (width, height) in new[] { (320, 200), (840, 360), (320, 240) })
        {
            _game.App.Get<Screen>().Resize(width, height);
            _game.Advance(1);
            var place = Fingers.PlaceOf(Place.Toppings.Toppings.Single(topping => topping.Type == wanted).Icon);
            Assert.That(place.X / _game.App.Get<Screen>().Size.X, Is.InRange(0.04f, 0.96f));
        }
    }

    [Test]
    public void WhoBakesNothingIsToldOnceForEachPizzaWhereTheNeedleBelongs()
    {
        new PizzaCook(_game).ReachStation(Step.Oven);
        // The clock starts when the explanations are over, so a first telling of the temperature
        // is already in the count below.
        _game.Until(() => Place.Monitor.IsTimerActive);
        var heard = Heard("CosmicPizza_FTUE_Temperature");
        // A hundred small pumps over 50 seconds leave much time for repeating the hint, which may
        // come only once.
        for (var pumps = 0; pumps < 100; pumps++)
        {
            Place.Oven.AddHeat(1);
            _game.Advance(0.5f);
        }

        Assert.That(Heard("CosmicPizza_FTUE_Temperature") - heard, Is.EqualTo(1));
    }

    /// <summary>
    /// Both conditions are needed: in January with the reward they are there, in February the
    /// season is over, and in December without the reward they are missing.
    /// </summary>
    [TestCase(1, true, true)]
    [TestCase(2, true, false)]
    [TestCase(12, false, false)]
    public void CandyCanesComeInWinterOnceEarned(int month, bool isEarned, bool areThere)
    {
        // Season and reward are set before the cook comes to the dough, where the result is read.
        _game.App.Clock.SetUtc(new(2027, month, 20, 12, 0, 0));
        if (isEarned)
            SaveUtil.Events.EarnReward("AdventCalendar2023Day19");
        new PizzaCook(_game).ReachStation(Step.SelectDough);
        Assert.That((Place.WinterBackground.IsActive, HeadlessGame.Find("BallCandyCane")!.IsActive),
            Is.EqualTo((areThere, areThere)));
    }

    /// <summary>
    /// Tells the wish and the result with their parts in the same order, so that a failed check
    /// shows at a glance where they differ.
    /// </summary>
    private static string Describe()
    {
        var (asked, made) = (Place.Order.Request, Place.Order.Current);
        return $"{Tell(asked)}; made {Tell(made)}";

        static string Tell(CosmicPizzaOrderDetails pizza) =>
            $"{pizza.Dough}, {string.Join('+', pizza.Sauces)}, {string.Join('+', pizza.Cheeses)}, {string.Join('+', pizza.Toppings)}, {pizza.Baking}, {pizza.Slicing}";
    }

    /// <summary>
    /// Only the part before the first hyphen is compared, and as a whole: "Bell-2" would count as
    /// "Bell", but "Bells" would not.
    /// </summary>
    private int Heard(string sound) => _game.Sounds.Count(heard => heard.Split('-')[0] == sound);

    /// <summary>
    /// Waits until the world is showing and at rest, so that what leaving sets off has happened
    /// before a test counts it.
    /// </summary>
    private void Leave()
    {
        Managers.LocationManager.GoBack();
        _game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
    }
}
