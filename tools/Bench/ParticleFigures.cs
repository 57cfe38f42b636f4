/*
 * Twenty nodes in a row each get a Particles part that emits 100 a second with a lifetime of 1, in
 * front of one camera. The app steps until the number of particles has levelled off, and the same
 * running scene then serves for three figures: the time of a step, the time of a drawing and the
 * bytes that a step allocates.
 */
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Effects;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Bench;

/// <summary>Two thousand sparks in twenty showers, as when everybody celebrates at once.</summary>
internal static class ParticleFigures
{
    public static void Measure(Report report)
    {
        using var app = new DrawingApp(1280, 800);
        new Node("Camera") { Position = new(0, 0, -20) }.Add<Camera>();
        for (var i = 0; i < 20; i++)
        {
            new Node("Shower") { Position = new(i - 10, 0, 0) }.Add(new Particles
            {
                Pictures = [Picture.Of(Texture.White)],
                PerSecond = 100,
                Lifetime = new(1),
                Speed = new(2, 5),
                Gravity = new(0, -4, 0),
                Size = new(0.05f, 0.1f),
                Spin = new(-90, 90),
                ColorOverLife = new([(0, Color.White), (1, Color.Clear)]),
                SizeOverLife = Curve.EaseInOut,
            });
        }

        // Births and deaths balance at 100 x 1 = 100 particles in a shower, so 20 showers hold
        // about 2000. Measured sooner, the figures would be for fewer.
        app.Step(120);
        report.Add("2000 particles, moved", Report.MillisecondsOf(() => app.Step(), repeats: 600), "ms");
        // Finish is passed as the action after, so its time stays out of the figure.
        report.Add("2000 particles, drawn",
            Report.MillisecondsOf(() => Renderer.Current.DrawWindow(), () => Renderer.Current.Device!.Finish(), 300), "ms");
        report.Add("2000 particles, garbage of a step", Report.BytesOf(() => app.Step()), "bytes");
    }
}
