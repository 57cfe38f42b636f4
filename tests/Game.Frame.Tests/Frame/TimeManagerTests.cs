/*
 * Counts how often the end of a session is signalled while the clock passes its limit, first for a
 * new session and then for a continued one.
 */
namespace Pelmora.Tests.Frame;

public sealed class TimeManagerTests
{
    [Test]
    public void SessionEndsOnceAndMayGoOnForAWhile()
    {
        using var app = new HeadlessGame();
        app.AddDialogs("Dialog", "ForegroundDialog");
        // The title, which comes in the end, adds the four friends to the pets.
        Managers.PetBuilder.Run(Managers.PetBuilder.RunInitialization());
        var ended = 0;
        var time = Managers.TimeManager;
        Signal.AddListener(SignalType.SessionTimeUp, () => ended++);

        time.StartSession(true, TimeSpan.FromSeconds(10));
        app.Advance(9);
        Assert.That(ended, Is.Zero);
        // This makes 14 seconds against a limit of 10, so the four extra ones would reveal a
        // repeated signal.
        app.Advance(5);
        Assert.That(ended, Is.EqualTo(1));
        // The 30 seconds count from here: 28 bring no signal, and 32 bring the second.
        time.ContinueSession(TimeSpan.FromSeconds(30));
        app.Advance(28);
        Assert.That(ended, Is.EqualTo(1));
        app.Advance(4);
        Assert.That(ended, Is.EqualTo(2));
        app.ExpectWarning("Error playing music!");
    }
}
