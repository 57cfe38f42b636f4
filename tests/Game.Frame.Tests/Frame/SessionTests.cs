/*
 * Plays through the timed interruptions of a session in a running headless game: the countdown,
 * the dialog at its end and the question after inactivity. Each test starts from the ErrorRecovery
 * scene once it is showing and idle, then moves the clock to just before and just after a limit.
 * The managers are reached through static properties, so the game built in the setup must exist
 * before they are used.
 */
namespace Pelmora.Tests.Frame;

public sealed class SessionTests
{
    private HeadlessGame _game = null!;

    private static DialogManager Dialogs => Managers.DialogManager;

    [SetUp]
    public void Begin()
    {
        _game = new();
        _game.Start("ErrorRecovery");
        _game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void TheClockComesForTheLastHalfMinuteAndThenPlayIsOver()
    {
        Managers.TimeManager.StartSession(true, TimeSpan.FromSeconds(40));
        Dialogs.ShowAsync("SessionCountdownDialog", "Dialog");
        var clock = Dialogs.GetDialog<SessionCountdown_Ctrl>("SessionCountdownDialog")!;
        // 32 of the 40 seconds are left, so the clock still rests at 200. Four seconds later 28
        // are left and it has moved to 0; the text may lag by a second.
        _game.Advance(8);
        Assert.That(clock.Container.Box!.Place.Y, Is.EqualTo(200));
        _game.Advance(4);
        Assert.That((clock.Container.Box.Place.Y, clock.Ticker.Content), Is.EqualTo((0, "00:28")).Or.EqualTo((0, "00:29")));

        _game.Advance(30);
        Assert.That(Dialogs.IsActiveUI("SessionOverDialog"), Is.True);
        _game.Tap("Continue");
        Assert.That(Dialogs.IsActiveUI("SessionOverDialog"), Is.False);
        // Continuing grants about three minutes: nothing shows after 178 seconds, and the dialog
        // is back by 182.
        _game.Advance(178);
        Assert.That(Dialogs.IsActiveUI("SessionOverDialog"), Is.False);
        _game.Advance(4);
        Assert.That(Dialogs.IsActiveUI("SessionOverDialog"), Is.True);
    }

    [Test]
    public void WhoDoesNotAnswerGoesBackToTheTitle()
    {
        Managers.Game.HandleInactivity(20);
        // After 9 of the 20 seconds the question is up but the scene is unchanged. Three more
        // without an answer are enough to set off the way to the title.
        _game.Advance(9);
        Assert.That((Managers.LocationManager.CurrentLocationName, Dialogs.IsActiveUI("StillPlayingDialog")),
            Is.EqualTo(("ErrorRecovery", true)));
        _game.Advance(3);
        _game.Until(() => Launch.IsShowing("TitleSplash") && Launch.IsIdle);
        Assert.That(Dialogs.GetDialog("StillPlayingDialog"), Is.Null);
    }
}
