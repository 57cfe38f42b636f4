/*
 * Checks that VisibilityChanged tells when a sprite comes into view of the first camera or leaves
 * that of the last. The cameras stand 100 units apart, and the sprite is moved between them; each
 * change is followed by a step, in which the news arrives.
 */
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Drawing;

public sealed class SightTests
{
    [Test]
    public void ThingsHearWhenCamerasFindAndLoseThem()
    {
        using var app = new HeadlessApp();
        var eyes = new[] { -50f, 50f }.Select(x => new Node("Eye") { Position = new(x, 0, -10) }.Add<Camera>()).ToArray();
        var sprite = new Node("Sprite") { Position = new(-50, 0, 0) }.Add<Sprite>();
        sprite.Picture = Picture.Of(Texture.White);
        var news = new List<bool>();
        sprite.VisibilityChanged += news.Add;

        app.Step(2);
        Assert.That(news, Is.EqualTo(new[] { true }));
        sprite.Node.Position = new(50, 0, 0);
        app.Step();
        // The sprite went from one view to the other within one step, so for all cameras together
        // nothing changed.
        Assert.That(news, Has.Count.EqualTo(1), "the other camera sees it");
        // An empty mask makes the camera see nothing, so the sprite is lost without moving.
        eyes[1].LayerMask = 0;
        app.Step();
        Assert.That(news, Is.EqualTo(new[] { true, false }));
        sprite.Node.Position = new(-50, 0, 0);
        app.Step();
        sprite.Node.IsSwitchedOn = false;
        app.Step(2);
        Assert.That(news, Is.EqualTo(new[] { true, false, true, false }), "what is switched off is out of view");
    }
}
