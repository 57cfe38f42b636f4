/*
 * Checks toys that follow the calendar and toys that grow back or change when they are used. Each
 * test gets a new game from Begin, which End disposes of. Most toys come from Spawn, which brings
 * the game to the yard before it creates one, so a test that depends on the date sets the clock
 * first. Time passes when a test advances the game, which makes the waits for regrowth exact.
 */
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.WorldProps.Seasons;

namespace Pelmora.Tests.WorldProps;

public sealed class SeasonalToyTests
{
    private HeadlessGame _game = null!;

    [SetUp]
    public void Begin() => _game = new();

    [TearDown]
    public void End() => _game.Dispose();

    [TestCase(6, "", TestName = "In summer the street has no seasonal toys")]
    [TestCase(9, "pumpkins", TestName = "In autumn pumpkins are plain")]
    [TestCase(10, "pumpkins faces cauldron", TestName = "At Halloween pumpkins have faces")]
    [TestCase(12, "lights icicles", TestName = "In December there are lights and icicles")]
    public void EachInItsSeason(int month, string expected)
    {
        _game.App.Clock.SetUtc(new(2027, month, 20, 10, 0, 0, DateTimeKind.Utc));
        // Each entry below pairs a word with a test of what is present. Pumpkins and faces are
        // separate, so plain pumpkins in September give just the first word.
        var street = Spawn<Node>("StreetSeasons");
        (string Name, bool IsThere)[] toys =
        [
            ("pumpkins", street.FindAll<Pumpkin>().Count > 0),
            ("faces", street.FindAll<Pumpkin>()
                .Any(pumpkin => pumpkin.PumpkinRenderer.Materials[0].GetFloat("_FaceDelete") == 0)),
            ("cauldron", street.FindAll<HalloweenCauldron>()
                .Any(pot => pot.Meshes.Count(brew => brew.Enabled) == 1 && pot.Particles[pot.CurrentColor].IsEmitting)),
            ("lights", street.FindAll<HolidayLights>().Count > 0),
            ("icicles", street.FindAll<Icicle>().Any(icicle => !icicle.IcicleGrowing.Living.IsEmpty)),
        ];
        // The words keep the order of the array, so the expected text must list them in that order
        // too.
        Assert.That(string.Join(' ', toys.Where(toy => toy.IsThere).Select(toy => toy.Name)), Is.EqualTo(expected));
    }

    [TestCase(10)]
    [TestCase(12)]
    public void NoneStandsBeforeAPictureOfTheChild(int month)
    {
        _game.App.Clock.SetUtc(new(2027, month, 20, 10, 0, 0, DateTimeKind.Utc));
        _game.StartInWorld(District.MainStreet);
        // Looks at each picture from 17 places, 8 to the left through 8 to the right, and counts
        // as cover just what belongs to a TimedObject. Each hit becomes a line that names the
        // canvas and the offset.
        var hidden =
            from canvas in SceneTree.Current.FindAll<WorldCanvas>()
            let picture = canvas.Node.Position
            from aside in Enumerable.Range(-8, 17)
            where Renderer.Current.IsCovered(
                District.MainStreet.Landing with { X = picture.X + aside }, picture,
                node => node.FindInParents<TimedObject>() != null)
            select $"{canvas.CanvasId} from {aside} beside it";
        Assert.That(hidden, Is.Empty);
    }

    [Test]
    public void AStackGrowsAgainOnlyWhenAllItsPumpkinsAreSmashed()
    {
        var pumpkins = Spawn<NestedPumpkins>("PumpkinStack").Pumpkins;
        int Shown() => pumpkins.Count(pumpkin => pumpkin.PumpkinRenderer.Enabled);

        // Two of the three are smashed, out of order, and the wait shows that neither returns
        // while the last still stands.
        pumpkins[2].SmashPumpkin();
        pumpkins[0].SmashPumpkin();
        _game.Advance(4);
        Assert.That(Shown(), Is.EqualTo(1));
        pumpkins[1].SmashPumpkin();
        // They come back one after another: two are there 0.6 seconds after the delay, and the
        // third by 1.0.
        _game.Advance(pumpkins[0].GrowDelay + 0.6f);
        Assert.That(Shown(), Is.EqualTo(2));
        _game.Advance(0.4f);
        Assert.That(Shown(), Is.EqualTo(3));
    }

    [Test]
    public void PicksGoRoundThePatchAndSpareWhatStillGrows()
    {
        var patch = Spawn<VegetablePatch>("VegetableBed");
        int Ready() => patch.Vegetables.Count(vegetable => vegetable.IsReady);

        patch.Pick();
        _game.Advance(4);
        // The one picked first is still growing after these 4 seconds.
        Assert.That(Ready(), Is.EqualTo(4));
        // Each pick must lower the count by exactly one; a pick spent on a vegetable that still
        // grows would leave it unchanged.
        for (var left = 3; left >= 0; left--)
        {
            patch.Pick();
            Assert.That(Ready(), Is.EqualTo(left));
        }

        _game.Advance(6.2f);
        Assert.That(Ready(), Is.EqualTo(4));
    }

    [Test]
    public void OnlyIciclesThatHaveGrownDropAndNewOnesCome()
    {
        var ledge = Spawn<IcicleLedge>("IcyArch");
        (ledge.TimeToNextDropMin, ledge.TimeToNextDropMax) = (0, 0);
        for (var round = 0; round < 3; round++)
        {
            _game.Until(() => ledge.Node.Get<Engine.Physics.Collider>().Enabled);
            _game.Advance(0.2f);
            // The array is filled before the drop, because a lazy query would be evaluated
            // afterwards, when these icicles no longer hang.
            var hanging = ledge.Icicles.Where(icicle => !icicle.IcicleHanging.Living.IsEmpty).ToArray();
            ledge.DropStart();
            _game.Advance(0.2f);
            // Without the check for emptiness, a round in which nothing hung and nothing dropped
            // would pass.
            Assert.That(ledge.Icicles.Where(icicle => !icicle.IcicleDropping.Living.IsEmpty), Is.EqualTo(hanging).And.Not.Empty);
        }
    }

    [Test]
    public void AllStringsOfLightsChangeTogetherAndComeRoundToTheFirstSwatch()
    {
        var lights = Spawn<HolidayLights>("HolidayString");
        // Made straight from the template, since another call of Spawn would start the yard again.
        var other = Assets.Current.Find<Template>("HolidayString")!.Spawn<HolidayLights>().LightGroup.Get<Engine.Drawing.Model>();

        var shown = Enumerable.Range(0, 4).Select(_ =>
        {
            // One string is advanced and the other is read, which shows that they share their
            // colour. Steps of 0.25 wrap at 1, so 0.875 is followed by 0.125.
            lights.AdvanceColor();
            return other.Materials[0].GetFloat("_SwatchOffset");
        }).ToArray();
        Assert.That(shown, Is.EqualTo(new[] { 0.375f, 0.625f, 0.875f, 0.125f }));
    }

    private T Spawn<T>(string template) where T : class
    {
        _game.Start("Yard");
        _game.Until(() => Launch.IsShowing("Yard") && Launch.IsIdle);
        // The sounds are loaded to the end before the toy is created, so it does not start without
        // them.
        var loading = Managers.SoundManager.Run(Managers.SoundManager.LoadAudioBundle("audio/world/shared_world_sounds"));
        _game.Until(() => !loading.Running);
        var node = Assets.Current.Find<Template>(template)!.Spawn();
        _game.Advance(0.2f);
        // A request for Node gets the spawned node itself; other types are looked up on it.
        return node as T ?? node.Get<T>();
    }
}
