/*
 * Moves the map camera by finger, by a toy held near the screen's edge and by script, and checks
 * where it comes to rest. The tests lean on the difference between a finger that rests before
 * LetGo, which gives no push, and one released while moving, which makes the camera coast. The
 * last two tests use a separate drag camera and a scrolling list, with touches of their own.
 */
namespace Pelmora.Tests.World.Maps;

public sealed class MapCameraTests : InTheYard
{
    [Test]
    public void ItFollowsTheFingerCoastsAndStopsAtTheEnd()
    {
        Press(new(0, 3, 4));
        MoveBy(new(-400, 0), steps: 20);
        var dragged = CameraX;
        Assert.That(dragged, Is.InRange(1.7f, 1.92f));
        LetGo();
        Assert.That(CameraX, Is.EqualTo(dragged).Within(0.001f), "a finger that has rested gives no push");

        Press(new(2, 3, 4));
        MoveBy(new(-200, 0), restSteps: 0, steps: 5);
        LetGo();
        // By the first drag's measure, 200 moves the camera about 0.9, so passing 1.5 takes a
        // glide. The upper limit shows that the glide ended by itself and not at the edge.
        Assert.That(CameraX, Is.InRange(dragged + 1.5f, Map.CamRightEdge - 1));

        Press(new(4, 3, 4));
        MoveBy(new(-500, 0), restSteps: 0, steps: 3);
        LetGo();
        // Viewport X runs from 0 to 1, so the map's right edge now lies exactly on the right side
        // of the screen.
        Assert.That(Map.EnvCam.WorldToViewport(Map.RightEdge.Position).X, Is.EqualTo(1).Within(0.001f));
    }

    [Test]
    public void PastTheEndItResistsAndSpringsBack()
    {
        Map.EnvCam.Node.XPositionSet(Map.CamLeftEdge);
        Press(new(-12, 3, 4));
        MoveBy(new(1500, 0), steps: 50);
        // A free drag of 1500 would carry the camera more than 6, judging by 400 giving about 1.8;
        // past the edge it yields 2.2 at most.
        Assert.That(Map.CamLeftEdge - CameraX, Is.InRange(1, 2.2f));
        LetGo(0.3f);
        Assert.That(CameraX, Is.EqualTo(Map.CamLeftEdge).Within(0.001f));
    }

    [Test]
    public void AToyAtTheEdgeOfTheScreenTakesItAlong()
    {
        Map.CameraMovementDisabled = true;
        PickUp(Ball);
        MoveTo(new(-4.6f, 0, -2));
        Assert.That(CameraX, Is.Zero.Within(0.001f));
        Map.CameraMovementDisabled = false;
        // The finger stays still here: the toy's place near the screen's edge is enough to keep
        // the camera moving.
        Yard.Advance(4);
        AssertNear(Map.EnvCam.Node.Position, new(Map.CamLeftEdge, 4.6f, -12));
    }

    [Test]
    public void AToyAtTheTopOfTheScreenTakesItUpAsFarAsItMayGo()
    {
        (Map.CamBottomEdge, Map.CamTopEdge) = (4, 9);
        PickUp(Ball);
        MoveTo(new(0, 4.5f, 4), restSteps: 240);
        AssertNear(Map.EnvCam.Node.Position, new(0, 9, -12));
        // The difference between two heights on screen gives a length to move by, which takes the
        // finger down from where it is.
        MoveBy(new(0, Map.EnvCam.WorldToScreen(new(0, 1, 4)).Y - Map.EnvCam.WorldToScreen(new(0, 9.5f, 4)).Y), restSteps: 240);
        Assert.That(Map.EnvCam.Node.Position.Y, Is.InRange(4, 7));
    }

    [Test]
    public void ALobbyOpensWhereItWasLeftAndAFingerEndsTheGlide()
    {
        var arrivals = 0;
        Map.IsLobbyEnv = true;
        Managers.LocationManager.CurrentLocation!.LocationStateInfo.Set(DestinationKey.CameraPos, 3);
        Map.Enter(() => arrivals++);
        AssertNear(Map.EnvCam.Node.Position, new(3, 4.6f, -10));
        Yard.Advance(1.3f);
        AssertNear(Map.EnvCam.Node.Position, new(3, 4.6f, -12));

        Map.SlideCameraToTarget(new(-99, 0, -12), () => arrivals++);
        Yard.Step(5);
        Press(new(0, 3, 4));
        // One arrival comes from Enter, the other from the slide that the press cuts short.
        Assert.That(arrivals, Is.EqualTo(2));
    }

    [Test]
    public void ADragCameraIsPushedAndZoomed()
    {
        // The map's own inputs are switched off so that the drag controller alone answers the
        // finger.
        Map.ToggleEnableInputs(false);
        var camera = Map.EnvCam.Node;
        Spawn("""<BoxCollider size="99 99 1" />""", """layer="CameraController" """)
            .Add(new DragCameraController { TargetCamera = Map.EnvCam });
        Yard.Step(2);
        // The box is 1 deep around zero, so its near face lies at -0.5, and the finger is placed
        // on that plane.
        Press(new(0, 2, -0.5f));
        MoveTo(new(-2, 2, -0.5f), restSteps: 0, steps: 10);
        var dragged = CameraX;
        LetGo(3);
        Assert.That(dragged, Is.EqualTo(2).Within(0.3f));
        Assert.That(CameraX, Is.GreaterThan(dragged + 1));

        Yard.Pinch(0.5f, 0.5f, 2);
        Yard.Step(5);
        Assert.That(camera.Position.Z, Is.InRange(-11, -4));
    }

    [Test]
    public void AButtonInAListClicksUnlessItIsDragged()
    {
        var list = Spawn("""
            <Canvas />
            <Node name="List" size="800 400"><ScrollView content="#Row" />
              <Node name="Row" size="3000 400"><Node name="Tile" size="400 400"><Image /><DraggableButton parentScrollRect="#List" /></Node></Node>
            </Node>
            """);
        var (button, clicks) = (list.FindInChildren<DraggableButton>()!, 0);
        button.Listen(button.OnClick, () => clicks++);
        Yard.Tap(0.5f, 0.5f);
        var before = button.Node.Position.X;
        Yard.Drag(0.3f, new(0.5f, 0.5f), new(0.4f, 0.5f));
        // The tap made the one click; the drag that starts on the same button scrolls the row and
        // must not add another.
        Assert.That(clicks, Is.EqualTo(1));
        Assert.That(button.Node.Position.X, Is.LessThan(before));
    }
}
