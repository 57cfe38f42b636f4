/*
 * Checks how MediaOrganizer keeps, limits, lists and recovers saved pictures, with real files in
 * the data folder of a headless game. Begin starts a new game, and Open writes the settings,
 * spawns the organizer and runs its initialization, which must be done before a photo is saved.
 * The tests save through Take, tamper with the folder or the clock, and read back through Shown,
 * which tells the id and colour of what was loaded. After files were tampered with, Reset is run
 * so that the organizer looks at the folder again.
 */
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Drawing;

public sealed class PhotoTests
{
    private HeadlessGame _game = null!;
    private MediaOrganizer _photos = null!;

    private string Folder => Path.Combine(_game.DataFolder, "Portraits");
    /// <summary>
    /// GetFiles leaves out directories, so the .kept folder is not among these names. They are
    /// sorted because the file system promises no order.
    /// </summary>
    private string[] Files => [.. Directory.GetFiles(Folder).Select(file => Path.GetFileName(file)!).Order()];

    [SetUp]
    public void Begin()
    {
        _game = new();
        _photos = Open();
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void OnePortraitForEachPetAndTheOldestGoes()
    {
        Take("a", "FF0000");
        Take("b", "00FF00");
        Assert.That(Shown(), Is.EqualTo("b 00FF00, a FF0000"));
        // The picture of pet a is the newest now, though it came first.
        Take("a", "0000FF");
        Take("c", "FFFF00");
        Take("d", "FFFFFF");

        Assert.That(Shown(), Is.EqualTo("d FFFFFF, c FFFF00, a 0000FF"));
        // With maxSaved at 3, the fourth pet pushes out b, whose save is the oldest since a was
        // taken again. Its file goes along with its entry.
        Assert.That(Files, Is.EqualTo(new[] { "a.png", "c.png", "d.png", "list.txt" }));

        // Photo e is now dated before the others, so by date alone it would be the one to go.
        // Instead a goes, and e is listed last.
        _game.App.Clock.SetUtc(_game.App.Clock.UtcNow.AddDays(-1));
        Take("e", "000000");
        Assert.That(Shown(), Is.EqualTo("d FFFFFF, c FFFF00, e 000000"), "a clock that was put back does not cost the new photo");
    }

    [Test]
    public void NoPhotoOfAChildhoodMakesWayForAnother()
    {
        // The settings give PetSelfie no maxSaved, so the first of 60 must survive.
        for (var i = 0; i < 60; i++)
            _photos.SaveMedia(MediaType.PetSelfie, Texture.Create(2, 2), keepsTransparency: false, 90, $"{i}");

        Assert.That(_photos.DoesFileExist(MediaType.PetSelfie, "0"), Is.True);
    }

    [TestCase("", TestName = "A lost list is made anew from the pictures")]
    [TestCase("""{ "Media": [{ "Id": "a", "MediaFile": "../a.png" """, true,
        TestName = "A damaged list is made anew from the pictures")]
    [TestCase("""{ "Media": [] }""", TestName = "A list that was not written any more takes in the newest picture")]
    public void WithoutAList(string list, bool isDamaged = false)
    {
        Take("a", "FF0000");
        File.WriteAllText(Path.Combine(Folder, "notes.txt"), "no picture");
        // The copies go too, so that only a.png is left to rebuild from.
        Directory.Delete(Path.Combine(Folder, ".kept"), true);
        File.Delete(Path.Combine(Folder, "list.txt"));
        if (list.Length > 0)
            File.WriteAllText(Path.Combine(Folder, "list.txt"), list);

        _photos.Run(_photos.Reset());
        // A missing or empty list is no error; only one that cannot be parsed is reported.
        if (isDamaged)
            _game.ExpectError("list.txt");
        Assert.That(Shown(), Is.EqualTo("a FF0000"));
        Assert.That(Files, Does.Contain("list.txt"));
    }

    [TestCase("a.png")]
    [TestCase("list.txt")]
    public void APhotoIsThereAsLongAsItsCopyIs(string gone)
    {
        Take("a", "FF0000");
        // Here .kept stays, so either file can be brought back from it.
        File.Delete(Path.Combine(Folder, gone));

        _photos.Run(_photos.Reset());
        _game.ExpectError($"{gone} is gone");
        Assert.That(Shown(), Is.EqualTo("a FF0000"));
        Assert.That(File.ReadAllText(Path.Combine(Folder, "list.txt")), Does.Contain("\"TypeData\":\"a\""),
            "It is still known whose it is.");
    }

    [Test]
    public void WantedByDate()
    {
        var dates = new List<DateTime>();
        foreach (var id in new[] { "a", "b", "c" })
        {
            Take(id, "FF0000");
            dates.Add(_game.App.Clock.UtcNow);
        }

        // The latest date is inclusive: b, saved at that very time, is still shown, and c is not.
        Assert.That(Shown(latest: dates[1]), Is.EqualTo("b FF0000, a FF0000"));
        Assert.That(Shown(limit: 1), Is.EqualTo("c FF0000"));
    }

    private MediaOrganizer Open()
    {
        _game.Write("Photos.xml", """
            <Node><MediaOrganizer>
              <MediaSettings>
                <MediaTypeSetting type="PetPortrait" folder="Portraits/" dataFilename="list.txt" maxSaved="3" />
                <MediaTypeSetting type="PetSelfie" folder="Selfies/" dataFilename="list.txt" />
                <MediaTypeSetting type="ARCapture" folder="Captures/" dataFilename="list.txt" />
              </MediaSettings>
            </MediaOrganizer></Node>
            """);
        var photos = _game.Spawn("Photos").Get<MediaOrganizer>();
        photos.Run(photos.RunInitialization());
        return photos;
    }

    private void Take(string pet, string color)
    {
        // Each save needs a time of its own, because the order of the photos and the choice of the
        // oldest depend on it.
        _game.Advance(1);
        var picture = Texture.Create(2, 2);
        picture.SetPixel(0, 0, Color.Hex(color));
        Assert.That(_photos.SaveMedia(MediaType.PetPortrait, picture, true, 90, pet, pet), Is.True);
    }

    private string Shown(int limit = 0, DateTime latest = default)
    {
        // Run drives the load to its end, so the callback has filled the text before it is
        // returned. A limit of 0 and default dates set no bound. Cutting the hex to six digits
        // drops the alpha.
        var shown = "";
        _photos.Run(_photos.LoadMedia(MediaType.PetPortrait, false, limit, default, latest, items => shown = string.Join(
            ", ", items.Select(item => $"{item.Id} {item.Media.Texture.GetPixel(0, 0).ToHex()[..6]}"))));
        return shown;
    }
}
