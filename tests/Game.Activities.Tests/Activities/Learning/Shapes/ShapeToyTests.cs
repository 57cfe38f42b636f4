/*
 * Spawns toys from the loaded inventory in a small window without the rest of the game, and checks
 * how they are filled, coloured and animated. Begin builds a new game for each test and waits for
 * the toys and sounds to load, which SetUp relies on. DropTarget finds the part that would take a
 * shape, Fill completes a whole toy, and Difference compares pictures of the window to tell
 * whether anything has moved.
 */
using System.Numerics;
using Pelmora.Activities.Learning.Shapes;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Activities.Learning.Shapes;

/// <summary>The toys of the shapes game, in a view that is ten units high.</summary>
public sealed class ShapeToyTests
{
    private static readonly Color Red = Color.Hex("EE3340");

    private HeadlessGame _game = null!;
    private Camera _camera = null!;

    [SetUp]
    public void Begin()
    {
        _game = new(400, 300);
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        var sounds = _game.Add<SoundManager>();
        var inventory = _game.Add<Inventory>();
        // Both loads run while the game steps, so the loop below must see them finished before a
        // toy can be fetched.
        FrameTask[] loads =
            [inventory.Run(inventory.LoadType(InvType.ShapeObject)), sounds.Run(sounds.LoadAudioBundle("audio/learning"))];
        _game.Until(() => !loads.Any(load => load.Running));
        _camera = new Node("Camera") { Position = new(0, 0, -10) }.Add<Camera>();
        (_camera.IsOrthographic, _camera.Size, _camera.Background) = (true, 5, Color.Hex("CFEFFB"));
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void EveryToyIsFilledSpeaksAndComesAlive(
        [Values("Boat", "Butterfly", "Crayon", "Fish", "House", "Owl", "Robot", "Rocket", "Snowman", "Train")] string name)
    {
        // The empty window, taken before the toy is spawned, shows later whether the toy has left
        // the screen.
        var nothing = _game.Look().GetPixels();
        var toy = SetUp(name);
        var ends = 0;
        SoundId[] spoken = [];
        toy.Named += lines => spoken = lines;
        toy.AnimationCompleted += () => ends++;

        // Five shapes fill the row below the toy, and only shapes with a spoken name are ever asked for.
        Assert.That(toy.GetRequiredShapes(), Has.Length.InRange(3, 5).And.Unique.And.All.LessThan(ShapesType.Star));
        foreach (var part in toy.Parts)
        {
            var target = part.ColliderRef.Bounds;
            Assert.That(MathF.Min(target.Size.X, target.Size.Y), Is.AtLeast(1.2f), $"{part.ColliderRef} is too small to hit");
            // The view reaches 5 units up and down from the middle. A part centred at -3 may be 2
            // high, as it then ends at 4.0, but with a height of 2.4 it would end at 4.2 and fail.
            Assert.That(MathF.Abs(target.Center.Y) + target.Size.Y / 2, Is.AtMost(4.1f),
                $"{part.ColliderRef} reaches into the row");
            // A shape dropped at the middle of its part must find that part, even where colliders
            // overlap.
            Assert.That(DropTarget(toy, part.ShapePos.Position, part.Shape), Is.SameAs(part.ColliderRef));
            Assert.That(toy.GetShapePartPosition(part.ColliderRef), Is.SameAs(part.ShapePos));
        }

        var built = Fill(toy);
        // The two short steps catch a flicker in the first frames, and the long one brings the
        // wait to 1.9 seconds.
        foreach (var seconds in new[] { 0.02f, 0.02f, 1.86f })
        {
            _game.Advance(seconds);
            Assert.That(Difference(built), Is.LessThan(0.001f), "the figure waits just as it was built");
        }

        // The picture has not changed, yet the sprites of the parts are off: the animated figure
        // has taken their place unseen.
        Assert.That(toy.Parts.SelectMany(part => part.Parts).Where(sprite => sprite.Enabled), Is.Empty);
        _game.Advance(2);
        Assert.That(Difference(built), Is.GreaterThan(0.02f), "it moves");
        // Half a second later, the payment takes it away.
        _game.Until(() => toy.FigureAnimator.CurrentState().NormalizedTime > 0.99f, 0.55f);
        // At 99 percent of the animation the window must be empty for a toy that moves off the
        // screen, and must not be for any other. The end has not been reported yet.
        Assert.That(Difference(nothing) == 0, Is.EqualTo(toy.AnimateOffScreen), "it has left by itself");
        Assert.That(ends, Is.Zero);

        _game.Advance(1);
        Assert.That((ends, toy.FigureMesh.Enabled), Is.EqualTo((1, !toy.AnimateOffScreen)));
        // The Owl is the one name here that begins with a vowel, so its sentence needs "an".
        var outcome = name == "Owl" ? "Shapes_Step2_OutcomeAn" : "Shapes_Step2_Outcome";
        Assert.That(spoken, Is.EqualTo(new SoundId[] { outcome, $"Shapes_Obj_{name}", "Shapes_Step2_End" }));
        Assert.That(_game.Sounds, Has.One.EqualTo($"Shapes_Solution_{name}"));
    }

    [Test]
    public void APartIsFilledOnlyOnceAndOnlyByItsOwnShape()
    {
        var toy = SetUp("House");
        var roof = toy.Parts.Single(part => part.Shape == ShapesType.Triangle);
        var place = toy.GetAnyShapePartPosition(ShapesType.Triangle)!.Position;
        Assert.That(DropTarget(toy, place, ShapesType.Circle), Is.Null);
        Assert.That(toy.GetAnyShapePartPosition(ShapesType.Heart), Is.Null);

        // The roof is completed as many times as the toy has parts. If repeats counted, the last
        // call would report a finished toy and return true.
        foreach (var _ in toy.Parts)
            Assert.That(toy.CompleteObjectPart(roof.ColliderRef), Is.False);

        Assert.That(DropTarget(toy, place, ShapesType.Triangle), Is.Null);
        Assert.That(toy.Parts.Where(part => !part.Outline.Enabled), Is.EqualTo(new[] { roof }));
        Assert.That(toy.Parts.Where(part => part.Parts.Any(sprite => sprite.Enabled)), Is.EqualTo(new[] { roof }));
    }

    [Test]
    public void OutlinesTakeTheFirstColourOfTheirShapeAndStayPaleInside()
    {
        var toy = SetUp("House");
        var roof = toy.Parts.Single(part => part.Shape == ShapesType.Triangle);
        var wall = toy.Parts.Single(part => part.Shape == ShapesType.Square);
        var before = roof.Outline.Color;

        // Square is listed twice and must take Red, the first; Triangle is not listed and must
        // keep the colour it had.
        toy.SetShapeOutlineColors([new(ShapesType.Square, Red), new(ShapesType.Square, Color.White)]);

        Assert.That((wall.Outline.Color, roof.Outline.Color), Is.EqualTo((Red, before)));
        // A point well within the wall, away from its middle.
        var inside = wall.ShapePos.Position + new Vector3(1.3f, -1, 0);
        // The window is 400 by 300 pixels at 30 pixels a unit, so a unit is 30/400 = 0.075 of its
        // width and 30/300 = 0.1 of its height, counted from the centre at 0.5.
        var seen = Color.Hex(_game.ColorAt(0.5f + inside.X * 0.075f, 0.5f + inside.Y * 0.1f));
        // Pale red has much green but less than red. The full colour fails with a green of 0.2,
        // white fails because both are equal, and the bluish background because its green exceeds
        // its red.
        Assert.That(seen.G, Is.InRange(0.8f, seen.R - 0.05f));
    }

    /// <summary>
    /// Alpha does not count, so the first colour still matches; a single step of blue or another
    /// shape makes the two differ.
    /// </summary>
    [TestCase(ShapesType.Oval, "EE334020", ExpectedResult = true)]
    [TestCase(ShapesType.Oval, "EE3341", ExpectedResult = false)]
    [TestCase(ShapesType.Circle, "EE3340", ExpectedResult = false)]
    public bool LooksLikeARedOval(ShapesType shape, string color) =>
        new ShapeColorSetting(ShapesType.Oval, Red).Equals(new(shape, Color.Hex(color)));

    private static ShapesObject SetUp(string name)
    {
        var toy = Managers.Inventory.GetItem<ShapeObjectItem>(InvType.ShapeObject, name)!.ObjectPrefab!.Spawn<ShapesObject>();
        toy.Setup();
        return toy;
    }

    private static Collider? DropTarget(ShapesObject toy, Vector3 place, ShapesType shape)
    {
        var hits = new RayHit[16];
        // A ray without direction or length tests a single point. Up to 16 colliders are looked
        // at, and SingleOrDefault gives null if none takes the shape but throws if two do.
        var count = FlatWorld.Current.RayAll(new(place.X, place.Y), default, hits, 0);
        return hits.Take(count).Select(hit => hit.Collider).SingleOrDefault(collider => toy.IsObjectPartMatch(collider, shape));
    }

    /// <summary>Fills every part at the end of a frame, as a dropped shape does, and gives the picture of the whole.</summary>
    private byte[] Fill(ShapesObject toy)
    {
        byte[]? built = null;
        toy.Run(Drop());
        _game.Until(() => built != null);
        return built!;

        IEnumerator<Step> Drop()
        {
            yield return Step.EndOfFrame;
            // Only the call for the last part may return true, since that one completes the toy.
            foreach (var part in toy.Parts)
                Assert.That(toy.CompleteObjectPart(part.ColliderRef), Is.EqualTo(part == toy.Parts[^1]));
            // Taken in the same frame as the last part, before the toy has had time to move.
            built = _game.Look().GetPixels();
        }
    }

    /// <summary>The share of the window that clearly differs from an earlier picture.</summary>
    private float Difference(byte[] earlier) =>
        earlier.Zip(_game.Look().GetPixels()).Count(pair => Math.Abs(pair.First - pair.Second) > 40) / (float)earlier.Length;
}
