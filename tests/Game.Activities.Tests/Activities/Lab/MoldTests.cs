/*
 * Checks casts, jars and tank effects without visiting a location: only the managers that load
 * moulds and modifiers are started, and a camera looks at an otherwise empty scene. Many checks
 * take pictures and compare them, so what matters is what can be seen. A picture without some cast
 * is made by moving that cast out of view, and Exhibit and PutOnBelt set up what a test looks at.
 * Effects depend on time, so pictures to be compared are taken with no time passing or with its
 * passing as the point of the test.
 */
using System.Numerics;
using Pelmora.Activities.Lab.Molds;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Effects;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Activities.Lab;

/// <summary>Casts, and the modifiers on their way from the belt into them.</summary>
public sealed class MoldTests
{
    /// <summary>
    /// Width and height of the picture, kept small because pictures are compared byte by byte.
    /// </summary>
    private const int Pixels = 128;

    private static readonly Color Red = Color.Hex("D93030");

    private HeadlessGame _game = null!;

    /// <summary>
    /// Filled only after LoadMolds has waited for the inventory.
    /// </summary>
    private static MoldModifierItem[] Modifiers => Managers.Inventory.GetItemList<MoldModifierItem>(InvType.MoldModifier);

    [SetUp]
    public void LoadMolds()
    {
        _game = new(Pixels, Pixels);
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        _game.Add<SaveManager>();
        _game.Add<AssetManager>();
        var inventory = _game.Add<Inventory>();
        FrameTask[] loads =
            [inventory.Run(inventory.LoadType(InvType.Mold)), inventory.Run(inventory.LoadType(InvType.MoldModifier))];
        // Both loads run as tasks and need the game to step until neither is running.
        _game.Until(() => !loads.Any(load => load.Running));
        var camera = new Node("Camera") { Position = new(0, 0, -10) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size) = (true, 4);
        // Several tests loop over the modifiers and would pass without testing anything if there
        // were none.
        Assert.That(Modifiers, Is.Not.Empty);
    }

    [TearDown]
    public void End() => _game.Dispose();

    [TestCase("Star", "E6E6E6")]
    [TestCase("Dino", "1C1C1C")]
    [TestCase("Butterfly", "F2D91A")]
    public void EveryEffectStillShowsAfterAMinuteAndOnlyInItsOwnCast(string mold, string color)
    {
        var plain = Exhibit(mold, "", Color.Hex(color));
        var empty = Look(without: plain.Node);
        // The pixels that the plain cast covers. Four bytes make a pixel, so a change in byte 5 is
        // reported as pixel 1.
        var shape = Differences(empty, Look(), byMoreThan: 0);
        // As on another shelf: of the same order, and with a mask that covers all that the effect could reach.
        var neighbour = Exhibit("Heart", "", Red);
        (neighbour.Node.LocalScale, neighbour.Node.Position) = (new(3), new(0, 0, 1));
        // Holds the plain cast and the neighbour, and is the picture that the casts with effects
        // are measured against.
        var withoutEffect = Look();
        plain.Node.Destroy();
        // They stand in the same place as the plain one did, which is why the others step aside
        // for each picture.
        var casts = Modifiers.Select(modifier => Exhibit(mold, modifier.Id, Color.Hex(color))).ToList();

        _game.Advance(60);

        foreach (var cast in casts)
        {
            var (picture, name) =
                (Look([.. casts.Where(other => other != cast).Select(other => other.Node)]), cast.MoldData!.ModifierId);
            // The effect must clearly change more than a thirtieth of the cast. A cast of 3000
            // pixels needs at least 101.
            Assert.That(Differences(withoutEffect, picture, byMoreThan: 24), Has.Count.GreaterThan(shape.Count / 30), name);
            // Outside the cast even the smallest change counts as an effect that leaks.
            Assert.That(Differences(withoutEffect, picture, byMoreThan: 0).Except(shape), Is.Empty, name);
        }
    }

    [Test]
    public void ASplashOfYellowInTheWhiteTankGivesAYellowFigure()
    {
        Exhibit("Heart", "", Color.Hex("E6DA83"));
        var seen = Color.Hex(_game.ColorAt(0.35f, 0.6f));
        // The wax has red E6, about 0.90, and blue 83, about 0.51. The figure must look brighter
        // than its wax in red while blue stays low, or the yellow would seem pale.
        Assert.That(seen.R, Is.GreaterThan(0.96f));
        Assert.That(seen.B, Is.LessThan(0.57f));
    }

    [TestCase("Star", "Gone", true, TestName = "A cast whose modifier is gone is plain")]
    [TestCase("Gone", "Glitter", false, TestName = "A cast whose mould is gone is empty")]
    public void WhatIsGone(string mold, string modifier, bool isSeen)
    {
        var cast = Exhibit(mold, modifier, Red);

        // In the second case the modifier does exist, but without a mould it must not get an
        // effect either.
        Assert.That(cast.FX, Is.Null);
        Assert.That(Differences(Look(without: cast.Node), Look(), byMoreThan: 0).Count > 0, Is.EqualTo(isSeen));
    }

    [Test]
    public void ACastStandsOnItsPlaceOrFloatsAroundIt()
    {
        var cast = Exhibit("Car", "", Red);
        // Centred, the middle of the shape lies at the height of its node. Aligned to the bottom,
        // its lower edge does.
        Assert.That(cast.Shape.Bounds.Center.Y, Is.Zero.Within(0.01));

        cast.Align(MoldMakerMoldCastAlign.Bottom);
        Assert.That(cast.Shape.Bounds.Center.Y - cast.Shape.Bounds.Size.Y / 2, Is.Zero.Within(0.15));
    }

    /// <summary>
    /// The casts have order 10. An effect lies two below or two above it, which makes 8 or 12.
    /// </summary>
    [TestCase(false, 8)]
    [TestCase(true, 12)]
    public void EachPartOfAnEffectTakesOrderShapeAndColourInItsOwnWay(bool isAbove, int order)
    {
        _game.Write("Shaped.xml", """<Material shader="Flat" />""");
        // A small effect made for this test: the particles take colour and shape, the mask only
        // the shape, and the sprite is not listed at all.
        _game.Write("Parts.xml", $"""
            <Node>
              <MoldMakerModifierFX effectTime="0" layerAbove="{isAbove}">
                <FXItems>
                  <Item particles="#Parts" colored="true" colorShaderName="_Color" useShape="true" shapeShaderName="_MainTex" />
                  <Item spriteMask="#Parts" useShape="true" />
                </FXItems>
              </MoldMakerModifierFX>
              <Particles materials="Shaped" burst="1" /><SpriteMask /><Sprite />
            </Node>
            """);
        Managers.Inventory.AddItem(InvType.MoldModifier,
            new MoldModifierItem { Id = "Parts", FXPrefab = Assets.Current.Find<Template>("Parts") });
        var blur = Assets.Current.Find<Picture>("Mold_Star_Blur")!;

        var cast = Exhibit("Star", "Parts", Red);
        // A second cast with the same effect but another shape and colour. If the two shared a
        // material, the checks on the first would find white or the heart.
        Exhibit("Heart", "Parts", Color.White);

        var (particles, mask, unlisted) =
            (cast.FX!.Node.Get<Particles>(), cast.FX.Node.Get<SpriteMask>(), cast.FX.Node.Get<Sprite>());
        Assert.That((cast.Shadow.Order, cast.Shape.Order, cast.Shading.Order, cast.Mask.BackOrder, cast.Mask.FrontOrder),
            Is.EqualTo((9, 10, 11, 7, 13)));
        // What is not listed keeps the cast's own order. The mask reaches two to either side of
        // the effect, from 6 to 10 below and from 10 to 14 above.
        Assert.That((unlisted.Order, particles.Order, mask.BackOrder, mask.FrontOrder),
            Is.EqualTo((10, order, order - 2, order + 2)));
        Assert.That((particles.Living[0].Color, particles.Materials[0].GetColor("_Color")), Is.EqualTo((Red, Red)));
        Assert.That((particles.Materials[0].GetTexture("_MainTex"), mask.Picture!.Texture),
            Is.EqualTo((blur.Texture, blur.Texture)));
    }

    [TestCase(false, TestName = "A jar that is let go flies back to its place on the belt")]
    [TestCase(true, TestName = "A jar that was emptied into the tank falls back full")]
    public void JarComesBack(bool isEmptied)
    {
        var sounds = _game.Add<SoundManager>();
        var load = sounds.Run(sounds.RunAssetLoad());
        _game.Until(() => !load.Running);
        var (belt, jar) = PutOnBelt();
        // Sets place and tilt by hand, as a finger would have moved the jar, so the way home has
        // something to undo.
        jar.OnDrag();
        (jar.Node.Position, jar.Node.LocalAngles) = (new(3, 7, 0), new(0, 0, 20));
        // The belt moves on during the drag. The jar's place on it goes along, from 8.5 to 3.5,
        // while the jar itself stays at 3.
        belt.Position = new(-5, 0, 0);
        Assert.That((jar.IconBase.Node.Position.X, jar.Node.Position.X, jar.Icon.Order), Is.EqualTo((3.5f, 3f, 30)));

        if (isEmptied)
        {
            // Emptying hides the effect, and falling back onto the belt must bring it back.
            jar.OnDroppedInTank();
            Assert.That(jar.ModifierFX!.Node.IsActive, Is.False);
            jar.OnDroppedOnBelt();
        }
        else
        {
            jar.OnDropped();
        }

        _game.Advance(0.5f);
        // Still on its way: the jar looks full again but cannot be gripped yet.
        Assert.That((jar.ColliderRef.Enabled, jar.ModifierFX!.Node.IsActive, jar.Mask!.Enabled), Is.EqualTo((false, true, true)));
        _game.Advance(1);

        // It has to land where its place is now, at 3.5, not where it was picked up.
        Assert.That((jar.Node.Position, jar.Node.Rotation, jar.Icon.Node.LocalScale.X),
            Is.EqualTo((new Vector3(3.5f, 0, 0), Quaternion.Identity, 1.5f)));
        // The base of the icon, left on the belt during the drag, belongs to the jar again.
        Assert.That((jar.ColliderRef.Enabled, jar.IconBase.Node.Parent, jar.IconShadow.Node.IsActive),
            Is.EqualTo((true, jar.Node, true)));
        Assert.That((jar.Icon.Order, jar.DragOnlyParticles[0].Order, jar.DragOnlyParticles[0].IsEmitting),
            Is.EqualTo((2, 1, false)));
        Assert.That(_game.Sounds, Has.One.StartWith("General_ObjectDrop"));
    }

    [Test]
    public void AJarThatIsDestroyedOnItsWayLeavesNothingOnTheBelt()
    {
        var (belt, jar) = PutOnBelt();
        jar.OnDrag();
        jar.OnDropped();

        jar.Node.Destroy();
        // Longer than the way home takes, so a flight that went on after the end would show.
        _game.Advance(2);

        Assert.That(belt.Children, Is.Empty);
    }

    [Test]
    public void EveryTankEffectTakesTheColourStaysAndFadesAway()
    {
        // Serves for each modifier in turn, because an effect is destroyed before the next one is
        // spawned.
        var empty = Look();
        foreach (var modifier in Modifiers)
        {
            var effect = modifier.TankFXPrefab!.Spawn<MoldMakerModifierTankFX>();
            effect.SetColor(Red);
            effect.Setup();
            _game.Advance(10);
            // No time passes between this picture and the next, so a difference can come only from
            // the new colour.
            var red = Look();
            effect.SetColor(Color.White);
            Assert.That(Differences(red, Look(), byMoreThan: 24), Is.Not.Empty, modifier.Id);

            effect.FadeOut(despawn: true);
            // Shortly before the end only a faint rest may be seen, and just after it the effect
            // must have destroyed itself.
            _game.Advance(effect.FadeTime - 0.05f);
            Assert.That(Differences(empty, Look(), byMoreThan: 64), Is.Empty, modifier.Id);
            _game.Advance(0.2f);
            Assert.That(effect.IsDestroyed, modifier.Id);
        }
    }

    /// <summary>
    /// Places a cast at order 10 in the middle of the view. The shadow is off, so pictures differ
    /// only by the cast and its effect.
    /// </summary>
    private static MoldMakerMoldCast Exhibit(string mold, string modifier, Color color)
    {
        var data = new MoldMakerCastData { MoldId = mold, ModifierId = modifier, CastColor = color };
        var cast = MoldMakerMoldCast.Exhibit(Assets.Current.Find<Template>("MoldCast")!, data, layer: 10);
        cast.Align(MoldMakerMoldCastAlign.Center);
        cast.Shadow.Enabled = false;
        return cast;
    }

    /// <summary>
    /// The belt starts at zero, so the jar's place of 8.5 is the same on the belt and in the world
    /// until a test moves the belt.
    /// </summary>
    private static (Node Belt, MoldMakerModifier Jar) PutOnBelt()
    {
        var belt = new Node("Belt");
        var jar = Modifiers[0].ItemPrefab!.Spawn<MoldMakerModifier>(belt, at: new(8.5f, 0, 0));
        jar.Setup();
        return (belt, jar);
    }

    /// <summary>The numbers of the pixels in which a part of the colour differs.</summary>
    private static List<int> Differences(byte[] one, byte[] other, int byMoreThan) =>
        [.. Enumerable.Range(0, one.Length).Where(i => Math.Abs(one[i] - other[i]) > byMoreThan).Select(i => i / 4).Distinct()];

    /// <param name="without">They step aside, for switching them off would start their effects anew.</param>
    private byte[] Look(params Node[] without)
    {
        // A hundred units to the side is far outside the camera's view. The same amount is taken
        // off again after the picture, so the scene is left as it was.
        Array.ForEach(without, node => node.Position += new Vector3(100, 0, 0));
        var pixels = _game.Look().GetPixels();
        Array.ForEach(without, node => node.Position -= new Vector3(100, 0, 0));
        return pixels;
    }
}
