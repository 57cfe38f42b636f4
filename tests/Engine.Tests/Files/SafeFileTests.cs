/*
 * Damages, removes or blocks files in the data folder of a HeadlessApp and checks that SafeFile
 * still gives back the last good content, or says that there is none. Beside each file SafeFile
 * keeps a copy (.good) and sums (.sums) in KeptFolder, and the tests reach into that folder to
 * break one or the other. They compare texts of a few bytes, with Check as the reader that decides
 * whether content makes sense. The messages that SafeFile logs are part of what is expected.
 */
using System.Text;
using Pelmora.Engine.Files;

namespace Pelmora.Engine.Tests.Files;

public sealed class SafeFileTests
{
    /// <summary>
    /// The last good text has 7 bytes. "junk" fails in Check itself, "save 37" has the right length
    /// but other bytes, and "save 1" is the beginning of the text without its end.
    /// </summary>
    [TestCase("junk", "too short")]
    [TestCase("save 37", "some of its bytes have changed")]
    [TestCase("save 1", "it is cut off")]
    public void ADamagedFileIsSetAsideAndNothingIsLost(string damaged, string why)
    {
        using var game = new HeadlessApp();
        var path = Path.Combine(game.DataFolder, "Save.txt");
        SafeFile.Write(path, "save 11"u8);
        SafeFile.Write(path, "save 12"u8);
        File.WriteAllText(path, damaged);

        Assert.That(SafeFile.Read(path, Check), Is.EqualTo("save 12"));
        game.ExpectError($"Save.txt is damaged ({why})");
        Assert.That(File.ReadAllText(path), Is.EqualTo("save 12"), "The file itself is whole again.");
        // The damaged text must still be somewhere in the data folder, whatever the name it was
        // set aside under.
        Assert.That(AllTexts(game), Has.Member(damaged));
    }

    [Test]
    public void AFileThatHasGoneIsListedAndAsOldAsItWas()
    {
        using var game = new HeadlessApp();
        string[] paths = [Path.Combine(game.DataFolder, "Cat"), Path.Combine(game.DataFolder, "Dog")];
        var written = DateTime.UtcNow.AddDays(-3);
        foreach (var path in paths)
        {
            SafeFile.Write(path, "drawn"u8);
            // Dates the kept copy back, so that the time asked for below can only come from it and
            // not from the moment of the test.
            File.SetLastWriteTimeUtc(Path.Combine(game.DataFolder, SafeFile.KeptFolder, Path.GetFileName(path) + ".good"),
                written);
            File.Delete(path);
        }

        // Cut short only after the loop, since the write in there makes the copy. The Dog then has
        // neither a file nor a whole copy.
        File.WriteAllText(Path.Combine(game.DataFolder, SafeFile.KeptFolder, "Dog.good"), "dr");

        // The folder may hold other files, so only these two are looked for.
        Assert.That(SafeFile.FilesIn(game.DataFolder).Intersect(paths), Is.EqualTo([paths[0]]),
            "The copy of the other is not whole.");
        // Some file systems store times in coarse steps, hence the second of tolerance.
        Assert.That(SafeFile.TimeOf(paths[0]), Is.EqualTo(written).Within(TimeSpan.FromSeconds(1)));
        game.ExpectError("Cat is gone: its last good copy takes its place");
        game.ExpectWarning("The copy of");
        game.ExpectError("Dog is gone, and there is nothing to take its place");
    }

    [TestCase(false, TestName = "Damaged sums do not condemn a good file")]
    [TestCase(true, TestName = "Nor do old sums that a backup has brought back")]
    public void WrongSums(bool areOld)
    {
        using var game = new HeadlessApp();
        var path = Path.Combine(game.DataFolder, "Save.txt");
        var sums = Path.Combine(game.DataFolder, SafeFile.KeptFolder, "Save.txt.sums");
        SafeFile.Write(path, "save 1"u8);
        var old = File.ReadAllText(sums);
        SafeFile.Write(path, "save 2"u8);
        // The old sums belong to "save 1", which is as long as "save 2", so by them alone the file
        // would pass for one with changed bytes. In the other case eight characters are
        // overwritten in place, and the length of the sums stays the same.
        File.WriteAllText(sums, areOld ? old : File.ReadAllText(sums).Remove(4, 8).Insert(4, "00000000"));

        Assert.That(SafeFile.Read(path, Check), Is.EqualTo("save 2"));
        if (!areOld)
            game.ExpectWarning("sums is damaged");
    }

    [Test]
    public void WhatPeoplePutThereIsTakenAndWhatWasThereIsKept()
    {
        using var game = new HeadlessApp();
        var path = Path.Combine(game.DataFolder, "Save.txt");
        SafeFile.Write(path, "save 1"u8);
        // Longer than what was written and fine for Check, so it counts as put there on purpose,
        // unlike a text of the same length with other bytes.
        File.WriteAllText(path, "from a backup");

        Assert.That(SafeFile.Read(path, Check), Is.EqualTo("from a backup"));
        SafeFile.Write(path, "save 2"u8);
        // The replaced version must outlive the next write too, in case the change was not wanted
        // after all.
        Assert.That(AllTexts(game), Has.Member("save 1"));
        game.ExpectWarning("was changed by others");
    }

    [Test]
    public void WithoutAGoodVersionThereIsNothingToRead()
    {
        using var game = new HeadlessApp();
        var path = Path.Combine(game.DataFolder, "Save.txt");
        SafeFile.Write(path, "save 1"u8);
        // File and copy both get a text of the right length that was never written through
        // SafeFile, so neither can vouch for the other.
        File.WriteAllText(path, "save 7");
        File.WriteAllText(Path.Combine(game.DataFolder, SafeFile.KeptFolder, "Save.txt.good"), "save 8");

        Assert.That(SafeFile.Read(path, Check), Is.Null);
        game.ExpectError("nothing to take its place");
        // The bad file is moved out of the way, so the path is free for the write that follows.
        // Both texts must still be found after it.
        Assert.That(File.Exists(path), Is.False);
        SafeFile.Write(path, "save 2"u8);
        Assert.That(AllTexts(game), Has.Member("save 7").And.Member("save 8"));
        game.ExpectWarning("The copy of");
    }

    [Test]
    public void AWriteThatFailsSaysSoAndLeavesTheFile()
    {
        using var game = new HeadlessApp();
        var path = Path.Combine(game.DataFolder, "Save.txt");
        File.WriteAllText(path, "save 1");
        // No new file can be made, as on a full disk.
        File.WriteAllText(Path.Combine(game.DataFolder, SafeFile.KeptFolder), "");

        Assert.That(() => SafeFile.Write(path, "save 2"u8), Throws.InstanceOf<IOException>());
        // GetResult throws the exception itself, where Wait would wrap it in an
        // AggregateException.
        Assert.That(() => SafeFile.WriteLater(path, () => "save 3"u8.ToArray()).GetAwaiter().GetResult(),
            Throws.InstanceOf<IOException>());
        Assert.That(File.ReadAllText(path), Is.EqualTo("save 1"));
    }

    [Test]
    public void ACopyThatIsOutOfReachForAWhileIsNotWrittenOver()
    {
        using var game = new HeadlessApp();
        var (path, kept) = (Path.Combine(game.DataFolder, "Save.txt"), Path.Combine(game.DataFolder, SafeFile.KeptFolder));
        SafeFile.Write(path, "save 1"u8);
        File.Delete(path);
        Directory.Move(kept, kept + " away");
        // Nothing opens behind a link that leads to itself.
        Directory.CreateSymbolicLink(kept, kept);
        // Null here does not mean that there was never a save, only that the copy cannot be
        // reached.
        Assert.That(SafeFile.ReadOrCopy(path, Check), Is.Null);
        game.ExpectError("cannot be opened");
        // Were this write let through, "save 2" would take the place of a save that the game has
        // not seen.
        Assert.That(() => SafeFile.Write(path, "save 2"u8), Throws.InstanceOf<IOException>());

        // Deletes only the link; the folder itself was moved aside.
        File.Delete(kept);
        Directory.Move(kept + " away", kept);
        // Still refused, although the copy is in reach again: nobody has read "save 1" yet, and
        // the read below has to find it.
        Assert.That(() => SafeFile.Write(path, "save 2"u8), Throws.InstanceOf<IOException>());
        Assert.That(SafeFile.Read(path, Check), Is.EqualTo("save 1"));
        game.ExpectError("is gone: its last good copy takes its place");
    }

    [Test]
    public void WhatMustNotBeLostIsHeldUntilTheDiskTakesIt()
    {
        using var game = new HeadlessApp();
        var (path, inTheWay) =
            (Path.Combine(game.DataFolder, "Drawings", "Cat"), Path.Combine(game.DataFolder, "Drawings", SafeFile.KeptFolder));
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(inTheWay, "");
        // The write fails as before, but with holds the bytes stay in memory for a later try.
        Assert.That(() => SafeFile.Write(path, "cat 1"u8, holds: true), Throws.InstanceOf<IOException>());
        // The folder is still blocked, so this try fails as well. Read and FilesIn must then
        // answer from what is held, as if the file were on the disk.
        SafeFile.WriteHeld();
        SafeFile.WaitForAll();
        Assert.That((SafeFile.Read(path, Encoding.UTF8.GetString), SafeFile.FilesIn(Path.GetDirectoryName(path)!).Contains(path)),
            Is.EqualTo(("cat 1", true)));

        File.Delete(inTheWay);
        // With the way clear, the held bytes reach the disk, and nothing is held any longer.
        SafeFile.WriteHeld();
        SafeFile.WaitForAll();
        Assert.That((File.ReadAllText(path), SafeFile.HeldCount), Is.EqualTo(("cat 1", 0)));
    }

    [Test]
    public void AFileThatAnotherProgramHoldsForAMomentIsWrittenAllTheSame()
    {
        using var game = new HeadlessApp();
        var path = Path.Combine(game.DataFolder, "Save.txt");
        SafeFile.Write(path, "save 1"u8);
        // Declared outside the block, because the task can only finish once the block has closed
        // the file.
        Task writing;
        using (new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.None))
        {
            writing = SafeFile.WriteLater(path, () => "save 2"u8.ToArray());
            // Still waiting after 50 milliseconds, so the write neither fails at once nor gets
            // past the lock.
            Assert.That(writing.Wait(50), Is.False);
        }

        writing.GetAwaiter().GetResult();
        Assert.That(File.ReadAllText(path), Is.EqualTo("save 2"));
    }

    [Test]
    public void WhatCannotBeListedOrDeletedStopsNobody()
    {
        using var game = new HeadlessApp();
        var path = Path.Combine(game.DataFolder, "Save.txt");
        File.WriteAllText(path, "save 1");
        // A folder where the copy should be cannot be deleted like a file. The delete then has to
        // leave the file itself alone too.
        Directory.CreateDirectory(Path.Combine(game.DataFolder, SafeFile.KeptFolder, "Save.txt.good"));

        SafeFile.Delete(path);
        game.ExpectError("Save.txt stays as it is");
        // The path is a file and not a folder, so it cannot be listed. The caller gets an empty
        // list and the log an error.
        Assert.That(SafeFile.FilesIn(path), Is.Empty);
        game.ExpectError("passes for empty");
    }

    [Test]
    public void WritesHappenInTheOrderOfRequest()
    {
        using var game = new HeadlessApp();
        var path = Path.Combine(game.DataFolder, "Save.txt");
        using var slow = new ManualResetEventSlim();

        // The content is made when its turn comes and not on the calling thread, which would
        // otherwise wait here for a Set that it can no longer reach.
        var first = SafeFile.WriteLater(path, () =>
        {
            slow.Wait();
            return "save 1"u8.ToArray();
        });
        var second = SafeFile.WriteLater(path, () => "save 2"u8.ToArray());
        Assert.That(second.IsCompleted || first.IsCompleted, Is.False);
        slow.Set();

        // Read has to wait for the writes already asked for on this path, or it could find no file
        // or the older text.
        Assert.That(SafeFile.Read(path, Check), Is.EqualTo("save 2"));
    }

    /// <summary>
    /// Path.Combine drops its first part when the second is rooted, so "/etc/passwd" would lead
    /// straight out of the folder. A drive path is refused on systems without drives as well, and
    /// an empty name would mean the folder itself.
    /// </summary>
    [TestCase("fd_5f1c.gz", true)]
    [TestCase("Kätzchen 2", true)]
    [TestCase("../Save.txt", false)]
    [TestCase("..", false)]
    [TestCase("/etc/passwd", false)]
    [TestCase(@"C:\x", false)]
    [TestCase("", false)]
    [TestCase("a\0b", false)]
    public void NamesFromDataNeverLeadOutOfTheirFolder(string name, bool isName)
    {
        if (isName)
            Assert.That(SafeFile.PathOf("/art", name), Is.EqualTo(Path.Combine("/art", name)));
        else
            Assert.That(() => SafeFile.PathOf("/art", name), Throws.TypeOf<InvalidDataException>());
    }

    /// <summary>
    /// Searches the kept folder too, so a text counts as not lost wherever it lies.
    /// </summary>
    private static IEnumerable<string> AllTexts(HeadlessApp game) =>
        Directory.EnumerateFiles(game.DataFolder, "*", SearchOption.AllDirectories).Select(File.ReadAllText);

    /// <summary>
    /// Stands for a game's own reader: it reports bad content with an InvalidDataException, whose
    /// message appears in the log. The shortest good text, such as "save 1", has exactly 6 bytes.
    /// </summary>
    private static string Check(byte[] bytes) =>
        bytes.Length < 6 ? throw new InvalidDataException("too short") : Encoding.UTF8.GetString(bytes);
}
