/*
 * Plays short scripts with ScriptPlayer into a temporary folder and judges them by what they leave
 * there: pictures, a tree of nodes, sounds and saved progress. Each test has its own folder, which
 * is deleted with its contents afterwards. Scripts that fail must do so with a ScriptException
 * that begins with the number of the guilty line.
 */
using Pelmora.SnapshotPlayer;
using SkiaSharp;

namespace Pelmora.Tests.SnapshotPlayer;

public sealed class ScriptPlayerTests
{
    private string _folder = "";

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("pelmora-snapshot-").FullName;

    [TearDown]
    public void DeleteFolder() => Directory.Delete(_folder, true);

    [Test]
    public void PlaysAndKeepsWhatItSees()
    {
        ScriptPlayer.Play(
            """
            size 320 200            # small is quick
            start LampRoom
            shot dark
            tap "Lamp"
            until node Light 2
            shot lit
            tree room
            sound heard
            sound heard.wav
            """.Split('\n'),
            _folder);

        Assert.That((ColorOf("dark"), ColorOf("lit")), Is.EqualTo(("405060", "ffe57a")));
        Assert.That(File.ReadAllText(Path.Combine(_folder, "room.tree.txt")),
            Does.Contain("    Lamp 0 300 0 400x400 Image Button"));
        // Without multiline mode the anchors span the whole file, so the click has to be the only
        // entry, at 0.10 to 0.19.
        Assert.That(File.ReadAllText(Path.Combine(_folder, "heard.sound.txt")), Does.Match(@"^ +0\.1\d LampClick\s*$"));
        // A plain wave file begins with a header of 44 bytes that are not all zero, so the check
        // would pass on silence if they were not skipped.
        Assert.That(File.ReadAllBytes(Path.Combine(_folder, "heard.wav")).Skip(44).Any(part => part != 0),
            "the click is in the mix too");
    }

    [Test]
    public void AGameThatIsClosedGoesOnWithTheNextStart()
    {
        ScriptPlayer.Play(
            $"""
            size 320 200
            data {_folder}/child
            start ErrorRecovery
            until idle
            tutorials
            dust 30
            close
            start ErrorRecovery
            until idle
            """.Split('\n'),
            _folder);
        // Opens the folder that the script named with "data", after the player has finished with
        // it.
        using var saves = new SavingGame(Path.Combine(_folder, "child"));
        Assert.That(saves.Player.Rewards.CreativityMeter, Is.Positive, "it was on its way when the window was closed");
    }

    [TestCase("start LampRoom\ntap \"Lamb\"", "line 2")]
    [TestCase("start LampRoom\n\n# never\nuntil node Light 0.5", "line 4")]
    [TestCase("start LampRoom\ntap \"Light\"", "line 2", TestName = "What is hidden cannot be tapped")]
    [TestCase("tap 0.5 0.5", "line 1")]
    [TestCase("start LampRoom\nshot ../away", "line 2")]
    [TestCase("start Nowhere", "line 1")]
    public void NamesTheLineThatFails(string script, string line) =>
        Assert.That(() => ScriptPlayer.Play(script.Split('\n'), _folder),
            Throws.TypeOf<ScriptException>().With.Message.StartsWith(line));

    private string ColorOf(string shot)
    {
        using var picture = SKBitmap.Decode(Path.Combine(_folder, shot + ".png"));
        // The lamp is a little above the middle.
        var color = picture.GetPixel(picture.Width / 2, picture.Height * 3 / 10);
        // Two hex digits for each channel without alpha: 64, 80, 96 gives "405060".
        return $"{color.Red:x2}{color.Green:x2}{color.Blue:x2}";
    }
}
