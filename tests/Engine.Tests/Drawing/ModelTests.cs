/*
 * Checks by pixels how models are drawn: bones, depth, light and shadow, coarser forms for small
 * toys, layers and smooth outlines. Most tests start with Scene, which sets up a camera on a blue
 * background, and hang a flat Board or two Boards in front of it. Plain gives these an unlit
 * colour, so the result can be compared as exact hex. ColorAt is called again after a change to
 * see its effect. The tests of light use other materials and compare brightness instead.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Drawing;

public sealed class ModelTests
{
    /// <summary>
    /// Returns the colour as it is, with no light in it.
    /// </summary>
    private const string Glow = "#pragma surface solid\nvec4 paint() { return color; }";

    [Test]
    public void BonesAreNodesThatMoveTheMesh()
    {
        using var app = Scene();
        var body = new Node("Body");
        var model = body.Add<Model>();
        model.Mesh = Board("arm");
        model.Materials = [Plain("FF0000")];
        Assert.That((app.ColorAt(0.5f, 0.5f), app.ColorAt(0.9f, 0.5f)), Is.EqualTo(("FF0000", "0000FF")));

        // The node exists because setting the mesh made one for each of its bones. Moved by 4, the
        // board spans x from 3 to 5 and covers the point at 0.9, which is x = 3.84.
        body.FindNode("arm")!.Position += new Vector3(4, 0, 0);
        Assert.That((app.ColorAt(0.5f, 0.5f), app.ColorAt(0.9f, 0.5f)), Is.EqualTo(("0000FF", "FF0000")));

        Assert.That(model.CornersInPose()[0], Is.EqualTo(new Vector3(3, -1, 0)), "as a collider sees it");

        Camera.Main!.IsMirrored = true;
        // Mirroring swaps left and right and also turns the winding of the triangles round, yet
        // the board must still be drawn.
        Assert.That((app.ColorAt(0.1f, 0.5f), app.ColorAt(0.9f, 0.5f)), Is.EqualTo(("FF0000", "0000FF")), "in a mirror");
        Camera.Main.IsMirrored = false;

        // Clothes follow the body that wears them.
        var shirt = new Node("Shirt").Add<Model>();
        shirt.Mesh = Board("arm", "cape");
        shirt.Materials = [Plain("00FF00")];
        // With the body's own model off, green can only come from the shirt; the arm's node stays
        // moved all the same.
        model.Enabled = false;
        // The entries follow the order of the mesh's bones, "arm" and "cape"; the null leaves the
        // cape without a node from the body.
        shirt.Bones = [body.FindNode("arm"), null];
        Assert.That(app.ColorAt(0.9f, 0.5f), Is.EqualTo("00FF00"));
    }

    [Test]
    public void SolidThingsHideWhatIsBehindThemWhateverTheOrder()
    {
        using var app = Scene();
        var board = new Node("Board").Add<Model>();
        board.Mesh = Board();
        board.Materials = [Plain("FF0000")];
        var sprite = new Node("Sprite") { Position = new(0, 0, 1) }.Add<Sprite>();
        (sprite.Picture, sprite.Size, sprite.Order) = (Picture.Of(Texture.White), new(8, 1), 50);
        // The sprite is one unit behind the board. Its high Order does not bring it forward, and
        // it shows only at x = 3.84, where the board has ended.
        Assert.That((app.ColorAt(0.5f, 0.5f), app.ColorAt(0.9f, 0.5f)), Is.EqualTo(("FF0000", "FFFFFF")));

        sprite.Node.Position = new(0, 0, -1);
        Assert.That(app.ColorAt(0.5f, 0.5f), Is.EqualTo("FFFFFF"));

        // A second board behind does not shine through one that fades.
        sprite.Enabled = false;
        board.Mesh = Boards();
        board.Materials = [Plain("FF0000"), Plain("00FF00")];
        board.Color = Color.White.WithAlpha(0.5f);
        // Half red over the blue background gives 800080. Any green would mean that the back board
        // was blended in too.
        Assert.That(app.ColorAt(0.5f, 0.5f), Is.EqualTo("800080").Or.EqualTo("80007F").Or.EqualTo("7F0080"));
    }

    [Test]
    public void ToysAreLitAndThrowShadows()
    {
        using var app = new DrawingApp();
        Renderer.Current.Quality = PictureQuality.Full;
        var camera = new Node("Camera") { Position = new(0, 8, -8) }.Add<Camera>();
        camera.Node.LookAt(default);
        (camera.IsOrthographic, camera.Size) = (true, 3);
        new Node("Ground").Add<Hills>().Height = 0;
        // Draws anew on each call, so it sees what changed since the last one.
        float Brightness(float x) => Color.Hex(app.ColorAt(x, 0.5f)).ToHsv().Value;
        var sunny = Brightness(0.5f);

        // The sun stands at the upper left in front, so the shadow falls to the right and away.
        var board = new Node("Board") { Position = new(-1.1f, 2, -1.5f), WorldAngles = new(90, 0, 0) }.Add<Model>();
        board.Mesh = Board();
        // The board ends at x = -1.1 + 1 = -0.1 and so does not cover the middle itself; what
        // darkens it is the shadow.
        Assert.That(Brightness(0.5f), Is.LessThan(sunny * 0.85f));

        Renderer.Current.Quality = PictureQuality.Light;
        // Measured near the right edge, away from the middle where the shadow was found.
        Assert.That(Brightness(0.95f), Is.EqualTo(sunny).Within(0.12f), "both qualities are about as bright");
    }

    [TestCase("1F5FD8", true)]
    [TestCase("35B24A", true)]
    [TestCase("1A1A1A", true)]
    [TestCase("E0252B", false)]
    public void ABlushIsLighterThanTheFurThatAChildPainted(string fur, bool isDrawing)
    {
        using var app = Scene();
        var vinyl = new Material("Toy");
        // The fur colour reaches the material either as a one-pixel texture, as in a drawing, or
        // as the plain _Color.
        if (isDrawing)
            vinyl.Set("_MainTex", Texture.FromPixels(1, 1, Convert.FromHexString(fur + "FF")));
        else
            vinyl.Set("_Color", Color.Hex(fur));
        var cheek = new Node("Cheek").Add(new Model { Mesh = Board(), Materials = [vinyl] });
        float Lightness(float blush)
        {
            cheek.Mesh = Board();
            // One entry for each of the four corners; the third number is the strength of the
            // blush.
            cheek.Mesh.Surface = [.. Enumerable.Repeat(new Vector4(1, 1, blush, 1), 4)];
            var seen = Color.Hex(app.ColorAt(0.5f, 0.5f));
            return 0.3f * seen.R + 0.6f * seen.G + 0.1f * seen.B;
        }

        foreach (var quality in new[] { PictureQuality.Full, PictureQuality.Light })
        {
            Renderer.Current.Quality = quality;
            // The margin of 0.03 is about 8 steps of 255, so rounding alone cannot pass for a
            // blush.
            Assert.That(Lightness(0.6f), Is.GreaterThan(Lightness(0) + 0.03f), $"{quality}");
        }
    }

    [Test]
    public void OfAWideMeadowOnlyWhatIsInViewIsDrawn()
    {
        using var app = new DrawingApp();
        var camera = new Node("Camera") { Position = new(33, 8, 0), WorldAngles = new(90, 0, 0) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size) = (true, 5);
        new Node("Ground") { Position = new(20, 0, 0) }.Add(new Hills { Size = new(200, 34) });
        // The counter keeps running, so the triangles of one picture are the difference across a
        // single Look.
        var before = Renderer.Current.Device!.Drawn.Triangles;
        app.Look();
        Assert.That(Renderer.Current.Device.Drawn.Triangles - before, Is.LessThan(2000));
        // Points at both edges and in the middle show that leaving out what is not in view cut no
        // hole into what is.
        Assert.That(new[] { 0.01f, 0.5f, 0.99f }.Select(x => app.ColorAt(x, 0.5f)), Has.None.EqualTo("000000"));
    }

    [TestCase(PictureQuality.Light, 150, "Toy-LD")]
    [TestCase(PictureQuality.Light, 170, "Toy-SD")]
    [TestCase(PictureQuality.Light, 500, "Toy")]
    [TestCase(PictureQuality.Full, 100, "Toy")]
    public void SmallToysAreDrawnCoarsely(PictureQuality quality, float pixelsHigh, string drawn)
    {
        using var app = Scene();
        // Each form of the toy stands in a place of its own.
        string[] names = ["Toy-LD", "Toy-SD", "Toy"];
        foreach (var (i, name) in names.Index())
        {
            var mesh = Board();
            // The board shrinks to a tenth of a unit and moves to x = -0.2, 0 or 0.2, so the place
            // of the red tells which form was drawn.
            mesh.Positions = [.. mesh.Positions.Select(place => place / 20 + new Vector3((i - 1) / 5f, 0, 0))];
            mesh.ToySize = 2;
            Engine.Content.Assets.Current.Put(new(Mesh.Kind, name, "Toy.clay", mesh.Write()));
        }

        Renderer.Current.Quality = quality;
        // The view is 200 / pixelsHigh units high on 100 pixels. A ToySize of 2 units therefore
        // covers pixelsHigh pixels.
        Camera.Main!.Size = 100 / pixelsHigh;
        new Node("Toy").Add(new Model { Mesh = Engine.Content.Assets.Current.Find<Mesh>("Toy"), Materials = [Plain("FF0000")] });

        // A unit is pixelsHigh / 2 pixels, so an offset of (i - 1) / 5 units is (i - 1) / 10 *
        // pixelsHigh of the 160 pixels in a row.
        Assert.That(names.Where((_, i) => app.ColorAt(0.5f + (i - 1) / 10f * pixelsHigh / 160, 0.5f) == "FF0000"),
            Is.EqualTo(new[] { drawn }));
    }

    [Test]
    public void WhatALaterLayerDrawsStaysOnTopThoughAnEarlierOneDrewAlike()
    {
        using var app = new DrawingApp();
        var (all, other) = (new Rect(0, 0, 160, 100), Texture.FromPixels(1, 1, [0, 0, 255, 255]));
        Painting.Before(Color.White, list =>
        {
            Painting.Rectangle(list, all, new(1, 0, 0));
            Painting.Rectangle(list, all, Color.White, other);
            // The green rectangle has the same material and texture as the first one. Drawn
            // together with it, it would end up under the blue.
            list.StartLayer();
            Painting.Rectangle(list, all, new(0, 1, 0));
        });
        Assert.That(app.ColorAt(0.5f, 0.5f), Does.StartWith("00FF00"));
    }

    [TestCase(4)]
    [TestCase(40)]
    [TestCase(95)]
    public void OutlinesAreSmoothWithoutSamplesAndWhatLiesOverThemStaysCrisp(float degrees)
    {
        using var app = Scene();
        // Elsewhere the test counts as inconclusive, not as failed.
        Assume.That(Renderer.Current.Device!.IsSoftware);
        new Node("Board") { LocalAngles = new(0, 0, degrees), LocalScale = new(2) }
            .Add(new Model { Mesh = Board(), Materials = [Plain("FF0000")] });
        new Node("Label").Add(new Painting
        {
            Order = 1,
            Painter = list =>
            {
                list.StartLayer();
                Painting.Rectangle(list, new(-0.6f, -0.6f, 1.2f, 1.2f), Color.White);
            },
        });
        byte[] Look(int samples, bool filters)
        {
            (Renderer.Current.Samples, Renderer.Current.FiltersEdges) = (samples, filters);
            return app.Look().GetPixels();
        }

        // The picture with 4 samples is the measure; the other two have none, without and with the
        // filter.
        var (ideal, hard, filtered) = (Look(4, false), Look(0, false), Look(0, true));
        // The sum of squared differences over all bytes, so a few large steps weigh more than many
        // small ones.
        double Fault(byte[] picture) => picture.Zip(ideal, (one, other) => Math.Pow(one - other, 2)).Sum();
        Assert.That(Fault(filtered), Is.LessThan(Fault(hard) / 2));
        // Index 1 of each four bytes is green. Red board and blue background have none, so a value
        // between 0 and 255 would mean that the label's edge was smoothed.
        Assert.That(filtered.Where((_, i) => i % 4 == 1), Is.All.AnyOf(0, 255), "only the label has any green");
    }

    /// <summary>
    /// The view is 6 units high and, at 160 by 100, 9.6 wide: 0.5 looks at x = 0 and 0.9 at x =
    /// 3.84.
    /// </summary>
    private static DrawingApp Scene()
    {
        var app = new DrawingApp();
        var camera = new Node("Camera") { Position = new(0, 0, -10) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size, camera.Background) = (true, 3, Color.Hex("0000FF"));
        return app;
    }

    private static Material Plain(string hex)
    {
        // Some tests call Plain more than once, so the shader is put in only when it is missing.
        if (!Engine.Content.Assets.Current.Has<Shader>("Glow"))
            Engine.Content.Assets.Current.Put(new("shader", "Glow", "Glow.glsl", System.Text.Encoding.UTF8.GetBytes(Glow)));
        var material = new Material("Glow");
        material.Set("_Color", Color.Hex(hex));
        return material;
    }

    /// <summary>Two units wide and high, facing the viewer, hanging on its first bone.</summary>
    private static Mesh Board(params string[] bones) => new()
    {
        Positions = [new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)],
        Normals = [.. Enumerable.Repeat(-Vector3.UnitZ, 4)],
        Indices = [0, 1, 2, 0, 2, 3],
        Parts = [new("board", 0, 6)],
        Bones = [.. bones.Select(name => new Bone(name, -1, Matrix4x4.CreateTranslation(0.5f, 0, 0)))],
        Bounds = new(default, new(2, 2, 0)),
    };

    /// <summary>
    /// Adds a copy one unit further back. Its indices are raised by 4 to reach the copied corners,
    /// and the two parts take a material each.
    /// </summary>
    private static Mesh Boards()
    {
        var mesh = Board();
        mesh.Positions = [.. mesh.Positions, .. mesh.Positions.Select(place => place + Vector3.UnitZ)];
        mesh.Indices = [.. mesh.Indices, .. mesh.Indices.Select(index => index + 4)];
        mesh.Parts = [new("front", 0, 6), new("back", 6, 6)];
        return mesh;
    }
}
