/*
 * Turns drawings of strokes into the XML of a template and checks steps, lines and coordinates.
 * Build writes the text to Line.tracing.xml in the test's own folder, runs the builder and parses
 * the first asset, so that the tests can query elements.
 */
using System.Xml.Linq;
using Pelmora.ContentBuilder.Coloring;

namespace Pelmora.ContentBuilder.Tests.Coloring;

public sealed class TracingBuilderTests
{
    private string _folder = "";

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("pelmora-tracings-").FullName;

    [TearDown]
    public void RemoveFolder() => Directory.Delete(_folder, recursive: true);

    [Test]
    public void LinesLieOnTheDrawingTable()
    {
        var template = Build("""
            <Tracing pen="7">
              <Step><path d="M0 0 L1600 1200" /><path d="M800 600 V1200" /></Step>
              <Step><path d="M800 0 H1600" /></Step>
            </Tracing>
            """);

        var steps = template.Elements("Node").ToArray();
        var shapes = template.Descendants("SplinePath").Select(path => (string?)path.Attribute("shape"));
        // Two steps are written but three come out, since the builder adds one at the end with a
        // single line.
        Assert.That((string?)template.Element("TracingPage")?.Attribute("steps"), Is.EqualTo("#Step1, #Step2, #Step3"));
        Assert.That(steps.Select(step => step.Descendants("SplineController").Count()), Is.EqualTo(new[] { 2, 1, 1 }));
        // The origin moves to the middle of a 1600 by 1200 table, so (0, 0) becomes (-800, -600),
        // and V and H turn into full L points: "M800 600 V1200" gives "M0 0L0 600". SkipLast drops
        // the shape of the added step.
        Assert.That(shapes.SkipLast(1), Is.EqualTo(new[] { "M-800 -600L800 600", "M0 0L0 600", "M0 -600L800 -600" }));
    }

    [TestCase("<Tracing><Step><path d='M0 0 H9' /></Step></Tracing>", "needs a 'pen'")]
    [TestCase("<Tracing pen='7'><Step /></Tracing>", "needs steps with lines")]
    public void MistakesAreNamed(string text, string message) =>
        Assert.That(() => Build(text), Throws.TypeOf<ContentException>().With.Message.Contains(message));

    private XElement Build(string text)
    {
        File.WriteAllText(Path.Combine(_folder, "Line.tracing.xml"), text);
        var source = new Source(_folder, "Line.tracing.xml", "Line", ".tracing.xml", new Dictionary<string, string>());
        return XElement.Parse(new TracingBuilder().Build(source).First().Text);
    }
}
