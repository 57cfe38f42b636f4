/*
 * Checks that CheckedBefore names just the sources that a change may have broken. Each case writes
 * a small bundle into a folder of its own, checks it once to fill the record, changes one file and
 * compares the sources of the next check. The record lies in the same folder and links the runs,
 * as each Check reads and saves it anew.
 */
using System.Text;
using Pelmora.ContentCheck;
using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Names;

/// <summary>A build looks only at what may have become wrong since the last one.</summary>
public sealed class CheckedBeforeTests
{
    /// <summary>
    /// The files lean on each other: Room uses Toy, which shows Ball; Lawn plays a sound listed in
    /// AudioData; Shelf has paints for the entries of ColorsData. A new file here can change what
    /// the cases expect.
    /// </summary>
    private static readonly Dictionary<string, string> Content = new()
    {
        ["Ball.png"] = "",
        ["Toy.xml"] = "<Node><Sprite picture='Ball' /></Node>",
        ["Room.xml"] = "<Scene><Use template='Toy' /></Scene>",
        ["Lawn.xml"] = "<Scene><SoundTrigger soundFX='Pip' /></Scene>",
        ["AudioData.json"] = "{ 'Sounds': ['Pip', 'Pop'] }",
        ["Shelf.xml"] = "<Scene><Pots paints='red, blue' /></Scene>",
        ["ColorsData.json"] = "{ 'EggColors': ['1', '2'] }",
    };

    [TestCase("Room.xml", "<Scene />", "Room.xml", TestName = "A scene has changed")]
    [TestCase("Toy.xml", "<Node />", "Room.xml Toy.xml", TestName = "A template has changed, and a scene uses it")]
    [TestCase("Ball.png", null, "Room.xml Toy.xml", TestName = "A picture has gone, and a template shows it")]
    [TestCase("Ball.png", "painted over", "", TestName = "A picture is still there")]
    [TestCase("AudioData.json", "{ 'Sounds': ['Pop'] }", "AudioData.json Lawn.xml", TestName = "A data file has lost an entry")]
    [TestCase("ColorsData.json", "{ 'EggColors': ['1', '2', '1'] }", "ColorsData.json Pots Shelf.xml",
        TestName = "A data file has one more entry, and a scene a list for them")]
    public void WhatIsLookedAt(string file, string? text, string sources)
    {
        var folder = Directory.CreateTempSubdirectory("pelmora-checked-").FullName;
        try
        {
            var record = Path.Combine(folder, "build.checked");
            Check(Content);
            var changed = new Dictionary<string, string>(Content);
            // A null text leaves the file out of the bundle, which stands for a deleted one.
            changed.Remove(file);
            if (text != null)
                changed[file] = text;
            Assert.That(string.Join(' ', Check(changed).Order()), Is.EqualTo(sources));
            // The same files once more: the run before has saved its record, so nothing is left to
            // look at.
            Assert.That(Check(changed), Is.Empty);

            IReadOnlyCollection<string> Check(Dictionary<string, string> files)
            {
                Bundle.Write(Path.Combine(folder, "toys.bundle"), files.Select(one =>
                    new AssetFile(AssetFile.KindOf(one.Key, one.Value), one.Key.Split('.')[0], one.Key,
                        Encoding.UTF8.GetBytes(one.Value))));
                using var app = new HeadlessApp(contentFolder: folder);
                var before = new CheckedBefore(record);
                before.Save();
                return before.Sources;
            }
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    /// <summary>
    /// Ties a list in a scene to the entries of a data file. A change to ColorsData.json therefore
    /// brings up this component by its name, next to Shelf.xml.
    /// </summary>
    public sealed class Pots : Component
    {
        [OneForEachEntry<ColorsData>(nameof(ColorsData.EggColors))] public IReadOnlyList<string> Paints { get; set; } = [];
    }
}
