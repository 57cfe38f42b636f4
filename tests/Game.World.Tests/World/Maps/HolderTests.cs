/*
 * Plays out how a Constrainer holds toys: who gets a place, where the toy then sits, and what
 * becomes of it when the holder goes. The seat tests drag toys with the finger helpers of
 * InTheYard, while the bench test calls TryConstrainObject directly. Results are read from each
 * toy's MoveTarget and its CurrentlyConstrained flag.
 */
using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World.Maps;

public sealed class HolderTests : InTheYard
{
    private static readonly Vector3 Seat = new(2.2f, 0, 2.2f);

    [Test]
    public void ASeatCarriesOneAndTakesTheNextWhenItIsFree()
    {
        Carry(Ball, Seat);
        Carry(Small, Seat + new Vector3(0.3f, 0, -0.75f));
        // The holder is shifted after the ball has settled, so the ball must follow the cushion to
        // its new place and not keep the spot where it was dropped.
        Find("Seat").Position += new Vector3(0.1f, 0, 0);
        Yard.Step();
        AssertNear(PlaceOf(Ball), Find("Cushion").Position);
        Assert.That((IsHeld(Small), Ball.ShadowManager!.Sprite.Node.IsActive), Is.EqualTo((false, false)));
        Assert.That(Yard.Sounds, Has.Some.StartsWith("World_Lantern"));

        Carry(Ball, new(0, 0, -2));
        AssertNear(PlaceOf(Ball), new(0, 0, -2));
        AssertNear(PlaceOf(Small), Find("Cushion").Position);
        Assert.That((Ball.ShadowManager.Sprite.Node.IsActive, Ball.MoveTarget.Rotation), Is.EqualTo((true, Quaternion.Identity)));
    }

    [Test]
    public void PlacesAreFilledInOrderWithWhatFits()
    {
        var bench = Spawn("""
            <Constrainer attachPoints="#Left, #Right" constrainType="Object Logs" positionOffset="0 0 1" />
            <Node name="Left" position="-1 5 0" rotation="0 90 0" /><Node name="Right" position="1 5 0" />
            """).Get<Constrainer>();
        var toys = Map.EnvObjects.Cast<ConstrainedEnvObject>().ToArray();
        toys[0].ConstrainType = ConstrainType.Crystal;
        // The first toy is of the wrong type, the next two take Left and Right, and the fourth
        // finds no place free.
        Assert.That(toys.Select(bench.TryConstrainObject).ToArray(), Is.EqualTo([false, true, true, false]));
        // Left's quarter turn about Y swings the offset (0, 0, 1) to (1, 0, 0), so the toy sits at
        // -1 + 1 = 0.
        AssertNear(PlaceOf(toys[1]), new(0, 5, 0));

        toys[1].RemoveFromScene();
        Assert.That(bench.TryConstrainObject(toys[3]), "who is gone keeps no place");
        AssertNear(PlaceOf(toys[3]), new(0, 5, 0));
    }

    [TestCase(true, TestName = "When a holder goes, its load is back where it last stood")]
    [TestCase(false, TestName = "When a holder goes, a load that never stood anywhere stays")]
    public void HolderGoes(bool isRemembered)
    {
        if (isRemembered)
            SceneTree.Current.Create("World");
        var (ball, place) = ((ConstrainedEnvObject)Ball, PlaceOf(Ball));
        ball.Persistence = ball.Node.Add(new PersistentWorldPositionEnvObj { EnvObj = ball });
        Yard.Advance(1.2f);
        Carry(ball, Seat);
        Yard.Advance(2);
        // Read before the seat is destroyed, since it is where the load must stay when nothing was
        // remembered.
        var cushion = Find("Cushion").Position;
        Find("Seat").Destroy();
        Yard.Advance(1);
        AssertNear(PlaceOf(ball), isRemembered ? place : cushion);
        Assert.That(IsHeld(ball), Is.False);
    }

    private static bool IsHeld(EnvObject toy) => toy is IConstrainable { CurrentlyConstrained: true };
}
