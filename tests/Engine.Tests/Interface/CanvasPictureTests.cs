/*
 * Draws small scenes and reads single pixels back, given as fractions of the window, to check
 * covering, masks, fading and cameras. Most tests lay something over a red square and look at
 * which color is left in the middle. Nodes come from markup; what needs a texture, mesh or
 * material is set in code afterwards, before the step or the reading that has to show it.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Interface;

/// <summary>Looks at the middle of the screen.</summary>
public sealed class CanvasPictureTests
{
    /// <summary>
    /// Reaches 200 from the middle in each direction, so it shows wherever the thing laid over it
    /// is cut off, faded out or missing.
    /// </summary>
    private const string Red = """<Node size="400 400"><Image color="FF0000" /></Node>""";
    private const string Blue = """<Node size="400 400"><Image color="0000FF" /></Node>""";

    /// <summary>
    /// The filled cases go by where the middle falls. Filled to 0.6 from the bottom, 400 units
    /// reach from -200 to 40 and take it in; 0.4 from the left ends at -40 and does not. The clocks
    /// stand 50 to the right and 50 up, so the middle lies to the lower left of their own center,
    /// at 0.625 of a turn clockwise from the top: 0.7 has passed it, 0.4 has not.
    /// </summary>
    [TestCase(Red + Blue, "0000FF", TestName = "The last one covers the others")]
    [TestCase(Red + """<Node place="300 0" size="400 400"><RectMask />""" + Blue + "</Node>", "FF0000",
        TestName = "Rectangles cut off")]
    [TestCase(Red + """<Node place="300 0" rotation="20" size="400 400"><RectMask />""" + Blue + "</Node>", "FF0000",
        TestName = "Turned rectangles cut off")]
    [TestCase(Red + """<Node place="300 0" size="400 400"><Image /><ShapeMask showsGraphic="false" />""" + Blue + "</Node>",
        "FF0000", TestName = "Shapes cut off")]
    [TestCase(Red + """<Node size="400 400"><Image fillAmount="0.6" fillFrom="Bottom" /><ShapeMask showsGraphic="false" />"""
        + Blue + "</Node>", "0000FF", TestName = "Shapes let through")]
    [TestCase(Red + """<Node><CanvasGroup alpha="0" />""" + Blue + "</Node>", "FF0000", TestName = "Groups fade")]
    [TestCase(Red + """<Node><Button isInteractable="false"><Disabled alpha="0" /></Button>""" + Blue + "</Node>", "FF0000",
        TestName = "Controls show that they are out of use")]
    [TestCase(Red + """<Node size="400 400"><Image color="0000FF" fillAmount="0.4" fillFrom="Left" /></Node>""", "FF0000",
        TestName = "A bar that is not full")]
    [TestCase(Red
        + """<Node place="50 50" size="400 400"><Image color="0000FF" fillAmount="0.7" fillWay="Round" fillFrom="Top" /></Node>""",
        "0000FF",
        TestName = "A clock past half")]
    [TestCase(Red
        + """<Node place="50 50" size="400 400"><Image color="0000FF" fillAmount="0.4" fillWay="Round" fillFrom="Top" /></Node>""",
        "FF0000",
        TestName = "A clock before half")]
    public void MiddleShows(string nodes, string color)
    {
        using var app = new DrawingApp();
        app.ShowCanvas(nodes);
        Assert.That(app.ColorAt(0.5f, 0.5f), Is.EqualTo(color));
    }

    [TestCase("", "808000", TestName = "A picture that is half clear lets half through")]
    [TestCase("<Node size='400 400'><Image /><ShapeMask showsGraphic='false' />", "808000",
        TestName = "Masks inside masks still cut off")]
    public void SoftMask(string inner, string color)
    {
        using var app = new DrawingApp();
        // A filled inner text opens a node that it does not close, hence the extra closing tag at
        // the end.
        var canvas = app.ShowCanvas(Red + "<Node size='400 400'><Image /><ShapeMask showsGraphic='false' />" + inner
            + "<Node size='400 400'><Image color='00FF00' /></Node>" + (inner.Length > 0 ? "</Node>" : "") + "</Node>");
        // Child 0 is the red square and child 1 the outer mask. One pixel with an alpha of 128
        // lets half the green through; the inner mask is solid and must not change that.
        canvas.Children[1].Get<Image>().Picture = Picture.Of(Texture.FromPixels(1, 1, [255, 255, 255, 128]));
        // Half of 255 may be rounded either way, to 7F or 80.
        Assert.That(app.ColorAt(0.5f, 0.5f), Is.EqualTo(color).Or.EqualTo("7F8000"));
        // Near the left edge there is no square at all, so the mask must have left nothing behind
        // there.
        Assert.That(app.ColorAt(0.1f, 0.5f), Is.EqualTo("000000"));
    }

    /// <summary>
    /// The order is that of the blue canvas, against 1 for the green one at the same place. The
    /// higher order covers, though blue stands first in the markup.
    /// </summary>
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

    [TestCase(0, 'B', TestName = "It covers the panel before it, also where it stands behind its plane")]
    [TestCase(1, 'G', TestName = "And is covered by the panel after it, though it stands out of it")]
    public void SolidThingStandsBetweenPanels(int panelsAfter, char seen)
    {
        using var app = new DrawingApp();
        // The toy's depth works against what is expected: behind the canvas plane when nothing
        // follows it, in front of it when a panel does. Only the order among the nodes can then
        // give the right color.
        app.Write("Toys.xml", """
            <Node>
              <Node position="50 0 0"><Camera fieldOfView="60" /></Node>
              <Node name="Canvas"><Canvas />
                <Node size="900 900"><Image color="FF0000" /></Node><Node name="Toy" position="0 0 PLACE" />
              </Node>
            </Node>
            """.Replace("PLACE", panelsAfter == 0 ? "300" : "-300"));
        var canvas = app.Spawn("Toys").FindNode("Canvas")!;
        var toy = canvas.FindNode("Toy")!.Add<Model>();
        // A square of two triangles facing -Z, towards the viewer.
        toy.Mesh = new()
        {
            Positions = [new(-200, -200, 0), new(-200, 200, 0), new(200, 200, 0), new(200, -200, 0)],
            Normals = [-Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ, -Vector3.UnitZ],
            Indices = [0, 1, 2, 2, 3, 0],
            Parts = [new("face", 0, 6)],
            Bounds = new(default, new(400, 400, 1)),
        };
        toy.Materials = [new Material("Matte")];
        toy.Materials[0].Set("_Color", Color.Hex("0000FF"));
        // New nodes go to the end of the canvas's children, and so come after the toy.
        for (; panelsAfter > 0; panelsAfter--)
            new Node("After", canvas).Add<Image>().Color = Color.Hex("00FF00");
        app.Step();

        var color = Color.Hex(app.ColorAt(0.5f, 0.5f));
        // Compares only which channel is strongest, since shading may change the exact color of
        // the material.
        Assert.That(color.B > color.R && color.B > color.G ? 'B' : color.G > color.R ? 'G' : 'R', Is.EqualTo(seen));
    }

    [Test]
    public void GroupsFadeTheThingsOfScenesToo()
    {
        using var app = new DrawingApp();
        var sprite = app.ShowCanvas(Red + """<Node><CanvasGroup alpha="0.5" /><Node name="Thing" scale="40000" /></Node>""")
            .FindNode("Thing")!.Add<Sprite>();
        (sprite.Picture, sprite.Color) = (Picture.Of(Texture.White), Color.Hex("0000FF"));
        // Half blue over red, with each half rounded up or down.
        Assert.That(app.ColorAt(0.5f, 0.5f), Is.EqualTo("800080").Or.EqualTo("7F0080").Or.EqualTo("80007F"));
        // The fading belongs to the drawing alone; the sprite's own color must stay as it was set.
        Assert.That(sprite.Color.A, Is.EqualTo(1));
    }

    [Test]
    public void LivePictureFollowsItsCamera()
    {
        using var app = new DrawingApp();
        // The uv takes the right half of the texture, so the middle of the window shows the middle
        // of that half.
        var live = app.ShowCanvas("""<Node name="Live" size="800 800"><TextureImage uv="0.5 0 0.5 1" /></Node>""")
            .FindNode("Live")!;
        // The blue square is 10 wide and its center is 5 to the right of the camera, so it begins
        // at the middle of the camera's view and fills the right half.
        app.Write("Stage.xml", """
            <Node position="0 900 0"><Camera isOrthographic="true" size="5" background="FF0000" />
              <Node position="5 0 9"><Canvas standsInWorld="true" /><Node size="10 10"><Image color="0000FF" /></Node></Node>
            </Node>
            """);
        var camera = app.Spawn("Stage").Get<Camera>();
        camera.Target = new(64, 64);
        // The camera draws into the very texture that the canvas shows, so a step is enough to
        // renew the picture.
        live.Get<TextureImage>().Texture = camera.Target;
        app.Step();
        Assert.That(app.ColorAt(0.5f, 0.5f), Is.EqualTo("0000FF"));

        camera.Node.LocalPosition -= new Vector3(900, 0, 0);
        // The square is a child of the camera and would travel with it. Moving it back by the same
        // 900 leaves it where it was, and the camera sees only its red background.
        camera.Node.Children[0].LocalPosition += new Vector3(900, 0, 0);
        app.Step();
        Assert.That(app.ColorAt(0.5f, 0.5f), Is.EqualTo("FF0000"));
    }

    [Test]
    public void DrawingTheSameAgainCostsNoMemory()
    {
        using var app = new DrawingApp();
        app.ShowCanvas(
            $"{Red}<Node size='300 300'><RectMask />{Blue}</Node><Node><CanvasGroup alpha='0.5' /><Node><Text content='Hello' /></Node></Node>");
        var renderer = App.Current.Get<Renderer>();
        // The first drawings may fill caches and buffers, and are not counted.
        for (var i = 0; i < 5; i++)
            renderer.DrawWindow();

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 20; i++)
            renderer.DrawWindow();
        // Only this thread's allocations count. The difference is taken before Is.Zero is
        // evaluated, so the check itself adds nothing.
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero);
    }
}
