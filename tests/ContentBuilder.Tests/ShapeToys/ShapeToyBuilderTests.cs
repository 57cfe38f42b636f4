/*
 * Feeds faulty toy descriptions to ShapeToyBuilder and checks that the ContentException names both
 * the fault and its line. The single test wraps the pieces and movements of a case in a whole toy
 * file, builds it from a temporary folder and removes that folder even when an assertion fails.
 */
using Pelmora.ContentBuilder.ShapeToys;

namespace Pelmora.ContentBuilder.Tests.ShapeToys;

public sealed class ShapeToyBuilderTests
{
    [TestCase("""<Part shape="Heart" size="100" />""", "", 2, "no shape 'Heart'", TestName = "A shape that is never asked for")]
    [TestCase("""<Part shape="Oval" size="90" colour="Sun" />""", "", 2, "unknown setting", TestName = "A misspelt setting")]
    [TestCase("""<Eye size="40" />""", "", 2, "belongs into a part", TestName = "An eye that would never appear")]
    [TestCase("""<Bone name="a" /><Bone name="a" />""", "", 2, "two pieces", TestName = "A name twice")]
    [TestCase("""<Bone name="a" on="b" /><Bone name="b" on="a" />""", "", 2, "hangs on itself", TestName = "Bones in a circle")]
    [TestCase("", "toy wiggle 0:1", 4, "'wiggle'", TestName = "A wrong movement")]
    public void MistakeIsToldWithItsLine(string pieces, string move, int line, string message)
    {
        var folder = Directory.CreateTempSubdirectory("pelmora-toys-");
        File.WriteAllText(Path.Combine(folder.FullName, "Kite.toy.xml"),
            $"<Toy>\n{pieces}\n<Moves seconds='1'>\n{move}\n</Moves></Toy>");
        var source =
            new Source(folder.FullName, "Kite.toy.xml", "Kite", ".toy.xml", new Dictionary<string, string> { ["size"] = "192" });
        try
        {
            var mistake = Assert.Throws<ContentException>(() => new ShapeToyBuilder().Build(source))!;
            Assert.That(mistake.Message, Does.Contain(message));
            Assert.That(mistake.Line, Is.EqualTo(line));
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }
}
