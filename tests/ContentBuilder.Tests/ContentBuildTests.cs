/*
 * Runs whole content builds on a temporary folder and checks what is rebuilt, how entries are
 * bundled and how mistakes are reported. A test writes sources below "content", calls Build, and
 * opens the bundles below "built" to compare their texts. CountingBuilder stands in for a real
 * builder: it notes the name of what it builds and returns a text that shows its ingredients. The
 * folder and the counting builder are shared by the builds of one test and replaced before the
 * next, so the counts add up within a test but not beyond it.
 */
using System.Text;
using Pelmora.ContentBuilder.Sounds;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Tests;

public sealed class ContentBuildTests
{
    private string _folder = "";
    private CountingBuilder _builder = new();

    [SetUp]
    public void MakeFolder()
    {
        _folder = Directory.CreateTempSubdirectory("pelmora-build-").FullName;
        // NUnit by default keeps one instance of the class for all its tests, so without this the
        // names noted by an earlier test would still be in the list.
        _builder = new();
    }

    [TearDown]
    public void RemoveFolder() => Directory.Delete(_folder, recursive: true);

    [Test]
    public void OnlyWhatChangedIsBuiltAgain()
    {
        // The Guid gives a text that no earlier run can have had, so a result kept by its content
        // could not take the place of a build and spoil the count.
        Write("toys/Bear.toy", $"brown {Guid.NewGuid()}");
        Write("toys/Duck.toy", "with Beak.txt");
        Write("toys/Beak.txt", $"orange {Guid.NewGuid()}");
        Build();
        Assert.That(_builder.Built, Is.EquivalentTo(new[] { "Bear", "Duck" }));

        Write("toys/Beak.txt", $"red {Guid.NewGuid()}");
        Build();

        // The list spans both builds: Bear stays at one, while Duck is built a second time though
        // its own file is the same, because it read Beak.txt. The order is left open.
        Assert.That(_builder.Built, Is.EquivalentTo(new[] { "Bear", "Duck", "Duck" }), "the duck has a new beak");
        Assert.That(ReadBundle("toys")["Duck"], Does.Contain("red"));
    }

    [Test]
    public void WhatMovesIsBuiltAgainOnlyWhenItsNeighboursDiffer()
    {
        var beak = $"orange {Guid.NewGuid()}";
        Write("toys/Duck.toy", "with Beak.txt");
        Write("toys/Beak.txt", beak);
        Build();
        Directory.Move(Path.Combine(_folder, "content/toys"), Path.Combine(_folder, "content/birds"));
        Build();

        // Beak.txt moved along with the duck, so what the duck reads is the same as before and the
        // first build still counts.
        Assert.That(_builder.Built, Has.Count.EqualTo(1));
        // The result is reused, yet its entry must name the new place of the source. The bundle is
        // closed before the files change again.
        using (var bundle = Bundle.Open(Path.Combine(_folder, "built/birds.bundle"), "birds"))
            Assert.That(bundle.Entries.Select(entry => entry.Source), Has.Member("birds/Duck.toy"));

        // Now the duck moves without its beak and finds another under the same name, so the kept
        // result no longer fits and "black" must come out.
        Write("pond/Beak.txt", "black");
        File.Delete(Path.Combine(_folder, "content/birds/Beak.txt"));
        File.Move(Path.Combine(_folder, "content/birds/Duck.toy"), Path.Combine(_folder, "content/pond/Duck.toy"));
        Build();
        Assert.That(ReadBundle("pond")["Duck"], Is.EqualTo("black"));
    }

    [Test]
    public void FolderFilesNameBundlesAndMakeEntries()
    {
        Write("folder.xml", """<Folder color="blue" />""");
        Write("toys/folder.xml", """
            <Folder bundle="toys/soft">
              <Toy name="Ball" from="round" />
              <Toy name="Bear" color="brown" />
            </Folder>
            """);
        Write("toys/Bear.toy", "bear");
        Write("toys/old/Duck.toy", "duck");
        Build();

        // Ball has no file and consists of its settings, with the blue of the outermost folder.
        // Bear's own brown wins over that blue. Duck lies in a folder without settings and takes
        // both bundle and colour from the folders above.
        Assert.That(ReadBundle("toys/soft"), Is.EquivalentTo(new Dictionary<string, string>
        {
            ["Ball"] = "round blue",
            ["Bear"] = "bear brown",
            ["Duck"] = "duck blue",
        }));
        Assert.That(ReadBundle("map")["AssetToBundleMap"], Does.Contain(
            """{"m_assetKey":{"m_assetName":"Bear","m_typeName":"Pelmora.Engine.Content.TextAsset"},"m_bundle":"toys/soft"}"""));
    }

    [Test]
    public void ListsOfOtherFilesGrowWithThem()
    {
        // The list file itself stays the same between the builds; the new sound in a folder that
        // it names must be enough to make it again.
        Write("lists/AudioData.bundles", "audio/* speech");
        Write("speech/world/Hello.sound", "hello");
        Build();
        Write("speech/world/Goodbye.sound", "goodbye");
        Build();

        Assert.That(ReadBundle("lists")["AudioData"], Does.Contain("Goodbye"));
    }

    [Test]
    public void BundlesGoWithTheirLastSource()
    {
        Write("toys/Bear.toy", "bear");
        Write("food/Apple.toy", "apple");
        Build();
        // This was the last source of the food bundle, so the next build has to remove a file that
        // an earlier one wrote.
        File.Delete(Path.Combine(_folder, "content/food/Apple.toy"));
        Build();

        Assert.That(File.Exists(Path.Combine(_folder, "built/food.bundle")), Is.False);
        Assert.That(File.Exists(Path.Combine(_folder, "built/toys.bundle")), Is.True);
    }

    /// <summary>
    /// The number in brackets is the line within the source, and is left out where the fault
    /// concerns the file as a whole. In the case of the name used twice, the error stands at
    /// toys/Ball.toy and points to the other Ball.toy.
    /// </summary>
    [TestCase("Bear.tyo", "x", "Bear.tyo: error : nothing is made of files like 'Bear.tyo'", TestName = "An unknown ending")]
    [TestCase("Bear.toy", "with Ears.txt", "Bear.toy: error : no file 'Ears.txt'", TestName = "A missing file")]
    [TestCase("Bear.xml", "<Node>\n<Oops</Node>", "Bear.xml(2): error : ", TestName = "Broken XML")]
    [TestCase("Bear.json", "{\n\"a\": }", "Bear.json(2): error : ", TestName = "Broken JSON")]
    [TestCase("Ball.toy", "ball", "toys/Ball.toy: error : there is another text 'Ball' in Ball.toy",
        TestName = "A name used twice")]
    [TestCase("Bear.xml", "<Node>\n<Use template='Hat' /></Node>", "Bear.xml(2): error : no template 'Hat'",
        TestName = "A missing template")]
    [TestCase("Bear.xml", "<Node>\n<Use template='Bear' /></Node>", "Bear.xml(2): error : 'Bear' contains 'Bear' itself",
        TestName = "A template without end")]
    [TestCase("folder.xml", "<Folder>\n<Toy name='Bear'/></Folder>", "folder.xml(2): error : no file 'Bear'",
        TestName = "Settings of nothing")]
    [TestCase("folder.xml", "<Folder colour='red'/>", "folder.xml(1): error : unknown setting 'colour'",
        TestName = "An unknown setting")]
    public void MistakesAreNamedWithTheirPlace(string path, string text, string message)
    {
        Write("toys/Ball.toy", "ball");
        Write(path, text);
        var build = NewBuild();

        Assert.That(build.Run(), Is.False);
        // Exactly one error may start like this; errors with another start do not fail the test.
        Assert.That(build.Errors.Select(error => error.Describe("")), Has.One.StartsWith(message));
        // A failed build must leave no manifest behind.
        Assert.That(File.Exists(Path.Combine(_folder, "built/manifest.json")), Is.False);
    }

    /// <summary>
    /// Makes missing folders and overwrites an existing file, which is how the tests change a
    /// source between builds.
    /// </summary>
    private void Write(string path, string text)
    {
        var full = Path.Combine(_folder, "content", path);
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        File.WriteAllText(full, text);
    }

    /// <summary>
    /// Gives a new ContentBuild on the same folders for each run, so the second run of a test does
    /// not lean on fields of the first. The counting builder is handed on.
    /// </summary>
    private ContentBuild NewBuild() =>
        new(Path.Combine(_folder, "content"), Path.Combine(_folder, "built"),
            [new CopyBuilder(), new SoundBundlesBuilder(), _builder]);

    private void Build()
    {
        var build = NewBuild();
        build.Run();
        // Comparing the described errors, and not just the result of Run, puts their text into the
        // message of a failing test.
        Assert.That(build.Errors.Select(error => error.Describe("")), Is.Empty);
    }

    private Dictionary<string, string> ReadBundle(string name)
    {
        using var bundle = Bundle.Open(Path.Combine(_folder, "built", name + ".bundle"), name);
        return bundle.Entries.ToDictionary(entry => entry.Name, entry => bundle.Read(entry).Text);
    }

    /// <summary>Makes a text that names all that it was made of.</summary>
    private sealed class CountingBuilder : IBuilder
    {
        public List<string> Built { get; } = [];
        public IReadOnlyList<string> Endings => [".toy", ".sound"];
        public IReadOnlyList<string> Settings => ["color"];

        public IEnumerable<AssetFile> Build(Source source)
        {
            // Builders may be called from several threads at once, and a List does not bear adding
            // from more than one.
            lock (Built)
                Built.Add(source.Name);
            // "with " has five letters, so "with Beak.txt" reads Beak.txt through the source,
            // which lets the build learn of the dependency.
            var text = source.Text.StartsWith("with ", StringComparison.Ordinal)
                ? source.ReadText(source.Text[5..])
                : source.Text;
            // A missing setting adds nothing, and Trim takes away the space left over: "bear"
            // without a colour stays "bear".
            var all = $"{text}{source.Setting("from")} {source.Setting("color")}".Trim();
            return [source.Asset(TextAsset.Kind, Encoding.UTF8.GetBytes(all))];
        }
    }
}
