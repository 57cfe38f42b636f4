/*
 * Goes through the theatre's film list and the packaged folder together, and plays each film in
 * part on one video player. The list must match the files, and each film needs a thumbnail and a
 * title in each language. It is then looked at in the middle, for movement and sound, and at its
 * end.
 */
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Video;

namespace Pelmora.Tests.Presentation.Video;

public sealed class FilmTests
{
    [Test]
    public void EveryFilmOfTheTheatrePlaysFromThePackagedFolder()
    {
        using var game = new HeadlessGame();
        game.Add<AssetBundleHelperManager>();
        var data = game.Add<DataHub>().GetData<VideosData>()!;
        var folder = Path.Combine(game.App.Settings.ContentFolder, "Videos");
        // Groups the text ids by language, because one language may have several tables; a title
        // may stand in any of them.
        var languages = Assets.Current.NamesOf<LocalizationData>()
            .Select(name => Assets.Current.Find<LocalizationData>(name)!.Model)
            .ToLookup(table => table.Locale, table => table.Entries.Select(entry => entry.Id));
        var ear = game.App.Get<SoundRecorder>();
        ear.KeepsMix = true;
        var player = new Node("Screen").Add<VideoPlayer>();

        // The card game and the news have films of their own.
        var packaged = Directory.GetFiles(folder).Select(Path.GetFileName).Except(["AnimalCards.film", "CinemaNews.film"]);
        // Compares both ways: a film without a file fails, and so does a file that no entry names.
        Assert.That(data.Videos.Select(video => video.Video), Is.EquivalentTo(packaged));
        Assert.That(data.Videos.Select(video => video.Type).Distinct(),
            Is.EquivalentTo(new[] { "HowItsMade", "DrawIt", "Artists", "Special", "Space", "ChangeIt" }));
        Assert.That(data.FeaturedVideos, Is.Not.Empty.And.SubsetOf(data.Videos.Select(video => video.Id)));
        foreach (var video in data.Videos)
        {
            Assert.That(Assets.Current.Find<Texture>(video.Thumb), Is.Not.Null, video.Id);
            Assert.That(languages.Select(tables => tables.SelectMany(ids => ids)), Has.All.Contains("video-title-" + video.Id));

            player.Address = Path.Combine(folder, video.Video);
            player.Play();
            game.Step();
            Assert.That(player.Length, Is.InRange(20, 45), video.Id);

            player.Seconds = player.Length / 2;
            game.Step();
            var before = player.Texture!.GetPixels();
            // Empties the recording so that only the sound of the next 0.2 seconds is measured.
            ear.ClearMix();
            game.Advance(seconds: 0.2f);
            Assert.That(player.Texture.GetPixels().AsSpan().SequenceEqual(before), Is.False, $"{video.Id} moves");
            Assert.That(ear.Samples.ToArray().Max(), Is.GreaterThan(0.02f), $"{video.Id} is heard");

            // Jumps to just before the end to spare playing it all. A film that has run out stays
            // prepared and stands on its last frame.
            player.Seconds = player.Length - 0.05;
            game.Until(() => !player.IsPlaying, seconds: 1);
            Assert.That((player.IsPrepared, player.Frame), Is.EqualTo((true, player.FrameCount - 1)), $"{video.Id} ends");
            player.Stop();
        }
    }
}
