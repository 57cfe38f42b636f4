/*
 * Runs the photo filter bench in a headless game: its menu, the layers of a picture, the webcam,
 * the sliders and the test brush. Begin builds a fresh game before each test and End disposes it,
 * while Visit opens a scene and waits for it, after which Canvas can reach the filter dialog. Test
 * pictures come from HalfDark, whose two flat halves make it possible to tell from a few pixels
 * what a filter did.
 */
using System.Numerics;
using Pelmora.Creations.Images;
using Pelmora.Creations.Prototypes;
using Pelmora.Creations.Prototypes.PhotoFilter;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Creations.Prototypes;

public sealed class PhotoBenchTests
{
    private HeadlessGame _game = null!;

    /// <summary>
    /// Looked up anew at each use through the current photo scene, so that scene has to be open
    /// first.
    /// </summary>
    private static ArtCanvas Canvas => DemoGame.Inst.PhotoScene!.FilterDialog;

    [SetUp]
    public void Begin()
    {
        _game = new(1024, 768);
        _game.Permissions.Known[AndroidPermissions.Camera] = PermissionAnswer.Granted;
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void TheMenuOpensOneBenchAfterTheOther()
    {
        Visit("PrototypeMenu");
        // Joins the names of the open benches. Two open at once would give two names, so a match
        // with one name also proves that the earlier bench is gone.
        string Open() => string.Join(' ', SceneTree.Current.Scenes.Select(scene => scene.Name).Except(["Main", "PrototypeMenu"]));
        _game.Tap("Brushes");
        Assert.That((Open(), HeadlessGame.Find("Photos")!.IsActive), Is.EqualTo(("BrushProtoType", false)));
        _game.Press("Q");
        _game.Tap("Photos");
        Assert.That(Open(), Is.EqualTo("PhotoFilterTest"));
        _game.Press("A");
        Assert.That(Canvas.LastView, Is.EqualTo(ViewType.Original));
        DemoGame.Inst.LoadDrawingProto();
        _game.Press("Q");
        Assert.That((Open(), Canvas.LastView), Is.EqualTo(("PhotoFilterTest", ViewType.Original)), "the photo is still there");
        Managers.LocationManager.GoTo("CreateAPage");
        _game.Until(() => Launch.IsShowing("CreateAPage"));
        Assert.That(Open(), Is.EqualTo("CreateAPage"), "a bench does not outlive its menu");
    }

    [Test]
    public void EveryLayerOfAPhoto()
    {
        Visit("PhotoFilterTest");
        DemoGame.Inst.LoadImageForProcessing(HalfDark(64));
        // Row 24 is the middle of 48, and the range drops the alpha digits. Column 8 is dark, 31
        // is the last dark one before the border, 56 is light: 0.05 * 255 rounds to 13 = 0D, 0.95
        // * 255 to 242 = F2.
        string At(int x) => Canvas.BackgroundImage.Texture!.GetPixel(x, 24).ToHex()[..6];
        string[] seen = [.. Enumerable.Range(1, 8).Select(button =>
        {
            _game.Tap($"View{button}");
            return $"{Canvas.LastView}: {At(8)} {At(31)} {At(56)}";
        })];
        // Both composites keep the 4A4A4A of the shadow at column 8 and take the black line at
        // column 31 from the outline.
        Assert.That(seen, Is.EqualTo(new[]
        {
            "Original: 0D0D0D 0D0D0D F2F2F2",
            "LumOutline: FFFFFF 000000 FFFFFF",
            "ColorOutline: FFFFFF 000000 FFFFFF",
            "Outline: FFFFFF 000000 FFFFFF",
            "Shadow: 4A4A4A 4A4A4A FFFFFF",
            "Highlight: 000000 000000 9B9B9B",
            "CompositeShadow: 4A4A4A 000000 FFFFFF",
            "CompositeFinal: 4A4A4A 000000 FFFFFF",
        }));
        _game.Tap(0.3f, 0.5f);
        // 0.3 * 2048 - 124 = 490 and 0.5 * 1536 - 268 = 500, in whole pixels.
        Assert.That(Canvas.LineProcess.SelectedPixel, Is.EqualTo(new IntVec2(490, 500)),
            "of the page, whose corner is at 124, 268");
        _game.Tap("View9");
        Assert.That((Canvas.LastView, Canvas.ViewButtons[8].Color), Is.EqualTo((ViewType.CompositeFinal, new Color(0, 1, 0))));
        Assert.That(At(56), Is.Not.EqualTo("FFFFFF"), "the crayon has left its marks");

        _game.Tap("View5");
        var handle = HeadlessGame.Find("ShadBlackOutput/Slot/Handle")!;
        // Drag takes fractions of the screen, hence the division by 2048 and 1536.
        var start = handle.FindInParents<Engine.Interface.Canvas>()!.ScreenPoint(handle, new(10, 0)) / new Vector2(2048, 1536);
        _game.Drag(0.5f, start, start with { X = 0.6f });
        Assert.That(At(8), Is.EqualTo("000000"), "a slider works on the layer that is seen");
        Canvas.SetDefaults(16, 120, 0, 0, 32, 19, 10, 50, 99, 59, 70);
        // Runs after SetDefaults, so that the picture is made with the restored settings and not
        // with the dragged one.
        Canvas.ProcessImage(HalfDark(64), applySettings: true);
        Assert.That(At(8), Is.EqualTo("808080"), "until it is put back");
    }

    [Test]
    public void ThePhotoOfACamera()
    {
        // HalfDark itself is handed over as the source of frames. Width 160 gives 160 by 120, the
        // same 4:3 shape as the view of 800 by 600.
        var cameras = new PluggedWebcams(HalfDark, [160], new Engine.Video.WebcamInfo("Front", true));
        Visit("PhotoFilterTest");
        _game.Tap("Webcam");
        _game.Advance(1);
        Assert.That(HeadlessGame.Find("View")!.Box!.Size, Is.EqualTo(new Vector2(800, 600)));
        var contour =
            ScanManager.Instance.DrawContour([new(0, 0), new(1, 0), new(0.5f, 1)], position: new(-100, 20), size: new(200, 40));
        // Points are scaled by the size and then shifted: (0.5, 1) becomes (-100 + 0.5 * 200, 20 +
        // 1 * 40) = (0, 60). The last point repeats the first.
        Assert.That((contour.Points[2], contour.Points[^1]),
            Is.EqualTo((new Vector3(0, 60, 0), new Vector3(-100, 20, 0))), "closed");
        _game.Tap("Take");
        _game.Step(2);
        Assert.That((Canvas.OriginalTexture!.Width, Canvas.LastView), Is.EqualTo((160, ViewType.Original)));
        Assert.That(cameras.Playing, Is.Empty, "nobody is filmed any longer");
    }

    [Test]
    public void ASliderFollowsTheHandle()
    {
        var slider = _game.Spawn("PrototypeSlider").Find<IntSlider>()!;
        slider.Slot.UseBox().Size = new(220, 18);
        slider.DefaultValue = 50;
        _game.Step();
        var handle = slider.SliderEvents.Node.UseBox();
        string Shown() => FormattableString.Invariant($"{handle.Place.X:0} {slider.ValueString.Content} {slider.Value}");
        Assert.That(Shown(), Is.EqualTo("100 50 50"));
        // Two units of travel make one step of the value. 100 + 150 = 250 is shown as 200, yet the
        // excess is remembered, so the next move of -70 ends at 180 and not at 130.
        slider.MoveSlider(new(150, 0));
        Assert.That(Shown(), Is.EqualTo("200 100 50"), "the value waits for the release");
        slider.MoveSlider(new(-70, 0));
        Assert.That(Shown(), Is.EqualTo("180 90 50"), "first it comes back from beyond the end");
        slider.EndDrag();
        slider.LiveUpdate = true;
        // With LiveUpdate the value follows without another EndDrag: 180 - 80 = 100, which stands
        // for 50.
        slider.MoveSlider(new(-80, 0));
        Assert.That(Shown(), Is.EqualTo("100 50 50"));
    }

    [Test]
    public void TheShadowsFollowTheirSettings()
    {
        var (panel, process) = (new Node().Add<ShadowsOptionsController>(), new ShadowProcess());
        panel.Initialize(process, HalfDark(64));
        // About 0.446, for a pixel in the dark half. A black point of 0.19 lies above that pixel's
        // 0.05 and presses it down to 0.3, once a step has let the panel filter again.
        Assert.That(process.Filtered.Pixels[8, 24].R, Is.EqualTo(0.3f + 0.7f / 24 / 0.2f).Within(0.001f));
        panel.ShadBlackPoint = 0.19f;
        _game.Step();
        Assert.That(process.Filtered.Pixels[8, 24].R, Is.EqualTo(0.3f));
    }

    [Test]
    public void TheTestBrushFollowsAStrokeOnThePage()
    {
        Visit("PhotoFilterTest");
        var brush = DemoGame.Inst.TB!;
        string Last() => $"{brush.LastIntPos} {brush.LastDirection}";
        brush.StartDraw(new(200, 300));
        brush.ContinueDraw(new(300, 300));
        Assert.That(Last(), Is.EqualTo("(300,300) <1, 0>"));
        brush.ContinueDraw(new(300, 400));
        // The bow swings out to the right and comes back, so the stroke arrives with a negative X.
        Assert.That((brush.LastIntPos, brush.LastDirection.X),
            Is.EqualTo((new IntVec2(300, 400), -0.37f)).Using<float>((one, other) => MathF.Abs(one - other) < 0.05f ? 0 : 1),
            "in a bow, since it was on its way to the right");
        brush.ContinueDraw(new(300, 985));
        Assert.That(brush.LastIntPos.Y, Is.InRange(970, 978), "not on the upper rim of the page");
        Assert.That((brush.CircleBrush.Shape[0, 4], brush.CircleBrush.Shape[8, 1], brush.CircleBrush.Shape[3, 9],
            brush.FadedCircle.Shape[3, 1]),
            Is.EqualTo((0.9f, 0.5f, 0.67f, 0.5f)));
    }

    private void Visit(string location)
    {
        _game.Start(location);
        // Waits until the scene is both shown and idle, so that tests can use its objects straight
        // after Visit.
        _game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
        _game.Step(2);
    }

    /// <summary>Dark on the left.</summary>
    private static Texture HalfDark(int width)
    {
        var picture = new PixelArray(new(width, width * 3 / 4), new Color(0.95f, 0.95f, 0.95f));
        for (var x = 0; x < width / 2; x++)
        {
            for (var y = 0; y < picture.H; y++)
                picture.Pixels[x, y] = new(0.05f, 0.05f, 0.05f);
        }

        return picture.CreateTexture();
    }
}
