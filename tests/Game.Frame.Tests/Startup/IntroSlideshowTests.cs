/*
 * Checks how slide addresses are formed and how the intro slideshow moves from page to page. The
 * second test writes a tiny film, shows three slides of which only the middle one has a film, and
 * follows the pages to the end and through a second showing.
 */
using System.Text.Json;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Video;
using Pelmora.Startup;

namespace Pelmora.Tests.Startup;

public sealed class IntroSlideshowTests
{
    /// <summary>
    /// Slashes at the joint are reduced to one, however many the base ends with.
    /// </summary>
    [TestCase("/a/film.mp4", "https://host/intro//", "https://host/intro/a/film.mp4")]
    [TestCase("HTTPS://other/film.mp4", "https://host", "HTTPS://other/film.mp4", TestName = "A whole address stays")]
    [TestCase("<StreamingAssets>/film", "https://host", "*/film", TestName = "What comes with the game")]
    [TestCase("film", "<streamingassets>/intro", "*/intro/film")]
    public void Addressed(string item, string baseUrl, string address) =>
        Assert.That(IntroSlideData.FormURL(item, baseUrl), Is.EqualTo(address.Replace("*", GameFolders.Content)));

    [Test]
    public void AFilmLeadsToTheNextSlideAndTheLastToTheEnd()
    {
        var film = Path.GetTempFileName();
        try
        {
            WriteFilm(film, seconds: 1);
            using var game = new HeadlessGame();
            var dialogs = game.AddDialogs("Standard");
            // The folder of the temporary file serves as base address; it is serialized because
            // its path may hold backslashes.
            game.Write("IntroSlides.json", $$"""
                {"BaseURL":{{JsonSerializer.Serialize(Path.GetDirectoryName(film))}},"Slides":[{"Name":"A"},{"Name":"B","VideoURL":"{{Path.GetFileName(film)}}"},{"Name":"C"}]}
                """);
            dialogs.ShowAsync("IntroSlideshow");
            var show = dialogs.GetDialog<IntroSlideshow_Ctrl>("IntroSlideshow")!;
            var ends = 0;
            show.EndReachedEvent += () => ends++;
            game.Advance(2);
            Assert.That(show.PageSwipeScroll!.GetCurrPage(), Is.Zero, "a picture waits for the child");

            game.Tap("Next");
            // Nobody taps here: the film of slide B runs out and turns the page by itself.
            game.Until(() => show.PageSwipeScroll!.GetCurrPage() == 2, 5);
            game.Advance(1);
            game.Tap("Next");
            // Next on the last page raises the end event once and leaves the page where it is.
            Assert.That((ends, show.PageSwipeScroll!.GetCurrPage()), Is.EqualTo((1, 2)));

            dialogs.Hide("IntroSlideshow");
            game.Advance(1);
            dialogs.ShowAsync("IntroSlideshow");
            game.Step();
            // Shown again, it must begin at slide A and not at the page it was left on.
            Assert.That((show.PageSwipeScroll!.GetCurrPage(), show.GetPageModule(0)!.Node.Name), Is.EqualTo((0, "A")));
        }
        finally
        {
            File.Delete(film);
        }
    }

    /// <summary>
    /// One picture and its repeats make up the film: for one second, one frame and nine more of the
    /// same.
    /// </summary>
    private static void WriteFilm(string path, int seconds)
    {
        using var file = File.Create(path);
        var writer = new VideoWriter(file, 16, 16, 10);
        writer.Add(Texture.Create(16, 16).EncodeJpeg(80));
        for (var i = 1; i < seconds * 10; i++)
            writer.AddSame();
        writer.Finish([]);
    }
}
