/*
 * Plays the news dialog in a running game through the ways it can end: by its button, by a trip
 * elsewhere, or at once when it has nothing to show. Begin writes a feed with the single item A
 * and starts the game in ErrorRecovery. The tests then open the dialog by hand and let game time
 * pass. Afterwards they mostly look at the shared state in Managers, where the dialog must be gone
 * and no news may count as showing.
 */
namespace Pelmora.Tests.Engagement.News;

public sealed class NewsDialogTests
{
    /// <summary>
    /// The setup is pasted between the braces of the item's BaseSetupData. An empty expected dialog
    /// means that no dialog is looked for.
    /// </summary>
    [TestCase("", "ErrorRecovery", "", TestName = "Nowhere")]
    [TestCase(""" "Location": "ErrorRecovery" """, "ErrorRecovery", "", TestName = "Where the child is already")]
    [TestCase(""" "Location": "LabMap", "Dialog": "SpinnerDialog" """, "LabMap", "",
        TestName = "To a location, without the world around")]
    [TestCase(""" "ActivityLocation": "ColoringMap" """, "ColoringMap", "", TestName = "To an activity")]
    [TestCase(""" "Dialog": "SpinnerDialog", "DialogCanvas": "Dialog" """, "ErrorRecovery", "SpinnerDialog",
        TestName = "To a dialog")]
    public void TheButtonLeadsToWhatIsNew(string setup, string location, string dialog)
    {
        using var game = Begin(setup, "NewsGarden");
        Managers.NewsManager.Run(Managers.NewsManager.ForceShowNews("A"));
        game.Advance(2);
        game.Tap("GoPlace/Go");
        // The button can still be there after the first tap. A second one must not change where
        // the child ends up.
        if (HeadlessGame.Find("GoPlace/Go") is { } button)
            game.Tap(button);
        game.Until(() => Managers.DialogManager.GetDialog("NewsDialog") == null && Launch.IsIdle);
        Assert.That((Managers.LocationManager.CurrentLocationName, Managers.NewsManager.IsShowingNews),
            Is.EqualTo((location, false)));
        Assert.That(dialog.Length == 0 || Managers.DialogManager.IsActiveUI(dialog));
    }

    [Test]
    public void NewsAskAgainWhenNobodyAnswers()
    {
        using var game = Begin("", "NewsGarden");
        Managers.NewsManager.Run(Managers.NewsManager.ForceShowNews("A"));
        // Reaching 2 means that the question was put once and then repeated, with nothing tapped
        // in between.
        game.Until(() => game.Sounds.Count(sound => sound == "News_Try_1") == 2, seconds: 45);
    }

    [Test]
    public void NewsStayBehindWhenSomethingElseLeadsAway()
    {
        using var game = Begin("", "NewsGarden");
        Managers.NewsManager.Run(Managers.NewsManager.ForceShowNews("A"));
        game.Advance(2);
        Managers.LocationManager.GoTo("LabMap");
        game.Until(() => Launch.IsShowing("LabMap") && Launch.IsIdle);
        // The cast gives the null in the tuple a type; with a bare null this would not compile.
        Assert.That((Managers.DialogManager.GetDialog("NewsDialog"), Managers.NewsManager.IsShowingNews),
            Is.EqualTo(((DialogController?)null, false)));
    }

    [Test]
    public void APanelThatIsNoneIsGoneAtOnce()
    {
        using var game = Begin("", "NewsCard");
        Managers.NewsManager.Run(Managers.NewsManager.ForceShowNews("A"));
        game.Advance(0.2f);
        game.ExpectWarning("News Feature Prefab: NewsCard does not have a NewsFeaturePrefab component.");
        Assert.That((Managers.DialogManager.GetDialog("NewsDialog"), Managers.NewsManager.IsShowingNews),
            Is.EqualTo(((DialogController?)null, false)));
    }

    [Test]
    public void ADialogThatWasNeverGivenNewsCloses()
    {
        using var game = Begin("", "NewsGarden");
        // Opened past the NewsManager, the dialog has no news to show, so it warns and closes
        // itself.
        Managers.DialogManager.ShowAsync("NewsDialog", "Dialog");
        game.Advance(0.2f);
        game.ExpectWarning("NewsData is null");
        Assert.That(Managers.DialogManager.GetDialog("NewsDialog"), Is.Null);
    }

    private static HeadlessGame Begin(string setup, string panel)
    {
        var game = new HeadlessGame();
        // Both files have to be in place before Start, which brings up the managers that read
        // them.
        game.Write("NewsInformationData.json",
            $$"""{ "News": [ { "Id": "A", "Prefab": "{{panel}}", "BaseSetupData": { {{setup}} } } ] }""");
        game.Write("NewsScheduleData.json",
            """{ "Schedule": [ { "Id": "A", "Reference": "A", "StartYear": 2020, "StartMonth": 1, "StartDay": 1, "EndYear": 2020, "EndMonth": 2, "EndDay": 1 } ] }""");
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
        return game;
    }
}
