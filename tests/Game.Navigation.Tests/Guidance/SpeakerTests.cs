/*
 * Plays voice lines through the sound manager and checks the crayon characters that speak them:
 * who is visible, where the mouth is on the screen, how large the speaker is, and how the mouth
 * moves. Two tests need only the standard dialogs and a sound manager added by hand, while the
 * others start a whole scene and use the manager found there. The length passed to PlayVoiceOver
 * sets how long a line counts when no sound is heard.
 */
using Pelmora.Engine.Animation;
using Pelmora.Engine.Interface;

namespace Pelmora.Tests.Guidance;

public sealed class SpeakerTests
{
    [Test]
    public void WhoSpeaksIsSeenUntilAllIsSaid()
    {
        using var game = new HeadlessGame();
        var shown = new List<bool>();
        Signal.AddListener(SignalType.VODialogStateChange, shown.Add);
        game.AddDialogs("Standard");
        var sounds = game.Add<SoundManager>();
        sounds.PlayVoiceOver("Title_Welcome", TutorialCharacter.BLUE, 1);
        game.Advance(1.4f);
        // The next line comes while the first speaker is still there.
        sounds.PlayVoiceOver("Title_Welcome", TutorialCharacter.PINK, 1);
        game.Advance(1.4f);
        Assert.That((HeadlessGame.Find("Blue")!.IsActive, HeadlessGame.Find("Pink")!.IsActive), Is.EqualTo((false, true)));
        game.Advance(0.8f);
        Assert.That(Managers.DialogManager.GetDialog("VoiceOverDialog"), Is.Null);
        // Each line reports true, even when it takes over from another speaker, but false comes
        // just once, after the last.
        Assert.That(shown, Is.EqualTo(new[] { true, true, false }));
    }

    [TestCase(1024, 768)]
    [TestCase(1280, 800)]
    public void ItsMouthIsSeenOverTheColors(int width, int height)
    {
        using var game = new HeadlessGame(width, height);
        game.Start("Hatchery");
        game.Until(() => Launch.IsShowing("ColorSelectionDialog") && Launch.IsIdle);
        Managers.SoundManager.PlayVoiceOver("Title_Welcome", TutorialCharacter.PINK, 4);
        game.Advance(1.5f);
        var tray = HeadlessGame.Find("Shelf/Board")!;
        var canvas = tray.FindInParents<Canvas>()!;
        // The point is given in Pink's own space and brought to the screen by the camera that
        // shows the tray's canvas, so it can be compared with the tray's upper edge. The mouth has
        // to lie above that edge in both window shapes.
        var mouth = canvas.ShownBy!.WorldToScreen(HeadlessGame.Find("Pink")!.ToWorld(new(0, 0.85f, 0.3f)));
        Assert.That(mouth.Y, Is.GreaterThan(canvas.ScreenPoint(tray, new(0, tray.Box!.Rect.Max.Y)).Y));
    }

    [Test]
    public void ItGrowsWithTheWindowWhileItSpeaks()
    {
        using var game = new HeadlessGame(1024, 768);
        game.AddDialogs("Standard");
        game.Add<SoundManager>().PlayVoiceOver("Title_Welcome", TutorialCharacter.PINK, 4);
        game.Advance(1.5f);
        var small = HeadlessGame.Find("Pink")!.WorldScale.Y;
        // The line lasts 4 seconds and 1.5 have passed, so the window changes in the middle of the
        // speech. Two steps later the speaker must be about 1.5 times as large (1 / 0.66), without
        // a new line being started.
        Pelmora.Engine.Running.App.Current.Get<Pelmora.Engine.Drawing.Screen>().Resize(1680, 720);
        game.Step(2);
        Assert.That(HeadlessGame.Find("Pink")!.WorldScale.Y, Is.EqualTo(small / 0.66f).Within(0.02f * small));
    }

    [TestCase(TutorialCharacter.BLUE, "Blue", true, TestName = "The mouth follows the voice, and rests when the line is over")]
    [TestCase(TutorialCharacter.PINK, "Pink", false, TestName = "Without sound the mouth moves for the length that was named")]
    public void Mouth(TutorialCharacter who, string crayon, bool isHeard)
    {
        using var game = new HeadlessGame();
        game.Start("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        var sounds = Managers.SoundManager;
        sounds.SFXOn = isHeard;
        sounds.PlayVoiceOver("Title_Welcome", who, 4);
        var face = HeadlessGame.Find(crayon)!.Get<Face>();
        var open = new List<float>();
        // One sample for each step, 240 in all, so 60 samples stand for a second of the 4 that
        // were named.
        for (var i = 0; i < 4 * 60; i++)
        {
            game.Step();
            open.Add(face.Open);
        }

        // The mouth must open wide in the first second and come down again between samples 15 and
        // 74, so one that merely stays open fails. In the last half second it rests if the line
        // was heard, and still moves if only the named length counts.
        Assert.That(open[..60].Max(), Is.GreaterThan(0.5f));
        Assert.That(open[15..75].Min(), Is.LessThan(0.4f));
        Assert.That(open[^30..].Max() > 0.05f, Is.EqualTo(!isHeard));
    }
}
