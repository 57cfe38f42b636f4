/*
 * Checks that event screens repeat their instructions, or show a pointing hand, when the child
 * does nothing. Open starts a headless game at the given time, prepares the save if asked and
 * brings up the screen. The tests then let time pass without any input and look at the sounds and
 * the OnboardingManager.
 */
using System.Globalization;

namespace Pelmora.Tests.Progression.Events;

/// <summary>A child that was not listening sits before the screen of an event.</summary>
public sealed class PatienceTests
{
    [TestCase("2027-02-16T10:00", "CreativityWeekDialog", "Creativity_Week_Dance_Off")]
    [TestCase("2027-07-07T18:00", "CampingDialog", "Camping_Welcome")]
    [TestCase("2027-09-01T10:00", "RaredIvera", "RaredIvera_FTUE1")]
    public void WhatToDoIsSaidAgain(string now, string screen, string line)
    {
        using var game = Open(now, screen);
        game.Until(() => game.Sounds.Contains(line), 15);
        // Long enough for one repetition but not for two, as exactly two are expected in all.
        game.Advance(40);
        Assert.That(game.Sounds.Count(line.Equals), Is.EqualTo(2));
    }

    [Test]
    public void AHandPointsIntoTheLocker()
    {
        using var game = Open("2027-04-12T10:00", "LockerRockerDialog");
        game.Advance(10);
        // The hand must not come at once; it is awaited only after a quiet stretch.
        Assert.That(Managers.OnboardingManager.IsSeen, Is.False);
        game.Until(() => Managers.OnboardingManager.IsSeen, 30);
        Assert.That(Managers.DialogManager.GetDialog("OnboardingGesturePlayer")!.Canvas, Is.EqualTo("ForegroundDialog"),
            "in front of the locker");
    }

    /// <summary>
    /// The reward is earned but not received, so the screen shows it as new and waits for the child
    /// to take it.
    /// </summary>
    [TestCase("2027-04-12T10:00", "LockerRockerDialog", "LockerRocker2022Drawing", "NewDrawing")]
    [TestCase("2027-07-07T18:00", "CampingDialog", "Camping2023Coloring", "ColoringBadge")]
    public void AHandShowsThatWhatIsNewCanBeTaken(string now, string screen, string earned, string shown)
    {
        using var game = Open(now, screen, () => SaveUtil.Events.EarnReward(earned));
        game.Until(() => HeadlessGame.Find(shown) is { IsActive: true }, 10);
        game.Until(() => Managers.OnboardingManager.IsSeen, 45);
    }

    private static HeadlessGame Open(string now, string screen, Action? before = null)
    {
        var game = new HeadlessGame(640, 400);
        game.BeginAt(DateTime.Parse(now, CultureInfo.InvariantCulture));
        // Runs after the game has its save but before the screen opens, so the screen already
        // finds the reward.
        before?.Invoke();
        // The name decides the way in: CampingDialog is shown over LabMap, while RaredIvera is a
        // location of its own.
        if (screen.EndsWith("Dialog", StringComparison.Ordinal))
        {
            Managers.LocationManager.GoTo("LabMap");
            game.Reach("LabMap");
            Managers.DialogManager.ShowAsync(screen, "ForegroundDialog");
        }
        else
        {
            Managers.LocationManager.GoTo(screen);
            game.Reach(screen);
        }

        return game;
    }
}
