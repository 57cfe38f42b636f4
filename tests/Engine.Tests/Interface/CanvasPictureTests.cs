using Pelmora.Engine.Interface;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Interface;

/// <summary>Looks at the middle of the screen.</summary>
public sealed class CanvasPictureTests
{
    private const string Red = """<Node size="400 400"><Image color="FF0000" /></Node>""";
    private const string Blue = """<Node size="400 400"><Image color="0000FF" /></Node>""";

    [TestCase(Red + Blue, "0000FF", TestName = "The last one covers the others")]
    [TestCase(Red + """<Node place="300 0" size="400 400"><RectMask />""" + Blue + "</Node>", "FF0000", TestName = "Rectangles cut off")]
    [TestCase(Red + """<Node place="300 0" rotation="20" size="400 400"><RectMask />""" + Blue + "</Node>", "FF0000", TestName = "Turned rectangles cut off")]
    [TestCase(Red + """<Node place="300 0" size="400 400"><Image /><ShapeMask showsGraphic="false" />""" + Blue + "</Node>", "FF0000", TestName = "Shapes cut off")]
    [TestCase(Red + """<Node size="400 400"><Image fillAmount="0.6" fillFrom="Bottom" /><ShapeMask showsGraphic="false" />""" + Blue + "</Node>", "0000FF", TestName = "Shapes let through")]
    [TestCase(Red + """<Node><CanvasGroup alpha="0" />""" + Blue + "</Node>", "FF0000", TestName = "Groups fade")]
    [TestCase(Red + """<Node><Button isInteractable="false"><Disabled alpha="0" /></Button>""" + Blue + "</Node>", "FF0000", TestName = "Controls show that they are out of use")]
    [TestCase(Red + """<Node size="400 400"><Image color="0000FF" fillAmount="0.4" fillFrom="Left" /></Node>""", "FF0000", TestName = "A bar that is not full")]
    [TestCase(Red + """<Node place="50 50" size="400 400"><Image color="0000FF" fillAmount="0.7" fillWay="Round" fillFrom="Top" /></Node>""", "0000FF", TestName = "A clock past half")]
    [TestCase(Red + """<Node place="50 50" size="400 400"><Image color="0000FF" fillAmount="0.4" fillWay="Round" fillFrom="Top" /></Node>""", "FF0000", TestName = "A clock before half")]
    public void MiddleShows(string nodes, string color)
    {
        using var app = new DrawingApp();
        app.ShowCanvas(nodes);
        Assert.That(app.ColorAt(0.5f, 0.5f), Is.EqualTo(color));
    }

    [TestCase(0, "00FF00")]
    [TestCase(2, "0000FF")]
    public void CanvasInTheWorldStandsAmongSprites(int order, string color)
    {
        using var app = new DrawingApp();
        app.Write("World.xml", $"""
            <Node>
              <Node position="0 0 -10"><Camera isOrthographic="true" size="5" /></Node>
              <Node><Canvas standsInWorld="true" order="{order}" /><Node size="4 4"><Image color="0000FF" /></Node></Node>
              <Node><Canvas standsInWorld="true" order="1" /><Node size="4 4"><Image color="00FF00" /></Node></Node>
            </Node>
            """);
        app.Spawn("World");
        app.Step();
        Assert.That(app.ColorAt(0.5f, 0.5f), Is.EqualTo(color));
    }
}
