/*
 * Drives the railway scene in a headless game and checks how the train halts, is dragged, closes
 * its crossing and changes tracks. A test calls Begin first, which starts the scene and waits
 * until it is idle; the tear-down then disposes of that game. Many tests set Distance to put the
 * train shortly before the place of interest instead of waiting for it to get there. Touches go
 * through Put, which remembers the finger in _finger, so Grab and MoveTo can work out the next
 * move from the last one. Sounds are checked by counting their names in the game's record.
 */
using System.Numerics;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;
using Pelmora.Engine.Floors;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World.Maps;

public sealed class TrainTests
{
    private const string Whistle = "Open_Train_Whistle";

    /// <summary>
    /// Set by Begin and not by a set-up method, because one test chooses its own screen width. End
    /// disposes of it, so a test must call Begin before anything else.
    /// </summary>
    private HeadlessGame _game = null!;
    /// <summary>
    /// The last place given to Put, in pixels. Grab and MoveTo add their offsets to it, so a touch
    /// sent past Put would leave them reckoning from an old place.
    /// </summary>
    private Vector2 _finger;

    /// <summary>
    /// Looked up anew at each access, so it follows the running game and holds no train from an
    /// earlier test.
    /// </summary>
    private static TrainController Train => Find("Train").Get<TrainController>();
    private static Node Locomotive => Train.TrainPositioner.Node;
    private static EnvironmentMap Map => EnvironmentMap.Current!;
    private static float Distance { get => Train.TrainPositioner.Distance; set => Train.TrainPositioner.Distance = value; }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void ItHaltsAtTheStationAndGoesRound()
    {
        Begin();
        _game.Until(() => Distance > 26);
        // Counted from here on, since the train may have whistled before; the later checks expect
        // one and two more than this.
        var whistles = Heard(Whistle);
        _game.Advance(2.6f);
        // After 2.6 seconds it must still be rolling slowly, and 0.6 seconds later stand still.
        // The two checks together pin down the braking and not just the halt.
        Assert.That(Train.Speed, Is.InRange(0.01f, 1));
        _game.Advance(0.6f);
        Assert.That(Train.Speed, Is.Zero);
        // The cars trail at larger X in steps of 2.7, so the locomotive heads towards smaller X
        // here.
        Assert.That(Train.TrainCars.Select(car => car.Node.Position.X - Locomotive.Position.X),
            Is.EqualTo([2.7f, 5.4f, 8.1f]).Within(0.02f));
        _game.Advance(4.7f);
        Assert.That((Train.Speed, Heard(Whistle)), Is.EqualTo((0f, whistles + 1)));
        _game.Advance(2.7f);
        // It is halfway through speeding up: the pitch is near 0.5 now, and 2.7 seconds later the
        // full TrainSpeed is reached.
        Assert.That(Locomotive.Get<SoundSource>().Pitch, Is.EqualTo(0.5f).Within(0.1f));
        _game.Advance(2.7f);
        Assert.That((Train.Speed, Heard(Whistle)), Is.EqualTo((Train.TrainSpeed, whistles + 2)));
        _game.Until(() => Distance < 1);
        // Passing 5 within three seconds of starting over shows that it runs on into the next
        // round.
        _game.Until(() => Distance > 5, seconds: 3);
    }

    [Test]
    public void TheCrossingStaysClosedUntilTheLastCarHasLeft()
    {
        Begin();
        var (arm, lamps) = (Find("RightArm"), Find("RightPost").FindNode("RightLamps")!);
        Distance = 31;
        _game.Until(() => lamps.IsActive);
        // Gives the arm time to come down to 0 degrees before the loop demands that angle at each
        // look.
        _game.Advance(0.6f);
        // The last car decides, not the locomotive: while its Z is above -2 the arm must stay down
        // and the lamps lit, looked at every five steps.
        while (Train.TrainCars[^1].Node.Position.Z > -2)
        {
            Assert.That((arm.LocalAngles.Z, lamps.IsActive), Is.EqualTo((0f, true)));
            _game.Step(5);
        }

        _game.Advance(1.2f);
        Assert.That(arm.LocalAngles.Z, Is.EqualTo(68).Within(0.01f));
        Assert.That((lamps.IsActive, Heard("Open_Train_Crossing_Down"), Heard("Open_Train_Crossing_Up")),
            Is.EqualTo((false, 1, 1)));
    }

    [Test]
    public void WhoeverIsOnTheRailsWhenTheArmsComeDownWalksOnAfterwards()
    {
        Begin();
        Distance = 31;
        var walker = new Node("Walker") { Position = new(-9, 0, 3) }.Add<FloorWalker>();
        // The pattern also copes with a missing node: null counts as not barred, both here and in
        // the opposite wait below.
        _game.Until(() => Find("Barred") is { IsActive: true });
        _game.Advance(0.5f);
        // Sends the walker off while the crossing is barred. What counts is that a new order
        // afterwards is still obeyed, so that it ends at -4.
        walker.GoTo(new(-14, 0, 3));
        _game.Until(() => Find("Barred") is not { IsActive: true });
        _game.Step(2);
        walker.GoTo(new(-4, 0, 3));
        _game.Advance(6);
        Assert.That(walker.Node.Position.X, Is.EqualTo(-4).Within(0.1f));
    }

    [Test]
    public void AToyOnTheRailsHopsAsideBeforeTheTrain()
    {
        Begin();
        Distance = 31;
        var ball = Map.SpawnObject("test", Assets.Current.Find<Template>("YardBall")!, new(-9, 0, 3))!;
        _game.Until(() => Find("Barred") is { IsActive: true });
        _game.Advance(1.5f);
        // Adding 9 gives the distance from the starting place at X -9, to either side: a ball at
        // -7.5 has hopped 1.5, which is in range.
        Assert.That(MathF.Abs(ball.MoveTarget.Position.X + 9), Is.InRange(1.2f, 4));
    }

    [Test]
    public void AFingerPushesItBothWaysThroughAStationAndItWaitsAfterwards()
    {
        Begin();
        Distance = 24;
        Map.EnvCam.Node.XPositionSet(5);
        Grab(Train.TrainCars[0].Node);
        var (from, whistles) = (Distance, Heard(Whistle));
        // A hundred small steps take the car far along, and the finger stays down, so the halt on
        // the way must bring neither a whistle nor a stop.
        MoveTo(0.4f, steps: 100);
        Assert.That(Distance, Is.GreaterThan(from + 4));
        var farthest = Distance;
        MoveTo(0.5f);
        // Moving back to the right lowers Distance, because the train heads left. The expected
        // 2.07 is what the finger covers in the world between the two shares.
        Assert.That(farthest - Distance, Is.EqualTo(2.07f).Within(0.2f), "it stays under the finger");
        Assert.That((Train.Speed, Heard(Whistle)), Is.EqualTo((0f, whistles)));

        Put(TouchPhase.Ended, _finger);
        _game.Advance(4.8f);
        // The wait counts from the release: still standing after 4.8 seconds, under way after 5.8.
        Assert.That(Train.Speed, Is.Zero);
        _game.Advance(1);
        Assert.That(Train.Speed, Is.Positive);
    }

    /// <summary>
    /// The finger rests near the right edge while the game steps on, so what moves the train is the
    /// camera. At 0.1 a frame, ten frames take 1 off Distance; the wider screen doubles that.
    /// </summary>
    [TestCase(1280, 0.1f)]
    [TestCase(1800, 0.2f)]
    public void AtTheEdgeOfTheScreenItTakesTheCameraAlongAsFarAsThatGoes(int width, float perFrame)
    {
        Begin(width);
        Distance = 31;
        Grab(Locomotive);
        MoveTo(0.9f);
        var from = Distance;
        _game.Step(10);
        Assert.That((from - Distance) / 10, Is.EqualTo(perFrame).Within(0.005f));

        Map.RightEdge.Position = Map.RightEdge.Position with { X = 32 };
        Map.SetUpEnvironmentConstraints();
        _game.Advance(5);
        Assert.That(Map.EnvCam.Node.Position.X, Is.EqualTo(Map.CamRightEdge).Within(0.3f));
    }

    [Test]
    public void InSpaceItCannotBeHeldAndRestsBetweenItsRounds()
    {
        Begin();
        Distance = 31;
        Grab(Locomotive);
        // The track changes while the finger is still down, and the finger is lifted only
        // afterwards. The drag must not outlive the change.
        Train.SetActiveTrack("WorldSpace");
        Put(TouchPhase.Ended, _finger);
        Assert.That(Train.IsDragging, Is.False, "it was held when it left");

        _game.Until(() => Distance > 59 && Train.Speed == 0);
        var (from, drag) = (Distance, Find("Train").Get<TrainDrag>());
        // Calls the drag directly, without a touch that would first have to hit the train, so the
        // refusal itself is tested.
        drag.StartDrag(new(1270, 400));
        drag.Drag(new(1270, 400), new(50, 0));
        _game.Step(5);
        Assert.That((Distance, Train.IsDragging), Is.EqualTo((from, false)));

        _game.Until(() => Distance == 0);
        Assert.That((Heard("Space_Train_Arrive"), Heard("Space_Train_Depart")), Is.EqualTo((1, 1)));
        // The rest at the start lasts longer than 9.5 seconds and is over by 12.5, when the second
        // arrival is heard and the smoke is back.
        _game.Advance(9.5f);
        Assert.That((Distance, Train.SmokeParticleSystem.IsActive), Is.EqualTo((0f, false)));
        _game.Advance(3);
        Assert.That((Heard("Space_Train_Arrive"), Train.SmokeParticleSystem.IsActive), Is.EqualTo((2, true)));
    }

    [TestCase("WorldNeighborhood", "Line")]
    [TestCase("WorldCave", "Orbit")]
    [TestCase("Elsewhere", "Orbit")]
    public void EachDistrictHasItsTrack(string scene, string track)
    {
        Begin();
        // Starts on another track and lets the train run, so that the switch has distances to
        // reset and cars to move over.
        Train.SetActiveTrack("WorldClouds");
        _game.Advance(6);
        Train.StopTrain(immediate: true);
        Train.SetActiveTrack(scene);
        Assert.That(Train.TrainCars.Append(Train.TrainPositioner).Select(one => (one.Path!.Node.Name, one.Distance)),
            Is.All.EqualTo((track, 0f)));
        _game.Advance(1);
        Assert.That(Train.Speed, Is.Positive);
    }

    private static Node Find(string name) => HeadlessGame.Find(name)!;
    private int Heard(string sound) => _game.Sounds.Count(name => name == sound);

    private void Begin(int width = 1280)
    {
        _game = new(width);
        _game.Start("Railway");
        _game.Until(() => Launch.IsShowing("Railway") && Launch.IsIdle);
    }

    /// <summary>
    /// Touches one unit above the vehicle's position, then moves 25 pixels to the left to turn the
    /// touch into a drag. Callers read Distance afterwards, as this move may already shift the
    /// train.
    /// </summary>
    private void Grab(Node vehicle)
    {
        _game.Step();
        var seen = Map.EnvCam.WorldToScreen(vehicle.Position + Vector3.UnitY);
        Put(TouchPhase.Began, new(seen.X, seen.Y));
        Put(TouchPhase.Moved, _finger + new Vector2(-25, 0));
        Assert.That(Train.IsDragging);
    }

    /// <summary>
    /// Moves the finger level to a share of the screen's width, in equal steps. The step is worked
    /// out once, before the camera can move: from 540 to 640 pixels in 20 steps makes 5 pixels
    /// each.
    /// </summary>
    private void MoveTo(float share, int steps = 20)
    {
        var way =
            new Vector2(Map.EnvCam.WorldToScreen(Map.EnvCam.ViewportToWorld(new(share, 0.5f, 10))).X - _finger.X, 0) / steps;
        for (var step = 0; step < steps; step++)
            Put(TouchPhase.Moved, _finger + way);
    }

    private void Put(TouchPhase phase, Vector2 at) => _game.Touch(phase, _finger = at);
}
