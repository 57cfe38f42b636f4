/*
 * Plays a film that flashes and beeps together and measures how far picture and sound drift apart.
 * Write makes the film frame by frame with a matching tone. The test plays it through, then seeks,
 * pauses and resumes, and Watch steps the game and notes by the mixer's clock when light and tone
 * begin.
 */
using Pelmora.ContentBuilder.Sounds;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Video;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Tests.Videos;

public sealed class FilmSyncTests
{
    private const int FramesPerSecond = 30;
    private const int Length = 40;
    /// <summary>
    /// Three frames of thirty make flash and beep last a tenth of a second.
    /// </summary>
    private const int FlashFrames = 3;
    /// <summary>
    /// In seconds: a little more than two frames.
    /// </summary>
    private const double MostApart = 0.08;

    /// <summary>The film flashes and beeps at every full second; both are noted by the mixer's clock.</summary>
    [Test]
    public void SoundAndPictureStayTogetherOverAWholeFilmAndAfterSeeking()
    {
        using var app = new HeadlessApp();
        var ear = app.App.Get<SoundRecorder>();
        var player = new Node("Film").Add<VideoPlayer>();
        player.Address = Write(app);
        player.Play();

        // The film has 40 flashes, but the one at its very start does not count as a beginning,
        // which leaves 39.
        Watch(Length, Length - 1);
        player.Play();
        // Four seconds from any of these places hold four flashes, and one may be lost to the
        // seek. The last place lies just one frame before a flash.
        foreach (var place in new[] { 33.6, 2.5, 17.97 })
        {
            player.Seconds = place;
            Watch(seconds: 4, least: 3);
            player.Pause();
            app.Advance(0.5f);
            player.Play();
            Watch(seconds: 2, least: 1);
        }

        void Watch(float seconds, int least)
        {
            List<double> seen = [], heard = [];
            // Both start as true, so a flash or beep already under way is not taken for one that
            // begins now.
            var (wasLight, wasLoud) = (true, true);
            for (var step = 0; step < seconds * 60; step++)
            {
                // Emptying the mix before the step leaves only this step's samples to judge.
                ear.ClearMix();
                app.Step();
                var isLight = player.Texture?.GetPixel(8, 8).R > 0.5f;
                var isLoud = ear.Samples.ToArray().Max() > 0.05f;
                if (isLight && !wasLight)
                    seen.Add(Mixer.Current.Seconds);
                if (isLoud && !wasLoud)
                    heard.Add(Mixer.Current.Seconds);
                (wasLight, wasLoud) = (isLight, isLoud);
            }

            // The counts must agree before the times are paired, since Zip would silently drop
            // what is left over.
            Assert.That(seen, Has.Count.AtLeast(least).And.Count.EqualTo(heard.Count));
            Assert.That(seen.Zip(heard, (light, sound) => Math.Abs(light - sound)), Has.All.LessThan(MostApart));
        }
    }

    private static string Write(HeadlessApp app)
    {
        var path = Path.Combine(app.DataFolder, "Beeps.film");
        using var file = File.Create(path);
        var writer = new VideoWriter(file, 16, 16, FramesPerSecond);
        // The cast makes the length count as seconds; a whole number would mean frames.
        var sound = new Waveform((double)Length);
        for (var frame = 0; frame < Length * FramesPerSecond; frame++)
        {
            // Only the first and the fourth frame of a second bring a new picture, white and then
            // black; the rest repeat the last one.
            if (frame % FramesPerSecond is 0 or FlashFrames)
                writer.Add(Plain(frame % FramesPerSecond == 0 ? SKColors.White : SKColors.Black));
            else
                writer.AddSame();
        }

        for (var i = 0; i < sound.FrameCount; i++)
        {
            // At 48000 frames a second this is 4800, the same tenth of a second that the picture
            // stays white.
            if (i % Sound.FramesPerSecond < Sound.FramesPerSecond * FlashFrames / FramesPerSecond)
                sound.Left[i] = sound.Right[i] = 0.5f * MathF.Sin(i * 0.06f);
        }

        writer.Finish(OpusWriter.Write(sound));
        return path;
    }

    private static byte[] Plain(SKColor color)
    {
        using var picture = new SKBitmap(16, 16);
        picture.Erase(color);
        return picture.Encode(SKEncodedImageFormat.Jpeg, 90).ToArray();
    }
}
