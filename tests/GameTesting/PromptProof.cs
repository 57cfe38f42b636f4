/*
 * Brings up the game's prompts one at a time, each from its own public method. Hand and HandAtEdge
 * build a gesture in world positions and play it through Hint, as long as the check of the "Proof"
 * step allows it; Done completes that step. Point, Speak and Peek go straight to the dialog and
 * sound managers. Wish hangs two bubbles on one pet, and Fill drives the second over several
 * frames.
 */
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Testing;

/// <summary>Buttons that bring up every prompt over the running game; best seen in the world, where there are pets.</summary>
public sealed class PromptProof : DialogController
{
    private const float FillSeconds = 3;

    public required Template Bubble { get; set; }
    public required Picture Treat { get; set; }
    public required Picture Drop { get; set; }
    public required Picture Mask { get; set; }

    /// <summary>
    /// A drag needs a start and an end, so it gets two places; other gestures get one, in the
    /// middle of the screen.
    /// </summary>
    public void Hand(OnboardingGesture gesture) =>
        Hint(new(gesture, gesture == OnboardingGesture.DRAG ? [At(0.35f, 0.45f), At(0.65f, 0.6f)] : [At(0.5f, 0.5f)]));

    public void HandAtEdge() => Hint(new(OnboardingGesture.TAP, [At(0.5f, 0.08f)], FlipHand: true));

    public void Done() => Managers.OnboardingManager.CompleteStep("Proof");

    /// <summary>Points at the ground, so far to the right of the camera.</summary>
    public void Point(float x)
    {
        var place = new Vector3(Camera.Main!.Node.Position.X + x, 1, 0);
        // A pointer that is already open is only moved, so repeated calls do not stack up dialogs.
        // Otherwise the same setup is passed along for the new one.
        if (Managers.DialogManager.GetActiveDialog<PointerDialog>("PointerDialog") is { } pointer)
            pointer.Setup(place, "proof");
        else
            Managers.DialogManager.ShowAsync<PointerDialog>("PointerDialog", setUp: shown => shown.Setup(place, "proof"));
    }

    public void Speak(TutorialCharacter who) => Managers.SoundManager.PlayVoiceOver("World_NewFriend", who, 3);

    public void Peek() => Managers.DialogManager.ShowAsync("FtuePeekDialog");

    /// <summary>A pet wants a treat until that bubble is tapped, while another one fills up.</summary>
    public void Wish()
    {
        // Needs at least one pet in the scene.
        var pet = SceneTree.Current.Find<PetBase>()!;
        var treat = Show(pet, isFlipped: true);
        treat.SetIcon(Treat, Color.White);
        treat.SetTouchable(true);
        treat.TouchCallback = touched => touched.HideBubble();
        // Run as a coroutine, so the treat bubble can be tapped while this one is still filling.
        Run(Fill(Show(pet, isFlipped: false)));
    }

    /// <summary>
    /// Turns shares of the screen into a world position 10 units in front of the camera, so the
    /// prompts land on the same part of the screen wherever the camera stands.
    /// </summary>
    private static Vector3 At(float x, float y) => Camera.Main!.ViewportToWorld(new(x, y, 10));

    private static void Hint(OnboardingGesturePrompt prompt)
    {
        if (Managers.OnboardingManager.CheckStep("Proof"))
            Managers.OnboardingManager.Play(null, prompt);
    }

    private RequestBubble Show(PetBase pet, bool isFlipped)
    {
        var bubble = Bubble.Spawn(pet.Node).Get<RequestBubble>();
        bubble.Flipped = isFlipped;
        // Both bubbles of Wish sit on the same socket; the flip is what tells them apart.
        bubble.Init(pet.GetSocketTransform(PetSocket.HAT), 1);
        bubble.ShowBubble(isFlipped ? 0 : 0.25f);
        return bubble;
    }

    private IEnumerator<Step> Fill(RequestBubble bubble)
    {
        bubble.SetIcon(Drop, Color.White with { A = 0.3f });
        bubble.SetIcon2(Drop, Color.White);
        bubble.SetIconMask(Mask, SpriteMasking.None, SpriteMasking.Inside, 1, new(0, -0.4f, 0));
        // Follows the clock and not a number of frames, so it takes about 3 seconds at any frame
        // rate; after 1.5 seconds the progress is 0.5. The bounce comes once the loop is over.
        for (var seconds = 0f; seconds < FillSeconds; seconds += Clock.DeltaSeconds)
        {
            bubble.UpdateProgress(seconds / FillSeconds);
            yield return Step.NextFrame;
        }

        bubble.BounceIcon();
    }
}
