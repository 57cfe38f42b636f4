/*
 * Plays short films through a VideoPlayer in a headless app and checks the picture, the position
 * and the events. Write makes a film of four plain pictures, and Shown turns one pixel of the
 * player's texture into a colour name to tell which of them is up. The tests drive the app with
 * Step and Advance, and what they ask of the player is checked after such a step. Broken files
 * must end in a message through Failed.
 */
using System.ComponentModel;
using System.Diagnostics;
using System.Numerics;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Video;
using SkiaSharp;

namespace Pelmora.Engine.Tests.Video;

public sealed class VideoPlayerTests
{
    /// <summary>
    /// Lime is full green (0, 255, 0), which Shown calls green. SKColors.Green has only 128 and
    /// would fall through to blue.
    /// </summary>
    private static readonly SKColor[] Colors = [SKColors.Red, SKColors.Lime, SKColors.Blue, SKColors.White];

    [Test]
    public void PlaysSeeksAndEnds()
    {
        using var app = new HeadlessApp();
        var player = new Node("Film").Add<VideoPlayer>();
        var events = new List<string>();
        player.Prepared.Add(() => events.Add("prepared"));
        player.SeekCompleted.Add(() => events.Add("sought"));
        player.Ended.Add(() => events.Add($"ended {player.Seconds:0.0}"));
        player.Address = Write(app, "Colors.film");

        player.Prepare();
        app.Step();
        // Four pictures at two a second last 2 seconds.
        Assert.That((player.Length, player.FrameCount, Shown(player)), Is.EqualTo((2.0, 4, "red")));

        player.Play();
        app.Advance(seconds: 0.7f);
        // Frames count from 0 and last half a second each, so 0.7 seconds lie within frame 1.
        Assert.That((player.Frame, Shown(player)), Is.EqualTo((1, "green")));

        player.Pause();
        app.Advance(seconds: 1);
        Assert.That(Shown(player), Is.EqualTo("green"));

        player.Frame = 2;
        app.Step();
        Assert.That(Shown(player), Is.EqualTo("blue"));

        // Frame 2 starts at 1.0, so two more seconds run past the end at 2.0. The player then
        // stops by itself and keeps the last picture.
        player.Play();
        app.Advance(seconds: 2);
        Assert.That((player.IsPlaying, Shown(player)), Is.EqualTo((false, "white")));
        // Playing after Prepare does not prepare again, and the seek is reported once.
        Assert.That(events, Is.EqualTo(new[] { "prepared", "sought", "ended 2.0" }));
    }

    [TestCase("cut off")]
    [TestCase("empty")]
    [TestCase("missing")]
    [TestCase("without its cel")]
    public void WhatIsNoFilmIsReported(string what)
    {
        using var app = new HeadlessApp();
        var path = Write(app, "Colors.film");
        if (what == "cut off")
            File.WriteAllBytes(path, File.ReadAllBytes(path)[..^1]);
        else if (what == "empty")
            File.WriteAllBytes(path, []);
        else if (what == "missing")
            File.Delete(path);
        else
        {
            // This film is complete as a file, but its one frame asks for cel 7 and no cel was
            // added.
            using var file = File.Create(path);
            var writer = new VideoWriter(file, 16, 16, framesPerSecond: 2);
            writer.Add([new PlacedCel(Matrix3x2.Identity, Cel: 7)]);
            writer.Finish([]);
        }

        var player = new Node("Film").Add<VideoPlayer>();
        var failure = "";
        player.Failed.Add(message => failure = message);
        player.Address = path;
        player.Play();
        // The failure may take several steps to arrive, so each poll steps the app, for up to five
        // seconds.
        Assert.That(() => { app.Step(); return failure; }, Is.Not.Empty.After(5000, 1));
        Assert.That(player.IsPlaying, Is.False);
        app.ExpectWarning("cannot play");
    }

    [Test]
    public void OtherFilmsPlayWhereFfmpegIs()
    {
        using var app = new HeadlessApp();
        var path = Path.Combine(app.DataFolder, "Green.mp4");
        try
        {
            // The film is made on the spot: two seconds of plain green, 64 by 48, with a sine tone
            // as its sound.
            using var ffmpeg = Process.Start("ffmpeg",
                ["-v", "quiet", "-f", "lavfi", "-i", "color=c=0x00FF00:s=64x48:d=2", "-f", "lavfi", "-i", "sine=d=2", path]);
            ffmpeg.WaitForExit();
        }
        catch (Win32Exception)
        {
            // Process.Start throws Win32Exception where the program cannot be found. Ignore throws
            // in turn, so nothing below runs without the film.
            Assert.Ignore("ffmpeg is not installed.");
        }

        var player = new Node("Film").Add<VideoPlayer>();
        player.Address = path;
        player.Prepare();
        Assert.That(() => { app.Step(); return player.IsPrepared; }, Is.True.After(20000, 5));
        Assert.That((player.Length, player.Texture!.Height, Shown(player)), Is.EqualTo((2.0, 48, "green")));

        player.Play();
        app.Advance(seconds: 1);
        // The sound plays from a SoundSource on the player's own node and must keep pace with the
        // picture.
        Assert.That(player.Node.Get<SoundSource>().Seconds, Is.EqualTo(1).Within(0.1));
    }

    /// <summary>Half a second of each colour.</summary>
    private static string Write(HeadlessApp app, string name)
    {
        var path = Path.Combine(app.DataFolder, name);
        using var file = File.Create(path);
        var writer = new VideoWriter(file, 16, 16, framesPerSecond: 2);
        foreach (var color in Colors)
        {
            using var picture = new SKBitmap(16, 16);
            picture.Erase(color);
            writer.Add(picture.Encode(SKEncodedImageFormat.Jpeg, 90).Span);
        }

        writer.Finish([]);
        return path;
    }

    /// <summary>
    /// White has to be tried before red, since its red is high too. Blue is whatever is left, and
    /// the limit of 0.9 allows for the losses of JPEG.
    /// </summary>
    private static string Shown(VideoPlayer player) => player.Texture!.GetPixel(3, 3) switch
    {
        { R: > 0.9f, G: > 0.9f } => "white",
        { R: > 0.9f } => "red",
        { G: > 0.9f } => "green",
        _ => "blue",
    };
}
