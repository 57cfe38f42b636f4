namespace Pelmora.Tests.Wild;

/// <summary>
/// A child who sits before something that it does not know, and does nothing. The watch sees to it that somebody helps.
/// </summary>
public sealed class IdleTests
{
    [TestCaseSource(typeof(WildLife), nameof(WildLife.Locations))]
    public void ItIsNotLeftAlone(string location)
    {
        using var game = new HeadlessGame();
        game.Start();
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true } && Launch.IsIdle);
        FirstDay.Skip();
        FirstDay.Hatch(2);
        FirstDay.TakePrizes();
        SaveUtil.Rewards.Eggs = 2;
        Managers.LocationManager.GoTo(location);
        game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
        game.Advance(90);
    }
}
