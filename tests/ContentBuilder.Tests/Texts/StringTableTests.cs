/*
 * Builds small .texts files and checks the table made for each language, and the line named with a
 * fault. Build writes the text to a temporary folder and runs the builder that fits its extension;
 * Describe shortens the JSON of a table to one comparable line.
 */
using System.Text.Json;

namespace Pelmora.ContentBuilder.Tests.Texts;

public sealed class StringTableTests
{
    [Test]
    public void EveryLanguageGetsItsTable()
    {
        var tables = Build("""
            # Beside the tool box.
            color-box
              en-US  Color box
              en-GB  Colour box
              de     Farbkasten
            crayon
              en-US  Crayon
              de     Wachsmaler
            """);

        // The tables come in the order of the languages setting. The crayon has no en-GB text and
        // takes the en-US one.
        Assert.That(tables, Is.EqualTo(new[]
        {
            "Tools_en-US en-US color-box=Color box crayon=Crayon",
            "Tools_en-GB en-GB color-box=Colour box crayon=Crayon",
            "Tools_de de color-box=Farbkasten crayon=Wachsmaler",
        }));
    }

    /// <summary>
    /// A missing text is told at the line of its entry, here 1, since it has no line of its own. An
    /// entry that stands twice is told at its second place. Only en-GB may be left out, not de.
    /// </summary>
    [TestCase("crayon\n  en-US  Crayon", 1, "'crayon' has no text in 'de'")]
    [TestCase("crayon\n  en-US  Crayon\n  fr  Crayon", 3, "'fr' is none of the languages")]
    [TestCase("crayon\n  en-US", 2, "belong together")]
    [TestCase("crayon\n  en-US  Crayon\n  de  Wachsmaler\ncrayon", 4, "stands here twice")]
    public void FaultsAreToldWithTheirLine(string text, int line, string fault) =>
        Assert.That(() => Build(text),
            Throws.TypeOf<ContentException>().With.Message.Contains(fault).And.Property("Line").EqualTo(line));

    private static string[] Build(string text)
    {
        var folder = Directory.CreateTempSubdirectory("pelmora-texts-");
        try
        {
            File.WriteAllText(Path.Combine(folder.FullName, "Tools.texts"), text);
            var source = new Source(folder.FullName, "Tools.texts", "Tools", ".texts",
                new Dictionary<string, string> { ["languages"] = "en-US en-GB de" });
            // The spread runs the builder to its end here; a lazy sequence would be read only
            // after the folder is gone.
            return [.. Builders.For(source).Build(source).Select(asset => $"{asset.Name} {Describe(asset.Text)}")];
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    private static string Describe(string json)
    {
        var model = JsonDocument.Parse(json).RootElement.GetProperty("Model");
        var texts = model.GetProperty("Entries").EnumerateArray()
            .Select(entry => $"{entry.GetProperty("Id")}={entry.GetProperty("Text")}");
        return $"{model.GetProperty("Locale")} {string.Join(' ', texts)}";
    }
}
