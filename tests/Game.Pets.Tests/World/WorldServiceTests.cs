/*
 * Checks services of the world that are not about single pets: the turn of the day, the quiet
 * during dialogs, the hints to unseen districts and the garden plots. The two tests of the day ask
 * WorldEnvironment directly, and the others arrive in the world first, with the save filled
 * beforehand.
 */
using System.Globalization;
using Pelmora.GardenAr.Garden;
using Pelmora.Tests.Pets;
using Stage = Pelmora.Save.GardeningPlantData.GardeningPlantGrowthStage;

namespace Pelmora.Tests.World;

public sealed class WorldServiceTests : AmongPets
{
    /// <summary>
    /// At 00:30 a time of 03:00 on the day before is past, but one of 05:00 is not yet. One minute
    /// is enough between 00:59 and 01:00, and the last case crosses the end of a month.
    /// </summary>
    [TestCase("05-10 00:30", "05-09 03:00", true)]
    [TestCase("05-10 00:30", "05-09 05:00", false)]
    [TestCase("05-09 23:00", "05-09 03:00", false)]
    [TestCase("05-09 01:00", "05-09 00:59", true)]
    [TestCase("06-01 00:30", "05-31 04:00", true)]
    public void ADayBeginsInTheSmallHours(string now, string then, bool isNextDay)
    {
        static DateTime Of(string time) => DateTime.Parse("2026-" + time, CultureInfo.InvariantCulture);
        Play.App.Clock.SetUtc(Of(now));
        Assert.That(WorldEnvironment.IsNextDay(Of(then)), Is.EqualTo(isNextDay));
    }

    [Test]
    public void ADamagedTimeInARecordCountsAsLongAgo() =>
        Assert.That((WorldEnvironment.IsNextDay(-1), WorldEnvironment.IsNextDay(long.MaxValue)), Is.EqualTo((true, true)));

    [Test]
    public void TheWorldIsQuietUntilTheLastOfTwoDialogsHasClosed()
    {
        Arrive(1);
        (bool, bool, bool) Now() => (World.IsDialogShowing, World.ZoomEnabled, World.TrainController.AudioSource!.IsMuted);

        // A close without an open dialog must not count below zero, or the next open would go
        // unnoticed.
        World.SetDialogShowing(false, toggleAudio: true);
        World.SetDialogShowing(true, toggleAudio: false);
        Assert.That(Now(), Is.EqualTo((true, false, false)));
        World.SetDialogShowing(true, toggleAudio: true);
        // One of two dialogs is still open, so the sound stays muted although this close asks for
        // it back.
        World.SetDialogShowing(false, toggleAudio: true);
        Assert.That(Now(), Is.EqualTo((true, false, true)));
        World.SetDialogShowing(false, toggleAudio: false);
        // The last close restores the sound even though it does not ask for that itself.
        Assert.That(Now(), Is.EqualTo((false, true, false)));
    }

    /// <summary>
    /// The hint upward goes first. Once the clouds have been visited the one downward takes its
    /// place, and after both there is none.
    /// </summary>
    [TestCase("", true, false)]
    [TestCase("WorldClouds", false, true)]
    [TestCase("WorldClouds WorldCave", false, false)]
    public void AfterAMinuteAHintPointsToWhereTheChildHasNotBeen(string visited, bool up, bool down)
    {
        Managers.SaveManager.DeviceSave.VisitedWorlds.AddRange(visited.Split(' '));
        Arrive(0);
        (bool, bool) Shown() => (World.ExplorePrompt!.UpperPrompt.Node.IsActive, World.ExplorePrompt.LowerPrompt.Node.IsActive);

        Play.Advance(55);
        Assert.That(Shown(), Is.EqualTo((false, false)));
        Play.Advance(6);
        Assert.That(Shown(), Is.EqualTo((up, down)));
    }

    /// <summary>
    /// A covered plant is grown already, yet its plot shows the sprout balloon until it is
    /// uncovered. Without growth there is no plant, which reads as an empty name.
    /// </summary>
    [TestCase(Stage.None, "")]
    [TestCase(Stage.GrownCovered, "GardenSproutBalloon")]
    [TestCase(Stage.Grown, "GardenPlantBalloon")]
    public void APlotShowsItsPlantButGivesNoSurpriseAway(Stage growth, string shown)
    {
        Managers.SaveManager.SaveFile!.Plants.SavePlant(new() { Id = "GardenPlot1", Growth = growth });
        Arrive(0, new(125, -2000, -15));
        Assert.That(HeadlessGame.Find("GardenPlot1")!.FindInChildren<GardeningPlantPrefab>()?.Node.Name ?? "", Is.EqualTo(shown));
    }
}
