/*
 * Runs the random player in a game that offers quests, bringing it back to the world before each
 * turn, then checks that the quest "FTUE" still stands and that its dialog leads to a task or to
 * the end of the quest.
 */
namespace Pelmora.Tests.Evening;

/// <summary>A quest that is offered to a child who touches everything, and looks at nothing.</summary>
public sealed class WildQuestTests
{
    private const float Seconds = 90;
    private const float LongestStory = 40;

    [Test]
    public void TheQuestIsStillThereAfterwards()
    {
        var child = new WildChild(5);
        using var game = new HeadlessGame(seed: 5) { OffersQuests = true };
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
        FirstDay.Skip();
        FirstDay.Hatch(2);
        // Play gives the seconds that have passed, and 0.01 is so short that about one touch fits
        // in a turn, so the way home is checked between touches.
        for (var played = 0f; played < Seconds; played += child.Play(game, 0.01f))
            ComeHome(game, child);

        ComeHome(game, child);
        var quests = Managers.QuestManager;
        Assert.That(quests.Quest?.Id, Is.EqualTo("FTUE"));
        quests.LaunchDialog();
        game.Until(() => quests.GetCurrentTask() != null || quests.Quest is not { IsActive: true }, LongestStory);
    }

    private static void ComeHome(HeadlessGame game, WildChild child)
    {
        if (Launch.IsShowing("World"))
            return;
        child.Fetch(game, "World");
        game.Until(() => Launch.IsShowing("World") && Managers.LocationManager.IsReady);
    }
}
