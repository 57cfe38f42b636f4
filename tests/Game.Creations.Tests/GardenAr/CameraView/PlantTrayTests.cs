/*
 * Checks the tray of plants in the camera view: when its prompt is spoken, how a plant leaves it
 * by tap or by slanted pull, and when sparkles play. Each test begins with Visit and then moves
 * time on by hand, so the seconds between gestures are part of what is tested.
 */
using System.Numerics;
using Pelmora.Engine.Effects;
using Pelmora.GardenAr.CameraView;

namespace Pelmora.Tests.GardenAr.CameraView;

/// <summary>How a child finds out that its plants wait in the tray, and gets them out.</summary>
public sealed class PlantTrayTests : CameraViewVisit
{
    [Test]
    public void AfterTenSecondsAHandTapsTheButtonOfTheTray()
    {
        Visit();
        // Brackets the prompt: nothing plays after 8 seconds, and it has been heard by 12.
        Play.Advance(8);
        Assert.That(Managers.OnboardingManager.IsPlaying, Is.False);
        Play.Advance(4);
        Assert.That(Heard, Does.Contain("AR_Tray_Prompt"));
        Play.DoAsShown();
        Play.Advance(1.5f);
        Assert.That((NodeOf("Tray").IsActive, Managers.OnboardingManager.IsPlaying), Is.EqualTo((true, false)));
    }

    [Test]
    public void WhoHasOpenedTheTrayIsNotShownWhereItIs()
    {
        Visit();
        TakeFromTray();
        // Longer than the 12 seconds within which the prompt comes to a child who has not opened
        // the tray.
        Play.Advance(15);
        Assert.That(Heard, Does.Not.Contain("AR_Tray_Prompt"));
    }

    [Test]
    public void APlantIsCelebratedWheneverItIsPutDown()
    {
        Visit();
        Play.Tap("OpenTray");
        Play.Advance(1.5f);
        Play.Tap(NodeOf("Tray").Get<ARGardeningTray>().Plants[0].Node);
        Play.Advance(0.3f);
        var sparkles = Plant.SpawnEffect.FindAll<Particles>().Single();
        Assert.That((sparkles.IsOver, Heard.Contains("Gardening_Leafy_Shuffle")), Is.EqualTo((false, true)));
        // The first burst has to end here, or the check after the drag could not tell a second
        // burst from it.
        Play.Advance(2);
        Assert.That(sparkles.IsOver, Is.True);
        Drag(0.5f, Plant.Node.Position + new Vector3(0, 0.2f, 0), new(0.5f, TableHeight, -2.1f));
        Play.Advance(0.3f);
        Assert.That(sparkles.IsOver, Is.False);
    }

    /// <summary>
    /// With taken at 1 the tray must have closed, with 0 it must still be open. In the long row, a
    /// pull up to 0.5 takes a plant, while one that ends at 0.18 leaves it there.
    /// </summary>
    [TestCase(0, 0.25f, 0.5f, 1, TestName = "A slanted pull takes a plant out of a small tray")]
    [TestCase(0, 0.58f, 0.15f, 1, TestName = "So does a short one, and only that plant")]
    [TestCase(9, 0.25f, 0.5f, 1, TestName = "It takes one out of a long row, too")]
    [TestCase(9, 0.25f, 0.18f, 0, TestName = "A long row goes along with a finger that stays in it")]
    public void SlantedPull(int more, float x, float y, int taken)
    {
        Visit();
        var tray = OfferMore(more);
        Play.Tap("OpenTray");
        Play.Advance(1.5f);
        Play.Drag(0.2f, new(0.55f, 0.15f), new(x, y));
        Play.Advance(1.5f);
        Assert.That((Garden.Plants.Count, tray.Node.IsActive), Is.EqualTo((taken, taken == 0)));
    }
}
