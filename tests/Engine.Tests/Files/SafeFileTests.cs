using System.Text;
using Pelmora.Engine.Files;

namespace Pelmora.Engine.Tests.Files;

public sealed class SafeFileTests
{
    [TestCase(1, "save 1", TestName = "The only version comes back")]
    [TestCase(3, "save 2", TestName = "The version before comes back")]
    public void ADamagedFileIsSetAsideAndReplaced(int writes, string left)
    {
        using var game = new HeadlessApp();
        var path = Path.Combine(game.DataFolder, "Save.txt");
        for (var i = 1; i <= writes; i++)
            SafeFile.Write(path, Encoding.UTF8.GetBytes($"save {i}"));
        File.WriteAllText(path, "sa");

        Assert.Multiple(() =>
        {
            Assert.That(SafeFile.Read(path, Check), Is.EqualTo(left));
            game.ExpectError("Save.txt is damaged (too short)");
            Assert.That(SafeFile.Read(path, Check), Is.EqualTo(left), "The file itself is whole again.");
            Assert.That(Directory.EnumerateFiles(game.DataFolder, "*", SearchOption.AllDirectories).Select(File.ReadAllText), Has.Member("sa"));
        });
    }

    [Test]
    public void WithoutAGoodVersionThereIsNothingToRead()
    {
        using var game = new HeadlessApp();
        var path = Path.Combine(game.DataFolder, "Save.txt");
        File.WriteAllText(path, "sa");

        Assert.That(SafeFile.Read(path, Check), Is.Null);
        game.ExpectError("nothing to take its place");
        Assert.That(File.Exists(path), Is.False);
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
        Assert.That(async () => await SafeFile.WriteLater(path, () => "save 3"u8.ToArray()), Throws.InstanceOf<IOException>());
        Assert.That(File.ReadAllText(path), Is.EqualTo("save 1"));
    }

    [Test]
    public void WritesHappenInTheOrderOfRequest()
    {
        using var game = new HeadlessApp();
        var path = Path.Combine(game.DataFolder, "Save.txt");
        using var slow = new ManualResetEventSlim();

        var first = SafeFile.WriteLater(path, () =>
        {
            slow.Wait();
            return "save 1"u8.ToArray();
        });
        var second = SafeFile.WriteLater(path, () => "save 2"u8.ToArray());
        Assert.That(second.IsCompleted || first.IsCompleted, Is.False);
        slow.Set();

        Assert.That(SafeFile.Read(path, Check), Is.EqualTo("save 2"));
    }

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

    private static string Check(byte[] bytes) =>
        bytes.Length < 6 ? throw new InvalidDataException("too short") : Encoding.UTF8.GetString(bytes);
}
