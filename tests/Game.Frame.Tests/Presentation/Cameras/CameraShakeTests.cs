/*
 * Shakes a camera through CameraShakeUtil and checks that it moves and then returns to its place.
 * The shaker stands on a node of its own, so destroying it leaves the camera alive.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Presentation.Cameras;

public sealed class CameraShakeTests
{
    [TestCase(2, true, TestName = "Several shakes leave the camera where it was")]
    [TestCase(2, false, TestName = "So does one that is cut short")]
    [TestCase(0, true, TestName = "Without a frequency nothing moves")]
    public void Shaken(float frequency, bool playsOn)
    {
        using var game = new HeadlessGame();
        var camera = new Node("Camera") { Position = new(1, 2, -10) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size) = (true, 5);
        var shaker = new Node("Shaker").Add<CameraShakeUtil>();
        (shaker.Intensity, shaker.Frequency, shaker.Durration) = (1, frequency, 0.5f);

        var farthest = 0f;
        // Seven steps are about 0.12 s of a 0.5 s shake, so the next shake starts while the camera
        // is displaced. Taking that spot as the place to return to would make the camera drift.
        for (var i = 0; i < 3; i++)
        {
            shaker.Shake();
            game.Step(7);
            farthest = Math.Max(farthest, Vector3.Distance(camera.Node.Position, new(1, 2, -10)));
        }

        if (playsOn)
            game.Advance(1);
        else
            shaker.Node.Destroy();
        // After the shaker is destroyed, a single step is all the camera gets to be back.
        game.Step();

        Assert.That(farthest, frequency > 0 ? Is.InRange(0.05, 1) : Is.Zero);
        Assert.That(Vector3.Distance(camera.Node.Position, new(1, 2, -10)), Is.LessThan(0.0001));
    }
}
