/*
 * Checks how a camera picture becomes the lines of a page. A test describes the scene as a
 * function from x and y to a grey value, and SeeThroughCamera shows it to the game as a photo of
 * 640 x 480 and opens the page maker. After Capture and four seconds the finished page is read
 * pixel by pixel. Two tests work without a capture: one feeds the filters a still picture, the
 * other checks the arithmetic of cropping.
 */
using Pelmora.Creations.Images;
using Pelmora.Creations.PhotoPages;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Values;
using Pelmora.Engine.Video;
using static Pelmora.Tests.Creations.PhotoPages.CameraViews;

namespace Pelmora.Tests.Creations.PhotoPages;

/// <summary>What becomes of a photo.</summary>
public sealed class PhotoLinesTests
{
    private HeadlessGame _game = null!;

    private static CreateAPageLocation Place => Managers.LocationManager.GetCurrentLocation<CreateAPageLocation>()!;
    /// <summary>
    /// There is a final texture only after a capture, so read this after the tap on Capture and the
    /// wait.
    /// </summary>
    private static Texture Page => Place.PhotoMgr.FinalTexture!;

    [SetUp]
    public void Begin()
    {
        _game = new(640, 400);
        _game.Permissions.Known[AndroidPermissions.Camera] = PermissionAnswer.Granted;
    }

    [TearDown]
    public void End() => _game.Dispose();

    [TestCase(0, TestName = "In dim light, a page of few lines has those that the camera showed, and clean paper")]
    [TestCase(0.5f, TestName = "So has a usual page")]
    public void APageInDimLight(float strength)
    {
        // The fixed seed repeats the same grain in each run. The left half has greys from 85 to
        // 101 and the right half 145 to 161, so the only true line is in the middle.
        var grain = new Random(1);
        SeeThroughCamera((x, _) => 85 + grain.Next(17) + (x < 320 ? 0 : 60));
        Place.SetFilterValue(strength, true);
        _game.Advance(2);
        var seen = Ink(((RenderTarget)Place.PhotoMgr.CameraFeed.Texture!).GetPixels());
        _game.Tap("Capture");
        _game.Advance(4);
        var lines = Ink(Page.GetPixels());
        Assert.That(seen, Is.Not.Empty);
        // Ink is compared by pixel index, which holds only while the camera's view and the page
        // have the same size. More than nine tenths of the ink seen before must be on the page,
        // and less than a hundredth may lie over 40 pixels from the middle.
        Assert.That(lines.Count(seen.Contains), Is.GreaterThan(seen.Count * 0.9));
        Assert.That(lines.Count(i => Math.Abs(i % Page.Width - Page.Width / 2) > 40), Is.LessThan(lines.Count * 0.01));

        static HashSet<int> Ink(byte[] pixels) => [.. Enumerable.Range(0, pixels.Length / 4).Where(i => pixels[i * 4] < 128)];
    }

    [Test]
    public void StrokesOfAPenAreWholeWhereTheyCross()
    {
        SeeThroughCamera((x, y) => Math.Abs(x - 320) < 4 || Math.Abs(y - 240) < 4 ? 40 : 210);
        _game.Tap("Capture");
        _game.Advance(4);
        // Walks along the horizontal stroke and through the crossing. A stroke drawn as two
        // outlines, or broken where the other one meets it, would leave a light pixel here.
        for (var i = -90; i <= 90; i += 3)
            Assert.That(Page.GetPixel(Page.Width / 2 + i, Page.Height / 2).R, Is.LessThan(0.5f), $"{i}");
    }

    [Test]
    public void AFaintLineGoesUpToTheEdgeOfThePage()
    {
        SeeThroughCamera((_, y) => y < 240 ? 150 : 185);
        _game.Tap("Capture");
        _game.Advance(4);
        // The step from 150 to 185 runs across the whole photo, so its line must be found one
        // pixel from either side, within 20 rows of the middle.
        foreach (var column in (int[])[1, Page.Width - 2])
        {
            Assert.That(Enumerable.Range(Page.Height / 2 - 20, 40).Min(row => Page.GetPixel(column, row).R), Is.LessThan(0.5f),
                $"{column}");
        }
    }

    /// <summary>
    /// The wall is lightest at x = 220, with 212, just where the ball of 230 has its left edge, a
    /// difference of only 18. At the right edge, x = 420, the wall is 112 and the difference 118.
    /// </summary>
    [Test]
    public void AnOutlineIsDrawnToItsEndWhereAThingIsAlmostAsLightAsTheWall()
    {
        // A white ball, before a wall that is dark at one side and almost white at the other.
        SeeThroughCamera((x, y) => Math.Pow(x - 320, 2) + Math.Pow(y - 240, 2) < 10000 ? 230 : 212 - Math.Abs(x - 220) / 2);
        _game.Tap("Capture");
        _game.Advance(4);
        // A page 1440 wide shows the photo 2.25 times as large, so the radius of 100 becomes 225.
        // In 60 directions the pixels from 215 to 244 are searched, and a direction without ink is
        // a gap.
        var edges = Enumerable.Range(0, 60).Select(minute => Enumerable.Range(215, 30).Select(radius =>
        {
            var (y, x) = MathF.SinCos(minute * MathF.Tau / 60);
            return Page.GetPixel(Page.Width / 2 + (int)(radius * x), Page.Height / 2 + (int)(radius * y));
        }).ToArray()).ToArray();
        Assert.That(edges.Count(edge => edge.All(pixel => pixel.R > 0.5f)), Is.LessThan(3), "gaps");
    }

    /// <summary>
    /// Green and blue are 20 throughout, so the picture is dark on the whole although its red
    /// reaches 190. The paper must still come out white and the stroke as ink.
    /// </summary>
    [Test]
    public void ADrawingOnRedPaperIsNoNight()
    {
        SeeThroughCamera((x, _) => Math.Abs(x - 320) < 6 ? 60 : 190, isRed: true);
        _game.Tap("Capture");
        _game.Advance(4);
        Assert.That(Page.GetPixel(Page.Width / 4, Page.Height / 2).G, Is.GreaterThan(0.95f), "white paper");
        Assert.That(Page.GetPixel(Page.Width / 2, Page.Height / 2).G, Is.LessThan(0.3f), "ink");
    }

    /// <summary>
    /// The steps of 5 and 14 are too small to draw, while AFaintLineGoesUpToTheEdgeOfThePage has
    /// one of 35 that is drawn. The capture then counts as failed and the child is invited to add
    /// pictures, as on an empty page.
    /// </summary>
    [TestCase(0, 5, TestName = "A covered camera gives no page")]
    [TestCase(150, 14, TestName = "Nor does a wall with a shadow too faint to be drawn")]
    public void ThereIsNothingToSee(int grey, int shadow)
    {
        SeeThroughCamera((x, _) => x < 320 ? grey : grey + shadow);
        _game.Tap("Capture");
        _game.Advance(4);
        Assert.That((Place.PhotoMgr.CaptureSuccess, Place.IsEmpty), Is.EqualTo((false, true)));
        Assert.That(_game.Sounds, Does.Contain("CreateAPage_DragDropStickers").And.Not.Contain("CreateAPage_WantToDecorate"));
        Assert.That(HeadlessGame.Find("PicturesInvitation")!.Get<ClipPlayer>().IsPlaying);
        _game.Tap("Save");
        _game.Advance(1.5f);
        Assert.That(Launch.IsShowing("LineArtDialog"), "there is nothing to save");
    }

    [Test]
    public void AStillPictureInLinesAndShadows()
    {
        // The camera's picture plays no part here; the call is needed to open the location whose
        // filters are used.
        SeeThroughCamera((_, _) => 0);
        var (photos, picture) = (Place.PhotoMgr, PixelArray.Of(BarAtTheLeft(40)));
        // Both filters must have processed the picture before MergeImages joins their results. It
        // is 40 x 30 with a bar in columns 0 to 9, so column 5 is shadow, 10 the edge and 30
        // light.
        photos.EdgeFilter.Process(picture);
        photos.ShadowsFilter.Process(picture);
        var merged = photos.MergeImages();
        float[] greys = [merged.Pixels[5, 15].R, merged.Pixels[10, 15].R, merged.Pixels[30, 15].R];
        Assert.That(greys, Is.EqualTo([0.76f, 0, 1]).Within(0.1), "a shadow, its edge, and light");
    }

    /// <summary>
    /// The result is in fractions of the picture. From 1280 x 720 a width of 720 * 4 / 3 = 960 is
    /// kept, which is 0.75, with 0.125 left at either side. Upright, 720 / (4 / 3) = 540 of 1280
    /// rows remain, 0.421875.
    /// </summary>
    [TestCase(1280, 720, 0.125f, 0, 0.75f, 1)]
    [TestCase(640, 480, 0, 0, 1, 1)]
    [TestCase(720, 1280, 0, 0.2890625f, 1, 0.421875f)]
    public void TheMiddleOfAPictureInTheShapeOfAPage(
        int width, int height, float x, float y, float partWidth, float partHeight) =>
        Assert.That(PhotoSurface.CalcNormalizedCropRect(width, height, 4f / 3),
            Is.EqualTo(new Rect(x, y, partWidth, partHeight)));

    /// <summary>
    /// The camera is plugged in before the game starts. Values of greyAt become bytes, so they have
    /// to stay within 0 to 255.
    /// </summary>
    private void SeeThroughCamera(Func<int, int, int> greyAt, bool isRed = false)
    {
        _ = new PluggedWebcams(_ => Photo(greyAt, isRed), [640], new WebcamInfo("Front", true));
        _game.Start("CreateAPage");
        _game.Until(() => Launch.IsShowing("CreateAPage") && Launch.IsIdle);
        FirstDay.Skip();
        _game.Advance(4);
    }
}
