/*
 * Checks what fingers, tools and signals do to the paint on a DrawingTable, by probing single
 * points, comparing whole pictures or counting sounds. Positions are page units from the middle,
 * with the page reaching 800 to each side and 600 up and down. Use picks a tool, in red unless a
 * colour is given; Finger sends one touch event, and Draw makes a whole stroke through its points.
 * Tests of pages made by the child paint their own line art with ShowPageOfTheChild, and the mesh
 * test registers its assets with Put. The order of touch events matters, since many tests turn on
 * what a second finger or a change of tool does to a stroke already begun.
 */
using System.Numerics;
using System.Text;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Drawing;

public sealed class PaintTests
{
    /// <summary>
    /// Crosses much of the page, so a brush following it leaves the region where it began. The last
    /// point is also where the bucket is emptied.
    /// </summary>
    private static readonly Vector2[] Wave = [new(-500, 100), new(-250, 200), new(0, 0), new(250, -200), new(500, -50)];

    [Test]
    public void PaintShowsInTheStepOfTheTouch()
    {
        using var table = new DrawingTable();
        table.Use("3");
        table.Finger(TouchPhase.Began, new(-200, 0));
        // No step is run between touch and probe, so paint that came later would fail here. The
        // second point lies ahead of the finger and must still be blank.
        Assert.That((table.IsPaintedAt(-200, 0), table.IsPaintedAt(0, 0)), Is.EqualTo((true, false)));
        table.Finger(TouchPhase.Moved, new(0, 0));
        Assert.That((table.IsPaintedAt(0, 0), table.IsPaintedAt(200, 0)), Is.EqualTo((true, false)));
    }

    [Test]
    public void ALineThatComesFromBesideThePageBeginsAtItsEdge()
    {
        using var table = new DrawingTable(width: 1000);
        table.Use("3");
        // The page ends at x = -800, so the first two touches lie beside it. The probe at -790
        // shows that the line is drawn from the edge and not only from the first touch on the
        // page, at -200.
        table.Finger(TouchPhase.Began, new(-900, 0));
        table.Finger(TouchPhase.Moved, new(-850, 0));
        table.Finger(TouchPhase.Moved, new(-200, 0));
        table.Finger(TouchPhase.Ended, new(0, 0));
        table.Game.Step(3);
        Assert.That((table.IsPaintedAt(-790, 0), table.IsPaintedAt(-100, 0)), Is.EqualTo((true, true)));
    }

    [Test]
    public void AFingerThatWasThereBeforeThePageDraws()
    {
        using var table = new DrawingTable();
        table.Use("3");
        table.Canvas.DisableInputs();
        table.Finger(TouchPhase.Began, new(-200, 0));
        // The finger went down while input was off, so the canvas did not see a normal beginning.
        // Resting must paint nothing, but the first move must draw from where the finger rested.
        table.Canvas.Coloring.Activate();
        table.Game.Step(10);
        Assert.That(table.IsPaintedAt(-200, 0), Is.False, "it may only rest there");
        table.Finger(TouchPhase.Moved, new(0, 0));
        Assert.That((table.IsPaintedAt(-200, 0), table.IsPaintedAt(-10, 0)), Is.EqualTo((true, true)));
    }

    [TestCase("1", TestName = "Wax stays between the lines")]
    [TestCase("16", TestName = "Spray stays between the lines")]
    [TestCase("8", TestName = "A roller stays between the lines")]
    [TestCase("22", TestName = "A bucket fills the region where it was emptied, and no other")]
    public void PaintStaysInItsRegion(string brush)
    {
        using var table = new DrawingTable("CatYarn");
        table.Use(brush, scale: 2.5f);
        table.Draw(Wave);

        var isBucket = brush == "22";
        // A brush belongs to the region where its stroke begins, a bucket to the one where the
        // finger is lifted.
        var region = table.RegionAt(isBucket ? Wave[^1] : Wave[0]);
        var (painted, left) = (0, 0);
        // Probes the middle of each 10 by 10 cell, 160 across and 120 down, so no probe falls on
        // the border of the page.
        for (var y = -595; y < 600; y += 10)
        {
            for (var x = -795; x < 800; x += 10)
            {
                var isPainted = table.IsPaintedAt(x, y);
                if (table.RegionAt(new(x, y)) != region)
                    Assert.That(isPainted, Is.False, $"{x} {y}");
                else if (isPainted)
                    painted++;
                else
                    left++;
            }
        }

        Assert.That(painted, Is.Positive);
        // A bucket must leave no probe of its region blank, while a brush covers only its path.
        Assert.That(left, isBucket ? Is.Zero : Is.Positive);
        Assert.That(table.Game.Sounds.Any(sound => sound.StartsWith("Coloring_Paint_Drip_Splash", StringComparison.Ordinal)),
            Is.EqualTo(isBucket));
    }

    [Test]
    public void ACrayonThatColorsNothingIsSilent()
    {
        using var table = new DrawingTable("CatYarn");
        table.Use("1");
        Vector2 head = new(0, 200), wall = new(550, 300);
        table.Finger(TouchPhase.Began, head);
        // One finger stays down throughout, and its stroke began on the head, so over the wall it
        // colours nothing. Going back to the head shows that the silence came from the place and
        // not from the stroke having ended.
        var heard = new[] { head, wall, head }.Select(IsHeardAt).ToArray();
        Assert.That(heard, Is.EqualTo([true, false, true]));

        bool IsHeardAt(Vector2 place)
        {
            // These first moves carry the finger to the new place, so that sounds of the way there
            // are not counted.
            Scribble(place, 4);
            var before = table.Game.Sounds.Count();
            Scribble(place, 40);
            return table.Game.Sounds.Count() > before;
        }

        void Scribble(Vector2 place, int moves)
        {
            // Swings 50 to each side and creeps up by 1 per move: (-50, 0), (50, 1), (-50, 2) and
            // so on.
            for (var i = 0; i < moves; i++)
                table.Finger(TouchPhase.Moved, place + new Vector2(i % 2 * 100 - 50, i));
        }
    }

    [Test]
    public void OnAPageOfTheChildABucketKeepsToTheLinesAndABrushNeedNot()
    {
        // The picture is 800 pixels wide on a page of 1600 units, so a pixel is 2 units. The ring
        // of 150 to 158 pixels lies at 300 to 316 units, and its gap reaches about 8 units up and
        // down.
        using var table = new DrawingTable(width: 1280, height: 960);
        // A ring of ink with a small gap at its right, and a speck inside it. Above and below lie ribbons, thin here and there.
        ShowPageOfTheChild(table, 800, (x, y) =>
            MathF.Sqrt(x * x + y * y) is > 150 and < 158 && !(x > 0 && Math.Abs(y) < 4) || Math.Abs(x + 60) + Math.Abs(y) < 4
            || Math.Abs(Math.Abs(y) - 230) - 8 - 3 * MathF.Sin(x / 20f) is > 0 and < 4);

        table.Use("22");
        table.Draw(new Vector2(0, 0));
        table.Draw(new Vector2(-700, 460));
        // Paint reaches up to the ring at 280, covers the speck at -120 and goes under the ink at
        // 304, but does not leak through the gap to 340. The point at y = 540 lies above the
        // ribbon filled from (-700, 460).
        Assert.That((table.IsPaintedAt(280, 0), table.IsPaintedAt(-120, 0), table.IsPaintedAt(0, 304), table.IsPaintedAt(340, 0),
            table.IsPaintedAt(-700, 540)),
            Is.EqualTo((true, true, true, false, false)));
        // The fill must pass the thin places to the far end of its ribbon, and must not reach the
        // one below.
        Assert.That((table.IsPaintedAt(700, 460), table.IsPaintedAt(700, -460)), Is.EqualTo((true, false)));
        table.Use("3", "0000FF");
        table.Draw(new(-500, 0), new(0, 0));
        // The blue brush crosses the ring, so the red that the bucket left at -100 must be
        // covered.
        Assert.That((table.IsPaintedAt(-450, 0), table.ColorAt(new(-100, 0)) != "FF0000FF"), Is.EqualTo((true, true)));
        table.Use("22");
        // Now the outside is filled too. The two fills meet in the gap, and each whole x from 280
        // to 339 must carry paint.
        table.Draw(new Vector2(500, 0));
        Assert.That(Enumerable.Range(280, 60).Where(x => !table.IsPaintedAt(x, 0)), Is.Empty, "white seam in the gap");
    }

    [Test]
    public void ABucketStaysInAnEyeAlsoWhenThePageWasMadeInASmallWindow()
    {
        using var table = new DrawingTable();
        // At 640 pixels a pixel is 2.5 units, so this ring is only about 22 to 32 units from the
        // middle. It must still hold the fill although its lines are few pixels wide.
        ShowPageOfTheChild(table, 640, (x, y) => MathF.Sqrt(x * x + y * y) is > 9 and < 13);
        table.Use("22");
        table.Draw(new Vector2(0, 0));
        Assert.That((table.IsPaintedAt(0, 0), table.IsPaintedAt(200, 0)), Is.EqualTo((true, false)));
    }

    [Test]
    public void LinesAndRegionsMayBeMeshes()
    {
        using var table = new DrawingTable();
        var lines = table.Canvas.Lines!;
        Put<Template>("PageMesh", """<Node layer="BrushLayer"><Model castsShadow="false" /></Node>""");
        Put<Material>("LeftHalf", """<Material shader="Flat" _Color="FF0000" />""");
        Put<Material>("RightHalf", """<Material shader="Flat" _Color="00FF00" />""");
        // Two rectangles that meet at x = 0 and share the two corners there. Each part takes six
        // indices, the left from 0 and the right from 6, and its own flat colour tells the regions
        // apart.
        var halves = new Mesh
        {
            Positions = [new(-800, -600, 0), new(-800, 600, 0), new(0, 600, 0), new(0, -600, 0),
                new(800, 600, 0), new(800, -600, 0)],
            Normals = [.. Enumerable.Repeat(-Vector3.UnitZ, 6)],
            Indices = [0, 1, 2, 0, 2, 3, 3, 2, 4, 3, 4, 5],
            Parts = [new("left", 0, 6, "LeftHalf"), new("right", 6, 6, "RightHalf")],
            Bounds = new(default, new(1600, 1200, 0)),
        };
        // The map of the bundles knows this name, and each model has a lighter one for when it is small.
        Assets.Current.Put(new(Mesh.Kind, "NestEgg", "NestEgg.clay", halves.Write()));
        Assets.Current.Put(new(Mesh.Kind, "NestEgg-SD", "NestEgg.clay", halves.Write()));

        var eye = new Node("Eye", table.Canvas.Node);
        eye.LocalPosition = new(0, 0, -100);
        (lines.RegionSelectionCamera = eye.Add<Camera>()).Enabled = false;
        (lines.RegionSelectionCamera.IsOrthographic, lines.RegionSelectionCamera.Size, lines.RegionSelectionCamera.LayerMask) =
            (true, 600, Layers.Mask("BrushLayer"));
        // The template puts its model on BrushLayer, the one layer in the mask of the camera
        // above. Changing one without the other would leave that camera nothing to see.
        lines.RegionsVectorPlaceholderTemplate = Assets.Current.Find<Template>("PageMesh");
        lines.LinesVectorPlaceholderTemplate = lines.RegionsVectorPlaceholderTemplate;
        table.Canvas.SetColoringLines(new() { Asset = "NestEgg", RegionsAsset = "NestEgg", Vector = true });
        table.Game.Step(10);
        // Exactly one model may be active, and its 12 indices show that the mesh made here is the
        // one in use.
        Assert.That(lines.Node.FindAll<Model>().Single(model => model.Node.IsActive).Mesh!.Indices, Has.Length.EqualTo(12));

        table.Use("3");
        table.Draw(new(-300, 0), new(300, 0));
        // The line crosses the middle, but paint must end where the left half does.
        Assert.That((table.IsPaintedAt(-20, 0), table.IsPaintedAt(20, 0)), Is.EqualTo((true, false)));
    }

    [Test]
    public void OneCanvasShowsPagesWithAndWithoutGlow()
    {
        using var table = new DrawingTable();
        var lines = table.Canvas.Lines!;
        foreach (var isGlow in new[] { true, false })
        {
            lines.IsGlow = isGlow;
            table.Canvas.SetColoringLines(new() { Asset = "CatYarn" });
            table.Game.Step(10);
            // Single also fails when the image of the previous page is left behind.
            var shown = lines.Node.FindAll<InkImage>().Single();
            Assert.That(shown.Material == Assets.Current.Find<Material>("GlowLines"), Is.EqualTo(isGlow));
        }
    }

    [Test]
    public void EveryToolDrawsTheSameWhenTheDrawingIsOpenedAgain()
    {
        var table = new DrawingTable("CatYarn", "CatYarn");
        var stamps = Managers.Inventory.GetItemList<StampItem>(InvType.Stamp);
        var place = new Vector2(-700, 500);
        // Each tool gets a row of its own, 70 units below the last: a bent stroke and, further
        // right, a dot.
        foreach (var brush in Managers.DataHub.GetData<BrushesData>()!.Brushes)
        {
            table.Use(brush.Id, "7A4FE6", 0.8f);
            // The stamp tool needs a chosen stamp before it draws.
            if (brush.Name == "Stamp")
                Signal.Send(SignalType.SelectStamp, stamps[3]);
            table.Draw(place, place + new Vector2(300, -150), place + new Vector2(500, 100));
            table.Draw(place + new Vector2(600, 0));
            place.Y -= 70;
        }

        // What was taken back is not kept.
        Signal.Send(SignalType.Undo);
        // Taken after the undo, so the reopened drawing must lack the last dot. If undone strokes
        // were saved, the pictures would differ.
        var picture = table.Paint.GetPixels();
        Assert.That(table.Save());

        using var again = table.ComeBack();
        Assert.That(again.Open());
        Assert.That(DrawingTable.AreAlike(again.Paint.GetPixels(), picture));
    }

    [Test]
    public void TenStrokesCanBeTakenBackAndPutBack()
    {
        using var table = new DrawingTable();
        var pictures = new List<byte[]> { table.Paint.GetPixels() };
        // The list starts with the empty page, so pictures[i] shows the page after i strokes.
        // Tools 1 to 4 take turns and the two colours alternate.
        for (var i = 0; i < 12; i++)
        {
            table.Use((i % 4 + 1).ToString(), i % 2 == 0 ? "F2487F" : "2FA8F0");
            table.Draw(new(-600, 500 - i * 80), new(0, 400 - i * 80), new(600, 500 - i * 80));
            pictures.Add(table.Paint.GetPixels());
        }

        // Ten undos lead from 12 strokes back to 2. The two oldest can no longer be taken back.
        for (var i = 11; i >= 2; i--)
        {
            Signal.Send(SignalType.Undo);
            Assert.That(DrawingTable.AreAlike(table.Paint.GetPixels(), pictures[i]), $"back to stroke {i}");
        }

        Assert.That(table.Canvas.UndoAvailable, Is.False);
        // This undo has nothing left and must change nothing: two redos then lead from 2 strokes
        // to pictures[4].
        Signal.Send(SignalType.Undo);
        Signal.Send(SignalType.Redo);
        Signal.Send(SignalType.Redo);
        Assert.That(DrawingTable.AreAlike(table.Paint.GetPixels(), pictures[4]));

        table.Draw(Vector2.Zero);
        // A new stroke after an undo drops what could have been put back.
        Assert.That((table.Canvas.UndoAvailable, table.Canvas.RedoAvailable), Is.EqualTo((true, false)));
    }

    [Test]
    public void LeavingInTheMiddleOfAStrokeKeepsIt()
    {
        var table = new DrawingTable();
        table.Use("3");
        table.Finger(TouchPhase.Began, new(-200, 0));
        table.Finger(TouchPhase.Moved, new(0, 0));
        table.Finger(TouchPhase.Moved, new(200, 0));
        // No Ended is ever sent, so switching input off must finish the stroke; otherwise Save
        // would miss it.
        table.Canvas.DeactivateInputs();
        table.Save();

        using var again = table.ComeBack();
        again.Open();
        Assert.That((again.IsPaintedAt(-200, 0), again.IsPaintedAt(195, 0), again.IsPaintedAt(300, 0)),
            Is.EqualTo((true, true, false)));
    }

    [TestCase(6, false, TestName = "A second finger that comes at once makes a pinch, and takes the beginning of a stroke back")]
    [TestCase(150, true, TestName = "A second finger that comes while the first only rests draws a stroke of its own")]
    public void SecondFinger(int stepsLater, bool staysPainted)
    {
        using var table = new DrawingTable();
        table.Use("3");
        table.Finger(TouchPhase.Began, new(-300, 0));
        for (var i = 0; i < stepsLater; i++)
            table.Finger(TouchPhase.Moved, new(-300 + Math.Min(i, 20), 0));
        table.Finger(TouchPhase.Began, new(300, 0), finger: 1);
        table.Finger(TouchPhase.Moved, new(300, 60), finger: 1);

        // A pinch leaves neither finger's paint, while two strokes leave both, so one value serves
        // for both points.
        Assert.That((table.IsPaintedAt(-300, 0), table.IsPaintedAt(300, 50)), Is.EqualTo((staysPainted, staysPainted)));
    }

    [Test]
    public void ARestingHandFillsNothingWhenTheOtherTakesTheBucket()
    {
        using var table = new DrawingTable("CatYarn");
        table.Canvas.AllowPinch(false);
        var place = Wave[^1];
        table.Use("3");
        table.Finger(TouchPhase.Began, place);
        table.Finger(TouchPhase.Began, new(-500, 300), finger: 1);
        table.Finger(TouchPhase.Ended, new(-500, 300), finger: 1);
        // The tool changes while the first finger is still down from its old stroke. Moving and
        // lifting that finger must not empty the bucket under it.
        table.Use("22", "00FF00");
        table.Finger(TouchPhase.Moved, place + new Vector2(0, 30));
        table.Finger(TouchPhase.Ended, place + new Vector2(0, 30));
        table.Game.Step(10);
        // Only the six digits of the colour are compared; the last two are the alpha.
        Assert.That(table.ColorAt(place + new Vector2(0, 30))[..6], Is.Not.EqualTo("00FF00"));
    }

    [Test]
    public void WhereNobodyCanPinchTwoFingersDraw()
    {
        using var table = new DrawingTable();
        table.Canvas.AllowPinch(false);
        table.Use("3");
        foreach (var (phase, x) in new[] { (TouchPhase.Began, -300), (TouchPhase.Moved, 200) })
        {
            table.Finger(phase, new(x, 0));
            table.Finger(phase, new(x, 100), finger: 1);
        }

        // One of the two lines is enough; the test leaves open whether both fingers draw.
        Assert.That(table.IsPaintedAt(0, 0) || table.IsPaintedAt(0, 100));
    }

    [TestCase("3", TestName = "A line stays when two fingers come right after it")]
    [TestCase("Stars", TestName = "So does what the wand has left, and undo knows of it")]
    public void APinchRightAfterAStroke(string tool)
    {
        using var table = new DrawingTable();
        if (tool == "3")
            table.Use(tool);
        else
            Signal.Send(SignalType.SelectEffect, Managers.Inventory.GetItem<EffectItem>(InvType.Effect, tool)!);
        table.Finger(TouchPhase.Began, new(-300, 0));
        for (var x = -300; x <= 300; x += 100)
            table.Finger(TouchPhase.Moved, new(x, 0));
        table.Finger(TouchPhase.Ended, new(300, 0));
        // The pinch starts right after the finger is lifted. It may take back a stroke only just
        // begun, but not one that is finished, so undo must still have something.
        table.Game.Pinch(0.6f, 0.5f, 2);

        Assert.That(table.Canvas.UndoAvailable);
    }

    [Test]
    public void ALineGoesOnWhenThePalmBrushesThePage()
    {
        using var table = new DrawingTable();
        table.Use("3");
        table.Finger(TouchPhase.Began, new(-300, 0));
        for (var x = -300; x <= 300; x += 10)
        {
            table.Finger(TouchPhase.Moved, new(x, 0));
            // The palm is down from x = 0 to x = 30. By then the first finger has moved 300 units,
            // so this is no pinch: the line goes on and the palm leaves no paint.
            if (x is 0 or 30)
                table.Finger(x == 0 ? TouchPhase.Began : TouchPhase.Ended, new(100, -200), finger: 1);
        }

        Assert.That((table.IsPaintedAt(-100, 0), table.IsPaintedAt(200, 0), table.IsPaintedAt(100, -200)),
            Is.EqualTo((true, true, false)));
    }

    [Test]
    public void ALargerWindowShowsTheSamePictureInMorePixels()
    {
        using var table = new DrawingTable();
        table.Use("3");
        table.Draw(new(-300, 0), new(300, 0));
        // The paint has to be made anew at the new size, with the first stroke still on it.
        App.Current.Get<Screen>().Resize(1600, 1000);
        table.Draw(new(0, 300), new(300, 300));

        Assert.That(table.Paint.Height, Is.EqualTo(1000));
        Assert.That((table.IsPaintedAt(-290, 0), table.IsPaintedAt(290, 300), table.IsPaintedAt(0, 150)),
            Is.EqualTo((true, true, false)));
        // Undo must still work after the change of size, and take back only the stroke drawn in
        // the larger window.
        Signal.Send(SignalType.Undo);
        Assert.That((table.IsPaintedAt(-290, 0), table.IsPaintedAt(290, 300)), Is.EqualTo((true, false)));
    }

    [Test]
    public void ASprayChangesItsColourInTheMiddleOfAStroke()
    {
        using var table = new DrawingTable();
        table.Use("16");
        table.Finger(TouchPhase.Began, new(-300, 0));
        for (var x = -280; x <= 300; x += 20)
        {
            // The colour changes before the move to 0 is sent, with no new touch. What was sprayed
            // earlier must stay red.
            if (x == 0)
                table.Canvas.Coloring.SetBrushColor(Color.Hex("0000FF"));
            table.Finger(TouchPhase.Moved, new(x, 0));
        }

        table.Finger(TouchPhase.Ended, new(300, 0));
        table.Game.Step(3);
        Assert.That((table.ColorAt(new(-200, 0))[..6], table.ColorAt(new(200, 0))[..6]), Is.EqualTo(("FF0000", "0000FF")));
    }

    [Test]
    public void NoStrokeBeginsUnderSomethingSolid()
    {
        using var table = new DrawingTable();
        var page = table.Canvas.Node;
        // Turns 100 page units into a length in the world, so the box covers about 50 units to
        // each side of the middle. The second dot, at 200, lies clear of it.
        var width = Vector3.Distance(page.ToWorld(default), page.ToWorld(new(100, 0, 0)));
        new Engine.Scenes.Node("Pebble") { Position = page.Position }
            .Add<Engine.Physics.BoxCollider>().Size = new(width, width, 0.1f);
        table.Use("3");
        table.Draw(Vector2.Zero);
        table.Draw(new Vector2(200, 0));

        Assert.That((table.IsPaintedAt(0, 0), table.IsPaintedAt(200, 0)), Is.EqualTo((false, true)));
    }

    [TestCase(TextureFormat.RGBA32, 0)]
    [TestCase(TextureFormat.RGB24, 1)]
    public void ACaptureKeepsTransparencyWhenItsFormatDoes(TextureFormat format, float alpha)
    {
        using var game = new HeadlessGame();
        var camera = new Engine.Scenes.Node("Camera").Add<Engine.Drawing.Camera>();
        camera.Background = Color.Clear;

        // The round trip through PNG shows what the file holds: the clear background keeps alpha 0
        // with RGBA32, while RGB24 has no alpha and reads back as opaque.
        Assert.That(Engine.Drawing.Texture.Decode(ImageCapturer.CaptureImage(camera, 8, 8, format).EncodePng())!.GetPixel(4, 4).A,
            Is.EqualTo(alpha));
    }

    /// <param name="isInk">for each pixel, seen from the middle</param>
    private static void ShowPageOfTheChild(DrawingTable table, int width, Func<int, int, bool> isInk)
    {
        var height = width * 3 / 4;
        var pixels = new byte[width * height * 4];
        // All bytes at 255 give opaque white. Ink clears only the three colour bytes and leaves
        // the alpha.
        pixels.AsSpan().Fill(byte.MaxValue);
        for (var i = 0; i < width * height; i++)
        {
            // For a width of 800 the picture is 600 high, and isInk is asked for x from -400 to
            // 399 and y from -300 to 299.
            if (isInk(i % width - width / 2, i / width - height / 2))
                pixels.AsSpan(i * 4, 3).Clear();
        }

        var path = ColoringSerialization.GetUserCreatedPagePath("ucp_test", ColoringType.CYOP);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // Quality 100 keeps JPEG from blurring the thin lines and small gaps on which the tests
        // depend.
        File.WriteAllBytes(path, Texture.FromPixels(width, height, pixels).EncodeJpeg(100));
        table.Canvas.SetColoringLines(new() { Asset = path, OriginType = ColoringType.CYOP });
        // Gives the page time to load before a test touches it.
        table.Game.Step(10);
    }

    /// <summary>
    /// Registers XML text as an asset of type T under the name by which the tests look it up or
    /// refer to it.
    /// </summary>
    private static void Put<T>(string name, string xml) where T : class, IAsset<T> =>
        Assets.Current.Put(new(T.Kind, name, name + ".xml", Encoding.UTF8.GetBytes(xml)));
}
