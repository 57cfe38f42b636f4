/*
 * Lays coloured sprites over each other and reads single points of the drawn picture to see which
 * one is in front, and what masks, tiling and slicing leave of them. Scene has to run before Put,
 * because Put makes its nodes without being told which app they belong to. The view is one unit
 * high, and 100 of a picture's size make one unit, so a plain picture of 160 x 100 is as high as
 * the view.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Drawing;

public sealed class SpriteTests
{
    /// <summary>
    /// Shared by tests that each open an app of their own, so a change made to one of these
    /// pictures would carry over into other tests.
    /// </summary>
    private static readonly Picture Red = Plain("FF0000");
    private static readonly Picture Blue = Plain("0000FF");

    /// <summary>
    /// The camera stands at z = -10, so the smaller depth is the nearer one. In the second case
    /// blue is nearer at -1 and still loses, with order 0 against 1.
    /// </summary>
    [TestCase(0, 1, 0f, 0f, "0000FF", TestName = "The higher order is in front")]
    [TestCase(1, 0, 0f, -1f, "FF0000", TestName = "Order counts more than depth")]
    [TestCase(0, 0, 0f, 1f, "FF0000", TestName = "With one order the nearer is in front")]
    [TestCase(0, 0, 0f, 0f, "0000FF", TestName = "With one order and depth the later in the tree is in front")]
    public void SpritesCoverEachOther(int redOrder, int blueOrder, float redDepth, float blueDepth, string seen)
    {
        using var app = Scene();
        Put(Red, order: redOrder, at: new(0, 0, redDepth));
        Put(Blue, order: blueOrder, at: new(0, 0, blueDepth));
        Assert.That(app.ColorAt(0.5f, 0.5f), Is.EqualTo(seen));
    }

    [Test]
    public void AGroupStandsTogether()
    {
        using var app = Scene();
        var group = new Node("Group");
        group.Add<SortingGroup>().Order = 1;
        // The 100 only counts among the members of the group. Against blue the group stands with
        // its own 1, which is behind 2.
        Put(Red, order: 100, parent: group);
        Put(Blue, order: 2);
        Assert.That(app.ColorAt(0.5f, 0.5f), Is.EqualTo("0000FF"));
    }

    [Test]
    public void MasksWorkOnTheOrdersAndTheGroupThatTheyAreFor()
    {
        using var app = Scene();
        // The mask covers the right half, fading in from left to right.
        var mask = new Node("Mask").Add<SpriteMask>();
        mask.Picture = new() { Texture = Texture.FromPixels(2, 1, [0, 0, 0, 0, 0, 0, 0, 153]), Size = new(160, 100) };
        // Without blending between pixels the mask is 0 on the left and 153 / 255 = 0.6 on the
        // right. The cutoffs 0.7 and 0.2 below lie on either side of that.
        mask.Picture.Texture.Filter = Filter.Pixels;
        (mask.BackOrder, mask.FrontOrder) = (1, 5);
        Put(Red, order: 1).Masking = SpriteMasking.Inside;
        Put(Blue, order: 2).Masking = SpriteMasking.Outside;
        Assert.That((app.ColorAt(0.25f, 0.5f), app.ColorAt(0.75f, 0.5f)), Is.EqualTo(("0000FF", "FF0000")));

        mask.AlphaCutoff = 0.7f;
        Assert.That(app.ColorAt(0.75f, 0.5f), Is.EqualTo("0000FF"), "not opaque enough any more");

        (mask.AlphaCutoff, mask.FrontOrder) = (0.2f, 1);
        Assert.That(app.ColorAt(0.75f, 0.5f), Is.EqualTo("0000FF"), "the blue one is beyond the mask's orders");

        mask.FrontOrder = 5;
        mask.Node.SetParent(new Node("Group"));
        mask.Node.Parent!.Add<SortingGroup>();
        Assert.That(app.ColorAt(0.75f, 0.5f), Is.EqualTo("0000FF"), "the mask belongs to another group");
    }

    [Test]
    public void TilesAndSlicesKeepTheSizeOfTheirPixels()
    {
        using var app = Scene();
        // Four columns: red, white, white, blue.
        byte[] pixels = [255, 0, 0, 255, 255, 255, 255, 255, 255, 255, 255, 255, 0, 0, 255, 255];
        var picture = new Picture
        {
            Texture = Texture.FromPixels(4, 1, pixels),
            Size = new(40, 100),
            Border = new(10, 0, 10, 0),
        };
        picture.Texture.Filter = Filter.Pixels;
        var sprite = Put(picture);
        sprite.Size = new(1.6f, 1);

        (string, string, string) Seen() => (app.ColorAt(0.03f, 0.5f), app.ColorAt(0.28f, 0.5f), app.ColorAt(0.97f, 0.5f));
        // Of the sprite's width, 0.28 is 0.448 units. Sliced keeps 0.1 at both ends and stretches
        // the white between them; tiled repeats the whole 0.4, so 0.448 is 0.048 into the second
        // tile, in its red column.
        sprite.Form = SpriteForm.Sliced;
        Assert.That(Seen(), Is.EqualTo(("FF0000", "FFFFFF", "0000FF")));
        sprite.Form = SpriteForm.Tiled;
        Assert.That(Seen(), Is.EqualTo(("FF0000", "FF0000", "0000FF")));
        // Mirrored, 0.448 becomes 1.152, which is 0.352 into the third tile and so in its blue
        // column.
        sprite.FlipX = true;
        Assert.That(Seen(), Is.EqualTo(("0000FF", "0000FF", "FF0000")));
    }

    private static DrawingApp Scene()
    {
        var app = new DrawingApp();
        var camera = new Node("Camera") { Position = new(0, 0, -10) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size) = (true, 0.5f);
        return app;
    }

    private static Sprite Put(Picture picture, int order = 0, Vector3 at = default, Node? parent = null)
    {
        var sprite = new Node("Sprite", parent) { Position = at }.Add<Sprite>();
        (sprite.Picture, sprite.Order) = (picture, order);
        return sprite;
    }

    private static Picture Plain(string hex)
    {
        var color = Color.Hex(hex);
        return new()
        {
            Texture = Texture.FromPixels(1, 1, [(byte)(color.R * 255), (byte)(color.G * 255), (byte)(color.B * 255), 255]),
            Size = new(160, 100),
        };
    }
}
