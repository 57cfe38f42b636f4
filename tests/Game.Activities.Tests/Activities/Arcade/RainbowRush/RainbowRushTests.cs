/*
 * Rides the rainbow slide in a headless game and checks steering, walls, falls, paint and scores.
 * Each test makes its own RushPlay and disposes of it at the end; Place and Runner come from there
 * and give access to the activity and the pet. Tests either let RushPlay play a whole ride or step
 * the game by hand and put a wall or hole in the pet's way. The fill of the meter ties most of
 * them together: obstacles take from it, colours add to it, and the ride ends when it is empty.
 */
using Pelmora.Activities.Arcade.RainbowRush;
using Pelmora.Activities.Arcade.RainbowRush.Contents;
using Pelmora.Activities.Arcade.RainbowRush.Track;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using static Pelmora.Tests.Activities.Arcade.RainbowRush.RushPlay;

namespace Pelmora.Tests.Activities.Arcade.RainbowRush;

public sealed class RainbowRushTests
{
    /// <summary>
    /// The name of the state that the first Animator below the pet is in, which tells what the pet
    /// is seen doing.
    /// </summary>
    private static string State(Node pet) => pet.FindInChildren<Animator>()!.CurrentState().Name;

    [Test]
    public void AClumsyPlayerGetsFarAndRidesAgain()
    {
        using var play = new RushPlay(seed: 2);
        play.Game.RestThumb(0.02f, 0.3f);
        var seconds = play.Ride(new Chance(2));

        var score = Place.FillMeter.Score;
        Assert.That(seconds, Is.GreaterThan(30));
        Assert.That((string.Join(' ', play.Completed), SaveUtil.Scores.DataSet.GetIntScore("rainbow_rush_score")),
            Is.EqualTo(("RainbowRush", score)));
        Assert.That(Place.ScoreScreen.CurrentScore.Content, Is.EqualTo($"{score}"));
        Assert.That(Place.ScoreScreen.Rider.Texture, Is.Not.Null);
        play.Game.Advance(6);
        play.Game.Tap(Place.ScoreScreen.Rider.Node);
        Assert.That(play.Game.Sounds, Has.Some.StartWith("Pet_Tickled"));
        // Follows the hand on the score screen, which has to start another ride.
        play.Game.DoAsShown();
        play.Game.Until(() => Place.FillMeter.Node.IsActive, 30);
        Assert.That(play.IsOver, Is.False);
        // Just after the restart only a few points may be there; a score carried over from the
        // long ride would be higher.
        Assert.That(Place.FillMeter.Score, Is.InRange(4, 12));
    }

    [Test]
    public void BehindAForkNeitherWayForksAgain()
    {
        using var play = new RushPlay();
        var builder = Place.Slide.Builder;
        // Leaves room for all 61 pieces, so that none is taken away while the track is being
        // built.
        builder.MaxSectionCount = 120;
        builder.GenerateSlide(RainbowRushSectionSetID.Split, RainbowRushSimpleColorName.Red, Place.Camera);
        for (var piece = 0; piece < 60; piece++)
            builder.GenerateSlide(RainbowRushSectionSetID.None, RainbowRushSimpleColorName.Red, Place.Camera);
        // One fork leaves two open ends. A further fork on either way would make three or more.
        Assert.That(RushPlay.Section.GetFarthestSections(), Has.Count.EqualTo(2));
    }

    [Test]
    public void AGoodPlayerRidesTheRainbowOnATrackThatStaysShort()
    {
        using var play = new RushPlay(seed: 3);
        play.Ride(clumsy: null);

        Assert.That(Place.FillMeter.Score, Is.GreaterThan(100));
        Assert.That(play.Heard("RainbowRushRRMode"), Is.Positive);
        // The track is laid on ahead during the ride, so old sections must go, or a long ride
        // would pile them up.
        Assert.That(SceneTree.Current.FindAll<RainbowRushBaseSlideSection>().Count(), Is.LessThan(40));
    }

    [Test]
    public void TheFirstRideTeachesAndTheSecondDoesNot()
    {
        using var play = new RushPlay(hasLessons: true);
        string[] lessons =
            ["Welcome", "MoveFingerSideToSide", "YourPetNeedsColor", "DontCollectWrongColors", "ColorChanged", "NewColor"];
        var volumes = new List<float>();
        // Ends with the last lesson, or after 90 seconds at 60 frames each, so that a lesson that
        // never comes fails the check instead of hanging the test.
        for (var frame = 0; frame < 90 * 60 && play.Heard("RainbowRushNewColor") == 0; frame++)
        {
            // Nobody fails at school.
            if (Place.FillMeter.FillAmount < 0.5f)
                Place.FillMeter.RemoveAmount(-0.2f);
            play.Game.Step();
            // Takes the volume once a second, on frames 59, 119 and so on. The first value serves
            // as the full volume.
            if (frame % 60 == 59)
                volumes.Add(Managers.SoundManager.GetSources("Music_RainbowRush").Single().Volume);
        }

        Assert.That(lessons.Select(lesson => play.Heard($"RainbowRush{lesson}")), Is.All.EqualTo(1));
        Assert.That((volumes.Min() < 0.7f * volumes[0], volumes.Max()), Is.EqualTo((true, volumes[0])),
            "the music steps back under hints, and returns");
        // Starts a second ride in the same scene. The counts run on, so a repeated lesson would
        // make 2.
        Place.Setup();
        Place.StartActivity();
        play.Game.Advance(25);
        Assert.That(lessons.Select(lesson => play.Heard($"RainbowRush{lesson}")), Is.All.EqualTo(1));
    }

    /// <summary>
    /// The pet is painted Blue, so the Blue wall costs nothing and the Red one takes 0.3 of the
    /// meter.
    /// </summary>
    [TestCase(RainbowRushSimpleColorName.Blue, "RainbowRushSmashThroughWall", 0)]
    [TestCase(RainbowRushSimpleColorName.Red, "RainbowRushSmashIntoWall", 0.3f)]
    public void AWallOnlyLetsItsOwnColourThrough(RainbowRushSimpleColorName color, string sound, float loss)
    {
        using var play = new RushPlay();
        play.Game.Advance(3.5f);
        play.Paint(RainbowRushSimpleColorName.Blue);
        var wall = Assets.Current.Find<Template>("RushWall")!.Spawn<RainbowRushWall>();
        wall.SetColor(color);
        // The ride goes along X, so the wall stands 12 ahead of the pet.
        wall.Node.Position = Runner.Node.Position + new System.Numerics.Vector3(12, 0, 0);
        var fill = Place.FillMeter.FillAmount;
        play.Game.Until(() => play.Heard(sound) == 1, 3);

        Assert.That(fill - Place.FillMeter.FillAmount, Is.EqualTo(loss).Within(0.02f));
        var start = Runner.Node.Position.X;
        play.Game.Advance(1.5f);
        // Measured from the moment of the crash: a wall of another colour holds the pet in place,
        // its own lets it ride on.
        Assert.That(Runner.Node.Position.X - start, loss > 0 ? Is.EqualTo(0).Within(0.01f) : Is.GreaterThan(10));
        play.Game.Advance(2);
        // Two seconds later the pet has to be under way again in both cases, and the wall is gone.
        Assert.That((Runner.Node.Position.X - start > 10, wall.IsDestroyed), Is.EqualTo((true, true)));
    }

    [Test]
    public void AWallThatCostsTheLastPaintEndsTheRide()
    {
        using var play = new RushPlay();
        play.Game.Advance(3.5f);
        play.Paint(RainbowRushSimpleColorName.Blue);
        // Takes enough beforehand that the 0.3 for the wrong wall empties the meter.
        Place.FillMeter.RemoveAmount(0.2f);
        var wall = Assets.Current.Find<Template>("RushWall")!.Spawn<RainbowRushWall>();
        wall.SetColor(RainbowRushSimpleColorName.Red);
        wall.Node.Position = Runner.Node.Position + new System.Numerics.Vector3(12, 0, 0);
        play.Game.Until(() => play.Heard("RainbowRushSmashIntoWall") == 1, 3);
        play.Game.Advance(4);
        // The pet sits waiting and the sound of sliding has stopped. The typed default is a null
        // that can stand in the tuple.
        Assert.That((State(Runner.Pet.Node), Managers.SoundManager.FindPlaying("RainbowRushSlidingLoop")),
            Is.EqualTo(("Waiting", default(string))));
    }

    [Test]
    public void AFingerThatCameWhileThePetStillWaitedSteersIt()
    {
        using var play = new RushPlay();
        play.Game.Advance(0.5f);
        // The finger goes down before the ride begins and is not lifted; only its later movement
        // steers, without a new touch.
        play.Game.Touch(TouchPhase.Began, 0.5f, 0.4f);
        play.Game.Advance(3.5f);
        play.Game.Touch(TouchPhase.Moved, 0.6f, 0.4f, steps: 30);
        // Z is the direction across the slide, so this is how far the pet has moved from its
        // middle line.
        Assert.That(MathF.Abs(Runner.Position.Z - Runner.Node.Position.Z), Is.GreaterThan(0.5f));
    }

    [Test]
    public void AfterAFallThePetGoesOnBeyondTheHole()
    {
        using var play = new RushPlay();
        play.Game.Advance(3.5f);
        play.Paint(RainbowRushSimpleColorName.Blue);
        var hole = Assets.Current.Find<Template>("RushHole")!.Spawn().FindNode("Hole")!;
        // Taken out of its template, so that it can be placed by itself in front of the pet.
        hole.SetParent(null);
        hole.Position = Runner.Node.Position + new System.Numerics.Vector3(10, -4.4f, 0);
        play.Game.Until(() => Runner.IsFalling, 3);
        var (band, view) = (Place.FillMeter.Trail.Trails[0], Runner.Camera.Camera.Node);
        var (height, highest, ahead, widestTurn) = (band.Node.Position.Y, 0f, view.Forward, 0f);
        play.Game.Until(() =>
        {
            // Looks at each check of the condition, so the whole fall is observed and not only its
            // end.
            Watch();
            return !Runner.IsFalling;
        }, 3);
        // Goes on for 60 frames after the fall, because the view could also jerk while it returns.
        for (var frame = 0; frame < 60; frame++)
        {
            play.Game.Step();
            Watch();
        }

        Assert.That((highest < 0.3f, band.Node.IsActive), Is.EqualTo((true, true)), "only the slide is painted, and not the sky");
        Assert.That((Runner.IsFalling, Runner.Node.Position.X > hole.Position.X + 2), Is.EqualTo((false, true)));
        Assert.That(Place.FillMeter.FillAmount, Is.EqualTo(0.25f).Within(0.03f));
        Assert.That(widestTurn, Is.LessThan(0.17f), "the view does not jerk");

        void Watch()
        {
            // The band counts only while it is active; a hidden one may be at any height.
            highest = MathF.Max(highest, band.Node.IsActive ? band.Node.Position.Y - height : 0);
            // For directions of length 1 a distance of 0.17 is a turn of about 10 degrees between
            // two looks.
            widestTurn = MathF.Max(widestTurn, System.Numerics.Vector3.Distance(ahead, view.Forward));
            ahead = view.Forward;
        }
    }

    [Test]
    public void TheRainbowBehindThePetHasNoSeam()
    {
        using var play = new RushPlay();
        play.Game.Advance(3.5f);
        play.Paint(RainbowRushSimpleColorName.Blue);
        var trail = Place.FillMeter.Trail;
        trail.RainbowMode = true;
        play.Game.Step();
        var (hue, widestStep) = (trail.Trails[0].Color.R, 0f);
        for (var frame = 0; frame < 120; frame++)
        {
            play.Game.Step();
            widestStep = MathF.Max(widestStep, MathF.Abs(trail.Trails[0].Color.R - hue));
            hue = trail.Trails[0].Color.R;
        }

        // The upper limit forbids a jump in colour from one frame to the next; the lower one makes
        // sure that the colour changes at all.
        Assert.That(widestStep, Is.InRange(0.01f, 0.1f));
    }

    [Test]
    public void WhoeverStopsAtTheSideOfTheSlideIsSeenWholeAndUpright()
    {
        using var play = new RushPlay();
        play.Game.Advance(3.5f);
        play.Paint(RainbowRushSimpleColorName.Blue);
        // Steers to one side for 60 frames, so that the pet stops there and not at the bottom of
        // the slide.
        for (var frame = 0; frame < 60; frame++)
            play.Steer(-20);
        // Waits for a crayon close by, to have something that could hide the pet. It must have
        // gone when the ride is over.
        play.Game.Until(() => IsCrayonNear(), 20);
        Place.FillMeter.RemoveAmount(1);
        play.Game.Advance(4);
        Assert.That(IsCrayonNear(), Is.False);
        var (camera, pet) = (Camera.Main!, Runner.PetScaler);
        // Looks at a point one unit above the pet's feet, which has to be near the middle of the
        // picture.
        Assert.That(camera.WorldToViewport(pet.Position + pet.Up).X, Is.InRange(0.4f, 0.6f));
        Assert.That(System.Numerics.Vector3.Dot(camera.Node.Up, pet.Up), Is.GreaterThan(0.9f), "upright");
        // More than 0.9 means less than about 26 degrees from upright.
        Assert.That(pet.Up.Y, Is.GreaterThan(0.9f), "down from the side");

        static bool IsCrayonNear() => SceneTree.Current.FindAll<RainbowRushCollectable>()
            .Any(crayon => MathF.Abs(crayon.Node.Position.X - Runner.Node.Position.X) < 5);
    }

    [Test]
    public void TheMeterOverflowsIntoARainbowAndStandsStillMeanwhile()
    {
        using var play = new RushPlay();
        play.Paint(RainbowRushSimpleColorName.Blue);
        var meter = Place.FillMeter;
        var score = meter.Score;
        meter.RemoveAmount(-0.45f);
        meter.CollectColor(RainbowRushSimpleColorName.Blue);
        Assert.That((meter.Score - score, meter.FillAmount), Is.EqualTo((11, 1f)));
        meter.HitObstacle();
        // While the rainbow lasts, an obstacle takes nothing. After it, the meter stands at one
        // half.
        Assert.That(meter.FillAmount, Is.EqualTo(1));
        play.Game.Advance(5.1f);
        Assert.That(meter.FillAmount, Is.EqualTo(0.5f).Within(0.01f));

        // Brings the meter to exactly 0.36, whatever it held. The first wall then leaves 0.06, and
        // the second stops at 0 instead of going to -0.24.
        meter.RemoveAmount(meter.FillAmount - 0.36f);
        meter.HitWall();
        Assert.That(meter.FillAmount, Is.EqualTo(0.06f).Within(0.001f));
        meter.HitWall();
        play.Game.Step(2);
        // Both walls leave little paint, but the warning is heard only once.
        Assert.That((meter.FillAmount, play.Heard("RainbowRushLowFuelWarning")), Is.EqualTo((0f, 1)));
    }

    [Test]
    public void ALeapHoldsATrickAndTheEndShowsTheFaceOfThePet()
    {
        using var play = new RushPlay();
        play.Game.Until(() => play.Heard("RainbowRushRampLaunch") == 1, 30);
        play.Game.Advance(0.6f);
        Assert.That(State(Runner.Pet.Node), Does.StartWith("Tricks."));
        // Remembered so that the same amount can be given back below, after the meter was emptied
        // in the air.
        var paint = Place.FillMeter.FillAmount;
        Place.FillMeter.RemoveAmount(1);
        play.Game.Advance(0.2f);
        Assert.That(State(Runner.Pet.Node), Does.StartWith("Tricks."), "nobody sits down in the air");
        Place.FillMeter.RemoveAmount(-paint);

        play.Game.Until(() => Place.FillMeter.Node.IsActive, 5);
        play.Game.Advance(1);
        Assert.That(State(Runner.Pet.Node), Is.EqualTo("Slide"));
        // Now the pet is on the slide, so the same loss ends the ride and it sits down.
        Place.FillMeter.RemoveAmount(1);
        play.Game.Advance(4);
        Assert.That(State(Runner.Pet.Node), Is.EqualTo("Waiting"));
    }

    [Test]
    public void AScoreCloseToTheBestDoesNotCoverIt()
    {
        using var play = new RushPlay();
        SaveUtil.Scores.DataSet.SetIntScore("rainbow_rush_score", 50);
        var screen = Place.ScoreScreen;
        screen.Setup(49);
        play.Game.Advance(6);
        var apart = Fingers.PlaceOf(screen.CurrentScore.Node).Y - Fingers.PlaceOf(screen.HighScore.Node).Y;
        // The scores 49 and 50 would stand almost at the same height; they must be at least 15
        // percent of the screen apart.
        Assert.That(apart / play.Game.App.Get<Screen>().Size.Y, Is.GreaterThan(0.15f));
    }

    [TestCase(false, TestName = "A best score is kept when the child leaves in the middle")]
    [TestCase(true, TestName = "So it is when the window is closed")]
    public void LeavingInTheMiddle(bool closes)
    {
        using var play = new RushPlay();
        play.Game.Advance(12);
        var score = Place.FillMeter.Score;
        if (closes)
            Lifecycle.Current.Close();
        else
            Managers.LocationManager.GoTo("PetsMap");
        play.Game.Until(() => closes ? Lifecycle.Current.HasEnded : Launch.IsShowing("PetsMap") && Launch.IsIdle);
        // The ride can still score after the value was read, hence at least. The 5 makes sure that
        // a stored zero does not pass.
        Assert.That(SaveUtil.Scores.DataSet.GetIntScore("rainbow_rush_score"), Is.GreaterThanOrEqualTo(Math.Max(score, 5)));
    }

    [TestCase(3)]
    [TestCase(14)]
    public void LeavingAtAnyMomentEndsEverything(float seconds)
    {
        using var play = new RushPlay(selector: "space");
        play.Game.Advance(seconds);
        // The end of the ride has only just begun when the child leaves a second later.
        Place.FillMeter.RemoveAmount(1);
        play.Game.Advance(1);
        Managers.LocationManager.GoTo("PetsMap");
        play.Game.Until(() => Launch.IsShowing("PetsMap") && Launch.IsIdle);
        // Gives anything still waiting six seconds to be heard; a sound of the ride after leaving
        // would then be the last one.
        play.Game.Advance(6);
        Assert.That(play.Game.Sounds.Last(), Does.Not.StartWith("RainbowRush"));
    }
}
