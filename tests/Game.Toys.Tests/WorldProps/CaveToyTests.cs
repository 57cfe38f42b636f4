/*
 * Plays with the toys of the cave scene through a Playtime that each test gets anew. Shards are
 * broken from a cluster or spawned, then carried by finger into pools or up to space, and the
 * scene is asked what became of them. Time passes only when the game is advanced, so the order of
 * touches and steps is part of each test.
 */
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;
using Pelmora.WorldProps.Crystals;
using Pelmora.WorldProps.Reactions;

namespace Pelmora.Tests.WorldProps;

public sealed class CaveToyTests
{
    private Playtime _play = null!;

    private HeadlessGame Game => _play.Game;

    [SetUp]
    public void Begin() => _play = new(District.Cave.Scene);

    [TearDown]
    public void End() => _play.Dispose();

    [TestCase("Spring", TestName = "A shard that is put into the spring dyes all pools")]
    [TestCase("Right", TestName = "A shard that is let go over a basin dyes all pools")]
    public void AShardDyesThePools(string target)
    {
        var cluster = _play.Toy<ColorCrystal>("SmallCluster");
        cluster.ManualSpawnPoints = [new Node { Position = new(-22, -40, 2) }];
        Game.LookAt(new(-24, -35, District.ViewDepth));
        var color = cluster.ColorIndex;
        // Three taps more than the cluster's own count, to be sure that it breaks.
        for (var taps = cluster.TapsBeforeBreak + 3; taps > 0; taps--)
            Game.Tap(cluster.ParticleFractureSparkle.Node);
        Game.Advance(1);

        var shard = SceneTree.Current.FindAll<ColorCrystalShard>().Single();
        var spring = _play.Toy<CrystalCavePool>("CrystalPools/Spring");
        // The spring first gets another colour than the shard's, 6 being followed by 0, so that a
        // match at the end can only come from the shard.
        spring.NewCrystalColor((color + 1) % 7);
        _play.Carry(shard.Node.Position + Vector3.UnitY * 0.7f, _play.Named("CrystalPools").FindNode(target)!.Position);
        Game.Advance(3);

        Assert.That(shard.IsDestroyed);
        // The pools downstream are read from another material property than the spring itself.
        Assert.That(
            spring.DownstreamPools.Select(pool => Shown(pool, "_BaseColorABlend")).Append(Shown(spring, "_BaseColorA")),
            Is.All.EqualTo(spring.ColorA[color].ToHex()));
        Assert.That(cluster.Crystals1.Select(stage => stage.Enabled),
            Is.EqualTo(new[] { true, false, false }), "it has grown again");

        static string Shown(CrystalCavePool pool, string property) =>
            pool.WaterRenderers[0].Materials[0].GetColor(property).ToHex();
    }

    [Test]
    public void OneFingerCarriesAShardAllTheWayToSpace()
    {
        var world = (WorldEnvironment)_play.Map;
        var shard = Assets.Current.Find<Template>("CrystalShard")!.Spawn(world.Node, _play.OpenGround)
            .FindInChildren<EnvObject>()!;
        var top = CarryToTheTop(shard);
        // The finger is still down while the world changes to space; it lets go only when the
        // camera can be moved again.
        Game.Until(() => world.IsInSpace && !world.CameraMovementDisabled, 40);
        Game.Touch(TouchPhase.Ended, top);
        Game.Advance(2);
        Assert.That(shard.MoveTarget.Position.Y, Is.EqualTo(480).Within(0.1f));
    }

    [Test]
    public void AShardThatFindsNoFloorLandsAtItsClusterAlsoWhenThatGoesMeanwhile()
    {
        var cluster = _play.Toy<ColorCrystal>("SmallCluster");
        // Moves the cluster 100 away along Z, to where a shard finds no floor, and keeps the new
        // position for comparison.
        var place = cluster.Node.Position += Vector3.UnitZ * 100;
        // Counts down to zero inclusive, so it touches once more than TapsBeforeBreak.
        for (var taps = cluster.TapsBeforeBreak; taps >= 0; taps--)
            cluster.Touch(default, place);
        // Destroyed before any time passes, so the shard has to finish its flight without the
        // cluster.
        cluster.Node.Destroy();
        Game.Advance(1);

        var shard = SceneTree.Current.FindAll<ShardFlight>().Single();
        Assert.That((Vector3.Distance(shard.Node.Position, place) < 0.01f, shard.Shard.Collider!.Enabled),
            Is.EqualTo((true, true)));
    }

    [Test]
    public void AFingerReachesEverySmallToyAndLeavesNoMarks()
    {
        // The array fixes the list before the touches begin, as these may change the scene. Only
        // toys from the namespace of GlowPlant are taken.
        foreach (var toy in _play.All<Touchable>().Where(toy => toy.GetType().Namespace == typeof(GlowPlant).Namespace).ToArray())
        {
            _play.LookAt(toy.Node);
            // Sounds heard so far are skipped below, so an earlier toy cannot answer for this one.
            var before = Game.Sounds.Count();
            var place = Camera.Main!.WorldToViewport(toy.Node.FindInChildren<Engine.Physics.Collider>()!.Bounds.Center);
            Game.Tap(place.X, place.Y);
            Game.Advance(0.6f);
            Assert.That(Game.Sounds.Skip(before),
                toy is BatHanging ? Has.Some.StartWith("Cave_Bat") : Has.Some.StartWith(toy.ActivateSound.Name), toy.ToString());
            Assert.That(toy.Node.FindAll<SkeletonUtil>(), Is.Empty);
        }

        // Five touches with no step between them must leave the count at -1 and not lower.
        var bat = _play.All<BatHanging>().Last();
        for (var i = 0; i < 5; i++)
            bat.Touch(default, default);
        Assert.That(bat.TapsBeforeDrop, Is.EqualTo(-1));
    }

    /// <summary>The finger stays there.</summary>
    private Vector2 CarryToTheTop(EnvObject thing)
    {
        _play.LookAt(thing.MoveTarget);
        var (from, top) = (_play.Map.EnvCam.WorldToScreen(thing.MoveTarget.Position + Vector3.UnitY)
            .AsVector2(), Game.App.Get<Screen>().Size * new Vector2(0.5f, 0.97f));
        Game.Touch(TouchPhase.Began, from);
        // Goes in twenty moves, the tenth halfway and the last exactly at the top, without an
        // Ended; the caller has to lift the finger at the returned place.
        for (var i = 1; i <= 20; i++)
            Game.Touch(TouchPhase.Moved, Vector2.Lerp(from, top, i / 20f));

        return top;
    }
}
