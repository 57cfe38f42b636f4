namespace Pelmora.Tests.Evening;

public sealed class LostWayTests
{
    [Test]
    public void AScreenThatDoesNotOpenLetsTheChildGoOn()
    {
        using var game = new HeadlessGame();
        game.Start("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        Managers.LocationManager.GoTo("Nowhere");
        game.Until(() => Launch.IsShowing("GenericMessageDialog"));
        game.ExpectError("There is no scene 'Nowhere'");
        game.ExpectError("Scene Load Failed");

        game.Tap("Ok");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
    }
}
