/*
 * Spawns request bubbles in a headless game and checks how they follow a pet, fill their icon,
 * hide, and answer taps. Each test owns its HeadlessGame and disposes of it when it ends, so no
 * bubble is shared between tests. The tests that need no pet get theirs from Shown, which
 * initialises a bubble before it shows it. Time is moved on by hand with Step and Advance, and
 * each assertion belongs to the moment reached so far.
 */
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Guidance;

public sealed class RequestBubbleTests
{
    [TestCase(false, 5.9f)]
    [TestCase(true, 2.1f)]
    public void ItComesAfterItsDelayAndFollowsItsPetWithoutTurning(bool isFlipped, float x)
    {
        using var game = new HeadlessGame();
        var pet = new Node("Pet") { LocalAngles = new(0, 180, 0) };
        var bubble = game.Spawn("RequestBubble", pet).Get<RequestBubble>();
        bubble.Flipped = isFlipped;
        bubble.Init(pet, 2);
        // The 1 is the delay: at 0.9 seconds the scale must still be exactly zero.
        bubble.ShowBubble(1);
        game.Advance(0.9f);
        Assert.That(bubble.Node.LocalScale.X, Is.Zero);
        game.Advance(2);

        (pet.Position, pet.LocalAngles) = (new(4, 0, 0), new(0, 70, 10));
        // The pet has jumped 4 units, so the bubble set out from x - 4. After three steps it must
        // have gone at least 0.1 and at most 2 of them, which rules out both standing still and
        // jumping along.
        game.Step(3);
        Assert.That(bubble.Node.Position.X, Is.InRange(x - 3.9f, x - 2));
        game.Advance(3);
        Assert.That(Vector3.Distance(bubble.Node.Position, new(x, 1.36f, -1.5f)), Is.LessThan(0.01f));
        // The pet was turned by 70 and 10 degrees, yet the bubble's right side must still point
        // along X.
        Assert.That(bubble.Node.Right.X, Is.EqualTo(1).Within(0.001f));
        Assert.That(bubble.BubbleRenderer.Node.LocalScale.X < 0, Is.EqualTo(isFlipped));
    }

    [TestCase(-0.5f, false, false)]
    [TestCase(0.5f, true, false)]
    [TestCase(2f, true, true)]
    public void ItFillsFromBelowWhateverItsNeighbourDoes(float progress, bool isFootFilled, bool isTopFilled)
    {
        using var game = new HeadlessGame(200, 200);
        var camera = new Node("Eye") { Position = new(0, 0, -5) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size) = (true, 2);
        var square = Assets.Current.Find<Picture>("RequestIconMask");
        var (neighbour, bubble) = (Shown(game), Shown(game));
        neighbour.SetIconMask(square, SpriteMasking.None, SpriteMasking.Inside, 3, default);
        // Moved away from the eye at Z -5, so the neighbour lies behind the bubble whose pixels
        // are read.
        neighbour.Node.Position += Vector3.UnitZ;
        bubble.SetIcon(square, new(0, 0, 1, 1));
        // The first icon is blue and this one red. IsFilled looks for red alone, so a blue pixel
        // counts as unfilled.
        bubble.SetIcon2(square, new(1, 0, 0, 1));
        bubble.SetIconMask(square, SpriteMasking.None, SpriteMasking.Inside, 1, new(0, -0.4f, 0));
        // Progress may lie outside 0 to 1: -0.5 must look empty and 2 full, while 0.5 reaches the
        // foot at -0.15 but not the top at 0.15.
        bubble.UpdateProgress(progress);
        game.Advance(1);

        var picture = game.Look();
        bool IsFilled(float y)
        {
            var place = camera.WorldToViewport(bubble.IconRenderer.Node.ToWorld(new(0, y, 0))) * 200;
            return picture.GetPixel((int)place.X, (int)place.Y) is { R: > 0.9f, B: < 0.1f };
        }

        Assert.That((IsFilled(-0.15f), IsFilled(0.15f)), Is.EqualTo((isFootFilled, isTopFilled)));
    }

    [Test]
    public void TheLastWishHoldsAlsoWhenAnotherBubbleIsDestroyed()
    {
        using var game = new HeadlessGame();
        var (leaving, returning, other) = (Shown(game), Shown(game), Shown(game));
        game.Advance(1);
        leaving.HideBubble();
        returning.HideBubble();
        game.Advance(0.1f);
        // Called only 0.1 seconds into the hiding, so the earlier wish to hide must not switch the
        // bubble off later.
        returning.ShowBubble();
        other.Node.Destroy();
        game.Advance(1);
        Assert.That((leaving.Node.IsActive, returning.Node.IsActive, returning.Node.LocalScale.X), Is.EqualTo((false, true, 1f)));
    }

    [Test]
    public void OnlyATouchableBubbleAnswersATapInTheWorld()
    {
        using var game = new HeadlessGame();
        game.Start("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        var bubble = Shown(game);
        bubble.Node.Position = new(0, 3, -4);
        var taps = 0;
        bubble.TouchCallback = _ => taps++;
        // The second false shows that touch can also be taken away again; three taps must give one
        // answer and one sound.
        foreach (var isTouchable in new[] { false, true, false })
        {
            bubble.SetTouchable(isTouchable);
            game.Advance(0.6f);
            var place = Camera.Main!.WorldToViewport(bubble.IconRenderer.Node.Position);
            game.Tap(place.X, place.Y);
            game.Advance(0.6f);
        }

        Assert.That(taps, Is.EqualTo(1));
        Assert.That(game.Sounds, Has.One.StartWith("Pet_RequestBubble"));
    }

    private static RequestBubble Shown(HeadlessGame game)
    {
        var bubble = game.Spawn("RequestBubble").Get<RequestBubble>();
        bubble.Init(null, 1);
        bubble.ShowBubble();
        return bubble;
    }
}
