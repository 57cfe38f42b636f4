/*
 * Plays the meadow scene headlessly and checks that its pets look at the pointer, jump when
 * cheering and stroll without touching the mushrooms. Each test owns its game and disposes of it
 * at the end.
 */
using System.Numerics;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Floors;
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
        // Feeds the pointer, gives the head a second to turn and returns the X of its forward
        // direction. The calls depend on their order, since each turn starts from where the last
        // one ended.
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
            // Keeps the peak over 60 steps, because a look at a single moment could catch the pet
            // on the ground between jumps.
            highest = MathF.Max(highest, pet.FindNode("Figure")!.Position.Y);
        }

        Assert.That(highest, Is.GreaterThan(0.2f), "it jumps for joy");
    }

    [Test]
    public void PetsStrollAboutWithoutRunningIntoThings()
    {
        using var app = new HeadlessGame();
        app.Start("Meadow");
        var pets = SceneTree.Current.FindAll<Stroller>().Select(stroller => stroller.Node).ToList();
        var mushrooms = SceneTree.Current.FindAll<FloorBlocker>().Select(blocker => blocker.Node.Position).ToList();
        // The length of the path each pet has walked, summed step by step. A pet that returns to
        // its start still counts as having strolled.
        var ways = pets.ToDictionary(pet => pet, _ => 0f);
        for (var i = 0; i < 600; i++)
        {
            var before = pets.ConvertAll(pet => pet.Position);
            app.Step();
            for (var pet = 0; pet < pets.Count; pet++)
                ways[pets[pet]] += Vector3.Distance(before[pet], pets[pet].Position);
            // Checked after each step, so a brief brush against a mushroom fails too. The inner
            // minimum finds the nearest blocker of a pet, the outer one the pet that is closest to
            // any.
            Assert.That(pets.Min(pet => mushrooms.Min(mushroom => Vector3.Distance(pet.Position, mushroom))), Is.GreaterThan(0.5f));
        }

        Assert.That(ways.Values, Is.All.GreaterThan(2));
    }
}
