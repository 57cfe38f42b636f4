/*
 * Checks a burst of particles by its pixels and a steady stream by counting births. Both tests let
 * time pass in the app and then ask IsOver, which must wait until the last particle has gone.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Drawing;

public sealed class ParticlesTests
{
    [Test]
    public void ABurstFliesAndIsOver()
    {
        using var app = new DrawingApp(100, 100);
        var camera = new Node("Camera") { LocalPosition = new(0, 0, -10) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size) = (true, 5);
        var burst = (Particles)new Node("Burst").Add(new Particles
        {
            Pictures = [Picture.Of(Texture.White)],
            Burst = 1,
            Lifetime = new(1),
            Speed = new(4),
            Spread = 0,
            Colors = [Color.Hex("FF0000")],
        });

        Assert.That((app.ColorAt(0.5f, 0.5f), app.ColorAt(0.5f, 0.7f)), Is.EqualTo(("FF0000", "000000")));
        app.Step(30);
        // The view is 10 units high. In 30 steps, half a second at speed 4, the particle rises 2
        // units, from 0.5 to 0.7.
        Assert.That((app.ColorAt(0.5f, 0.5f), app.ColorAt(0.5f, 0.7f), burst.IsOver), Is.EqualTo(("000000", "FF0000", false)));
        // Makes 61 steps in all, just past the lifetime of one second.
        app.Step(31);
        Assert.That((app.ColorAt(0.5f, 0.7f), burst.IsOver), Is.EqualTo(("000000", true)));
    }

    [Test]
    public void AStreamKeepsItsPace()
    {
        using var app = new HeadlessApp();
        var born = 0;
        var stream = new Particles { PerSecond = 50, EmitSeconds = 2, Lifetime = new(0.5f) };
        // Called for each particle as it is born, so it serves as the counter: 50 a second for 2
        // seconds makes 100.
        stream.PlaceFinder = () =>
        {
            born++;
            return Vector2.Zero;
        };
        new Node("Stream").Add(stream);

        // The last particle is born at about 2 seconds and lives for 0.5, so 3 seconds leave
        // nothing alive.
        app.Advance(3);

        Assert.That(born, Is.EqualTo(100).Within(1));
        Assert.That(stream.IsOver);
    }
}
