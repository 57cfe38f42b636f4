/*
 * Checks the colours of drawn text by reading single points of the window. Each test gets a fresh
 * DrawingApp, puts its text in the middle and asks ColorAt for a point given in shares of the
 * window, so (0.5, 0.5) is the centre. Write sets up a canvas with very large words, so that the
 * centre falls inside a letter, while words in space need a camera instead.
 */
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Texts;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Texts;

public sealed class TextDrawingTests
{
    private DrawingApp _game = null!;

    [SetUp]
    public void StartGame() => _game = new(200, 200, GameFolders.Content);

    [TearDown]
    public void EndGame() => _game.Dispose();

    [Test]
    public void ALetterHasAFaceAnOutlineAndAShadow()
    {
        var text = Write("<color=#FFFF00>l</color>");
        (text.OutlineWidth, text.OutlineColor) = (100, Color.Hex("0000FF"));
        (text.ShadowOffset, text.ShadowColor) = (new(300, 0), Color.Hex("00FF00"));

        // From left to right the points meet background, outline, face, outline and shadow. The
        // shadow is shifted to the right, so it shows beyond the outline there, and the colour tag
        // reaches the face alone.
        var colors = new[] { 0.24f, 0.43f, 0.5f, 0.56f, 0.7f }.Select(x => _game.ColorAt(x, 0.5f));
        Assert.That(colors, Is.EqualTo(new[] { "000000", "0000FF", "FFFF00", "0000FF", "00FF00" }));
    }

    [Test]
    public void CharactersCanBeColouredAndGetTheirColourBack()
    {
        var text = Write("l");

        text.ColorCharacters(0, 1, Color.Hex("FF0000"));
        Assert.That(_game.ColorAt(0.5f, 0.5f), Is.EqualTo("FF0000"));
        text.ColorCharacters(0, 1, null);
        Assert.That(_game.ColorAt(0.5f, 0.5f), Is.EqualTo("FFFFFF"));
    }

    [Test]
    public void APictureAmongLettersTakesTheColourOfItsTag()
    {
        // A white pixel takes on a tint unchanged, so the colour read back is that of the tag. The
        // picture is stored before the text that names it.
        var white = Texture.FromPixels(1, 1, [255, 255, 255, 255]).EncodePng();
        _game.App.Get<Assets>().Put(new("picture", "PetName_Star", "PetName_Star.png", white));

        Write("<sprite name=\"PetName_Star\" color=\"#00FF00FF\">");

        Assert.That(_game.ColorAt(0.5f, 0.5f), Is.EqualTo("00FF00"));
    }

    [Test]
    public void WordsInSpaceHaveAFaceColourOfTheirOwn()
    {
        var camera = new Node("Camera") { Position = new(0, 0, -10) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size) = (true, 5);
        var text = new Node("Words").Add<SpaceText>();
        (text.Content, text.Size) = ("l", 8);
        // White is read first, so that the red below can come from nothing but the material.
        Assert.That(_game.ColorAt(0.5f, 0.5f), Is.EqualTo("FFFFFF"));

        text.OwnMaterials()[0].Set("_FaceColor", Color.Hex("FF0000"));

        Assert.That(_game.ColorAt(0.5f, 0.5f), Is.EqualTo("FF0000"));
    }

    /// <summary>Large words in the middle of the window.</summary>
    private static Text Write(string content)
    {
        var canvas = new Node("Canvas").Add<Canvas>();
        var text = new Node("Words", canvas.Node).Add<Text>();
        text.Node.UseBox().Size = new(1536);
        (text.Content, text.Size) = (content, 1000);
        return text;
    }
}
