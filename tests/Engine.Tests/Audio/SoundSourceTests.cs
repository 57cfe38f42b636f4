/*
 * Checks what a SoundSource sounds like from where the Listener is: loudness by distance, the side
 * it comes from, the change of pitch as it moves, and silence once it is switched off. Each test
 * places a source and mostly a listener in a Listening game, advances it and measures the recorded
 * ears.
 */
using System.Numerics;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using static Pelmora.Engine.Tests.Audio.Listening;

namespace Pelmora.Engine.Tests.Audio;

public sealed class SoundSourceTests
{
    /// <summary>
    /// With distances from 2 to 20, the logarithmic case gives 2 / 8 = 0.25 and stops falling at 2
    /// / 20 = 0.1. The linear one gives (20 - 11) / (20 - 2) = 0.5. The custom curve is read at
    /// distance / 20, so 5 gives 1 - 0.25 = 0.75.
    /// </summary>
    [TestCase(RollOff.Logarithmic, 2, 1f)]
    [TestCase(RollOff.Logarithmic, 8, 0.25f)]
    [TestCase(RollOff.Logarithmic, 100, 0.1f)]
    [TestCase(RollOff.Linear, 2, 1f)]
    [TestCase(RollOff.Linear, 11, 0.5f)]
    [TestCase(RollOff.Linear, 30, 0f)]
    [TestCase(RollOff.Custom, 5, 0.75f)]
    public void SoundFadesWithDistance(RollOff rollOff, float distance, float expected)
    {
        using var game = new Listening();
        new Node("Ears").Add<Listener>();
        var source = game.Source(Tone(volume: 0.5f));
        (source.SpatialBlend, source.RollOff, source.MinDistance, source.MaxDistance) = (1, rollOff, 2, 20);
        source.RollOffCurve = new Curve([new(0, 1, -1, -1), new(1, 0, -1, -1)]);
        source.Node.Position = new(0, 0, distance);
        source.Play();
        game.Advance(0.5f);

        // A sine of volume 0.5 has a loudness of 0.5 * √0.5, which the expected share then scales.
        Assert.That(Loudness(game.Left), Is.EqualTo(expected * 0.5f * MathF.Sqrt(0.5f)).Within(0.002f));
    }

    [Test]
    public void SoundComesFromItsSide()
    {
        using var game = new Listening();
        var ears = new Node("Ears").Add<Listener>();
        var source = game.Source(Tone());
        (source.SpatialBlend, source.MinDistance) = (1, 10);
        // Five units lie within the MinDistance of 10, so distance takes nothing away and only the
        // side matters.
        source.Node.Position = new(5, 0, 0);
        source.Play();
        game.Advance(0.1f);
        Assert.That(Loudness(game.Right), Is.GreaterThan(2 * Loudness(game.Left)));

        ears.Node.LocalAngles = new(0, 180, 0);
        game.Advance(0.1f);
        // Only the last step is measured, because the recording still holds the time before the
        // turn.
        Assert.That(Loudness(game.Left.AsSpan(^800)), Is.GreaterThan(2 * Loudness(game.Right.AsSpan(^800))));
    }

    [Test]
    public void SoundThatComesNearerIsHigher()
    {
        using var game = new Listening();
        new Node("Ears").Add<Listener>();
        var source = game.Source(Tone(480, seconds: 2));
        (source.SpatialBlend, source.MinDistance) = (1, 1000);
        source.Node.Position = new(0, 0, 60);
        source.Play();
        // Sixty steps are one second, so the number of swings is the frequency: 480 * 340 / (340 -
        // 30) is about 526.
        for (var i = 0; i < 60; i++)
        {
            source.Node.Position -= new Vector3(0, 0, 0.5f);
            game.Step();
        }

        // 30 units a second against a speed of sound of 340.
        Assert.That(Swings(game.Left), Is.EqualTo(526).Within(5));
    }

    [Test]
    public void SwitchedOffSourceFallsSilent()
    {
        using var game = new Listening();
        game.Write("Radio.xml", """<Node><SoundSource autoPlay="true" loops="true" /></Node>""");
        var source = game.Spawn("Radio").Find<SoundSource>()!;
        source.Sound = Tone();
        // The source woke without a sound. Switching it off and on lets autoPlay start the tone
        // that it has by now.
        source.Node.IsSwitchedOn = false;
        source.Node.IsSwitchedOn = true;
        Assert.That(source.IsPlaying);
        source.PlayOnce(Tone(), 0.5f);
        source.Node.IsSwitchedOn = false;
        // Play on a switched-off source must not start anything, nor may the loop or the PlayOnce
        // from before go on.
        source.Play();
        game.Advance(0.1f);

        Assert.That(source.IsPlaying, Is.False);
        Assert.That(Loudness(game.Left.AsSpan(^800)), Is.Zero);
    }
}
