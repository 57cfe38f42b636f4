/*
 * Runs a gradient effect over a single square of 100 by 100 and reads the colors back from the
 * corners of the mesh. Paint builds the square and calls ModifyMesh directly, so no frame has to
 * pass. One test follows the colors along a line, the other mixes the gradient with a grey square.
 */
using System.Numerics;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Presentation.Effects;

public sealed class GradientEffectTests
{
    private static readonly Gradient Flag =
        new([(0, Color.Hex("FF0000")), (0.25f, Color.Hex("00FF00")), (0.255f, Color.Hex("00FF00")), (1, Color.Hex("0000FF"))]);

    /// <summary>
    /// With zoom 2 the square shows 0.25 to 0.75 of the gradient, so the key at 0.255 lands at -49
    /// and the right edge is about two thirds of the way from green to blue, 0056A9. With offset
    /// 0.25 the left edge lies before the first key and stays red until -25.
    /// </summary>
    [TestCase(GradientEffect.Type.Horizontal, 1, 0, "-50:FF0000 -25:00FF00 50:0000FF", TestName = "A key inside gets corners")]
    [TestCase(GradientEffect.Type.Horizontal, 2, 0, "-50:00FF00 -49:00FF00 50:0056A9",
        TestName = "Stretched, the middle half shows")]
    [TestCase(GradientEffect.Type.Horizontal, 1, 0.25f, "-50:FF0000 -25:FF0000 0:00FF00 50:0056A9", TestName = "Moved along")]
    public void AlongALine(GradientEffect.Type type, float zoom, float offset, string colors)
    {
        using var game = new HeadlessGame();
        var mesh = Paint(effect => (effect.GradientType, effect.Zoom, effect.Offset) = (type, zoom, offset));

        Assert.That(mesh.CopyTriangles().Select(corner => $"{(int)MathF.Round(corner.Position.X)}:{Hex(corner)}").Distinct()
            .OrderBy(text => int.Parse(text.Split(':')[0])), Is.EqualTo(colors.Split(' ')));
        // Cutting the square at the keys must keep its area of 100 by 100; a gap or an overlap
        // would change the sum.
        Assert.That(Area(mesh), Is.EqualTo(10000).Within(0.1));
    }

    /// <summary>
    /// The middle takes the first key, FF0000. Added to 808080, red stops at FF and the rest stays
    /// 80; multiplied, red becomes 80 and the rest 0.
    /// </summary>
    [TestCase(GradientEffect.Blend.Override, "FF0000")]
    [TestCase(GradientEffect.Blend.Add, "FF8080")]
    [TestCase(GradientEffect.Blend.Multiply, "800000")]
    public void Blended(GradientEffect.Blend blend, string color)
    {
        using var game = new HeadlessGame();
        var mesh =
            Paint(effect => (effect.GradientType, effect.BlendMode) = (GradientEffect.Type.Radial, blend), Color.Hex("808080"));

        Assert.That(mesh.VertexCount, Is.EqualTo(65));
        Assert.That(Hex(mesh[64]), Is.EqualTo(color), "in the middle");
    }

    private static GraphicMesh Paint(Action<GradientEffect> set, Color? color = null)
    {
        var effect = new Node().Add<GradientEffect>();
        effect.EffectGradient = Flag;
        set(effect);
        var mesh = new GraphicMesh();
        mesh.AddQuad(new(-50, -50, 100, 100), new(0, 0, 1, 1), (color ?? Color.White).ToVertex());
        effect.ModifyMesh(mesh);
        return mesh;
    }

    private static string Hex(GraphicVertex corner) => Color.FromVertex(corner.Color).ToHex()[..6];

    /// <summary>
    /// Half the length of the cross product of two sides is the area of a triangle.
    /// </summary>
    private static float Area(GraphicMesh mesh) => mesh.CopyTriangles().Chunk(3)
        .Sum(corners => Vector3.Cross(corners[1].Position - corners[0].Position, corners[2].Position - corners[0].Position)
            .Length() / 2);
}
