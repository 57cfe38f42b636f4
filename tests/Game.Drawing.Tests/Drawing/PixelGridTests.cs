/*
 * Checks how pictures become pages of squares that can be painted, and how such pictures become
 * solid meshes. PixelPictures.Draw makes a small picture from letters, one word for each row with
 * the top row first, while squares are addressed with y counted from the bottom.
 * PixelPictures.Tell writes a grid back in the same layout, with # for outline, x for painted and
 * - for blank squares. The tests share no state that changes.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Drawing;

/// <summary>Pages of squares, and the figures that are made of them.</summary>
public sealed class PixelGridTests
{
    private static readonly Color Blue = new(0, 0, 1);

    /// <summary>
    /// The limit for an empty square lies between alpha 0x19 (25) and 0x1A (26), about a tenth. An
    /// empty square keeps its source colour, while the others come out opaque.
    /// </summary>
    [TestCase("000000FF", false, true, "000000FF", TestName = "Black is outline")]
    [TestCase("00000080", true, true, "646464FF", TestName = "Half black is a shade")]
    [TestCase("FF8800FF", true, true, "C7C7C7FF", TestName = "A colour shows as grey")]
    [TestCase("FFFFFF80", true, true, "808080FF", TestName = "White stays white, under its shade")]
    [TestCase("FF880019", false, false, "FF880019", TestName = "Nearly clear is empty")]
    [TestCase("FFFFFF1A", true, true, "1A1A1AFF", TestName = "A little more is not")]
    public void ASquareOfAPage(string source, bool canColor, bool isPrinted, string shown)
    {
        var pixel = PixelImageData.Pixel.From(Color.Hex(source));
        Assert.That((pixel.CanColor, pixel.DoPrint, pixel.Color.ToHex()), Is.EqualTo((canColor, isPrinted, shown)));
    }

    [Test]
    public void TheBucketFillsAcrossShadesOfAPieceThatWasSavedBlank()
    {
        const string Page = "rRr#r rgrrg";
        var grid = new PixelImageData(PixelPictures.Draw(Page));
        // This is the fourth square of the lower row, painted white to show that white paint is
        // not taken for a blank square.
        grid.Paint(3, 0, Color.White);
        var again = new PixelImageData(PixelPictures.Draw(Page));
        again.SetColors(Texture.Decode(grid.Image.EncodePng())!);
        // This picture is six squares wide and the page five, so it must change nothing.
        again.SetColors(PixelPictures.Draw("wwwwww wwwwww"));
        Assert.That(PixelPictures.Tell(again), Is.EqualTo("---#- ---x-"));

        again.Fill(0, 0, Blue);
        // From the lower left the fill climbs to the upper row, crosses the darker R and comes
        // down to the third square. It stops at the white square, the outline and the g squares,
        // so the upper right r stays blank.
        Assert.That(PixelPictures.Tell(again), Is.EqualTo("xxx#- x-xx-"));
        // Blue on the darker R shows as 0x99 (153 of 255), so the shade survives the paint.
        Assert.That(new[] { again.Image.GetPixel(1, 1).ToHex(), again.Image.GetPixel(3, 0).ToHex() },
            Is.EqualTo(["000099FF", "FFFFFFFF"]));
    }

    [Test]
    public void TheBucketKnowsAColorAgainOnAReopenedFigure()
    {
        var (grid, again, orange) = (new PixelImageData(PixelPictures.Draw("rRrR")),
            new PixelImageData(PixelPictures.Draw("rRrR")), Color.Hex("FF8F2BFF"));
        for (var x = 0; x < 3; x++)
            grid.Paint(x, 0, orange);
        // The PNG holds shaded colours in whole bytes. The base colour won back from them must
        // still equal the fresh orange of the fourth square, or the fill would stop there.
        again.SetColors(Texture.Decode(grid.Image.EncodePng())!);
        again.Paint(3, 0, orange);
        again.Fill(1, 0, Blue);
        Assert.That(again.Pixels.Select(column => column[0].BaseColor), Is.All.EqualTo(Blue));
    }

    [Test]
    public void AFigureHasABoxForEachSquareAndShowsOnlyItsOutside()
    {
        var mesh = PixelBuilder.Create(PixelPictures.Draw("r. g#"), 40, 0, 150);
        // Each box has 8 corners and 6 faces of 2 triangles, which makes 36 indices.
        Assert.That((mesh.Positions.Length, mesh.Indices.Length), Is.EqualTo((3 * 8, 3 * 36)));
        Assert.That((mesh.Bounds.Min, mesh.Bounds.Max), Is.EqualTo((new Vector3(-40, 0, -75), new Vector3(40, 80, 75))));
        // Vertex 8 begins the second box. It is red because boxes are built up each column, so r
        // follows the g below it.
        Assert.That(mesh.Colors[8], Is.EqualTo(new Color(1, 0, 0).ToVertex()));

        // What is left must still be closed and face outwards, and then it encloses the three boxes.
        var corners = mesh.WithoutInnerFaces().Indices.Select(index => mesh.Positions[index] + new Vector3(7)).Chunk(3).ToArray();
        Assert.That(mesh.Indices.Count(index => mesh.Colors[index] == Color.Black.ToVertex()), Is.EqualTo(2 * 6),
            "the outline is black in front and behind, and coloured on its sides");
        // Three boxes have 36 triangles. They touch in two places, and each contact hides two
        // faces of 2 triangles, so 8 go and 28 stay.
        Assert.That(corners, Has.Length.EqualTo(36 - 8));
        // Signed tetrahedra from the origin add up to the volume of a closed mesh. The shift by 7
        // moves the faces off the origin's planes; without it the bottom at y 0 would add nothing,
        // and its loss would not show.
        Assert.That(corners.Sum(at => Vector3.Dot(at[0], Vector3.Cross(at[1], at[2]))) / 6,
            Is.EqualTo(3 * 40 * 40 * 150).Within(1));
        Assert.That(PixelBuilder.Create(PixelPictures.Draw(".."), 40, 0, 150).WithoutInnerFaces().Indices, Is.Empty);
    }

    /// <summary>
    /// The page is "#r.": outline, a square to colour, and an empty one. A piece may differ only in
    /// the colour of the middle square.
    /// </summary>
    [TestCase("#g.", true, TestName = "A piece in other colours matches its page")]
    [TestCase("##.", true, TestName = "So does one coloured black")]
    [TestCase("gg.", false, TestName = "Not one with another outline")]
    [TestCase("#gg", false, TestName = "Nor one with another shape")]
    [TestCase("#g..", false, TestName = "Nor one of another size")]
    public void Matching(string piece, bool matches) =>
        Assert.That(PixelBuilder.DoesMatchOriginalArt(PixelPictures.Draw(piece), PixelPictures.Draw("#r.")), Is.EqualTo(matches));
}
