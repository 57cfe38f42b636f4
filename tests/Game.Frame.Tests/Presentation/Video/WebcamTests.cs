/*
 * Opens the first listed webcam at 1280 by 720 and expects a new frame of that size after one
 * step.
 */
using Pelmora.Engine.Video;

namespace Pelmora.Tests.Presentation.Video;

public sealed class WebcamTests
{
    [Test]
    public void ComputerWithoutACameraSeesADrawnFriend()
    {
        using var game = new HeadlessGame();
        using var camera = Webcams.Current.Open(Webcams.Current.List()[0], 1280, 720, 30);
        camera.Play();
        game.Step();

        Assert.That((camera.HasNewFrame, camera.Texture.Width, camera.Texture.Height), Is.EqualTo((true, 1280, 720)));
    }
}
