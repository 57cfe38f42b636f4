/*
 * Works one round or order in each factory activity and checks the dust that it pays. Before going
 * home, each test waits until the activity is ready for the next round, so that the finished one
 * has been counted.
 */
using Pelmora.Activities.Arcade.Pizza;
using Pelmora.Activities.Lab.ColorBots;
using Pelmora.Activities.Lab.ColorPop;
using Pelmora.Activities.Lab.CrayonSort;

namespace Pelmora.Tests.Journeys;

/// <summary>Work that is paid in dust.</summary>
public sealed class FactoryJourneys : Journey
{
    [Test]
    public void RobotsGetTheirPaint()
    {
        GoBySign(PetActivityType.Robot);
        for (var robot = 0; robot < 3; robot++)
            Play.ServeRobot();
        // Three robots bring on the cutscene. It is awaited first, so that playing afterwards
        // means the next round and not the one just done.
        Play.Until(() => Place<ColorBotsLocation>().IsCutscene);
        Play.Until(() => Place<ColorBotsLocation>().IsPlaying);
        Assert.That(ComeHome().Dust, Is.EqualTo(15));
    }

    [Test]
    public void PoppedBallsPaintTheMarkers()
    {
        GoByMenu(PetActivityType.ColorPop);
        Play.PopRound();
        Play.Until(() => Place<ColorPopLocation>().IsPlaying);
        Assert.That(ComeHome().Dust, Is.EqualTo(15));
    }

    [Test]
    public void CrayonsFillTheirBoxes()
    {
        GoBySign(PetActivityType.CrayonSort);
        Play.SortRound();
        Play.Until(() => Place<CrayonSortLocation>().IsPlaying);
        Assert.That(ComeHome().Dust, Is.EqualTo(15));
    }

    [Test]
    public void AGuestGetsItsPizza()
    {
        GoByMenu(PetActivityType.CosmicPizza);
        new PizzaCook(Play).MakePizza();
        // Back at the order step the pizza has been handed over and judged, and NumCorrect can be
        // read.
        Play.Until(() => PizzaCook.Place.CurrentStep == CosmicPizzaLocation.PizzaStep.Order);
        Assert.That(PizzaCook.Place.Order.NumCorrect, Is.EqualTo(1));
        Assert.That(ComeHome().Dust, Is.GreaterThan(5));
    }
}
