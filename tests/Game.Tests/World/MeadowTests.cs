/*
 * Plays the meadow scene and checks that a pet turns its head after the pointer and jumps when
 * told to cheer.
 */
using Pelmora.Engine.Animation;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World;

public sealed class MeadowTests
{
    [Test]
    public void PetsLiveOnTheMeadowAndLookAtThePointer()
    {
        using var app = new HeadlessGame();
        app.Start("Meadow");
        var pet = SceneTree.Current.FindNode("Sunny")!;
        float TurnOfHead(float pointerX)
        {
            InputState.Current.FeedPointer(new(pointerX, 700));
            app.Advance(1);
            return pet.FindNode("head")!.Forward.X;
        }

        // The same pet is measured at both edges, so only the difference counts and not where it
        // stands.
        var (left, right) = (TurnOfHead(0), TurnOfHead(2400));
        Assert.That(right - left, Is.GreaterThan(0.5f));

        pet.FindInChildren<Animator>()!.SetBool("Cheer", true);
        var highest = 0f;
        // The peak of 60 steps is kept, since the jump may be over by the last.
        for (var i = 0; i < 60; i++)
        {
            app.Step();
            highest = MathF.Max(highest, pet.FindNode("Figure")!.Position.Y);
        }

        Assert.That(highest, Is.GreaterThan(0.2f), "it jumps for joy");
    }
}
