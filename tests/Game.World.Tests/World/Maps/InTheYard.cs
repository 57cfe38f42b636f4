/*
 * Starts a headless game in the yard before each test, disposes of it afterwards, and gives tests
 * a finger to play with. Gestures are built from Press, MoveBy or MoveTo, and LetGo, which all
 * pass through Put and share the last finger position; Carry runs a whole one. Toys and the map
 * are looked up anew on each use, so the helpers still work after ComeBack has reloaded the yard.
 */
using System.Numerics;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World.Maps;

/// <summary>For tests that play in the yard, with a finger that can stop on its way.</summary>
public abstract class InTheYard
{
    /// <summary>
    /// Begin does not reset this, so a gesture must start with Press or PickUp before it moves by a
    /// distance.
    /// </summary>
    private Vector2 _finger;

    protected HeadlessGame Yard { get; private set; } = null!;
    protected static EnvironmentMap Map => EnvironmentMap.Current!;
    protected static EnvObject Small => Toy("Small");
    protected static EnvObject Middle => Toy("Middle");
    protected static EnvObject Large => Toy("Large");
    protected static EnvObject Ball => Toy("Ball");
    protected static float CameraX => Map.EnvCam.Node.Position.X;

    [SetUp]
    public void Begin()
    {
        Yard = new();
        Yard.Start("Yard");
        Yard.Until(() => Launch.IsShowing("Yard") && Launch.IsIdle);
    }

    [TearDown]
    public void End() => Yard.Dispose();

    /// <summary>
    /// Throws when no toy on the map has this id.
    /// </summary>
    protected static EnvObject Toy(string id) =>
        Map.EnvObjects.First(obj => EnvObject.FindEnvObjectContainerId(obj.Container) == id);
    protected static Node Find(string name) => HeadlessGame.Find(name)!;
    protected static Vector3 PlaceOf(EnvObject obj) => obj.MoveTarget.Position;
    protected static Vector3 MiddleOf(EnvObject obj) => PlaceOf(obj) + Vector3.UnitY * obj.ColliderExtents.Y;

    protected static void AssertNear(Vector3 place, Vector3 expected, float within = 0.02f) =>
        Assert.That(Vector3.Distance(place, expected), Is.LessThan(within), $"{place} is not {expected}");

    /// <summary>
    /// The root is named Thing, so markup can refer to it as #Thing. Two steps pass before it is
    /// returned, so its components have run.
    /// </summary>
    protected Node Spawn(string inside, string settings = "")
    {
        Yard.Write("Thing.xml", $"<Node name=\"Thing\" {settings}>{inside}</Node>");
        var thing = Yard.Spawn("Thing");
        Yard.Step(2);
        return thing;
    }

    protected void ComeBack()
    {
        // Going by way of another location makes the game leave the yard and load it again.
        foreach (var location in (string[])["ErrorRecovery", "Yard"])
        {
            Managers.LocationManager.GoTo(location);
            Yard.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
        }
    }

    protected void Press(Vector3 place) => Put(TouchPhase.Began, OnScreen(place));

    protected void PickUp(EnvObject obj)
    {
        Press(MiddleOf(obj));
        // The finger moves 25 off and then reports the same spot once more, so the lift ends with
        // a finger at rest.
        Put(TouchPhase.Moved, _finger + new Vector2(0, -25));
        Put(TouchPhase.Moved, _finger);
    }

    /// <summary>Moves the finger to where a place is seen, and rests there.</summary>
    protected void MoveTo(Vector3 place, int restSteps = 40, int steps = 1) =>
        MoveBy(OnScreen(place) - _finger, restSteps, steps);

    protected void MoveBy(Vector2 way, int restSteps = 40, int steps = 1)
    {
        for (var step = 0; step < steps; step++)
            Put(TouchPhase.Moved, _finger + way / steps);
        Yard.Step(restSteps);
    }

    protected void LetGo(float seconds = 1.5f)
    {
        Put(TouchPhase.Ended, _finger);
        Yard.Advance(seconds);
    }

    protected void Carry(EnvObject obj, Vector3 to)
    {
        PickUp(obj);
        MoveTo(to);
        LetGo();
    }

    /// <summary>
    /// The var pattern matches whatever comes, so it merely names the result and the default is not
    /// reached.
    /// </summary>
    private static Vector2 OnScreen(Vector3 place) => Map.EnvCam.WorldToScreen(place) is var seen ? new(seen.X, seen.Y) : default;

    private void Put(TouchPhase phase, Vector2 at) => Yard.Touch(phase, _finger = at);
}
