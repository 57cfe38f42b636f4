/*
 * Covers what the map does with its toys as objects: spawning and removing them in named sets,
 * saving them to a habitat file, and ordering their sprites and shadows for drawing. The set tests
 * rely on the map's bookkeeping changing at once while destruction takes time. The drawing tests
 * set positions directly and call the sorter or shadow, so no finger is needed there.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;

namespace Pelmora.Tests.World.Maps;

public sealed class MapObjectTests : InTheYard
{
    [Test]
    public void ASetCountsOnAndLosesItsOldestWithWhatStandsOnIt()
    {
        var first = Map.SpawnObject("Pearls", "Large", new(-2, 0, -2))!;
        var second = Map.SpawnObject("Pearls", "Ball", new(6, 0, 0))!;
        Carry(Middle, MiddleOf(first));
        var gone = 0;
        Map.RemoveOldestSpawnObject("Pearls", destroy: true, () => gone++);
        Map.RemoveSpawnObject("Pearls", second, destroy: false, () => gone++);
        // Both have left the set already, though the first is still there until its removal has
        // run.
        Assert.That((Map.GetSpawnCount("Pearls"), first.IsDestroyed), Is.EqualTo((0, false)));
        Yard.Advance(1);
        // Five are the yard's four toys and the second one, which was taken out of the set but not
        // destroyed. One of the two callbacks has run.
        Assert.That((gone, first.IsDestroyed, second.IsDestroyed, Map.EnvObjects.Count), Is.EqualTo((1, true, false, 5)));
        Assert.That(PlaceOf(Middle).Y, Is.LessThan(1), "it has hopped off");

        var third = Map.SpawnObject("Pearls", "Ball", default)!;
        // The number counts spawns and not members: the first two had 0 and 1, and emptying the
        // set does not start it again.
        Assert.That(third.Container.Path, Is.EqualTo("Toys/Pearls - YardBall_2"));
        third.RemoveFromScene();
        // Leaving the scene takes a toy out of its set without a call to RemoveSpawnObject.
        Assert.That(Map.GetSpawnCount("Pearls"), Is.Zero);
    }

    [Test]
    public void WhatCannotBeSpawnedIsTold()
    {
        Assert.That(Map.SpawnObject("Pearls", "Unknown", default), Is.Null);
        Assert.That(Map.SpawnObject("Pearls", Assets.Current.Find<Template>("WaterSplash")!, default), Is.Null);
        Yard.ExpectError("The object: WaterSplash is not an EnvObject");
        Map.RemoveOldestSpawnObject("Shells", destroy: true);
        Yard.ExpectError("Cannot remove Object: it's spawner: Shells does not exist");
        // Listing the first prefab twice and initializing again brings up the duplicate check.
        Map.PrefabsContainer = [.. Map.PrefabsContainer, Map.PrefabsContainer[0]];
        Map.Run(Map.Initialize());
        Yard.ExpectError("There are duplicate prefabs: Small - in the scene.");
    }

    [Test]
    public void TheSavedHabitatHoldsAllButBringsBackOnlyItsOwnToys()
    {
        Map.SpawnObject("Pearls", "Ball", new(6, 0, 0));
        // Leaving the yard writes the file, and returning reads it.
        ComeBack();
        var saved = JsonNode.Parse(File.ReadAllText(Path.Combine(Yard.DataFolder, "GameSave", "HabitatSave_Yard.txt")))!;
        Assert.That(saved.AsObject().Select(field => field.Key),
            Is.EqualTo(["Id", "Version", "Tag", "MinAppVersion", "Objects", "Touchables"]));
        // Index 4 is the spawned ball, after the yard's own four. The text is compared whole, so
        // field names, their order and number format are all fixed by it.
        Assert.That(saved["Objects"]![4]!.ToJsonString(), Is.EqualTo(
            """{"Prefab":"Ball","Spawner":"Pearls","Position":{"x":6,"y":0,"z":0},"Orientation":{"x":0,"y":0,"z":0},"StateData":"","FromSpawner":true}"""));
        Assert.That(saved["Touchables"]!.ToJsonString(), Is.EqualTo("""[{"Tag":"Mushroom","Setting":""}]"""));
        // The ball marked FromSpawner is in the file but is not placed again.
        Assert.That(Map.EnvObjects, Has.Count.EqualTo(4));

        // An unknown prefab is passed over. The ball's entry has no FromSpawner mark, so it is
        // placed and joins its set, with X brought back from 500 to 11 and its height to the
        // floor.
        Map.PlaceObjects(RecordJson.Read<HabitatSaveData>(
            """{"Objects":[{"Prefab":"Gone"},{"Prefab":"Ball","Spawner":"Pearls","Position":{"x":500,"y":9,"z":0}}]}"""));
        Assert.That(Map.GetSpawnCount("Pearls"), Is.EqualTo(1));
        AssertNear(PlaceOf(Map.EnvObjects[4]), new(11, 0, 0));
    }

    [Test]
    public void FlatThingsAreOrderedByTheirDepth()
    {
        var thing = Spawn("""
            <EnvObject spriteOrderManager="true" /><Sprite order="7" />
            <Node><Sprite order="9" /></Node>
            <Node><Sprite order="2" enabled="false" /></Node>
            """);
        // The steps are uneven: the first half unit in front of the wall adds 10, the next two add
        // 15 each.
        foreach (var (beforeTheWall, order) in new[] { (0, 0), (0.5f, 10), (1, 25), (1.5f, 40), (2.5f, 60) })
        {
            thing.Get<EnvObject>().SetObjectPosition(new(0, 0, 4 - beforeTheWall));
            // The child's order was 2 above the root's, 9 against 7, and that distance is kept;
            // the disabled sprite gets the root's order.
            Assert.That(thing.FindAll<Sprite>().Select(sprite => sprite.Order), Is.EqualTo([order, order + 2, order]));
        }

        var prop = Spawn("""<EnvSorter /><Node active="false"><Sprite /><SortChild relativeSort="3" /></Node>""",
            """position="0 0 3" """);
        prop.ZPositionSet(5);
        prop.Get<EnvSorter>().UpdatePosition();
        // At depth 3 it is 1 in front of the wall, which gives 25, and the relative sort adds 3.
        Assert.That(prop.FindInChildren<Sprite>(evenInactive: true)!.Order, Is.EqualTo(28),
            "behind the wall it keeps the order that it had");

        var scenery = Spawn("""
            <EnvironmentSorter /><Sprite />
            <Node position="0 0 2"><Sprite /></Node>
            <Node active="false"><Sprite order="3" /></Node>
            """);
        scenery.Get<EnvironmentSorter>().Environment = Map;
        scenery.Get<EnvironmentSorter>().SortObjects();
        // Four units before the wall give 100 and two give 50. The inactive sprite keeps its 3,
        // unlike the prop's inactive child above.
        Assert.That(scenery.FindAll<Sprite>(evenInactive: true).Select(sprite => sprite.Order), Is.EqualTo([100, 50, 3]));
    }

    [Test]
    public void AShadowThatHasFadedOutStaysSoAndOutlivesOthers()
    {
        var shadow = Ball.ShadowManager!;
        var darkest = shadow.Sprite.Color.A;
        shadow.FadeShadow(fadeIn: false, 0.5f);
        Small.ShadowManager!.FadeShadow(fadeIn: false, 0.5f);
        // Small leaves while its shadow is still fading, which must not stop the ball's fade.
        Small.RemoveFromScene();
        Yard.Advance(0.6f);
        Ball.SetObjectPosition(new(-4, 2.5f, 3));
        shadow.UpdateShadow(loose: false);
        AssertNear(shadow.Target, new(-4, 1.5f, 3));
        // An update moves the shadow but must not make it visible again.
        Assert.That(shadow.Sprite.Color.A, Is.Zero);

        shadow.FadeShadow(fadeIn: true, 0.1f);
        Yard.Advance(0.2f);
        shadow.UpdateShadow(loose: false);
        // The ball is 1 above the shadow's target, 2.5 against 1.5, and at that height the shadow
        // has half its full strength.
        Assert.That(shadow.Sprite.Color.A, Is.EqualTo(darkest / 2).Within(0.01f));

        shadow.Sprite.Node.LocalScale = Vector3.Zero;
        shadow.UpdateShadow(loose: true);
        AssertNear(shadow.DropTarget!.Node.LocalScale, shadow.FootPrint * 0.5f);
    }
}
