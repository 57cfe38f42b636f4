/*
 * Builds towers from the yard's blocks and checks how they stand, fall and join. Pieces are mostly
 * stacked by finger, but some tests link, drop or disturb them by direct calls to reach states
 * that a drag does not give. Large is 1.1 high and Middle 0.8, so the second piece stands at 1.1
 * and the third at 1.9.
 */
using System.Numerics;

namespace Pelmora.Tests.World.Maps;

public sealed class StackTests : InTheYard
{
    [TestCase(false, TestName = "A tower falls when a piece is pulled out")]
    [TestCase(true, TestName = "A tower is still one after leaving")]
    public void Tower(bool leaves)
    {
        // Kept as a value, so it can still be compared after the yard has been reloaded.
        var foot = PlaceOf(Large);
        PickUp(Middle);
        MoveTo(MiddleOf(Large));
        Assert.That(Large.ShadowManager!.DropTarget!.Color.A, Is.EqualTo(1), "the marker shows where it will go");
        LetGo();
        // Small is aimed at the lowest block but must end on top of the tower.
        Carry(Small, MiddleOf(Large));
        Assert.That(Large.ShadowManager.DropTarget.Node.IsSwitchedOn, Is.False);
        if (leaves)
            ComeBack();
        AssertNear(PlaceOf(Middle), foot + new Vector3(0, 1.1f, 0));
        AssertNear(PlaceOf(Small), foot + new Vector3(0, 1.9f, 0));

        Carry(Middle, new(-2.5f, 0, -2.2f));
        // Small may be thrown to either side, so the distance is taken without its sign.
        var way = Vector3.Abs(PlaceOf(Small) - foot);
        Assert.That(way.Y, Is.Zero.Within(0.01f));
        Assert.That(new[] { way.X, way.Z }, Is.All.InRange(0.75f, 2));
        AssertNear(PlaceOf(Large), foot);
        Assert.That(Small.ShadowManager!.Sprite.Color.A, Is.Positive);
    }

    [Test]
    public void OnlyALinkedTowerIsBroughtDownForSaving()
    {
        Carry(Middle, MiddleOf(Large));
        Map.CollapseAllStacksInstant();
        // A piece that was merely carried there is left standing; it comes down below once StackOn
        // has linked the two.
        Assert.That(PlaceOf(Middle).Y, Is.EqualTo(1.1f).Within(0.01f));

        var bottom = Large.StackComponent!;
        bottom.StackOn(Middle.StackComponent!);
        AssertNear(bottom.GetTopOfStackTarget(), PlaceOf(Large) + new Vector3(0, 1.9f, 0));
        Map.CollapseAllStacksInstant();
        Assert.That(PlaceOf(Middle).Y, Is.LessThan(1));
    }

    [Test]
    public void QuickHandsStackToo()
    {
        foreach (var block in new[] { Middle, Small })
        {
            PickUp(block);
            MoveTo(MiddleOf(Large), restSteps: 1);
            // No time is given to settle, so Small is picked up while Middle is still on its way.
            LetGo(0);
        }

        Yard.Advance(1);
        AssertNear(PlaceOf(Small), PlaceOf(Large) + new Vector3(0, 1.9f, 0));
    }

    [Test]
    public void OnlyPiecesOfOneKindGoOnEachOtherAndNoneOnItself()
    {
        Small.StackComponent!.StackTag = "Other";
        Carry(Small, PlaceOf(Large));
        var place = PlaceOf(Middle);
        // Middle was not picked up, so dropping it must neither move it nor stack it on itself.
        Map.ForceDropObject(Middle);
        Yard.Advance(1);
        Assert.That(PlaceOf(Small).Y, Is.Zero.Within(0.01f));
        AssertNear(PlaceOf(Middle), place);
        // A missing stack component, a null stack and an empty one all count as not stacked.
        Assert.That(Map.EnvObjects.Select(obj => obj.StackComponent?.ActiveStack),
            Has.None.Matches<string?>(id => id is { Length: > 0 }));
    }

    [Test]
    public void APieceThatIsThrownOffJoinsThePileThatItFallsOn()
    {
        Carry(Small, MiddleOf(Large));
        var table = Middle.StackComponent!.StackCollider;
        Middle.SetObjectPosition(PlaceOf(Large));
        // A table reaching 3 to each side catches Small wherever it is thrown, as it lands at most
        // about 2 away along either axis.
        table.Size = new(6, 0.8f, 6);
        Map.CheckDisturbStack(Large, instant: true);
        // The instant form has done its work when the call returns, so no time is advanced before
        // the check.
        AssertNear(PlaceOf(Small), PlaceOf(Middle) + new Vector3(0, 0.8f, 0));
        Assert.That((Small.StackComponent!.ActiveStack, Large.StackComponent!.ActiveStack),
            Is.EqualTo((Middle.StackComponent.StackId, "")));
    }
}
