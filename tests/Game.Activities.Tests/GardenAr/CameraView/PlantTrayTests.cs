/*
 * Checks how the tray of the garden's camera view invites a child to plant, and how plants leave
 * it by tap, by drag or as the hand shows. Each test calls Visit() and then moves time and fingers
 * through Play, with helpers such as NodeOf(), TakeFromTray() and Plant from the base class. Nodes
 * are looked up by name and may be inactive, so a test can hold on to one and watch it come and
 * go. Many waits depend on animations, which is why time is advanced between an action and its
 * check.
 */
using System.Numerics;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Effects;
using Pelmora.Engine.Interface;
using Pelmora.GardenAr.CameraView;
using Pelmora.GardenAr.Garden;

namespace Pelmora.Tests.GardenAr.CameraView;

/// <summary>How a child finds out that its plants wait in the tray, and gets them out.</summary>
public sealed class PlantTrayTests : CameraViewVisit
{
    [Test]
    public void AnEmptyRoomAsksForAPlantAndForNothingElse()
    {
        Visit();
        var invitation = NodeOf("Breath").Get<ClipPlayer>();
        Play.Advance(7);
        // The invitation is a clip of its own and does not count as onboarding, so the one plays
        // while the other is idle. After the first plant is taken the two change places, and a tap
        // on that plant changes them back.
        Assert.That((Managers.OnboardingManager.IsPlaying, invitation.IsPlaying), Is.EqualTo((false, true)));
        Play.Advance(4);
        Assert.That(Heard, Does.Contain("AR_Tray_Prompt").And.Not.Contain("AR_Look_Around"));

        TakeFromTray();
        Play.Advance(14);
        Assert.That(Heard, Does.Contain("AR_Look_Around"));
        Assert.That((Managers.OnboardingManager.IsPlaying, invitation.IsPlaying), Is.EqualTo((true, false)));
        Tap(Plant);
        Play.Advance(14);
        Assert.That((Managers.OnboardingManager.IsPlaying, invitation.IsPlaying), Is.EqualTo((false, true)),
            "who has something else to do is told once");
    }

    [Test]
    public void WhoLeavesIsToldNothingMore()
    {
        Visit();
        FirstDay.Skip();
        FirstDay.TakePrizes();
        Play.Advance(12);
        TakeFromTray();
        Play.Advance(9);
        Managers.LocationManager.GoBack();
        // A prompt that was still pending when the child left gets time to sound here. As it is
        // missing from Heard at the end, it was not spoken before GoBack() either.
        Play.Advance(4);
        Assert.That(Heard, Does.Contain("TreasureChest_EarnPoints").And.Not.Contain("AR_Look_Around"));
    }

    /// <summary>
    /// A tap must put the plant almost exactly on the free place, within 0.1. A plant that is
    /// dragged there lands where the finger lets go, so 0.3 is allowed.
    /// </summary>
    [TestCase(false, 0.1f, TestName = "The missing plant is asked for on the table itself, and a tap puts it there")]
    [TestCase(true, 0.3f, TestName = "A child who does as the hand shows, which carries a plant, puts one there too")]
    public void MissingPlant(bool doesAsShown, float nearby)
    {
        Visit();
        var place = NodeOf("FreePlace");
        Play.Tap(place);
        Play.Advance(5);
        // Touching the free place has opened the tray, and the hand with its plant comes only
        // after a while. Both ways of answering start from that moment.
        Play.Until(() => NodeOf("ShownPlant").IsActive, seconds: 4);
        if (doesAsShown)
            Play.DoAsShown();
        else
            Play.Tap(NodeOf("Tray").Get<ARGardeningTray>().Plants[0].Node);
        Play.Advance(1.5f);
        Assert.That((Vector3.Distance(Plant.Node.Position, place.Position) < nearby, place.IsActive), Is.EqualTo((true, false)));
        Tap(Plant);
        Play.Tap("Remove");
        Play.Advance(1.5f);
        // The place is tied to the garden being empty: it goes when the plant stands and returns
        // once the plant is removed.
        Assert.That(place.IsActive, Is.True);
        Play.Advance(10);
        Assert.That(Heard, Does.Not.Contain("AR_Look_Around"), "there is nothing to turn away from");
    }

    [TestCase(1024, 768, 180)]
    [TestCase(1680, 720, 180)]
    [TestCase(1280, 800, 90, TestName = "Whoever has turned away from the table sees where else a plant can stand")]
    public void APictureOfThePlantGrowsIntoItsOutline(int width, int height, float yaw)
    {
        Play.App.Get<Screen>().Resize(width, height);
        Visit();
        LookTo(yaw);
        Play.Tap("OpenTray");
        var (carried, picture) = (NodeOf("ShownPlant"), NodeOf("ShownPlant/Picture"));
        var outline = NodeOf("Outline").Get<Sprite>();
        // The full picture is kept before the hand appears. While the plant is carried the outline
        // shows another picture, and at the end it must show this very object again.
        var whole = outline.Picture;
        Play.Until(() => carried.IsActive, seconds: 8);
        Play.Step();
        Assert.That(outline.Picture, Is.Not.Null.And.Not.SameAs(whole), "there is no second picture behind it");
        Play.Until(() => carried.Get<ClipPlayer>().IsPlaying, seconds: 3);
        var plants = NodeOf("Tray").FindAll<GardeningPlant>().Select(plant => plant.Node).ToArray();
        // A carried plant is shrunk to almost nothing in the tray, not taken out of it, so the
        // number of plants stays the same and only the scale tells which one is away.
        Assert.That(plants.Count(plant => plant.WorldScale.X < 0.01f), Is.EqualTo(1), "it is not in the tray as well");
        var place = NodeOf("ShownOnTable");
        Assert.That(Vector2.Distance(Camera.Main!.WorldToViewport(place.Position).AsVector2(), new(0.5f, 0.47f)),
            Is.LessThan(0.07), "it stands before the child");
        var (size, controls) = (outline.Size / 2, NodeOf("Controls").Get<Canvas>().ShownBy!);
        // The carried picture belongs to the controls' canvas and the outline to the garden, and
        // each is seen by its own camera. Turning both into viewport coordinates makes them
        // comparable, and two opposite corners check place and size together.
        foreach (var (end, corner) in new[] { (-size, picture.UseBox().Rect.Min), (size, picture.UseBox().Rect.Max) })
        {
            var shown = controls.WorldToViewport(picture.ToWorld(new(corner, 0))).AsVector2();
            var awaited = Camera.Main.WorldToViewport(place.ToWorld(new Vector3(end, 0) + outline.Node.LocalPosition));
            Assert.That(Vector2.Distance(shown, awaited.AsVector2()), Is.LessThan(0.03));
        }

        Play.Advance(2);
        Assert.That((carried.IsActive, outline.Picture), Is.EqualTo((false, whole)));
        Assert.That(plants.Select(plant => plant.WorldScale.X), Is.All.GreaterThan(0.5f), "it is back there");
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
        Play.Advance(2);
        Assert.That(sparkles.IsOver, Is.True);
        // The plant is gripped 0.2 above its foot and put down elsewhere on the table. The same
        // particles must start again, as the object found at the first planting is asked once
        // more.
        Drag(0.5f, Plant.Node.Position + new Vector3(0, 0.2f, 0), new(0.5f, TableHeight, -2.1f));
        Play.Advance(0.3f);
        Assert.That(sparkles.IsOver, Is.False);
    }

    [Test]
    public void APlantWhoseOutlineIsTouchedComesOutOfTheOpenTray()
    {
        Visit();
        // The first touch of the outline opens the tray and the second takes a plant out, which
        // closes the tray again.
        for (var i = 0; i < 2; i++)
        {
            Play.Tap(NodeOf("FreePlace"));
            Play.Advance(1.5f);
        }

        Assert.That((Plant.Data!.PlantType, NodeOf("Tray").IsActive), Is.EqualTo((GardeningSeedType.Monstera, false)));
    }

    /// <summary>
    /// Pulls start at (0.55, 0.15). In a long row, one that ends at (0.25, 0.5) moves 0.35 in y and
    /// takes a plant, while one that ends at (0.25, 0.18) moves 0.03 in y and only pushes the row.
    /// In a small tray even 0.03 in x is enough.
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
        // The tray closes as soon as a plant is out and stays open when the row was only pushed.
        Assert.That((Garden.Plants.Count, tray.Node.IsActive), Is.EqualTo((taken, taken == 0)));
    }

    [Test]
    public void TheHandReachesForAPlantWhereverTheRowIsPushed()
    {
        Visit();
        var tray = OfferMore(9);
        Play.Tap("OpenTray");
        var carried = NodeOf("ShownPlant");
        Play.Until(() => carried.IsActive, seconds: 10);
        // By half the way to the next plant.
        Play.Drag(1, new(0.6f, 0.12f), new(0.7f, 0.12f), new(0.7f, 0.12f));
        // Waits for a moment when the carried plant is still within 50 of the row's height. Later
        // it would be on its way to the table and its X would say nothing about where it was
        // picked up.
        Play.Until(() => carried.IsActive && carried.Position.Y < tray.Plants[0].Node.Position.Y + 50, seconds: 10);
        Assert.That(tray.Plants.Min(plant => MathF.Abs(plant.PlantParent.Position.X - carried.Position.X)), Is.LessThan(40));
    }

    [Test]
    public void TheCameraStepsBackUntilThereIsSomethingToTake()
    {
        Visit();
        var button = NodeOf("Camera-Button").Get<CanvasGroup>();
        Play.Advance(1);
        Assert.That(button.Alpha, Is.LessThan(0.6));
        TakeFromTray();
        Assert.That(button.Alpha, Is.EqualTo(1));
    }
}
