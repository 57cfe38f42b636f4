/*
 * Checks what the world remembers of toys, lamps and patterns, and when it writes it down.
 * Creating a scene named World switches remembering on, so most tests do that before adding or
 * spawning the component under test. Entries with PersistToDisk go to the save file, others to
 * WorldMemory. Time is then advanced, or the game closed, and the stored values are read.
 */
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.World.Maps;

public sealed class PersistenceTests : InTheYard
{
    private const string Lamp = """
        <Swappable id="Lamp" persistToDisk="true" objects="#Red, #Green, #Blue" swapSounds="World_Flower, World_Cloud" effect="WaterSplash" />
        <Node name="Red" /><Node name="Green" /><Node name="Blue" />
        """;

    private static WorldSaveFile Saved => Managers.SaveManager.WorldSave;

    [Test]
    public void AToyIsRememberedWhereItRests()
    {
        SceneTree.Current.Create("World");
        // The entry must exist before the component is added, as the ball is moved to it within
        // the next two steps.
        Saved.AddWorldVectorEntry("Ball", new(0, 0, -2));
        Ball.Node.Add(new PersistentWorldPositionEnvObj { EnvObj = Ball, PersistToDisk = true });
        Ball.Node.Add(new PersistentWorldRotation { Id = "BallTurn" });
        Yard.Step(2);
        AssertNear(Ball.ShadowManager!.Target, new(0, 0, -2));

        PickUp(Ball);
        MoveTo(new(-1, 0, -2), restSteps: 180);
        // Three seconds' worth of holding still is no rest: the old place stands until the ball is
        // let go and lands.
        AssertNear(Saved.GetWorldVectorForId("Ball"), new(0, 0, -2));
        Ball.Node.WorldAngles = new(0, 45, 0);
        LetGo(2);
        AssertNear(Saved.GetWorldVectorForId("Ball"), new(-1, 0, -2));
        AssertNear(Managers.SaveManager.WorldMemory.GetWorldVectorForId("BallTurn"), new(0, 45, 0));
        // The turn was added without PersistToDisk, so it is in memory and not in the file.
        Assert.That(Saved.HasVectorEntryForId("BallTurn"), Is.False);
    }

    [Test]
    public void AToyThatStillFallsWhenTheGameClosesIsRememberedWhereItLands()
    {
        SceneTree.Current.Create("World");
        Ball.Node.Add(new PersistentWorldPositionEnvObj { EnvObj = Ball, PersistToDisk = true });
        Yard.Step(2);
        PickUp(Ball);
        MoveTo(new(-1, 0, -2), restSteps: 180);
        LetGo(0.1f);
        Assert.That(Ball.IsFalling);
        Lifecycle.Current.Close();
        // The height is 0 and not that of the ball in mid-air, so closing stores the landing
        // place.
        AssertNear(Saved.GetWorldVectorForId("Ball"), new(-1, 0, -2));
    }

    [Test]
    public void AVariantIsRememberedInTheWorldOnly()
    {
        // Names the children that are active and not destroyed, which includes an effect while it
        // plays.
        static string Shown(Node lamp) =>
            string.Join(' ',
                lamp.Children.Where(child => child is { IsActive: true, IsDestroyed: false }).Select(child => child.Name));
        Saved.AddWorldIntEntry("Lamp", 5);
        // Without the World scene the stored number is ignored and no variant is hidden.
        Assert.That(Shown(Spawn(Lamp)), Is.EqualTo("Red Green Blue"));

        SceneTree.Current.Create("World");
        var lamp = Spawn(Lamp);
        // Three variants have indices 0 to 2; the stored 5 lies beyond them and shows the last.
        // The swap then goes round to 0.
        Assert.That(Shown(lamp), Is.EqualTo("Blue"));
        lamp.Get<Swappable>().OnSwap();
        Assert.That(Shown(lamp), Is.EqualTo("Red WaterSplash"));
        Yard.Advance(0.6f);
        Assert.That((Shown(lamp), Saved.GetWorldIntForId("Lamp")), Is.EqualTo(("Red", 0)));
        Assert.That(Yard.Sounds, Has.Some.StartsWith("World_Flower"));
    }

    /// <summary>
    /// The end month is exclusive: 5 lies within 3 to 6, but 6 does not. Without the reward the
    /// season does not matter.
    /// </summary>
    [TestCase(true, 5, "World_Moon")]
    [TestCase(true, 6, "World_Glow")]
    [TestCase(false, 5, "World_Glow")]
    public void APatternIsOfferedWhenItIsEarnedAndInSeason(bool isEarned, int month, string shown)
    {
        SceneTree.Current.Create("World");
        Yard.App.Clock.SetUtc(new(2026, month, 20));
        if (isEarned)
            SaveUtil.Events.EarnReward("Gift");
        var flag = Spawn("""
            <Model mesh="YardBlock" />
            <TextureSwappable id="Flag" alwaysUnlockedTextures="World_Glow">
              <Renderers><Renderers renderer="#Thing" materialPositions="0, 9" /></Renderers>
              <UnlockableTextures>
              <UnlockableTexture rewardId="Gift" texture="World_Moon" isSeasonal="true" startMonthInclusive="3" endMonthExclusive="6" /></UnlockableTextures>
            </TextureSwappable>
            """);
        // A click moves on to the next texture on offer; with the gift's left out, that is the one
        // that is always unlocked.
        flag.Get<TextureSwappable>().OnClick();
        Assert.That(flag.Get<Model>().Materials[0].GetTexture("_MainTex"),
            Is.SameAs(Engine.Content.Assets.Current.Find<Texture>(shown)));
    }
}
