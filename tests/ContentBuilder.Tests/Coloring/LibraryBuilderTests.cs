/*
 * Checks how a library file and the pages in the folders become books, page data and covers. Every
 * test has its own temporary folder, in which AddPage puts empty pages and Load writes the library
 * before building it through the cache. As the library's text can stay the same between two
 * builds, the tests also show whether the cache notices a new page.
 */
using Pelmora.ContentBuilder.Coloring;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Tests.Coloring;

public sealed class LibraryBuilderTests
{
    private string _folder = "";

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("pelmora-library-").FullName;

    [TearDown]
    public void RemoveFolder() => Directory.Delete(_folder, recursive: true);

    [Test]
    public void ANewPageNeedsOnlyItsFile()
    {
        AddPage("sea/BlueWhale");
        // The name shown to the child is made from the file's name, split at the capital.
        Assert.That(Build("BlueWhale", "ColoringPagesData"), Does.Contain("\"Id\":\"BlueWhale\",\"Name\":\"Blue Whale\""));
        // A book whose folder has no pages yet is built, but not active.
        Assert.That(Build("BlueWhale", "ColoringBooksData"),
            Does.Contain("\"Active\":true,\"PageTags\":[\"sea\"]").And.Contain("\"Active\":false,\"PageTags\":[\"space\"]"));

        AddPage("space/Moon");
        // Nothing but the folder has changed since the last build, so a cache that looked at the
        // library file alone would return the old pages.
        Assert.That(Build("BlueWhale", "ColoringPagesData"), Does.Contain("\"Id\":\"Moon\""),
            "and the result of before does not count");
        Assert.That(() => Build("Whale", ""),
            Throws.TypeOf<ContentException>().With.Message.Contains("no book has a page 'Whale'"));
    }

    [Test]
    public void ACoverHasNoWordsThatAChildCouldNotRead()
    {
        AddPage("sea/BlueWhale");
        // Two titles must give the same bytes, which they could not if the title were drawn.
        Assert.That(Cover("The Sea"), Is.EqualTo(Cover("Das Meer")));

        byte[] Cover(string title) => [.. Load("BlueWhale", title).First(asset => asset.Name == "Book_Sea").Bytes.Span];
    }

    private void AddPage(string name)
    {
        var path = Path.Combine(_folder, $"coloring/pages/{name}.page.xml");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, "<Page />");
    }

    private string Build(string opens, string text) => Load(opens, "Sea").First(asset => asset.Name == text).Text;

    /// <summary>
    /// Rewrites the library file on each call, so a test can build several times with other values.
    /// </summary>
    private IReadOnlyList<AssetFile> Load(string opens, string title)
    {
        File.WriteAllText(Path.Combine(_folder, "Books.library.xml"), $"""
            <Library opens="{opens}" featured="BlueWhale">
              <Book id="Sea" title="{title}" pages="sea" color="Sky" picture="pack:whale" />
              <Book id="Space" pages="space" color="Grape" picture="pack:rocket" />
            </Library>
            """);
        var source = new Source(_folder, "Books.library.xml", "Books", ".library.xml", new Dictionary<string, string>());
        return BuildCache.Get(source, new LibraryBuilder()).Load();
    }
}
