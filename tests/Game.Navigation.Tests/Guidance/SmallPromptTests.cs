/*
 * Checks two small signs of touch, the ring that a tap leaves and the button that shrinks under a
 * finger, by looking at each in the middle of its course and again after its end.
 */
using Pelmora.Engine.Interface;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Guidance;

public sealed class SmallPromptTests
{
    [Test]
    public void ATapLeavesARingForHalfASecond()
    {
        using var game = new HeadlessGame();
        var ring = game.Spawn("TapIndicator").Get<TapIndicator>().Renderer;
        game.Advance(0.25f);
        // A quarter second is half of the ring's life: it has faded to 0.125 and grown to 0.75. At
        // 0.55 seconds it must be gone.
        Assert.That(new[] { ring.Color.A, ring.Node.LocalScale.X }, Is.EqualTo(new[] { 0.125f, 0.75f }).Within(0.02f));
        game.Advance(0.3f);
        Assert.That(ring.Exists(), Is.False);
    }

    [Test]
    public void AButtonIsSmallerWhileItIsHeld()
    {
        using var game = new HeadlessGame();
        var node = new Node("Button", new Node("Canvas").Add<Canvas>().Node);
        node.UseBox().Size = new(200);
        node.Add<Image>();
        var button = node.Add<HoldableButton>();
        game.Step();
        var place = Fingers.PlaceOf(node);
        var held = (false, 0f);
        // Set up before the drag, because Drag itself takes the 0.6 seconds. The look at 0.4 falls
        // within the hold, when nothing after the call could see it.
        KivTween.Wait(0.4f, () => held = (button.IsHeld, MathF.Round(node.LocalScale.X, 2)));
        new Fingers(game).Drag([place, place], 0.6f);
        game.Advance(0.3f);
        Assert.That(held, Is.EqualTo((true, 0.9f)));
        Assert.That((button.IsHeld, MathF.Round(node.LocalScale.X, 2)), Is.EqualTo((false, 1f)));
    }
}
