/*
 * Plays the learning activities from the entrance to the reward. A test enters by sign or menu,
 * solves the task through Play, and checks what ComeHome reports. Where dust is the reward,
 * AwaitDust comes before ComeHome; the matching game is judged by its saved record instead.
 */
using Pelmora.Activities.Learning.RoboLogic;

namespace Pelmora.Tests.Journeys;

public sealed class LearningJourneys : Journey
{
    [Test]
    public void AWordIsSpelledAndSprayed()
    {
        GoBySign(PetActivityType.Spell);
        Play.Spell();
        Play.Spray();
        AwaitDust();
        Assert.That(ComeHome().Dust, Is.EqualTo(15));
    }

    [Test]
    public void ASumIsLaidAndSprayed()
    {
        GoByMenu(PetActivityType.Count);
        Play.Spell();
        // Spray returns text, so the characters and their order are compared, not a sum.
        Assert.That(Play.Spray(), Is.EqualTo("112"));
        AwaitDust();
        Assert.That(ComeHome().Dust, Is.EqualTo(15));
    }

    [Test]
    public void AToyIsBuiltOfShapes()
    {
        GoBySign(PetActivityType.ShapesGame);
        Play.CollectShapes();
        Play.BuildToy();
        AwaitDust();
        Assert.That(ComeHome().Dust, Is.EqualTo(15));
    }

    [Test]
    public void ThePaintFindsItsWayToTheTarget()
    {
        GoByMenu(PetActivityType.CodeToTarget);
        Play.LayPath();
        Play.Tap(Place<RoboLogicLocation>().CannonButtonUp.Node);
        AwaitDust();
        Assert.That(ComeHome().Dust, Is.EqualTo(15));
    }

    [Test]
    public void AllPairsAreFoundAndTheFewestFlipsAreKept()
    {
        GoBySign(PetActivityType.MatchingGame);
        Play.TouchTable(HeadlessGame.Find("Classic")!);
        Play.Advance(2);
        Play.AwaitCards();
        Play.FindAllPairs();
        ComeHome();
        // A two by two table holds four cards, so turning each card once takes four flips; the
        // record is kept as text.
        Assert.That(SaveUtil.Misc.DataSet.GetValue("2x2"), Is.EqualTo("4"));
    }
}
