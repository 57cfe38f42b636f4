/*
 * Throws, drops and carries toys to where they could be lost, such as past the ends of a map,
 * behind portals or scenery, or at odd places in a save, and checks where they end up. All tests
 * but the one of the save open a Playtime, whose methods move the toy and advance the game, and
 * then read the position of its MoveTarget. A smaller Z is nearer to the viewer. Seen depends on
 * the current view, so the camera has to be aimed before it is asked. Where several things come to
 * rest, AssertApart measures the gaps between them.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.WorldProps.Crystals;
using Pelmora.WorldProps.Habitats.Beach;

namespace Pelmora.Tests.WorldProps;

/// <summary>Whatever comes to rest can be found and picked up again.</summary>
public sealed class ReachTests
{
    [TestCase("WorldMainStreet")]
    [TestCase("WorldClouds")]
    [TestCase("WorldCave")]
    [TestCase("WorldNeighborhood")]
    [TestCase("WorldSpace")]
    [TestCase("HabitatBeach")]
    [TestCase("HabitatJungle")]
    [TestCase("HabitatCave")]
    public void WhatIsThrownOverTheEndOfAPlaceStaysInView(string place)
    {
        using var play = new Playtime(place);
        var (map, height) = (play.Map, play.OpenGround.Y + 5);
        // Both ends get the same three swipes, and way mirrors their horizontal part: 0.6 at the
        // right end becomes -0.6 at the left.
        foreach (var (end, way) in new[] { (map.CamLeftEdge, -1), (map.CamRightEdge, 1) })
        {
            foreach (var swipe in new Vector2[] { new(0.6f * way, 0.1f), new(0.45f * way, 0.45f), new(0.45f * way, -0.2f) })
            {
                play.Game.LookAt(new(end, height, District.ViewDepth));
                var ball = play.NewToy(map.VerifyDestination(null, new(end, height - 5, 3), drop: true));
                var finger = Seen(ball);
                // Swipes are fractions of the view, and the clamp keeps the finger on the screen:
                // from 0.5, a swipe of 0.6 would end at 1.1 and stops at 0.98.
                play.Game.Drag(0.12f, finger, Vector2.Clamp(finger + swipe, new(0.02f), new(0.98f)));
                play.Game.Advance(3);
                // The ball may lie beyond an edge, so the view goes to the nearest place between
                // the two edges of the camera.
                play.Game.LookAt(
                    new(Math.Clamp(ball.MoveTarget.Position.X, map.CamLeftEdge, map.CamRightEdge), height, District.ViewDepth));
                // Clamping alters just those points that are out of view, so equality means that
                // the ball is seen: an X of 1.1 would become 1 and fail.
                Assert.That(Vector2.Clamp(Seen(ball), Vector2.Zero, Vector2.One), Is.EqualTo(Seen(ball)),
                    $"thrown from {end} by {swipe} it lies at {ball.MoveTarget.Position}");
                ball.RemoveFromScene();
            }
        }
    }

    [Test]
    public void ABallThatFliesBehindAPortalLandsWhereItIsSeen()
    {
        using var play = new Playtime("WorldMainStreet");
        var portal = play.Named("PetPortalPair/Left").Position;
        var ball = play.NewToy(portal with { Z = 3 });
        play.Drop(ball, portal with { Z = 9 });
        play.Game.Advance(2);
        // Either outcome will do: the ball lies nearer than the portal, or more than 1.2 to its
        // side.
        Assert.That(ball.MoveTarget.Position.Z < portal.Z || MathF.Abs(ball.MoveTarget.Position.X - portal.X) > 1.2f,
            $"it lies at {ball.MoveTarget.Position}");
    }

    [TestCase(0, TestName = "Let go of over a portal, a ball lies before it")]
    [TestCase(-1.5f, TestName = "Also where only this view hides it")]
    public void WhatIsLetGoOfOverAPortalLiesBeforeIt(float aside)
    {
        using var play = new Playtime("WorldMainStreet");
        var portal = play.Named("PetPortalPair/Left").Position;
        // The ball starts beside the portal and nearer than it, so the finger can take hold of it
        // there.
        var ball = play.NewToy(portal + new Vector3(4, 0, -4));
        play.LookAt(ball.Node);
        // Carry turns both places into points on the screen, so the depth of 10 merely helps to
        // choose where the finger lets go and does not set the depth of the ball.
        play.Carry(ball.MoveTarget.Position + Vector3.UnitY * 0.4f, new(portal.X + aside, 2, 10));
        play.Game.Advance(2);
        var place = ball.MoveTarget.Position;
        // The tolerance holds for each number of the pair: with an aside of -1.5 the ball may lie
        // 0.6 to 2.4 to the left of the portal, and 0.1 to 1.9 before it.
        Assert.That((place.X - portal.X, place.Z), Is.EqualTo((aside, portal.Z - 1)).Within(0.9f), $"it lies at {place}");
    }

    [Test]
    public void WhatIsLetGoOfOverAPortalAtTheSideIsSeen()
    {
        using var play = new Playtime("WorldMainStreet");
        var ball = play.NewToy(play.Named("PetPortalPair/Left").Position + new Vector3(8.4f, 0, -4));
        play.LookAt(ball.Node);
        // Set after the camera has been aimed, so that the view stays put while the finger goes to
        // its edge.
        play.Map.CameraMovementDisabled = true;
        // A point 3% from the left edge of the view, which Carry projects back onto the screen.
        play.Carry(ball.MoveTarget.Position + Vector3.UnitY * 0.4f, play.Map.EnvCam.ViewportToWorld(new(0.03f, 0.6f, 25)));
        play.Game.Advance(2);
        Assert.That(Seen(ball).X, Is.InRange(0.02f, 0.98f), $"it lies at {ball.MoveTarget.Position}");
    }

    [TestCase("HabitatCave", "Igloo")]
    [TestCase("HabitatCave", "Yeti")]
    [TestCase("HabitatJungle", "Thicket")]
    [TestCase("HabitatBeach", "Wreck")]
    public void WhatIsCarriedOverSceneryIsSeen(string habitat, string scenery)
    {
        using var play = new Playtime(habitat);
        // The finger lets go over the middle of the scenery, taken from the first model at or
        // below the named node.
        var middle = play.Named(scenery).FindInChildren<Model>()!.Bounds.Center;
        var ball = play.NewToy(middle with { Y = 0, Z = 2 });
        play.LookAt(ball.Node);
        play.Carry(ball.MoveTarget.Position + Vector3.UnitY * 0.4f, middle);
        // It has just been let go of, and does not fall yet.
        var place = ball.MoveTarget.Position;
        // A height above 1 proves that the ball is still in the air, so the second value tells
        // about the carried ball and not about one that has landed.
        Assert.That((place.Y > 1, play.Map.IsHidden(ball.MoveTarget, ball.ColliderExtents, place)),
            Is.EqualTo((true, false)), $"it is carried at {place}");
    }

    [TestCase("HabitatCave", "Lamp", 15, TestName = "Behind the hill of the mine no ball comes to rest")]
    [TestCase("HabitatBeach", "Ball", 25, TestName = "Nor behind the drums at the beach")]
    public void WhatFliesBehindSceneryIsSeenAgain(string habitat, string savedToy, float x)
    {
        using var play = new Playtime(habitat);
        // Declared as the wider type because the variable later takes an entry of EnvObjects,
        // which AssertSeen then looks at.
        EnvObject ball = play.NewToy();
        play.Drop(ball, new(x, 0, 10));
        play.Game.Advance(2);
        AssertSeen();

        // What an older save has there comes back, too.
        play.Map.PlaceObjects(new() { Objects = [new() { Prefab = savedToy, Position = new Vector3(x, 0, 10) }] });
        // The object just placed is expected at the end of the list.
        ball = play.Map.EnvObjects[^1];
        play.Game.Step(2);
        AssertSeen();

        // Compares two pictures of the same view, with the ball and without it. A ball that is
        // wholly covered would leave them alike, so a large difference shows that it can be seen.
        // The ball stays switched off afterwards, so a further call needs another one.
        void AssertSeen()
        {
            var place = ball.MoveTarget.Position;
            play.Game.LookAt(new(Math.Clamp(place.X, play.Map.CamLeftEdge, play.Map.CamRightEdge), 5, District.ViewDepth));
            play.Game.Step(2);
            var with = play.Game.Look().GetPixels();
            ball.Node.IsSwitchedOn = false;
            var without = play.Game.Look().GetPixels();
            Assert.That(with.Zip(without).Count(pair => pair.First != pair.Second), Is.GreaterThan(5000), $"it lies at {place}");
        }
    }

    [Test]
    public void CrystalsLieBesideEachOtherAndTheOldestGo()
    {
        using var play = new Playtime("WorldCave");
        var cluster = play.Toy<ColorCrystal>("GreatCluster");
        var first = default(ColorCrystalShard);
        for (var thrown = 0; thrown < 14; thrown++)
        {
            // Counting down to zero inclusive gives one touch more than TapsBeforeBreak: with 3
            // there are four touches.
            for (var taps = cluster.TapsBeforeBreak; taps >= 0; taps--)
                cluster.Touch(default, default);
            play.Game.Advance(cluster.RegrowTime + 0.1f);
            // The search runs just in the first round, while first is still null. Single would
            // throw in later rounds, when several shards lie about.
            first ??= SceneTree.Current.FindAll<ColorCrystalShard>().Single();
        }

        var places = SceneTree.Current.FindAll<ColorCrystalShard>()
            .Select(shard => shard.Node.FindInParents<EnvObject>()!.MoveTarget.Position).ToList();
        // After fourteen rounds twelve shards are left, and the very first is among those that
        // went.
        Assert.That((places.Count, first!.IsDestroyed), Is.EqualTo((12, true)));
        AssertApart(places);
    }

    [Test]
    public void WhatTheClamSpitsOutAndThePalmDropsLiesBesideWhatIsThere()
    {
        using var play = new Playtime("HabitatBeach");
        // The list is fixed here, before the clam handles the shells, and serves again for the
        // distances at the end.
        var shells = play.Map.EnvObjects.Where(thing => thing.Container.Name == "BeachShell").ToList();
        foreach (var shell in shells)
        {
            play.Toy<HabitatMagicChest>("Clam").RejectObject(shell);
            play.Game.Advance(1);
        }

        for (var taps = 0; taps < 4; taps++)
        {
            play.LookAt(play.Named("Palm"));
            // The waits alternate between 6 and 0.5 seconds, so taps come both after a long pause
            // and in quick succession.
            play.Game.Advance(taps % 2 == 0 ? 6 : 0.5f);
            play.Game.Tap("Palm");
        }

        play.Game.Advance(2);
        // The height limit leaves out spawned things that are not down on the ground.
        var fruit = play.Map.EnvObjects.Where(thing => thing.BelongsToSpawnSet && thing.MoveTarget.Position.Y < 1).ToList();
        Assert.That(fruit, Has.Count.EqualTo(6));
        AssertApart(shells.Concat(fruit).Select(thing => thing.MoveTarget.Position).ToList());
    }

    [Test]
    public void WhatWasSavedOutOfReachComesBack()
    {
        // The game starts outside the world, so that the save can be filled before the world loads
        // from it.
        using var game = new HeadlessGame();
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsIdle);
        var save = Managers.SaveManager.WorldSave;
        var figure = PixelPictures.Keep(PixelPictures.Draw("rr rr"));
        save.PixelArtSaves.Add(figure);
        save.AddWorldVectorEntry(figure, new(101.9f, 0, 0));
        save.AddWorldVectorEntry("StreetSnail", new(-61.9f, 0, 0));
        save.AddWorldVectorEntry("StreetTeddy", new(12, 0, 31));
        save.AddWorldVectorEntry("StreetCar", new(9, 0, 4));
        save.AddWorldVectorEntry("StreetSunBlock", new(-10, 0, 10));
        Managers.LocationManager.GoTo("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        game.LookAt(District.MainStreet.Landing);
        game.Advance(2);
        var world = WorldEnvironment.S_World_Environment!;
        // Read back from the save and not from the toys, so the stored places themselves must have
        // been corrected.
        var places = new[] { figure, "StreetSnail", "StreetTeddy" }.Select(save.GetWorldVectorForId).ToArray();
        foreach (var place in places)
        {
            game.LookAt(new(Math.Clamp(place.X, world.CamLeftEdge, world.CamRightEdge), 5, District.ViewDepth));
            // The view follows each place no farther than the camera's edges; from there it must
            // be inside the view and not too deep.
            Assert.That(Camera.Main!.WorldToViewport(place) is { X: > 0 and < 1, Y: > 0 and < 1 } && place.Z < 11, $"{place}");
        }

        Assert.That(save.GetWorldVectorForId("StreetCar"), Is.EqualTo(new Vector3(9, 0, 4)), "what can be seen stays");
        var hidden = world.EnvObjects.Single(toy => toy.Container.Find<EnvObjectContainer>()?.ID == "StreetSunBlock");
        // The exact place does not matter here, as long as the map finds room for the toy where it
        // now lies.
        Assert.That(world.HasRoom(hidden, hidden.MoveTarget.Position), "what was behind scenery comes out");
    }

    /// <summary>
    /// Skipping the places up to the current one compares each pair once: three places give 0-1,
    /// 0-2 and 1-2. Fewer than two places leave no pair, and Min then throws.
    /// </summary>
    private static void AssertApart(List<Vector3> places) =>
        Assert.That(places.SelectMany((one, i) => places.Skip(i + 1).Select(other => Vector3.Distance(one, other)))
            .Min(), Is.GreaterThan(0.4f));

    /// <summary>
    /// Gives a point 0.4 above the position of the toy as fractions of the current view, where 0 to
    /// 1 is visible.
    /// </summary>
    private static Vector2 Seen(EnvObject thing) =>
        Camera.Main!.WorldToViewport(thing.MoveTarget.Position + new Vector3(0, 0.4f, 0)).AsVector2();
}
