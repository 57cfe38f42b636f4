/*
 * Drives a DrawingTable through saving, reopening, damage and closing, and judges the outcome by
 * the files on disk and by which points of the page are painted. Tests that start from a finished
 * file turn JSON into bytes with Zip and hand them to Opened or Table, which place them as the
 * drawing fd_test before the table is made. Others draw, save or wait, then call ComeBack for a
 * second table that opens the same drawing. A table followed by ComeBack is declared without
 * using; the test disposes the last one. ExpectWarning and ExpectError are called after the step
 * that complains.
 */
using System.IO.Compression;
using System.Numerics;
using System.Text;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;

namespace Pelmora.Tests.Drawing;

public sealed class ArtworkTests
{
    /// <summary>
    /// A red line along y = 0 from x = -200 to 200. One test replaces the text "200" in it, which
    /// changes both ends at once, so new numbers here must not contain those digits by chance.
    /// </summary>
    private const string Stroke =
        """{"ToolId":"3","StrokeColor":{"r":1,"g":0,"b":0,"a":1},"StrokeSize":0,"PatternId":"","StampId":"","StrokePoints":[{"x":-200,"y":0},{"x":200,"y":0}],"ScaleModifier":1}""";

    [Test]
    public void ADrawingIsAListOfStrokesBesideItsThumbnail()
    {
        using var table = new DrawingTable();
        table.Use("3");
        table.Draw(Vector2.Zero);
        Assert.That(table.Save());

        var folder = Path.Combine(table.Game.DataFolder, "ColoringSaves", "FreeDraw");
        using var gzip = new GZipStream(File.OpenRead(Path.Combine(folder, "fd_test.gz")), CompressionMode.Decompress);
        var json = new StreamReader(gzip, Encoding.UTF8).ReadToEnd();
        // Comparing text rather than parsed values also pins the order of the properties and the
        // absence of blanks.
        Assert.That(json,
            Does.StartWith(
                """{"Id":"","Version":0,"Tag":"","MinAppVersion":"","Strokes":[{"ToolId":"3","StrokeColor":{"r":1,"g":0,"b":0,"a":1},"""));
        // The line break before the closing quotes is not part of a raw string, so the file must
        // end right at the last brace.
        Assert.That(json, Does.EndWith("""
            "ScaleModifier":1}],"Stickers":[],"LinesData":{"ColoringLinesAsset":"","IsVector":false,"IsUserCreated":false,"ColoringRegionsAsset":"","RegionsIsVector":false,"LinesType":0},"Effects":[]}
            """));

        // The middle of the thumbnail lies on the red dot, where green is near 0, while white
        // paper would give 1. The tolerance allows for JPEG loss; the whole numbers 640 and 480
        // must still match exactly.
        var thumbnail = Texture.Decode(File.ReadAllBytes(Path.Combine(folder, "fd_test_thumb.jpg")))!;
        Assert.That((thumbnail.Width, thumbnail.Height, thumbnail.GetPixel(320, 240).G), Is.EqualTo((640, 480, 0f)).Within(0.2f));
    }

    [Test]
    public void NoDropThatStillFliesGetsIntoTheThumbnail()
    {
        using var table = new DrawingTable("CatYarn");
        table.Use("22");
        table.Draw(new Vector2(0, 200));
        // Both captures go to the same path, so the bytes of the first are read before the second
        // overwrites it. Two seconds later the picture must be identical byte for byte, which
        // shows that nothing was still in the air when the first was taken.
        var atOnce = Capture();
        table.Game.Advance(2);
        Assert.That(Capture().SequenceEqual(atOnce));

        byte[] Capture()
        {
            var path = Path.Combine(table.Game.DataFolder, "thumbnail.png");
            table.Canvas.CaptureThumbnail(path, asPng: true);
            return File.ReadAllBytes(path);
        }
    }

    [Test]
    public void StrokesOfAFileAreDrawn()
    {
        // The unknown property must be skipped, and the missing lists must not stop the file from
        // loading.
        using var table = Opened(Zip($$"""{"Strokes":[{{Stroke}}],"FromTheFuture":7}"""), isRead: true);
        Assert.That((table.IsPaintedAt(0, 0), table.IsPaintedAt(0, 100)), Is.EqualTo((true, false)));
    }

    [Test]
    public void ADrawingMayLackWhatItDoesNotHold() => Opened(Zip("""{"Stickers":[]}"""), isRead: true).Dispose();

    [TestCase("scrambled")]
    [TestCase("cut")]
    [TestCase("foreign")]
    [TestCase("out of the world")]
    public void WhatIsNoDrawingIsSetAsideAndNotLost(string damage)
    {
        var good = Zip($$"""{"Strokes":[{{Stroke}}]}""");
        // Thirteen leading bytes stay whole in the scrambled case, more than the ten of a plain
        // gzip header, so reading fails only in the compressed data. The foreign file is sound
        // gzip and JSON but holds no list of a drawing. The last case is well formed too, but its
        // line runs from -2e30 to 2e30.
        var bytes = damage switch
        {
            "scrambled" => [.. good.Select((value, i) => (byte)(i > 12 ? value ^ 0x55 : value))],
            "cut" => good[..(good.Length / 2)],
            "foreign" => Zip("""{"Name":"Somebody"}"""),
            _ => Zip($$"""{"Strokes":[{{Stroke.Replace("200", "2e30", StringComparison.Ordinal)}}]}"""),
        };

        using var table = Opened(bytes, isRead: false);
        table.Game.ExpectError("fd_test.gz");
        // Drawing and saving must work after the failed opening, although this puts a new file in
        // place of the damaged one.
        table.Draw(Vector2.Zero);
        Assert.That(table.Save());
        var kept = Directory.GetFiles(table.Game.DataFolder, "*", SearchOption.AllDirectories).Select(File.ReadAllBytes);
        // The old bytes may lie under any name in the data folder, so all files are compared by
        // content.
        Assert.That(kept, Has.Some.EqualTo(bytes));
    }

    [Test]
    public void ADrawingThatAnotherProgramHoldsIsShownAndGoesOn()
    {
        var table = new DrawingTable();
        table.Use("3");
        table.Draw(Vector2.Zero);
        Assert.That(table.Save());

        using var again = table.ComeBack();
        // FileShare.None makes every other attempt to open the file fail while this block runs.
        // Open must still succeed and show the dot, and Save must work once the lock is gone.
        using (File.Open(ColoringSerialization.GetColoringSavePath("fd_test"), FileMode.Open, FileAccess.Read, FileShare.None))
            Assert.That((again.Open(), again.IsPaintedAt(0, 0)), Is.EqualTo((true, true)));
        again.Game.ExpectError("fd_test.gz cannot be opened");
        Assert.That(again.Save());
    }

    [Test]
    public void ADrawingThatIsStillBeingOpenedIsNotSavedOver()
    {
        // Four hundred strokes take longer to load than the two steps below, so the finger and the
        // save arrive halfway. Deserialize is called directly because the test must not wait for
        // the end. Saving now would replace the file with a part of itself, so Save has to refuse
        // and the finger must leave no paint.
        using var table = Table(Zip($$"""{"Strokes":[{{string.Join(',', Enumerable.Repeat(Stroke, 400))}}]}"""));
        table.Canvas.Deserialize();
        table.Game.Step(2);
        table.Finger(TouchPhase.Began, new(0, 300));

        Assert.That((table.Save(), table.IsPaintedAt(0, 300)), Is.EqualTo((false, false)));
        table.Game.ExpectWarning("was not loaded whole");
    }

    [Test]
    public void ClosingTheWindowKeepsTheDrawing()
    {
        var table = new DrawingTable();
        table.Use("3");
        table.Draw(Vector2.Zero);
        // Nothing calls Save here, so the closing itself has to write the drawing before HasEnded
        // becomes true.
        Lifecycle.Current.Close();
        table.Game.Until(() => Lifecycle.Current.HasEnded);

        using var again = table.ComeBack();
        Assert.That((again.Open(), again.IsPaintedAt(0, 0)), Is.EqualTo((true, true)));
    }

    [Test]
    public void WhatAnotherProgramKeptFromBeingWrittenIsSavedAtTheEnd()
    {
        var table = new DrawingTable();
        table.Use("3");
        table.Draw(Vector2.Zero);
        Assert.That(table.Save(), Is.True);
        table = table.ComeBack();
        table.Use("3");
        using (new FileStream(ColoringSerialization.GetColoringSavePath("fd_test"), FileMode.Open,
            FileAccess.Read, FileShare.None))
        {
            table.Open();
            table.Draw(new(-300, 200), new(300, 200));
            table.Game.Advance(2);
            // Waiting inside the block makes pending writes meet the lock. Outside it they could
            // succeed late, and the test would no longer show that closing writes what had failed.
            SafeFile.WaitForAll();
        }

        Lifecycle.Current.Close();
        table.Game.Until(() => Lifecycle.Current.HasEnded);
        // Drops what was logged while the file was locked, without checking it.
        table.Game.TakeComplaints();
        using var again = table.ComeBack();
        Assert.That((again.Open(), again.IsPaintedAt(0, 200)), Is.EqualTo((true, true)));
    }

    [TestCase(0, 2f, TestName = "A drawing is safe soon after its last stroke, whatever happens to the computer")]
    [TestCase(50, 0f, TestName = "A drawing is kept while a child scribbles without a rest")]
    public void ADrawingIsKeptWhileItGrows(int moreStrokes, float restSeconds)
    {
        var table = new DrawingTable();
        table.Use("3");
        table.Draw(Vector2.Zero);
        // These strokes run between y = 200 and 220, so the probe at (0, 0) can only find the
        // first dot.
        for (var i = 0; i < moreStrokes; i++)
            table.Draw(new(-300, 200), new(300, 220));
        table.Game.Advance(restSeconds);
        SafeFile.WaitForAll();

        // Nobody has saved anything when the power goes.
        using var again = table.ComeBack();
        Assert.That((again.Open(), again.IsPaintedAt(0, 0)), Is.EqualTo((true, true)));
        Assert.That(ColoringSerialization.FindColoringThumbnail("fd_test"), Is.Not.Null);
    }

    [TestCase("CatYarn", "ColoringSaves/CatYarn")]
    [TestCase("ucp_1", "ColoringSaves/ucp_1")]
    [TestCase("fd_1", "ColoringSaves/FreeDraw/fd_1")]
    [TestCase("fdg_1", "ColoringSaves/FreeDrawGlow/fdg_1")]
    [TestCase("pix_1", "ColoringSaves/Pixel/pix_1", ".png")]
    [TestCase("craft_1", "ColoringSaves/Craftable/craft_1")]
    [TestCase("spell_1", "ColoringSaves/SpellAndSpray/spell_1")]
    public void EachKindHasItsPlace(string id, string place, string thumbnail = ".jpg")
    {
        using var app = new HeadlessApp();
        var path = Path.GetFullPath(place, app.DataFolder);
        Assert.That(Path.GetFullPath(ColoringSerialization.GetColoringSavePath(id)), Is.EqualTo(path + ".gz"));
        Assert.That(Path.GetFullPath(ColoringSerialization.GetThumbnailPath(id)), Is.EqualTo($"{path}_thumb{thumbnail}"));
        // An id is a plain name; one that contains path steps must throw instead of leading to
        // another folder.
        Assert.Throws<InvalidDataException>(() => ColoringSerialization.GetColoringSavePath(id + "/../../x"));
    }

    [Test]
    public void DrawingsAreListedNewestFirst()
    {
        using var app = new HeadlessApp();
        // Ages are in hours and differ from the order of writing, so the list must be sorted by
        // file time. "other" is the newest of all but is no free drawing and must not appear.
        foreach (var (id, age) in new[] { ("fd_old", 2), ("fd_new", 1), ("fd_oldest", 3), ("other", 0) })
        {
            var path = ColoringSerialization.GetColoringSavePath(id);
            ColoringSerialization.WriteJsonToDisk("{}", path);
            File.SetLastWriteTimeUtc(path, DateTime.UtcNow.AddHours(-age));
        }

        var files = new List<string>();
        // All three calls get the same list, so the later ones must neither clear it nor add free
        // drawings a second time.
        ColoringSerialization.GetFreeDrawFiles(files);
        ColoringSerialization.GetPixelFiles(files);
        ColoringSerialization.GetUserCreatedPageFiles(files, ColoringType.Tracing);
        Assert.That(files.Select(Path.GetFileNameWithoutExtension), Is.EqualTo(new[] { "fd_new", "fd_old", "fd_oldest" }));
    }

    [Test]
    public void AClearedPageIsNotSavedByItself()
    {
        var table = new DrawingTable();
        table.Use("3");
        table.Draw(Vector2.Zero);
        table.Save();
        table.Canvas.HandleRefreshColoringPage();
        // Ten times the rest after which a drawn stroke must have been saved, so a save caused by
        // the clearing would have happened by now.
        table.Game.Advance(20);

        using var again = table.ComeBack();
        Assert.That((again.Open(), again.IsPaintedAt(0, 0)), Is.EqualTo((true, true)));
    }

    private static DrawingTable Opened(byte[] file, bool isRead)
    {
        var table = Table(file);
        Assert.That(table.Open(), Is.EqualTo(isRead));
        return table;
    }

    /// <summary>
    /// The file must exist before the table is made on its folder. No thumbnail is written beside
    /// it, hence the expected warning.
    /// </summary>
    private static DrawingTable Table(byte[] file)
    {
        var folder = Directory.CreateTempSubdirectory("pelmora-test-").FullName;
        var path = Directory.CreateDirectory(Path.Combine(folder, "ColoringSaves", "FreeDraw")).FullName;
        File.WriteAllBytes(Path.Combine(path, "fd_test.gz"), file);
        var table = new DrawingTable(dataFolder: folder, goesOn: true);
        table.Game.ExpectWarning("fd_test_thumb.jpg' does not exist.");
        return table;
    }

    private static byte[] Zip(string json)
    {
        var zipped = new MemoryStream();
        // The gzip stream writes its last block and checksum when it is disposed, so it must be
        // closed before the bytes are taken. ToArray still works on the closed memory stream.
        using (var gzip = new GZipStream(zipped, CompressionLevel.Fastest))
            gzip.Write(Encoding.UTF8.GetBytes(json));
        return zipped.ToArray();
    }
}
