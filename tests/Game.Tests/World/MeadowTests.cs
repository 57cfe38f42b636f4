using System.Numerics;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;
using Pelmora.World.Characters;

namespace Pelmora.Tests.World;

/// <summary>Everybody in the scene looks at the pointer, as if it were a toy right in front of them.</summary>
public sealed class PointerMark : Component
{
    public float Depth { get; set; } = 6;

    protected override void Update()
    {
        var place = Camera.Main!.ScreenToWorld(new Vector3(InputState.Current.Pointer, Depth));
        foreach (var look in SceneTree.Current.FindAll<HeadLookController>())
            look.Target = place;
    }
}

public sealed class MeadowTests
{
    [Test]
    public void PetsLiveOnTheMeadowAndLookAtThePointer()
    {
        using var app = new HeadlessApp(contentFolder: GameFolders.Content, assemblies: typeof(Launch).Assembly);
        Assets.Current.MountFolder(GameFolders.FindBuilt("test-content")!);
        SceneTree.Current.Load("Meadow");
        var pet = SceneTree.Current.FindNode("Sunny")!;
        float TurnOfHead(float pointerX)
        {
            InputState.Current.FeedPointer(new(pointerX, 700));
            app.Advance(1);
            return pet.FindNode("head")!.Forward.X;
        }

        var (left, right) = (TurnOfHead(0), TurnOfHead(2400));
        Assert.That(right - left, Is.GreaterThan(0.5f));

        pet.FindInChildren<Animator>()!.SetBool("Cheer", true);
        var highest = 0f;
        for (var i = 0; i < 60; i++)
        {
            app.Step();
            highest = MathF.Max(highest, pet.FindNode("Figure")!.Position.Y);
        }

        Assert.That(highest, Is.GreaterThan(0.2f), "it jumps for joy");
    }
}
