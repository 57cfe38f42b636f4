/*
 * Checks that loose toys, a lamp and a globe keep their state across a restart, and that toys
 * survive being thrown about. The restart tests run two games one after the other on the same data
 * folder: the first changes the world and is disposed, and the second must find the change. Toys
 * are looked up afresh in the current scene tree by their id, because nodes of the first game mean
 * nothing to the second.
 */
using System.Numerics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World.Furniture;

public sealed class LooseToyTests
{
    private string _dataFolder = "";

    /// <summary>
    /// A new folder for each test keeps saved positions from leaking into the next one, while two
    /// games within a test can share it.
    /// </summary>
    [SetUp]
    public void Begin() => _dataFolder = Directory.CreateTempSubdirectory("pelmora-toys-").FullName;

    [TearDown]
    public void End() => Directory.Delete(_dataFolder, true);

    [Test]
    public void ATowerStandsAgainAfterARestartAndStillTumbles()
    {
        Vector3 top;
        using (var first = new HeadlessGame(dataFolder: _dataFolder))
        {
            first.StartInWorld(District.MainStreet, x: 19);
            Carry(first, Toy("StreetBlueBlock"), Toy("StreetSunBlock").Position + Vector3.UnitY * 0.6f);
            top = Toy("StreetBlueBlock").Position;
            Assert.That(Vector3.Distance(top, Toy("StreetSunBlock").Position + Vector3.UnitY * 1.2f), Is.LessThan(0.1f));
            // The second game knows only what the first has stored by the end of this block, so
            // time has to pass before the disposal.
            first.Advance(12);
        }

        using var game = new HeadlessGame(dataFolder: _dataFolder);
        // The second game starts elsewhere and only then looks at the street. The tower must
        // therefore be put back when its district comes into view, not just when the game starts
        // there.
        game.StartInWorld(District.Cave);
        game.LookAt(new(19, 5, -15));
        game.Advance(1);
        Assert.That(Vector3.Distance(Toy("StreetBlueBlock").Position, top), Is.LessThan(0.01f));

        // Pulling out the lower block shows that the restored tower is still a real stack: the
        // upper block has to come down from 1.2 to the ground.
        Carry(game, Toy("StreetSunBlock"), new(24, 0, 3));
        Assert.That(Toy("StreetBlueBlock").Position.Y, Is.EqualTo(0).Within(0.05f));
    }

    [Test]
    public void ALampKeepsItsColourAndTheGlobeItsTurn()
    {
        float turn;
        using (var first = new HeadlessGame(dataFolder: _dataFolder))
        {
            first.StartInWorld(District.Neighborhood, x: 8);
            first.Tap(Lamp().Node);
            first.Tap(Globe());
            first.Advance(24);
            turn = Globe().WorldAngles.Y;
            // Without this check a globe that never turned would also pass the comparison after
            // the restart.
            Assert.That(turn, Is.GreaterThan(5));
            Assert.That(first.Sounds, Has.Some.StartsWith("World_Lantern_Rose"));
        }

        using var game = new HeadlessGame(dataFolder: _dataFolder);
        game.StartInWorld(District.Neighborhood, x: 8);
        Assert.That(Lamp().Objects.Single(look => look.IsActive).Name, Is.EqualTo("Rose"));
        Assert.That(Globe().WorldAngles.Y, Is.EqualTo(turn).Within(0.5f));

        static Swappable Lamp() => SceneTree.Current.FindAll<Swappable>().Single(lamp => lamp.Id == "LawnRightLantern");
        static Node Globe() => SceneTree.Current.FindAll<PersistentWorldRotation>().Single().Node;
    }

    [Test]
    public void EveryToyHasAKeyOfItsOwnAndComesDownOnItsFloorWhereverItIsThrown()
    {
        using var game = new HeadlessGame();
        // The fixed seed makes the throws the same on each run, so a failure can be repeated.
        var chance = new Chance(3);
        var keys = new List<string>();
        game.StartInWorld(District.MainStreet);

        foreach (var district in District.All)
        {
            game.LookAt(district.Landing with { Z = District.ViewDepth });
            // The toys are copied into an array because the loop body runs the game, which can
            // change the scene while a lazy query is still walking through it.
            foreach (var toy in Toys().Where(toy => toy.Node.Scene.Name == district.Scene).ToArray())
            {
                keys.Add(toy.Id);
                var home = toy.Node.Position;
                game.LookAt(new(home.X, home.Y + 5, District.ViewDepth));
                game.Advance(0.5f);
                // A quarter of a second with no rest at the end lets go of the toy while it is
                // moving, so it is thrown, unlike in Carry.
                game.Drag(0.25f, OnScreen(home + Vector3.UnitY * 0.6f),
                    new(chance.Range(0.05f, 0.95f), chance.Range(0.05f, 0.8f)));
                game.Advance(3);
                // Parts of space are weightless.
                if (district != District.Space || toy.EnvObj is not IConstrainable { CurrentlyConstrained: true })
                    Assert.That(toy.Node.Position.Y - home.Y, Is.InRange(-0.1f, 2.6f), toy.Id);
            }
        }

        // The keys come from all districts together, so the same id in two of them fails as well.
        // The check for emptiness catches a loop that found no toys.
        Assert.That(keys, Is.Unique.And.Not.Empty);
    }

    private static IEnumerable<PersistentWorldPositionEnvObj> Toys() =>
        SceneTree.Current.FindAll<PersistentWorldPositionEnvObj>().Where(toy => toy.EnvObj.StackComponent?.StackTag == "Toy");

    private static Node Toy(string id) => Toys().Single(toy => toy.Id == id).Node;
    private static Vector2 OnScreen(Vector3 place) => WorldEnvironment.S_Env_Camera!.WorldToViewport(place).AsVector2();

    /// <summary>The finger rests before it lets go, so that nothing is thrown.</summary>
    private static void Carry(HeadlessGame game, Node toy, Vector3 to)
    {
        // The toy is grabbed half a unit above its origin and moved a little before it travels.
        // The repeated last point is what makes the finger rest. The places on the screen are
        // worked out before the drag begins, so they hold only as long as the camera stays where
        // it is.
        var from = OnScreen(toy.Position + Vector3.UnitY * 0.5f);
        game.Drag(3, from, from + new Vector2(0, 0.08f), OnScreen(to), OnScreen(to), OnScreen(to));
        game.Advance(2);
    }
}
