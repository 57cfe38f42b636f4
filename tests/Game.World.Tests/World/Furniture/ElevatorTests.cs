/*
 * Rides the elevator by tapping its sign and the buttons of its dialog, and checks where the
 * camera ends up, what is said and which music plays. A ride is followed by waiting until the
 * dialog is gone, then a moment more, before the loaded district is judged. Other tests cover
 * refused buttons, a district that fails to load, and ways out of the neighbourhood without a
 * ride. Several end with a shared check that nothing of the ride is left behind.
 */
using System.Numerics;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World.Furniture;

public sealed class ElevatorTests
{
    /// <summary>
    /// Single throws unless exactly one source plays this music, so two copies playing at once fail
    /// as well.
    /// </summary>
    private static float VolumeOf(MusicId music) =>
        SceneTree.Current.FindAll<SoundSource>()
            .Single(source => source.IsPlaying && source.Sound?.Name == music.ToString()).Volume;

    private static bool IsInElevator => Managers.DialogManager.GetDialog(Elevator_Ctrl.DialogName) != null;

    [Test]
    public void ItGoesToEveryDistrictAndTheCameraStaysThere()
    {
        using var game = new HeadlessGame();
        var world = game.StartInWorld(District.MainStreet, x: 50);

        // Each ride begins where the last one ended, so the order matters. The street comes last
        // because the pan after the loop needs it loaded.
        foreach (var (button, district, said) in new[]
        {
            ("ToSpace", District.Space, "Elevator_Space"), ("ToNeighborhood", District.Neighborhood, "Elevator_Neighborhood"),
            ("ToCave", District.Cave, "Elevator_Caves"), ("ToClouds", District.Clouds, "Elevator_Clouds"),
            ("ToStreet", District.MainStreet, "Elevator_MainStreet"),
        })
        {
            game.Tap("ElevatorSign/Head");
            game.Advance(1.2f);
            game.Tap(button);
            game.Advance(3);
            Assert.That(IsInElevator, "however quickly the district has come");
            // The district's music already plays, but softly: not silent, and at most a quarter of
            // full volume while the dialog is open.
            Assert.That(VolumeOf(district.Music), Is.InRange(0.01f, 0.25f), "the elevator has its own music");
            game.Until(() => !IsInElevator);
            game.Advance(3);

            Assert.That(world.LoadedScenes, Is.EqualTo([district.Scene]));
            Assert.That(game.Sounds, Does.Contain(said));
            AssertFree(world);
        }

        world.PanCamera(new(50, 20, -15), 0, restartZoomHold: false, remember: false);
        game.Advance(2);
        // Smaller values lie farther back. The camera must keep the depth asked for and not be
        // pulled to the usual one, as if it had just landed.
        Assert.That(world.CameraPosition.Z, Is.LessThan(District.ViewDepth * 2), "its depth is still that of the region");
    }

    [TestCase("ToStreet CloseButton", "WorldMainStreet", TestName = "The district that one is in cannot be chosen")]
    [TestCase("ToCave ToSpace CloseButton", "WorldCave", TestName = "The first choice holds")]
    [TestCase("CloseButton ToCave", "WorldMainStreet", TestName = "No ride begins while the doors open")]
    public void Taps(string buttons, string district)
    {
        using var game = new HeadlessGame();
        var world = game.StartInWorld(District.MainStreet, x: 50);
        game.Tap(HeadlessGame.Find("Cabin")!.Children[0]);
        game.Advance(1.2f);

        // No time is advanced between the taps, so the later buttons are hit while the first one
        // is still taking effect.
        foreach (var button in buttons.Split(' '))
            game.Tap(button);
        game.Until(() => !IsInElevator);
        game.Advance(1);

        Assert.That(world.LoadedScenes, Is.EqualTo([district]));
        // These would be heard on a ride that must not happen: to the street, where one already
        // is, or to space, chosen after the cave.
        Assert.That(game.Sounds, Does.Not.Contain("Elevator_MainStreet").And.Not.Contain("Elevator_Space"));
        AssertFree(world);
    }

    [Test]
    public void ItAsksAgainWhenNobodyChooses()
    {
        using var game = new HeadlessGame();
        game.StartInWorld(District.MainStreet, x: 50);
        game.Tap("ElevatorSign/Head");
        game.Advance(40);
        // Once on entering and once more during 40 seconds without a choice; a prompt that kept
        // repeating would give more.
        Assert.That(game.Sounds.Count(sound => sound == "Elevator_Prompt"), Is.EqualTo(2));
    }

    [Test]
    public void WhoTouchesTheCrayonIsAskedAgain()
    {
        using var game = new HeadlessGame();
        game.StartInWorld(District.MainStreet, x: 50);
        game.Tap("ElevatorSign/Head");
        game.Advance(6);
        game.Tap("Liftboy");
        game.Advance(1);
        // The wait is only 6 seconds here, so the second prompt comes from the touch and not from
        // the long silence.
        Assert.That(game.Sounds.Count(sound => sound == "Elevator_Prompt"), Is.EqualTo(2));
    }

    [Test]
    public void ARideToADistrictThatDoesNotLoadEndsWhereItBegan()
    {
        using var game = new HeadlessGame();
        // The text breaks off inside a tag, so the cave cannot be read and the ride has to end
        // without a new district.
        game.Write("WorldCave.xml", "<Scene><Node");
        var world = game.StartInWorld(District.MainStreet, x: 50);
        game.Tap("ElevatorSign/Head");
        game.Advance(1.2f);
        game.Tap("ToCave");
        game.Until(() => !IsInElevator);
        game.Advance(1);

        Assert.That(game.TakeComplaints(), Has.Some.Contains("'WorldCave' could not be loaded"));
        Assert.That(world.LoadedScenes, Is.EqualTo(["WorldMainStreet"]));
        AssertFree(world);
    }

    [Test]
    public void TheNeighbourhoodIsLeftOverTheMainStreet([Values] bool byBackButton)
    {
        using var game = new HeadlessGame();
        var world = game.StartInWorld(District.Neighborhood);

        // The way out is asked for twice in a row, by the back button or by pulling down. The
        // second request comes while the first is still being carried out, and must not lead
        // anywhere else.
        for (var i = 0; i < 2; i++)
        {
            if (byBackButton)
                Managers.LocationManager.GoBack();
            else
                game.Drag(0.4f, new(0.5f, 0.8f), new(0.5f, 0.05f));
        }

        game.Until(() => WorldEnvironment.SceneLoaded("WorldMainStreet") && !Managers.DialogManager.IsActiveUI("LoadingScreen"));
        game.Advance(2);
        Assert.That(Vector3.Distance(world.CameraPosition, new(50, 21.2f, -5)), Is.LessThan(0.2f),
            "it looks at the top of the elevator");
        // The neighbourhood's special way back must be gone, or the back button on the street
        // would still follow it.
        Assert.That(Managers.LocationManager.CurrentLocation!.BackOverride == null);
        game.Tap("Elevator/Top");
        game.Advance(1.2f);
        game.Tap("CloseButton");
        game.Until(() => !IsInElevator);
        // The finger goes up, so the camera goes down from the top of the elevator towards the
        // street.
        game.Drag(0.4f, new(0.5f, 0.2f), new(0.5f, 0.9f));
        game.Advance(1);
        Assert.That(world.CameraPosition.Z, Is.LessThan(District.ViewDepth), "on the way down it draws back");
    }

    [Test]
    public void WhoIsLedOutOfTheNeighbourhoodNeverSeesAnEmptyScreen()
    {
        using var game = new HeadlessGame();
        var (world, clouds) = (game.StartInWorld(District.Neighborhood), District.Clouds.Landing with { Z = District.ViewDepth });
        game.Tap("ElevatorSign/Head");
        game.Advance(1.2f);
        // The camera is sent to the clouds while the elevator's dialog is still open, so the
        // dialog has to give way without a button.
        world.PanCamera(clouds, 2, restartZoomHold: true, remember: true);
        game.Until(() =>
        {
            // Checked each time the condition is asked, not just at the end: whenever no district
            // is loaded, the loading screen must cover the gap.
            Assert.That(world.SubSceneLoaded || Managers.DialogManager.IsActiveUI("LoadingScreen"));
            return WorldEnvironment.SceneLoaded("WorldClouds") && !Managers.DialogManager.IsActiveUI("LoadingScreen");
        });
        game.Advance(2);
        Assert.That((Vector3.Distance(world.CameraPosition, clouds) < 0.5f, IsInElevator), Is.EqualTo((true, false)));
        AssertFree(world);
    }

    private static void AssertFree(WorldEnvironment world)
    {
        // A dialog flag or camera lock left on after a ride would keep the world from answering to
        // touch.
        Assert.That((world.IsDialogShowing, world.CameraMovementDisabled), Is.EqualTo((false, false)));
        // The music is looked for only if the travelling loop is not playing, so the result is
        // null only when neither can be heard.
        Assert.That(Managers.SoundManager.FindPlaying("Elevator_Travelling_Loop")
            ?? Managers.SoundManager.FindPlaying("Elevator_Music"), Is.Null);
    }
}
