using System.Numerics;
using Pelmora.Engine.Drawing;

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

        figure.Add(new EyeMovement { EyeMovementInfos = [Eye("Pupil"), Eye("NoSuchBone")] });
        game.Step(2);
        Assert.That(Vector2.Distance(model.Materials[slot].GetOffset("_MainTex"), new(0.2f, -0.1f)), Is.LessThan(0.001f));
        Assert.That(model.Materials[slot].GetFloat("_TexRotation"), Is.EqualTo(-1).Within(0.001f));
    }
}
