/*
 * Has two tutorial characters speak in turn, the second before the first has left, and checks who
 * is shown, when the dialog goes and what the state signal tells its listeners.
 */
using Pelmora.Guidance;

namespace Pelmora.Tests.Presentation;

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
        // Two lines give two openings but one closing, because the first speaker is replaced and
        // only the last one to leave ends the dialog.
        Assert.That(shown, Is.EqualTo(new[] { true, true, false }));
    }
}
