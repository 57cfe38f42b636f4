using Pelmora.Backend;
using Pelmora.Startup;

namespace Pelmora.Tests.Startup;

public sealed class TitleTests
{
    [TestCase("2024-03-31", "easter")]
    [TestCase("2025-04-20", "easter")]
    [TestCase("2025-04-27", "regular", TestName = "A week after Easter all is as usual")]
    [TestCase("2025-04-05", "regular", TestName = "Two weeks before it too")]
    [TestCase("2038-04-25", "easter", TestName = "The latest day that Easter can fall on")]
    [TestCase("2008-03-23", "stPatricks", TestName = "Saint Patrick comes before an early Easter")]
    [TestCase("2026-02-14", "valentines")]
    [TestCase("2026-02-15", "regular")]
    [TestCase("2026-12-31", "christmas")]
    public void SeasonOfTheTitle(string date, string season) =>
        Assert.That(TitleSplashLocation.GetTitleAnimation(DateTime.Parse(date).AddHours(12)), Is.EqualTo(season));

    [TestCase(false, false, false, "GrownUpsBeside SignIn", "", TestName = "Nobody has signed in")]
    [TestCase(false, true, true, "GrownUps", "", TestName = "Somebody has")]
    [TestCase(false, true, false, "GrownUps", "ValidationPanel", TestName = "The address of the account is not confirmed")]
    [TestCase(true, false, false, "GrownUpsBeside SignIn", "MessagePanel", TestName = "The accounts are closed for repairs")]
    public void TheTitleKnowsTheAccount(bool isClosed, bool isSignedIn, bool isVerified, string buttons, string panel)
    {
        using var game = new HeadlessGame();
        game.Write("LoginDialog.xml", "<Node><LoginDialog /></Node>");
        game.Write("AgeGateDialog.xml", "<Node><AgeGate_Ctrl /></Node>");
        game.Start();
        var account = game.Add<AccountManager>();
        (account.InMaintenanceWindow, account.IsCredentialAuthenticated, account.IsUserVerified) = (isClosed, isSignedIn, isVerified);
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        game.Step();

        var shown = new[] { "GrownUps", "GrownUpsBeside", "SignIn" }.Where(name => HeadlessGame.Find(name)!.IsActive);
        Assert.That(string.Join(' ', shown), Is.EqualTo(buttons));
        Assert.That($"{Managers.DialogManager.GetActiveDialog<LoginDialog>("LoginDialog")?.Panel}", Is.EqualTo(panel));
    }

    [Test]
    public void GrownUpsPassTheGateToSignInAndOut()
    {
        using var game = new HeadlessGame();
        game.Write("LoginDialog.xml", "<Node><LoginDialog /></Node>");
        game.Write("AgeGateDialog.xml", "<Node><AgeGate_Ctrl /></Node>");
        game.Start();
        var account = game.Add<AccountManager>();
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        game.Advance(1);
        var dialogs = Managers.DialogManager;

        game.Tap("SignIn");
        dialogs.GetActiveDialog<Pelmora.Parents.AgeGate_Ctrl>("AgeGateDialog")!.Answer(hasPassed: false);
        Assert.That(dialogs.IsActiveUI("LoginDialog"), Is.False);
        game.Tap("SignIn");
        dialogs.GetActiveDialog<Pelmora.Parents.AgeGate_Ctrl>("AgeGateDialog")!.Answer(hasPassed: true);
        Assert.That((dialogs.IsActiveUI("LoginDialog"), dialogs.IsActiveUI("AgeGateDialog")), Is.EqualTo((true, false)));
        dialogs.Remove("LoginDialog");

        (account.IsCredentialAuthenticated, account.IsUserVerified) = (true, true);
        var title = Managers.LocationManager.GetCurrentLocation<TitleSplashLocation>()!;
        title.OnLoginButtonClicked();
        dialogs.GetActiveDialog<Pelmora.Parents.AgeGate_Ctrl>("AgeGateDialog")!.Answer(hasPassed: true);
        Assert.That((account.IsCredentialAuthenticated, dialogs.IsActiveUI("AgeGateDialog")), Is.EqualTo((false, false)));
    }
}
