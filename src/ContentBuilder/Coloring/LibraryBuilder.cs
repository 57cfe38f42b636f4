/*
 * Turns one library file into a cover for each book and three JSON texts: the books, their pages
 * and the tracings. Build walks through the books, finds the pages by listing their folders, and
 * collects page names on the way. Pages set apart follow, outside of any book. After that it
 * checks that the page to open and the featured ones belong to a book, and a wrong name or a
 * missing attribute stops the build with an error that points at the element.
 */
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>
/// Makes the colouring books: their covers, and the lists of books and pages that the game reads. A page belongs to the book
/// whose folder it lies in, so a new page needs nothing but its file. The same holds for what can be traced, in folders from easy
/// to hard.
/// </summary>
public sealed partial class LibraryBuilder : IBuilder
{
    /// <summary>
    /// Written into the books as numbers, so whoever reads the list depends on these values.
    /// </summary>
    private const int Coloring = 1;
    private const int MadeByTracing = 2;
    private const int MadeByChild = 3;
    private const int Glowing = 4;

    /// <summary>
    /// Their order is the difficulty: easy becomes 1, hard becomes 3.
    /// </summary>
    private static readonly string[] TracingFolders = ["easy", "medium", "hard"];

    /// <summary>
    /// Leaves letters such as "é" as they are, where the default encoder writes escapes.
    /// </summary>
    private static readonly JsonSerializerOptions Readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public IReadOnlyList<string> Endings => [".library.xml"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var library = source.ReadXml();
        var books = new List<object>();
        var pages = new List<object>();
        var pageNames = new HashSet<string>();
        var covers = new List<AssetFile>();
        foreach (var (i, book) in library.Elements("Book").Index())
        {
            var id = Word(source, book, "id");
            var folder = (string?)book.Attribute("pages");
            // A book without a folder has no pages of its own; "takes" then says what it collects.
            var names = folder == null ? [] : source.NamesIn("coloring/pages/" + folder, ".page.xml");
            var glows = (bool?)book.Attribute("glows") ?? false;
            var takes = (string?)book.Attribute("takes") ?? "";
            // The names of these properties are the names in the JSON. For the type, "takes" goes
            // before "glows": with "Tracing" in it the book holds tracings, with other words what
            // a child made, and "glows" counts just where it is empty. A book with neither pages
            // nor "takes" is listed as not active, but still gets its cover.
            books.Add(new
            {
                Id = id,
                Name = (string?)book.Attribute("title") ?? id,
                Type = takes.Contains("Tracing") ? MadeByTracing : takes.Length > 0 ? MadeByChild : glows ? Glowing : Coloring,
                Cover = "Book_" + id,
                Active = names.Count > 0 || takes.Length > 0,
                PageTags = folder != null ? [folder] : takes.Split(' '),
            });
            pageNames.UnionWith(names);
            // The folder is the link between the two lists: it stands in the tags of the page and
            // in the PageTags of its book.
            pages.AddRange(names.Select(name => new
            {
                Id = name,
                Name = BetweenWords().Replace(name, " "),
                // The books further down are newer.
                ReleaseDay = i + 1,
                PageThumb = name + "_Thumb",
                PageAsset = name,
                RegionsAsset = name + "_Regions",
                DoesGlow = glows,
                Tags = new[] { folder },
            }));
            covers.Add(new AssetFile("picture", "Book_" + id, source.Path, DrawCover(source, book)));
        }

        // These names do not go into pageNames, so such a page can be neither featured nor the one
        // to open.
        foreach (var folder in library.Elements("Apart").Select(element => Word(source, element, "pages")))
        {
            pages.AddRange(source.NamesIn("coloring/pages/" + folder, ".page.xml").Select(name => new
            {
                Id = name,
                Name = BetweenWords().Replace(name, " "),
                PageThumb = name + "_Thumb",
                PageAsset = name,
                RegionsAsset = name + "_Regions",
                IsSpecialCase = true,
            }));
        }

        var opens = Word(source, library, "opens");
        var featured = Word(source, library, "featured").Split(' ');
        // Looks through the featured pages first and then the one to open, and reports the first
        // that is missing.
        if (featured.Append(opens).FirstOrDefault(name => !pageNames.Contains(name)) is { } missing)
            throw source.Wrong($"no book has a page '{missing}'", library);
        return [.. covers, Text(source, "ColoringBooksData", new { Books = books }), Text(source, "ColoringPagesData", new
        {
            Pages = pages,
            FeaturedPages = featured,
            NewReleaseMinBalance = (int?)library.Attribute("new") ?? 0,
            Default = opens,
        }), Text(source, "TracingPagesData", new { Pages = ListTracings(source) })];
    }

    private static IEnumerable<object> ListTracings(Source source) => TracingFolders.Index().SelectMany(folder => source
        .NamesIn("coloring/tracings/" + folder.Item, ".tracing.xml")
        .Select(name => new
        {
            Id = name,
            Name = BetweenWords().Replace(name, " "),
            Difficulty = folder.Index + 1,
            PageThumb = name + "_Thumb",
            TracingAsset = name,
        }));

    /// <summary>
    /// As data is declared as object, the serializer goes by the type it has at run time, and so
    /// finds the properties of the anonymous types.
    /// </summary>
    private static AssetFile Text(Source source, string name, object data) =>
        new(TextAsset.Kind, name, source.Path, JsonSerializer.SerializeToUtf8Bytes(data, Readable));

    private static byte[] DrawCover(Source source, XElement book)
    {
        // A missing attribute fails in Word, an unknown colour here, so the two mistakes have
        // messages of their own.
        var color = ToyColor.Find(Word(source, book, "color"))
            ?? throw source.Wrong($"there is no toy colour '{Word(source, book, "color")}'", book);
        using var picture = SvgDrawing.Read(source, source.ReadText(Word(source, book, "picture"), book), isPack: true);
        using var cover = BookCover.Draw(color, picture);
        return PictureFile.Small(cover);
    }

    private static string Word(Source source, XElement element, string name) =>
        (string?)element.Attribute(name) ?? throw source.Wrong($"a {element.Name.LocalName} needs '{name}'", element);

    /// <summary>
    /// Matches the empty place between a small and a capital letter, so "SleepyFox" becomes "Sleepy
    /// Fox". Digits and runs of capitals are not split: "Fox2Den" stays as it is.
    /// </summary>
    [GeneratedRegex("(?<=[a-z])(?=[A-Z])")]
    private static partial Regex BetweenWords();
}
