/*
 * Checks two parts of a pet's face on small figures written as XML: eye textures that follow a
 * bone, and lids that close level. The first test reads the material's values, the second measures
 * a rendered picture.
 */
using System.Numerics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.World;

public sealed class EyeMovementTests
{
    [Test]
    public void APaintedEyeFollowsItsBone()
    {
        using var game = new HeadlessGame();
        game.Write("Eyed.xml",
            """<Node><Model mesh="PetBase" /><Node name="Pupil" position="0.02 -0.01 0" rotation="0 0 350" /></Node>""");
        var figure = game.Spawn("Eyed");
        var model = figure.Get<Model>();
        // The eye's material is found by its _Blink property, so the test does not depend on the
        // order of the model's materials.
        var slot = model.Materials.ToList().FindIndex(material => material.Has("_Blink"));
        EyeMovementInfo Eye(string bone) => new()
        {
            MatName = "PetBase-eye",
            MatIndex = slot,
            BoneName = bone,
            DoPos = true,
            DoRot = true,
            PosXRangeMap = new(0, 1, 0, 0.1f),
            PosYRangeMap = new(0, 1, 0, 0.1f),
            RotZRangeMap = new(0, 10, 0, 1),
        };

        // The second entry names a bone that does not exist; it must neither throw nor disturb the
        // first, which uses the same material.
        figure.Add(new EyeMovement { EyeMovementInfos = [Eye("Pupil"), Eye("NoSuchBone")] });
        game.Step(2);
        // The bone's 0.02 and -0.01 arrive ten times as large. Its 350 degrees count as -10, the
        // same turn, and arrive as -1.
        Assert.That(Vector2.Distance(model.Materials[slot].GetOffset("_MainTex"), new(0.2f, -0.1f)), Is.LessThan(0.001f));
        Assert.That(model.Materials[slot].GetFloat("_TexRotation"), Is.EqualTo(-1).Within(0.001f));
    }

    [Test]
    public void LidsThatCloseDoNotFrown()
    {
        using var game = new HeadlessGame();
        game.Write("Sleepy.xml",
            """<Node rotation="0 180 0"><Model mesh="PetBase" /><Face closed="0.6" blinksEvery="9 9" /></Node>""");
        var figure = game.Spawn("Sleepy");
        var eyes = new[] { "eye_l", "eye_r" }.Select(eye => figure.FindNode(eye)!.Position).ToArray();
        // As the world is seen: from a little above.
        var camera = new Node("Camera") { Position = eyes[0] with { X = 0, Y = eyes[0].Y + 1.4f, Z = -4 } }.Add<Camera>();
        camera.Node.Rotation = Angles.Turn(20, 0, 0);
        (camera.FieldOfView, camera.Background) = (16, Color.White);
        game.Step(2);

        var picture = game.Look();
        int LidAt(Vector3 place)
        {
            var x = (int)(camera.WorldToViewport(place).X * picture.Width);
            // The highest dark pixel in the column through the place. The background is white with
            // a sum of 3, so a sum under 0.8 marks the lid's dark line. A column without one
            // throws.
            return Enumerable.Range(0, picture.Height).Last(y => picture.GetPixel(x, y) is var (red, green, blue, _)
                && red + green + blue < 0.8f);
        }

        foreach (var eye in eyes)
        {
            // The sign of X points away from the nose for both eyes, so adding this gives the
            // outer side and subtracting it the inner one. Three pixels are allowed for rough
            // edges.
            var aside = new Vector3(MathF.Sign(eye.X) * 0.08f, 0, 0);
            Assert.That(LidAt(eye + aside), Is.AtMost(LidAt(eye - aside) + 3), "a lid that is higher outside looks cross");
        }
    }
}
