/*
 * Tests the toys of the crafting workshop: their data, painting, touch, saved designs and the
 * dinosaur's animations. Each test makes its own HeadlessGame. Stage clears the scene and sets up
 * a camera of known size, so that Seen can turn a place in the world into a pixel. Started boots
 * the whole game for tests that work with the save, and Remember puts a design there before the
 * toy is spawned. Spawn applies a test's settings before the toy's first step.
 */
using System.Numerics;
using Pelmora.Activities.Lab.Crafting;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Activities.Lab;

public sealed class CraftableTests
{
    /// <summary>
    /// Seen answers with exactly one of these three, so pixels can be compared for equality.
    /// </summary>
    private static readonly Color Red = new(1, 0, 0);
    private static readonly Color Green = new(0, 1, 0);
    private static readonly Color Blue = new(0, 0, 1);

    [Test]
    public void DataAndTemplatesAgree()
    {
        using var game = new HeadlessGame();
        var data = RecordJson.Read<CraftingData>(Assets.Current.Find<TextAsset>("CraftingData")!.Text);
        Assert.That(data.Craftables.Select(kind => kind.Id),
            Is.EquivalentTo("Dinosaur Rocket Kite Spaceship Planet Robot HotAirBalloon JungleFace Shoe Backpack".Split(' ')));
        // Part ids must be unique across all toys, not just within one.
        Assert.That(data.Craftables.SelectMany(kind => kind.Sections).SelectMany(section => section.Parts)
            .Select(part => part.Id), Is.Unique);

        foreach (var kind in data.Craftables)
        {
            var toy = game.Spawn(kind.PrefabName).Get<Craftable>();
            game.Step();
            // A number after the id names a copy, so "Rocket2" must still lead to the kind
            // "Rocket".
            Assert.That((toy.Id, data.GetCraftable(kind.Id + "2")), Is.EqualTo((kind.Id, kind)));
            Assert.That(kind.SaveId, Does.StartWith("craft_"));
            Assert.That(toy.Sections.Count(section => section.IsMain), Is.EqualTo(1), kind.Id);
            // The comparison keeps order, so data and template must list the same sections and
            // parts in the same sequence.
            Assert.That(
                toy.Sections.SelectMany(section => section.Parts.Select(part => (section.ID, part.ID))),
                Is.EqualTo(kind.Sections.SelectMany(section => section.Parts.Select(part => (section.Id, part.Id)))));
            foreach (var section in toy.Sections)
            {
                Assert.That(Shown(section), Is.EqualTo(section.CurrentPartId));
                foreach (var part in section.Parts)
                    CheckPart(toy, section, part);
            }

            // Switched off so that its colliders do not catch the rays meant for the next toy.
            toy.Node.IsSwitchedOn = false;
        }
    }

    [Test]
    public void PaintRunsDownOneCopyAlone()
    {
        using var game = Stage(new(160, 100));
        var (left, right) = (Spawn(game, "Rocket", x: -1.6f), Spawn(game, "Rocket", x: 1.6f));
        game.Advance(1);
        // Laid on at once, so that the red that follows dissolves over a known colour.
        left.GetSection("Body")!.SetColor(Green, allowOverride: true, doDissolve: false);
        left.GetSection("Body")!.SetColor(Red, allowOverride: true, doDissolve: true);

        game.Advance(0.37f);
        // After 0.37 s the upper place is red and the lower one still green, so the paint runs
        // from top to bottom.
        Assert.That((Seen(game, -1.6f, 0.4f), Seen(game, -1.6f, -0.4f)), Is.EqualTo((Red, Green)));
        game.Advance(0.6f);
        // At 0.97 s the red has reached the lower place, while the second rocket keeps its blue.
        // Copies must not share the state of their materials.
        Assert.That((Seen(game, -1.6f, -0.4f), Seen(game, 1.6f, 0)), Is.EqualTo((Red, Blue)));
        Assert.That((left.MainColor, right.MainColor), Is.EqualTo((Red, right.Sections[0].DefaultColor)));
    }

    [Test]
    public void TheDrawingComesFromTheLeft()
    {
        using var game = Stage(new(160, 100));
        var rocket = Spawn(game, "Rocket");
        game.Advance(1);
        rocket.SetTexture(Sheet(Red));
        // Setting the texture alone shows nothing. The drawing appears only through Paint.
        Assert.That(Seen(game, -0.35f, 0), Is.EqualTo(Blue));

        rocket.Paint();
        game.Advance(1.5f);
        // Halfway through, the left side shows the red sheet and the right side is still blue. The
        // right follows by 3.1 s.
        Assert.That((Seen(game, -0.35f, 0), Seen(game, 0.35f, 0)), Is.EqualTo((Red, Blue)));
        game.Advance(1.6f);
        Assert.That(Seen(game, 0.35f, 0), Is.EqualTo(Red));
    }

    /// <summary>
    /// Switching on gives 1 - 0.8 * progress, so 0.5 shows 0.6, and a progress of 2 is held at 1
    /// and shows 0.2. Switching off runs back from 0.2 to 1.
    /// </summary>
    [TestCase(true, 0.5f, 0.6f)]
    [TestCase(true, 2f, 0.2f)]
    [TestCase(false, 0f, 0.2f)]
    [TestCase(false, 1f, 1f)]
    public void AllButTheMainSectionAreDimmedForAWhile(bool on, float progress, float shown)
    {
        using var game = new HeadlessGame();
        var rocket = Spawn(game, "Rocket");
        // Full red everywhere makes the red channel of a material equal to its brightness.
        foreach (var section in rocket.Sections)
            section.SetColor(Red, allowOverride: true, doDissolve: false);

        rocket.FadeMainHighlight(on, progress);

        Assert.That(rocket.Sections.Select(section => section.Parts[0].Renderers[0]!.Materials[0].GetColor("_Color").R),
            Is.EqualTo(new[] { 1, shown, shown, shown }).Within(0.001f));
        // Dimming touches only the materials. What would be saved keeps the full colour.
        Assert.That(new CraftableSaveData(rocket).Sections.Select(section => section.Color), Has.All.EqualTo("FF0000FF"));
    }

    [Test]
    public void WhatIsNotDrawnOnTurnsPaleAndNotBlack()
    {
        using var game = Stage(new(160, 100));
        var rocket = Spawn(game, "Rocket");
        game.Advance(1);
        rocket.FadeMainHighlight(on: true, 1);
        // The nose lies 0.9 above the middle of a view 4 high, which is 0.725 of its height.
        var nose = Color.Hex(game.ColorAt(0.5f, 0.5f + 0.9f / 4));
        // A colour that was only darkened would leave some channel low, so all three must be
        // raised.
        Assert.That(new[] { nose.R, nose.G, nose.B }, Has.All.GreaterThan(0.4f));
    }

    [Test]
    public void GlassStaysAsClearAsItIsAndItsSparksTakeThePaint()
    {
        using var game = new HeadlessGame();
        // The tint carries an alpha of 0.25, which painting must keep while it replaces the
        // colour.
        game.Write("Glass.glsl", "uniform vec4 _ColorTint = vec4(1, 1, 1, 0.25);\nvec4 paint() { return _ColorTint; }");
        game.Write("GlassMaterial.xml", """<Material shader="Glass" />""");
        // The bulb names one material but the part asks for indices 0 and 3, so an index without a
        // material has to be tolerated.
        game.Write("Craftable_Lamp.xml", """
            <Node>
              <Craftable><Sections><Section defaultColor="FF0000">
                <Parts><Part renderers="#Bulb" materialIndex="0, 3" particles="#Bulb" /></Parts>
              </Section></Sections></Craftable>
              <Node name="Bulb"><Model materials="GlassMaterial" /><Particles /></Node>
            </Node>
            """);

        var part = Spawn(game, "Lamp").Sections[0].Parts[0];

        // One colour each from the material, the particles and the part. All must be red with the
        // alpha of the glass.
        Color[] colors = [part.Renderers[0]!.Materials[0].GetColor("_ColorTint"), .. part.Particles[0].Colors, part.Color];
        Assert.That(colors, Has.Length.EqualTo(3).And.All.EqualTo(Red.WithAlpha(0.25f)));
    }

    [Test]
    public void ADragTurnsItAndPaintsNothing()
    {
        using var game = Stage(new());
        var rocket = Spawn(game, "Rocket");
        // Both callbacks record into these, which shows whether a gesture was taken as a tap or as
        // a drag.
        var (tapped, dragged) = (new List<string>(), Vector2.Zero);
        (rocket.IsRotating, rocket.CanRotate) = (true, true);
        rocket.OnSelectPartCallback = (_, section) => tapped.Add(section.ID);
        rocket.OnDragCallback = movement => dragged += movement;

        game.Drag(0.3f, new(0.46f, 0.5f), new(0.54f, 0.5f));
        var angle = rocket.Node.LocalAngles.Y;
        // A finger moving right arrives as a negative turn about the y axis, with next to nothing
        // about x.
        Assert.That(new[] { dragged.X, dragged.Y }, Is.EqualTo(new[] { 0f, -190 }).Within(15));
        Assert.That(tapped, Is.Empty);
        game.Advance(0.8f);
        // The turning by itself rests after a drag: nothing moves in the first 0.8 s, and about 10
        // degrees have been added after 2 s.
        Assert.That(rocket.Node.LocalAngles.Y, Is.EqualTo(angle));
        game.Advance(1.2f);
        Assert.That(rocket.Node.LocalAngles.Y - angle, Is.EqualTo(10).Within(1.5f));

        // The point at 0.72 of the height is 0.88 above the middle, on the nose, and the second
        // tap lands on the body.
        game.Tap(0.5f, 0.72f);
        game.Tap(0.5f, 0.5f);
        Assert.That(string.Join(' ', tapped), Is.EqualTo("Nose Body"));
    }

    [Test]
    public void WhatHasAFaceNeverTurnsItsBackByItself()
    {
        using var game = new HeadlessGame();
        foreach (var id in new[] { "Robot", "Dinosaur", "Backpack", "Spaceship", "HotAirBalloon" })
        {
            // Rotation is asked for before the first step, and these toys must still keep their
            // default angles.
            var toy = Spawn(game, id, toy => toy.IsRotating = true);
            game.Advance(2);
            Assert.That(toy.Node.LocalAngles, Is.EqualTo(toy.DefaultRotation), id);
        }
    }

    [Test]
    public void DesignAndDrawingComeBackInTheWorld()
    {
        // The folder outlives the first game, so the second can only know the design from what was
        // written to disk.
        var folder = Directory.CreateTempSubdirectory("pelmora-test-").FullName;
        try
        {
            // The block disposes the first game before another one opens the same folder.
            using (var first = Started(folder))
            {
                // The suffix makes the saved id "Spaceship2", the name under which the second game
                // asks for it.
                var built = Spawn(first, "Spaceship", toy => toy.AdditionalSaveId = "2");
                built.GetSection("Pilot")!.SetActivePart("Spaceship_Pilot_Bunny");
                built.GetSection("Pilot")!.SetColor(Color.Hex("FF000080"), allowOverride: true, doDissolve: true);
                SaveUtil.Crafting.SaveCraftable(built);
                var saving = built.Run(Managers.SaveManager.SavePlayerRecord(SaveRecordType.Crafting, force: true));
                // Saving runs over several frames, so the game must go on until it has finished or
                // the file may be incomplete.
                first.Until(() => !saving.Running);
                ColoringSerialization.WriteJsonToDisk("{}", ColoringSerialization.GetColoringSavePath("craft_Spaceship2"));
                // The green thumbnail stands for the drawing. JPEG may shift its colour a little,
                // which does no harm as Seen picks the nearest pure one.
                SafeFile.Write(ColoringSerialization.GetThumbnailPath("craft_Spaceship2"), Sheet(Green).EncodeJpeg(90));
            }

            using var game = Stage(Started(folder));
            var ship = Spawn(game, "Spaceship", toy => (toy.Id, toy.IsInWorld) = ("Spaceship2", true), x: -1.6f);
            // This copy has no saved design and shows that the first one's does not spill over to
            // it.
            var other = Spawn(game, "Spaceship", toy => (toy.Id, toy.IsInWorld) = ("Spaceship1", true), x: 1.6f);
            game.Advance(1);

            var pilot = ship.GetSection("Pilot")!;
            Assert.That((Shown(pilot), pilot.Color.ToHex()), Is.EqualTo(("Spaceship_Pilot_Bunny", "FF000080")));
            Assert.That((ship.CompleteObjects[0].IsActive, Seen(game, -1.6f, 0.1f)), Is.EqualTo((true, Green)));
            Assert.That((other.HasSaveData, other.CompleteObjects[0].IsActive, Seen(game, 1.6f, 0.1f)),
                Is.EqualTo((false, false, Blue)));
        }
        finally
        {
            // The second game is disposed on leaving the try block, so it has ended before its
            // folder is deleted.
            Directory.Delete(folder, recursive: true);
        }
    }

    [Test]
    public void AnOldDesignKeepsWhatStillExists()
    {
        using var game = Started();
        // Three kinds of outdated entry: a section the rocket does not have, a part that does not
        // exist and a colour that cannot be read.
        Remember("""
            {"Id":"Rocket","Sections":[{"Id":"Wheels","PartId":"Big","Color":"FF0000FF"},{"Id":"Nose","PartId":"Gone","Color":"00FF00FF"},
            {"Id":"Fins","PartId":"Rocket_Fins_Legs","Color":"pink"}]}
            """);

        var rocket = Spawn(game, "Rocket");

        var (nose, fins) = (rocket.GetSection("Nose")!, rocket.GetSection("Fins")!);
        // The missing part falls back to the pointed nose, but the saved green is kept.
        Assert.That((Shown(nose), nose.Color), Is.EqualTo(("Rocket_Nose_Pointed", Green)));
        // The part still exists and is shown, while the unreadable colour gives way to the
        // default.
        Assert.That((Shown(fins), fins.Color), Is.EqualTo(("Rocket_Fins_Legs", fins.DefaultColor)));
        Assert.That(fins.GetPart(fins.CurrentPartId)!.Renderers[0]!.Bounds.Min.Y, Is.EqualTo(-1.25f).Within(0.02f),
            "it stands on the ground");
    }

    [Test]
    public void TheDinosaurHoldsThePoseOfItsLegsWhileItIsBuilt()
    {
        using var game = Started();
        var dino = (DinoCraftable)Spawn(game, "Dinosaur");

        dino.GetSection("Legs")!.SetActivePart("Dinosaur_Legs_Biped");
        // Taken right after the change of legs. An equal matrix a second later proves that the
        // pose is reached at once and then held.
        var head = dino.Node.FindNode("neck")!.WorldMatrix;
        game.Advance(1);

        Assert.That(dino.Animators.Select(animator => animator.CurrentClip()!.Name), Has.All.EqualTo("standUpright"));
        // While it is being built, the collider for clicks on the whole dinosaur must be off.
        Assert.That((dino.Node.FindNode("neck")!.WorldMatrix, dino.ClickCollider.Enabled), Is.EqualTo((head, false)));
    }

    [TestCase("Pillars")]
    [TestCase("Biped")]
    [TestCase("Flippers")]
    [TestCase("Shoes")]
    public void TheDinosaurStandsOnTheGround(string legs)
    {
        using var game = Started();
        var dino = (DinoCraftable)Spawn(game, "Dinosaur");
        dino.GetSection("Legs")!.SetActivePart("Dinosaur_Legs_" + legs);
        // The step lets the new legs take effect in the pose before anything is measured.
        game.Step();
        var models = dino.Sections.SelectMany(section => section.Parts).Where(part => part.PartObject!.IsActive)
            .Select(part => (Model)part.Renderers[0]!);
        // Measured on the corners as posed, because the animation moves the legs. The lowest one
        // must be at -1, whichever legs are worn.
        Assert.That(models.Min(model => model.CornersInPose().Min(corner => model.Node.ToWorld(corner).Y)),
            Is.EqualTo(-1).Within(0.03f));
    }

    [Test]
    public void ANewDinosaurShowsOffOnceAndThenTakesTurnsWithItsTricks()
    {
        using var game = Started();
        Remember("""{"Id":"Dinosaur","Sections":[{"Id":"Legs","PartId":"Dinosaur_Legs_Shoes","Color":"FF0000FF"}]}""");
        // This flag asks for one show. The first dinosaur uses it up, so the one spawned after it
        // merely stands.
        Managers.LocationManager.GetLocationStateSave("CraftingLocation").SetBool("TriggerAnimation", "Dinosaur", true);
        var dino = (DinoCraftable)Spawn(game, "Dinosaur", toy => toy.IsInWorld = true);
        var later = (DinoCraftable)Spawn(game, "Dinosaur", toy => toy.IsInWorld = true);
        game.Advance(1.2f);
        List<string> seen = [later.Animators[0].CurrentClip()!.Name, dino.Animators[0].CurrentClip()!.Name];

        // The first tap, about 5 s after spawning, still finds it standing half a second later.
        // The second is followed by a leap and the third by a dance, so the tricks alternate.
        foreach (var seconds in new[] { 4, 3, 8 })
        {
            game.Advance(seconds);
            dino.ClickCollider.Find<Touchable>()!.Tap(default, default);
            game.Advance(0.5f);
            seen.Add(dino.Animators[0].CurrentClip()!.Name);
        }

        Assert.That(string.Join(' ', seen), Is.EqualTo("standInShoes dance standInShoes leap dance"));
    }

    [Test]
    public void TheDinosaurCanBeTriedOutWithoutTheWorkshop()
    {
        using var game = new HeadlessGame();
        // Names("Legs") gives "#Legs0, #Legs1, #Legs2, #Legs3", references to the nodes that Nodes
        // writes for the same kind.
        string Names(string kind) => string.Join(", ", Enumerable.Range(0, 4).Select(i => $"#{kind}{i}"));
        string Nodes(string kind) =>
            string.Concat(Enumerable.Range(0, 4).Select(i => $"""<Node name="{kind}{i}"><Model mesh="PiecePad" /></Node>"""));
        game.Write("DinoTrial.xml", $"""
            <Node>
              <DinoPartSwapTest legs="{Names("Legs")}" tails="{Names("Tail")}" spines="{Names("Spine")}" heads="{Names("Head")}"
                umbrella="#Body3" bodyLong="#Body0" bodyMedium="#Body1" bodyShort="#Body2" animators="#A, #B, #C, #D, #E"
                idleTriggers="Stand, StandUpright, Lie, StandInShoes" idleBreakTriggersStandard="Stomp, Rear" idleBreakTriggersBiped="Roar, Hop"
                idleBreakTriggersShort="Flap, Wriggle" idleBreakTriggersShoes="Dance, Leap" />
              <Use template="DinoPiece" name="A" /><Use template="DinoPiece" name="B" /><Use template="DinoPiece" name="C" />
              <Use template="DinoPiece" name="D" /><Use template="DinoPiece" name="E" />
              {Nodes("Legs")}{Nodes("Tail")}{Nodes("Spine")}{Nodes("Head")}{Nodes("Body")}
            </Node>
            """);
        var trial = game.Spawn("DinoTrial").Get<DinoPartSwapTest>();
        // Lists the enabled models in tree order, then the clip of the last of the five animators,
        // after half a second for the changes to take hold.
        string Seen()
        {
            game.Advance(0.5f);
            var shown = trial.Node.FindAll<Model>().Where(model => model.Enabled).Select(model => model.Node.Name);
            return $"{string.Join(' ', shown)} {trial.Animators[4].CurrentClip()!.Name}";
        }

        // The tail and the head start at their last piece, and Body2 with the umbrella Body3 is
        // the short body.
        Assert.That(Seen(), Is.EqualTo("Legs0 Tail3 Spine0 Head3 Body2 Body3 stand"));
        // Each flag works like a button: one true moves one place, however many frames pass. Tail
        // and head wrap from 3 to 0.
        trial.AdvanceLegs = trial.AdvanceTail = trial.AdvanceSpine = trial.AdvanceHead = true;
        Assert.That(Seen(), Is.EqualTo("Legs1 Tail0 Spine1 Head0 Body0 standUpright"));
        // Only the head advances here, and Body0 gives way to Body1, so the body follows the head.
        // The upright legs take their trick from the biped list.
        trial.AdvanceHead = trial.IdleBreak = true;
        Assert.That(Seen(), Is.EqualTo("Legs1 Tail0 Spine1 Head1 Body1 roar"));
        // A second press goes on to the next trick of the same list.
        trial.IdleBreak = true;
        Assert.That(Seen(), Does.EndWith(" hop"));
    }

    /// <summary>It shows alone, a finger finds it among its neighbours, and paint reaches all that is meant to take it.</summary>
    private static void CheckPart(Craftable toy, Craftable.CraftableSection section,
        Craftable.CraftableSection.CraftablePart part)
    {
        section.SetActivePart(part.ID);
        section.SetColor(Red, allowOverride: true, doDissolve: false);
        var model = (Model)part.Renderers[0]!;
        // Sends a ray along z through every twentieth corner. One whose first hit belongs to this
        // section is enough, as neighbours may cover the rest.
        var isTouched = model.CornersInPose().Where((_, corner) => corner % 20 == 0).Any(corner =>
            PhysicsWorld.Current.Ray(model.Node.ToWorld(corner) with { Z = -5 }, Vector3.UnitZ) is { } hit
            && toy.GetSection(hit.Collider.Node) == section);
        // Materials with _TransitionRadius are the ones meant to be painted. The red ones must be
        // exactly these, and at least one.
        var painted = model.Materials.Where(material => material.GetColor("_Color") == Red);

        Assert.That((Shown(section), isTouched), Is.EqualTo((part.ID, true)));
        Assert.That(painted,
            Is.Not.Empty.And.EqualTo(model.Materials.Where(material => material.Has("_TransitionRadius"))), part.ID);
    }

    /// <summary>
    /// Two parts active at once would give two ids, so comparing with one id also proves that the
    /// part shows alone.
    /// </summary>
    private static string Shown(Craftable.CraftableSection section) =>
        string.Join(' ', section.Parts.Where(part => part.PartObject!.IsActive).Select(part => part.ID));

    /// <summary>
    /// Adds to the save of the running game, so it has to come after Started and before the toy is
    /// spawned.
    /// </summary>
    private static void Remember(string design) => SaveUtil.Crafting.Craftables.Add(RecordJson.Read<CraftableSaveData>(design));

    private static HeadlessGame Started(string folder = "")
    {
        var game = new HeadlessGame(160, 100, folder);
        game.Start();
        // The Play button marks the end of start-up. Before that the save may not be ready to use.
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        return game;
    }

    /// <summary>Shows 6.4 by 4 around the origin, and nothing else.</summary>
    private static HeadlessGame Stage(HeadlessGame game)
    {
        // Must run before the toys are spawned, or it would switch them off too. The array fixes
        // the list before the loop changes the nodes in it.
        foreach (var node in SceneTree.Current.All()
            .Where(node => node.Find<Drawable>() != null || node.Find<Camera>() != null).ToArray())
            node.IsSwitchedOn = false;
        // Size is half the height, so the view is 4 high, and 6.4 wide on a picture of 160 by 100.
        new Node("Camera") { Position = new(0, 0, -10) }.Add(new Camera { IsOrthographic = true, Size = 2 });
        return game;
    }

    private static Craftable Spawn(HeadlessGame game, string id, Action<Craftable>? prepare = null, float x = 0)
    {
        var toy = game.Spawn("Craftable_" + id).Get<Craftable>();
        toy.Node.Position = new(x, 0, 0);
        // Runs before the first step, so that ids and flags are set when the toy first acts on
        // them.
        prepare?.Invoke(toy);
        game.Step();
        return toy;
    }

    /// <summary>The strongest of red, green and blue at a place of the stage.</summary>
    private static Color Seen(HeadlessGame game, float x, float y)
    {
        // The middle of the picture is the origin: x = 1.6 gives 0.75 of the width and y = 0.4
        // gives 0.6 of the height. The width is right only for a picture of 160 by 100.
        var color = Color.Hex(game.ColorAt(0.5f + x / 6.4f, 0.5f + y / 4));
        // The dot product with a pure colour picks out its channel. On a tie, as with black, the
        // first in the list wins, which is red.
        return new[] { Red, Green, Blue }.MaxBy(pure => Vector4.Dot(pure.ToVector(), color.ToVector()));
    }

    /// <summary>
    /// Repeats the bytes of one packed colour for all 16 pixels of a 4 by 4 texture.
    /// </summary>
    private static Texture Sheet(Color color) =>
        Texture.FromPixels(4, 4, [.. Enumerable.Repeat(BitConverter.GetBytes(color.ToVertex()), 16).SelectMany(pixel => pixel)]);
}
