/*
 * Checks that the games repeat their spoken help, or point at the next step, when a child stops
 * knowing what to do. Visit() brings a fresh game with one hatched pet to the wanted location, the
 * first steps are played as the hand shows them, and then time passes or useless taps follow. The
 * proof lies mostly in game.Sounds, which keeps growing, so the tests compare counts of a line
 * instead of asking whether it was heard.
 */
using Pelmora.Activities.Lab.Molds;
using Pelmora.Testing.Watching;

namespace Pelmora.Tests.Activities;

/// <summary>A child who has done the first thing as it was shown, and does not know how to go on.</summary>
public sealed class ReminderTests
{
    /// <summary>
    /// The third value plays the game up to the point where the child gets stuck. Delegates joined
    /// with + run in order, so PetFeed does three shown steps: two from Then() and one from
    /// DoAsShown.
    /// </summary>
    private static IEnumerable<TestCaseData> Games =>
    [
        new("PuzzleGame", "Puzzles_Drag", DoAsShown),
        new("CrayonSortGame", "CrayonSort_DragCrayons", DoAsShown),
        new("Catapillar", "ColorBugs_TapArrows", DoAsShown),
        new("PetDressUp", "DressUp_Add", DoAsShown),
        new("PetDance", "PetDance_Add", DoAsShown),
        new("PetFeed", "Feeding_Intro", Then(game => game.DoAsShown()) + DoAsShown),
        new("ShapesGame", "Shapes_Step2_Instruction", Then(game => game.CollectShapes())),
        new("LettersGame", "Letters_Spray_Trace", Then(game => game.Spell())),
        new("RoboLogicGame", "RoboLogic_Instruction", Then(game => game.LayPath())),
    ];

    private static Action<HeadlessGame> DoAsShown => game => game.DoAsShown();

    [TestCaseSource(nameof(Games))]
    public void WhatIsToBeDoneIsSaidAgain(string location, string line, Action<HeadlessGame> firstStep)
    {
        using var game = Visit(location);
        firstStep(game);
        game.Advance(5);
        var heard = Count();
        game.Advance(40);
        Assert.That(Count(), Is.GreaterThan(heard));

        // A sound may carry a suffix after a hyphen, so only the part before it is compared:
        // "Puzzles_Drag-2" would count as "Puzzles_Drag".
        int Count() => game.Sounds.Count(sound => sound.Split('-')[0] == line);
    }

    [TestCase("MatchingGame", "ColorMatch_FTUEGameMode")]
    [TestCase("SimonDanceGame", "DanceOff_VO_WhatKind")]
    public void WhoTapsWhereNothingAnswersIsToldAgain(string location, string line)
    {
        using var game = Visit(location);
        game.Until(() => game.Sounds.Contains(line));
        for (var tap = 0; tap < 4; tap++)
        {
            game.Advance(10);
            game.Tap(0.03f, 0.55f);
        }

        // Two means the first telling and one repeat, so four useless taps must not bring a repeat
        // each.
        Assert.That(game.Sounds.Count(sound => sound == line), Is.EqualTo(2));
    }

    [Test]
    public void TheWayOnFromThePatternsIsPointedAt()
    {
        using var game = Visit("MoldMakerGame");
        game.DoAsShown();
        game.Tap("Done");
        game.DoAsShown();
        var works = Managers.LocationManager.GetCurrentLocation<MoldMakerLocation>()!;
        Assert.That(works.MoldCastData!.ModifierId, Is.Not.Empty);
        game.DoAsShown();
        Assert.That(works.CurrentStep, Is.EqualTo(MoldMakerGameStep.SHAKE));
    }

    private static Action<HeadlessGame> Then(Action<HeadlessGame> work) => game =>
    {
        work(game);
        game.DoAsShown();
    };

    /// <summary>
    /// The caller owns the returned game and has to dispose of it. The pet is hatched before
    /// GoTo(), so it is there when the location loads.
    /// </summary>
    private static HeadlessGame Visit(string location)
    {
        var game = new HeadlessGame(320, 200);
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsIdle);
        FirstDay.Hatch(pets: 1);
        Managers.LocationManager.GoTo(location);
        game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
        return game;
    }
}
