/*
 * Checks that saved data survives overlapping writes, an early end and files locked by other
 * programs, and that Lzf packs and unpacks without loss. The Data tests run on a HeadlessApp and
 * use files under Data.PDP_PATH; asynchronous reads and writes are queued first and observed after
 * the app has stepped or been disposed.
 */
namespace Pelmora.Tests.Frame;

public sealed class DataTests
{
    public sealed class Album
    {
        public string Title = "";
        public SerializableDictionaryStringInt Views = new();
    }

    [TestCase(false)]
    [TestCase(true)]
    public void LastWriteWinsAndCallsBackAreInOrder(bool binary)
    {
        using var app = new HeadlessApp();
        app.App.Get<JobQueue>().WaitsForWorkers = true;
        var folder = Data.PDP_PATH + "Albums/";
        var heard = new List<string>();
        for (var i = 0; i < 5; i++)
        {
            var album = new Album { Title = $"Momo {i}" };
            album.Views.Add("clip", i);
            Data.WriteDataAsync(album, folder, "Album.txt", binary, success => heard.Add($"{album.Title} {success}"));
        }

        Data.LoadDataAsync<Album>(folder, "Album.txt", binary,
            (album, _) => heard.Add($"read {album!.Title} {album.Views.GetValue("clip")}"));
        Data.LoadDataAsync<Album>(folder, "None.txt", binary, (album, success) => heard.Add($"{album} {success}"));
        app.Step(7);

        // The read was queued after five writes and must give the last one, Momo 4 with 4 views.
        // The missing file gives a null album, which prints as nothing before the space in "
        // False".
        Assert.That(heard, Is.EquivalentTo(new[]
        {
            "Momo 0 True", "Momo 1 True", "Momo 2 True", "Momo 3 True", "Momo 4 True", "read Momo 4 4", " False",
        }));
        if (!binary)
            Assert.That(File.ReadAllText(folder + "Album.txt"),
                Is.EqualTo("""{"Title":"Momo 4","Views":{"_keys":["clip"],"_values":[4]}}"""));
    }

    [Test]
    public void FilesAreWrittenEvenWhenTheGameEndsAtOnce()
    {
        using var app = new HeadlessApp();
        var folder = Data.PDP_PATH;
        for (var i = 0; i < 20; i++)
            Data.WriteDataAsync(new Album(), folder, $"{i}.txt", false, _ => { });
        // No step has run since the writes were queued, so disposing has to finish them.
        app.App.Dispose();

        Assert.That(Directory.GetFiles(folder, "*.txt"), Has.Length.EqualTo(20));
    }

    [TestCase(false, "Momo", true,
        TestName = "While another program holds a file, its copy is there, and saving goes on afterwards")]
    [TestCase(true, null, false, TestName = "What was not seen at all is not written over")]
    public void FilesThatOthersHold(bool isCopyHeld, string? title, bool isSavedLater)
    {
        using var app = new HeadlessApp();
        var (folder, later) = (Data.PDP_PATH, new Album { Title = "Later" });
        Data.WriteData(new Album { Title = "Momo" }, folder, "Album.txt");
        // A using statement on null does nothing, so the copy stays readable in the first case.
        using (Hold("Album.txt"))
        using (isCopyHeld ? Hold(".kept/Album.txt.good") : null)
        {
            Assert.That(Data.LoadData<Album>(folder, "Album.txt")?.Title, Is.EqualTo(title));
            Assert.That(Data.WriteData(later, folder, "Album.txt"), Is.False);
        }

        // Where the copy could be read, saving works again after the release. Where neither file
        // could be read, the write is still refused, and Momo stays on disk.
        Assert.That(Data.WriteData(later, folder, "Album.txt"), Is.EqualTo(isSavedLater));
        Assert.That(Data.LoadData<Album>(folder, "Album.txt")!.Title, Is.EqualTo(isSavedLater ? "Later" : "Momo"));
        app.ExpectError("unable to load JSON File");
        Assert.That(app.TakeComplaints(), Has.All.Contains("cannot save json file"));

        FileStream Hold(string file) => File.Open(folder + file, FileMode.Open, FileAccess.Read, FileShare.None);
    }

    /// <summary>
    /// Equal bytes must shrink, while noise may grow by the overhead, at most 400 bytes in 10000.
    /// </summary>
    [TestCase(0, 10000, 130)]
    [TestCase(255, 10000, 10400)]
    [TestCase(3, 9, 11)]
    public void LzfGivesBackWhatItWasGiven(int variety, int length, int limit)
    {
        var chance = new Random(1);
        var data = new byte[length];
        for (var i = 0; i < length; i++)
            data[i] = (byte)chance.Next(variety + 1);
        var compressed = Lzf.Compress(data);

        Assert.That(compressed, Has.Length.LessThanOrEqualTo(limit));
        Assert.That(Lzf.Decompress(compressed), Is.EqualTo(data));
        Assert.Throws<InvalidDataException>(() => Lzf.Decompress(compressed.AsSpan(..^1)));
    }

    [Test]
    public void LzfReadsWhatOthersWrote()
    {
        // Three letters, then nine bytes from three back.
        byte[] compressed = [2, (byte)'a', (byte)'b', (byte)'c', 7 << 5, 0, 2];
        // A control byte of 2 copies 2 + 1 = 3 letters. The 7 in the top bits asks for a further
        // length byte, here 0, so 7 + 0 + 2 = 9 bytes follow, from 2 + 1 = 3 back; the copy
        // overlaps what it is writing.
        Assert.That(Lzf.Decompress(compressed), Is.EqualTo("abcabcabcabc"u8.ToArray()));
    }
}
