/*
 * Runs ArtOrganizer on two small catalogues and checks which pages its books hold, which pages
 * count as coloured, and how saved art is listed and removed. Begin builds a fresh game for each
 * test, with the catalogues on disk before the managers are added and ArtOrganizer last. Draw
 * makes dated files, and Save makes a drawing with its thumbnail and reports it to the organizer.
 * Several tests then call Refresh and ask again, so that an answer must hold after a reload as
 * well as right after the change.
 */
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Drawing;

public sealed class CatalogueTests
{
    /// <summary>
    /// The book "old" is inactive and must stay off the shelf. No book has the tag "sky", so the
    /// page "lost" belongs nowhere.
    /// </summary>
    private const string Books = """
        { "Books": [
          { "Id": "sea", "Name": "Sea", "Active": true, "PageTags": ["sea"] },
          { "Id": "old", "Active": false, "PageTags": ["sea"] },
          { "Id": "all", "Active": true, "PageTags": ["sea", "land", "TracingPage", "SpellAndSpray"] }] }
        """;

    /// <summary>
    /// The page "crab" carries two tags that the book "all" also has, yet it may appear there only
    /// once.
    /// </summary>
    private const string Pages = """
        { "NewReleaseMinBalance": 2, "Pages": [
          { "Id": "whale", "Name": "Whale", "ReleaseDay": 5, "Tags": ["sea"] },
          { "Id": "cow", "ReleaseDay": 7, "Tags": ["land"] },
          { "Id": "crab", "ReleaseDay": 5, "Tags": ["sea", "land"] },
          { "Id": "lost", "ReleaseDay": 1, "Tags": ["sky"] }] }
        """;

    /// <summary>
    /// Files get this time plus a number of days, so their order does not depend on when the test
    /// runs.
    /// </summary>
    private static readonly DateTime Start = new(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    private HeadlessGame _game = null!;
    private ArtOrganizer _art = null!;

    [SetUp]
    public void Begin()
    {
        _game = new();
        _game.Write("ColoringBooksData.json", Books);
        _game.Write("ColoringPagesData.json", Pages);
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        _game.Add<SaveManager>();
        _game.Add<AssetManager>();
        _art = _game.Add<ArtOrganizer>();
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void BooksHoldThePagesWithTheirTags()
    {
        Assert.That(Shelf(), Is.EqualTo("sea: whale crab; all: whale cow crab"));
        Assert.That((_art.GetBookId("cow"), _art.GetBookId("lost")), Is.EqualTo(("all", "")));
        // Day 7 puts "cow" first. "whale" and "crab" share day 5, and "whale", which stands
        // earlier in the catalogue, takes the second and last place.
        Assert.That(_art.NewReleases, Is.EqualTo(new[] { "cow", "whale" }));
    }

    [Test]
    public void APageThatTheChildHasTracedComesFirstAndStays()
    {
        var id = ColoringSerialization.GenerateUserCreatedPageId();
        var (picture, thumbnail) =
            (PageFile(id), ColoringSerialization.GetUserCreatedPageThumbnailPath(id, ColoringType.Tracing));
        Draw(picture, 1);
        Draw(thumbnail, 1);
        _art.SaveUserColoringPage(id, "TracingPage", picture, thumbnail, ColoringType.Tracing);
        // Saving the same page again must not add it twice: a last index of 0 means that it leads
        // the book and does not occur later.
        _art.SaveUserColoringPage(id, "TracingPage", picture, thumbnail, ColoringType.Tracing);
        Assert.That(_art.GetBook("all")!.Pages.LastIndexOf(id), Is.Zero, "first, and once");

        _art.Refresh();
        // After a refresh the page stands at the end of the book instead of the front, and still
        // points to its picture.
        Assert.That((_art.GetPage(id)!.Asset, _art.GetBook("all")!.Pages[^1]), Is.EqualTo((picture, id)));
        _art.RemoveFromArtWorkSaveHistory(id, ColoringType.Tracing, removeFromDisk: true);
        // A bare null would leave the tuple without a type, so the missing page is written as
        // default(ColoringPage).
        Assert.That((_art.GetPage(id), File.Exists(picture), File.Exists(thumbnail)),
            Is.EqualTo((default(ColoringPage), false, false)));
        Assert.That(Shelf(), Does.EndWith("crab"));
    }

    [Test]
    public void ASprayedWordStaysInItsBookWithWhatIsColouredOnIt()
    {
        const string Id = "spell_gift";
        var (picture, thumbnail) = (ColoringSerialization.GetUserCreatedPagePath(Id, ColoringType.SpellAndSpray),
            ColoringSerialization.GetThumbnailPath(Id));
        Draw(picture, 1);
        Draw(thumbnail, 1);
        _art.SaveUserColoringPage(Id, "SpellAndSpray", picture, thumbnail, ColoringType.SpellAndSpray);
        // The file reported here is the blank page itself, not a colouring of it, so HasSave must
        // stay false until Save reports the file at the save path.
        _art.AddToArtWorkSaveHistory(Id, picture, thumbnail);
        Assert.That(_art.GetPage(Id)!.HasSave, Is.False);
        Save(Id, day: 2);
        Assert.That(_art.GetPage(Id)!.HasSave);

        _art.Refresh();
        Assert.That((_art.GetBookId(Id), _art.GetPage(Id)?.Asset, _art.GetPage(Id)?.HasSave), Is.EqualTo(("all", picture, true)));

        // The type decides how much is removed: Coloring takes only what was coloured and leaves
        // the page, while CYOP below takes the page and its picture too.
        _art.RemoveFromArtWorkSaveHistory(Id, ColoringType.Coloring, removeFromDisk: true);
        _art.Refresh();
        Assert.That(_art.GetPage(Id)?.HasSave, Is.False, "blank again, but still there");
        _art.RemoveFromArtWorkSaveHistory(Id, ColoringType.CYOP, removeFromDisk: true);
        Assert.That((_art.GetSpellAndSprayPage(Id), File.Exists(picture)), Is.EqualTo((default(ArtWorkSaveInfo), false)));
    }

    [Test]
    public void SavedDrawingsAreListedTheLatestFirstAndEachOnce()
    {
        Save("fd_a", day: 1);
        Save("fd_b", day: 2);
        Save("fdg_c", day: 3);
        Save("whale", day: 2);
        // Saving "fd_a" again moves it to day 4 instead of adding a second entry.
        Save("fd_a", day: 4);
        // From a computer whose clock was wrong.
        Save("fd_old", day: 0);
        // "fd_old" was added last but is dated day 0, so it comes last: the date of the file
        // counts, not the order of adding.
        Assert.That(_art.GetFreeDrawPages().Select(art => art.PageId), Is.EqualTo(new[] { "fd_a", "fd_b", "fd_old" }));

        _art.Refresh();
        // This list runs the other way, from the oldest to the latest, and mixes the kinds: days
        // 0, 2, 2, 3, 4.
        Assert.That(
            string.Join(", ", _art.GetArtWorkInfo().Select(art => $"{art.PageId} {art.Type}")),
            Is.EqualTo("fd_old FreeDrawArt, fd_b FreeDrawArt, whale ColoringArt, fdg_c FreeDrawGlowArt, fd_a FreeDrawArt"));
        Assert.That(_art.GetPage("whale")!.SaveThumb!.Size.X, Is.EqualTo(4));
        Assert.That(_art.RecentPages, Is.EqualTo(new[] { "whale" }));
    }

    [Test]
    public void ADamagedPictureIsShownFromItsCopy()
    {
        var thumbnail = ColoringSerialization.GetThumbnailPath("pix_a");
        var picture = Texture.FromPixels(1, 1, [255, 0, 0, 255]).EncodePng();
        SafeFile.Write(thumbnail, picture);
        // Its size can still be read.
        File.WriteAllBytes(thumbnail, [.. picture[..^20], .. new byte[20]]);

        Assert.That(ArtOrganizer.CreateSpriteFromFile(thumbnail)!.Texture.GetPixel(0, 0), Is.EqualTo(Color.Hex("FF0000")));
        _game.ExpectWarning("is damaged");
    }

    [Test]
    public void APictureIsOnlyReadWhenSomebodyLooksAtIt()
    {
        Save("fd_a", day: 1);
        // Refresh must accept this without a complaint; only asking for Thumb below decodes the
        // file, which gives null and the warning.
        File.WriteAllText(ColoringSerialization.GetThumbnailPath("fd_a"), "no picture");
        _art.Refresh();
        Assert.That(_game.TakeComplaints(), Is.Empty);

        Assert.That(_art.GetFreeDrawPage("fd_a")!.Thumb, Is.Null);
        _game.ExpectWarning("is damaged");
    }

    [Test]
    public void ADrawingWithoutAPictureIsNoneOfTheList()
    {
        Draw(ColoringSerialization.GetColoringSavePath("fd_a"), 1);
        // The drawing itself exists, but without a thumbnail it is refused: null comes back and
        // the list stays empty.
        Assert.That(_art.AddToArtWorkSaveHistory("fd_a", ColoringSerialization.GetColoringSavePath("fd_a"), "nowhere.jpg"),
            Is.Null);
        Assert.That(_art.FreeDrawPages, Is.Empty);
        _game.ExpectWarning("Thumbnail: 'nowhere.jpg' does not exist.");
        _game.ExpectWarning("Unable to Add Artwork history.");
    }

    [Test]
    public void WhatTheChildHasMadeCanBeThrownAwayAtOnce()
    {
        foreach (var id in new[] { "whale", "fd_a", "fdg_b", "pix_c", "spell_d" })
            Save(id, day: 1);
        Draw(ColoringSerialization.GetUserCreatedPagePath("spell_d", ColoringType.SpellAndSpray), 1);
        Draw(PageFile("ucp_e"), 1);
        _art.Refresh();

        // The removal runs step by step inside the game, so the game must advance before the
        // result is checked.
        _art.Run(_art.RemoveAllUserGeneratedArt());
        _game.Step(3);
        Assert.That((_art.GetPage("whale")!.HasSave, _art.GetPage("ucp_e"), _art.GetArtWorkInfo().Count),
            Is.EqualTo((false, default(ColoringPage), 0)));
        // Pixel files stay on disk although the list of art is empty. Everything else that was
        // made must be gone, apart from the game's own save files, which IsArt leaves out by the
        // part of the name before the first dot.
        Assert.That(Directory.GetFiles(_game.DataFolder, "*.*", SearchOption.AllDirectories).Select(Path.GetFileName)
            .Where(IsArt), Has.All.StartsWith("pix_"));

        static bool IsArt(string? file) =>
            file!.Split('.')[0] is not ("Preferences" or "Admin" or "DeviceSave" or "WorldSave" or "PlayerSave");
    }

    private static string PageFile(string id) => ColoringSerialization.GetUserCreatedPagePath(id, ColoringType.Tracing);

    /// <summary>
    /// Writes a small JPEG whatever the path says, even for a .gz, so these saves cannot be opened
    /// as drawings. Their existence, their date and the 4 by 3 size of the thumbnail are what the
    /// tests use.
    /// </summary>
    private static void Draw(string path, int day)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, Texture.Create(4, 3).EncodeJpeg(90));
        File.SetLastWriteTimeUtc(path, Start.AddDays(day));
    }

    private string Shelf() =>
        string.Join("; ",
            _art.GetBookIdsInOrder().Select(book => $"{book.Id}: {string.Join(' ', _art.GetBook(book.Id)!.Pages)}"));

    /// <summary>
    /// Both files must exist before they are reported, since a missing thumbnail makes the
    /// organizer return null.
    /// </summary>
    private void Save(string id, int day)
    {
        var (file, thumbnail) = (ColoringSerialization.GetColoringSavePath(id), ColoringSerialization.GetThumbnailPath(id));
        Draw(file, day);
        Draw(thumbnail, day);
        Assert.That(_art.AddToArtWorkSaveHistory(id, file, thumbnail), Is.Not.Null);
    }
}
