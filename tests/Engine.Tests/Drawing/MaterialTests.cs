/*
 * Checks how materials hand their properties to shaders, how faults in shader and material files
 * are reported, and how the Dimmed material blurs what was drawn before it. Shaders and materials
 * are written as files into a DrawingApp, drawn as rectangles through Painting.Before and judged
 * by the colour of single pixels. The painter stays in place after the first look, so a later look
 * shows changed files as well.
 */
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Tests.Drawing;

public sealed class MaterialTests
{
    /// <summary>
    /// A _FadeAmount of 0 shows _GroundColor alone and 1 shows _SharedColor alone, so the colour
    /// tells which values arrived.
    /// </summary>
    private const string Fade = """
        uniform float _FadeAmount = 1.0;
        uniform vec4 _GroundColor = vec4(0, 0, 1, 1);
        uniform vec4 _SharedColor;

        vec4 paint()
        {
            return mix(_GroundColor, _SharedColor, _FadeAmount);
        }
        """;

    [Test]
    public void PropertiesReachTheShaderByName()
    {
        using var app = new DrawingApp();
        app.Write("shaders/Fade.glsl", Fade);
        app.Write("materials/Red.xml", """<Material shader="Fade" _FadeAmount="0" _GroundColor="FF0000" />""");
        var red = Assets.Current.Find<Material>("Red")!;
        // Sets nothing of its own, so the shader's start value of 1 applies and the shared green
        // shows.
        var start = new Material("Fade");
        var copy = red.Copy();
        // Changed after copying, so red would turn white too if both held the same values.
        copy.Set("_GroundColor", Color.White);
        Material.SetGlobal("_SharedColor", Color.Hex("00FF00").ToVector());
        Painting.Before(Color.Black, list =>
        {
            Painting.Rectangle(list, new(0, 0, 40, 100), Color.White, material: red);
            Painting.Rectangle(list, new(40, 0, 40, 100), Color.White, material: copy);
            Painting.Rectangle(list, new(80, 0, 40, 100), Color.White, material: start);
        });

        Assert.That(app.ColorAt(0.1f, 0.5f), Is.EqualTo("FF0000"), "from the file");
        Assert.That(app.ColorAt(0.4f, 0.5f), Is.EqualTo("FFFFFF"), "the copy alone was changed");
        Assert.That(app.ColorAt(0.6f, 0.5f), Is.EqualTo("00FF00"), "start value and shared property");

        app.Write("shaders/Fade.glsl",
            "uniform vec4 _Other;\nuniform vec4 _GroundColor;\nvec4 paint() { return vec4(_GroundColor.rgb * 0.2, 1); }");
        // The material keeps its red under the new text: 255 * 0.2 = 51, which is 33. The new text
        // drops _FadeAmount and puts another uniform first, so _GroundColor has to be found again
        // by name.
        Assert.That(app.ColorAt(0.1f, 0.5f), Is.EqualTo("330000"), "the text was changed while the game runs");
    }

    [Test]
    public void MistakesAreNamedAndTheGameGoesOn()
    {
        using var app = new DrawingApp();
        app.Write("shaders/Broken.glsl",
            "vec4 paint()\n{\n    return nothing;\n}\n#pragma vertex\nvec4 dye(vec4 color, vec4 surface) { return color; }");
        app.Write("materials/Odd.xml", """<Material shader="Flat" _Colour="FF0000" />""");
        Assert.That(Assets.Current.Find<Material>("Odd"), Is.Not.Null);
        var broken = new Material("Broken");
        Painting.Before(Color.Black, list => Painting.Rectangle(list, new(0, 0, 160, 100), Color.White, material: broken));

        // A shader that does not compile is shown in magenta instead of stopping the drawing.
        Assert.That(app.ColorAt(0.5f, 0.5f), Is.EqualTo("FF00FF"));
        // The undefined name stands on the third line of the shader's text.
        Assert.That(app.ExpectError("shaders/Broken.glsl"), Does.Contain("1:3("), "the line of the mistake");
        app.ExpectError("materials/Odd.xml:1 Odd._Colour: shader 'Flat' has no such property");
    }

    [Test]
    public void ADialogBlursTheSceneBehindIt()
    {
        using var app = new DrawingApp();
        var dimmed = new Material("Dimmed");
        Painting.Before(Color.Black, list =>
        {
            Painting.Rectangle(list, new(0, 0, 80, 100), Color.White);
            Painting.Rectangle(list, new(0, 0, 160, 50), Color.Hex("0000FF").WithAlpha(0.5f), material: dimmed);
            Painting.Rectangle(list, new(40, 0, 10, 100), Color.Hex("FF0000"));
        });

        Assert.That(app.ColorAt(0.05f, 0.25f),
            Is.EqualTo("8080FF").Or.EqualTo("7F7FFF").Or.EqualTo("7F7FFE"), "white under half blue");
        // The point lies at x = 80.8, just beyond the white. Blurring brings in about half white,
        // and half blue over that leaves red near 0.25; without the blur it would be 0.
        Assert.That(Color.Hex(app.ColorAt(0.505f, 0.25f)).R, Is.InRange(0.1f, 0.4f), "black next to white");
        Assert.That(app.ColorAt(0.505f, 0.75f), Is.EqualTo("000000"), "not covered");
        // The red strip is drawn after the dimmed rectangle, so it is neither blurred nor tinted.
        Assert.That(app.ColorAt(0.28f, 0.25f), Is.EqualTo("FF0000"), "in front of it");
    }
}
