/*
 * Checks the pixel operations of ImageUtil and PixelArray on pictures small enough to work out by
 * hand. The tests for the picture itself, cropping and turning give their pixels numbers with
 * Numbered, run the operation and read the numbers back with NumbersOf, so an expected result is a
 * row of numbers in index order. A new HeadlessApp is made before a test and disposed after it.
 */
using Pelmora.Creations.Images;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Creations.Images;

public sealed class ImageUtilTests
{
    private HeadlessApp _app = null!;

    [SetUp]
    public void Begin() => _app = new();

    [TearDown]
    public void End() => _app.Dispose();

    [Test]
    public void APictureAndItsListOfColours()
    {
        var colors = Enumerable.Range(0, 6).Select(Numbered).ToArray();
        var picture = new PixelArray(colors, new(3, 2));
        // Indices run along a row first: in a picture 3 wide, (1, 1) is 1 + 1 * 3 = 4.
        Assert.That((picture.Pixels[1, 1], picture.IndexToPos(4), picture.PosToIndex(new(1, 1))),
            Is.EqualTo((colors[4], new IntVec2(1, 1), 4)));
        Assert.That(picture.GetAsArray(), Is.EqualTo(colors));

        var texture = picture.CreateTexture();
        Assert.That((texture.GetPixel(0, 0), texture.GetPixel(2, 1)), Is.EqualTo((colors[0], colors[5])));
        // A texture of another size, or none, is refused with false and not with an exception,
        // while the constructor below throws when 6 colours meet 2 * 2 places.
        Assert.That((picture.FillTexture(Texture.Create(3, 3)), picture.FillTexture(null)), Is.EqualTo((false, false)));
        var other = Texture.Create(3, 2);
        Assert.That(picture.FillTexture(other), Is.True);
        Assert.That(PixelArray.Of(other).GetAsArray(), Is.EqualTo(colors));
        Assert.That(() => new PixelArray(colors, new(2, 2)), Throws.ArgumentException);
    }

    /// <summary>
    /// The cut is centred: 3 out of 5 starts at (5 - 3) / 2 = 1, so the first number is 1 * 5 + 1 =
    /// 6. For 7 out of 5 the start is -1, and places outside take the nearest pixel of the edge.
    /// </summary>
    [TestCase(3, "6 7 8 11 12 13 16 17 18", TestName = "The middle")]
    [TestCase(7,
        "0 0 1 2 3 4 4 0 0 1 2 3 4 4 5 5 6 7 8 9 9 10 10 11 12 13 14 14 15 15 16 17 18 19 19 20 20 21 22 23 24 24 20 20 21 22 23 24 24",
        TestName = "The edge goes on where there is no more")]
    public void Cropping(int size, string numbers)
    {
        var source = new PixelArray([.. Enumerable.Range(0, 25).Select(Numbered)], new(5, 5));
        Assert.That(NumbersOf(ImageUtil.CropImg(source, new(size, size))), Is.EqualTo(numbers));
    }

    [Test]
    public void ATextureIsTurnedAndAPictureMirrored()
    {
        var picture = new PixelArray([.. Enumerable.Range(0, 6).Select(Numbered)], new(2, 3));
        var texture = picture.CreateTexture();
        ImageUtil.ReverseImage(texture);
        ImageUtil.ReverseImage(picture);
        // The two overloads differ: the texture is turned by half, so its order is reversed
        // throughout, while the picture only has its rows exchanged and keeps 4 before 5.
        Assert.That((NumbersOf(PixelArray.Of(texture)), NumbersOf(picture)), Is.EqualTo(("5 4 3 2 1 0", "4 5 2 3 0 1")));
    }

    [Test]
    public void Blending()
    {
        var (one, other) = (new Color(0.6f, 0.6f, 0.6f, 0.2f), new Color(0.6f, 0.1f, 0, 0.5f));
        // The expected values are sums held at 1: 0.6 + 0.6 gives 1 and 0.6 + 0.1 gives 0.7. Alpha
        // comes out as 1, though 0.2 + 0.5 would be 0.7.
        Assert.That(PartsOf(ImageUtil.Screen(one, other)), Is.EqualTo("1 0.7 0.6 1"));
        Assert.That(PartsOf(ImageUtil.Multiply(one, other)), Is.EqualTo("0.36 0.06 0 0.1"));
        // The strength scales the second colour before it is added: 0.6 + 0.5 * 0.6 = 0.9.
        Assert.That(PartsOf(ImageUtil.SoftLight(one, other, 0.5f)), Is.EqualTo("0.9 0.65 0.6 1"));
    }

    [Test]
    public void SofteningSpreadsAPixel()
    {
        var picture = new PixelArray(new(4, 3), Color.Black);
        picture.Pixels[0, 1] = Color.White;
        var soft = ImageUtil.Soften(picture);
        // Each result is the mean of nine pixels. At the left edge the missing column repeats the
        // edge, so the white pixel counts twice there, 2 / 9.
        Assert.That(new[] { soft.Pixels[0, 1].R, soft.Pixels[1, 2].R, soft.Pixels[2, 1].R },
            Is.EqualTo(new[] { 2 / 9f, 1 / 9f, 0 }).Within(0.0001f));
    }

    /// <summary>
    /// The highest count fills the height and a bar has one row more than its share, up to the full
    /// height: 5 of 10 gives 5 + 1 = 6. With nothing counted there is still one row each.
    /// </summary>
    [TestCase(new[] { 0, 5, 10 }, new[] { 1, 6, 10 })]
    [TestCase(new[] { 0, 0, 0 }, new[] { 1, 1, 1 }, TestName = "Nothing was counted")]
    public void AHistogram(int[] counts, int[] rows)
    {
        var bars = PixelArray.Of(ImageUtil.GetHistogramAsTexture(counts, new(3, 10), Color.White, Color.Black));
        Assert.That(Enumerable.Range(0, 3)
            .Select(x => Enumerable.Range(0, 10).Count(y => bars.Pixels[x, y] == Color.Black)), Is.EqualTo(rows));
    }

    /// <summary>
    /// The aspect is width through height. Fitting keeps 200 x 100 inside the old 400 x 100, and
    /// otherwise 400 x 200 covers it.
    /// </summary>
    [TestCase(true, 200, 100)]
    [TestCase(false, 400, 200)]
    public void ARectangleTakesAnotherShape(bool fit, float width, float height)
    {
        var rectangle = new Node().UseBox();
        rectangle.Size = new(400, 100);
        ImageUtil.SetRectTransformToAspect(rectangle, 2, fit);
        Assert.That((rectangle.Size.X, rectangle.Size.Y), Is.EqualTo((width, height)));
    }

    private static string PartsOf(Color color) =>
        FormattableString.Invariant($"{color.R:0.##} {color.G:0.##} {color.B:0.##} {color.A:0.##}");
    /// <summary>
    /// The number sits in the top byte and the lowest byte is full, so numbers up to 255 survive
    /// the way there and back through NumbersOf.
    /// </summary>
    private static Color Numbered(int number) => Color.FromBits((uint)number << 24 | 0xFF);
    private static string NumbersOf(PixelArray picture) =>
        string.Join(' ', picture.GetAsArray().Select(color => color.ToBits() >> 24));
}
