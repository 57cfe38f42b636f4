/*
 * Lets a server fall silent, the cloud from the start or the backend in mid-game, and checks that
 * the game still gets on within a few seconds.
 */
using Pelmora.Engine.Running;

namespace Pelmora.Tests.Backend;

/// <summary>What a child has to wait for when a server takes the call and never answers.</summary>
public sealed class SilenceTests
{
    [Test]
    public void ASilentCloudHasItsOneTimeOutBehindTheFirstScreens()
    {
        using var cloud = new StandInCloud { Interfere = _ => WebAnswer.Never };
        using var game = new HeadlessGame();
        cloud.Connect();
        // The loop must not wait for answers here, as none will ever come; only game time can end
        // the calls.
        MainLoop.Current.WaitsForAnswers = false;
        game.Start();

        game.Advance(6.2f);
        MainLoop.Current.WaitUntil(() => game.Logged.Count(line => line.Contains("HttpStatusCode: 0")) == 2);
        game.Advance(0.5f);

        Assert.That(Managers.GetManager<RemoteConfigManager>()!.IsInitialized);
        game.ExpectWarning("HttpStatusCode: 0");
    }

    [Test]
    public void NoDoorWaitsForABackendThatHasFallenSilent()
    {
        using var backend = new StandInBackend();
        using var game = new HeadlessGame();
        backend.Connect();
        game.Start("BookBrowser");
        game.Until(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        backend.Interfere = _ => WebAnswer.Never;
        MainLoop.Current.WaitsForAnswers = false;

        // The changed egg count must reach the save file on the way through the door, although the
        // backend no longer answers.
        SaveUtil.Rewards.Eggs = 7;
        Managers.LocationManager.GoTo("TracingBrowser");
        game.Until(() => Launch.IsShowing("TracingBrowser"), seconds: 5);

        Assert.That(File.ReadAllText(Managers.SaveManager.SaveFilePath), Does.Contain("\"_eggs\":7"));
    }
}
