/*
 * Checks how star ratings and the survey lead out of the game. Few stars open the contact form,
 * many stars the store, and a link is opened only after the gate is passed.
 * `_game.Device.Requests` records what would be opened, and the device save counts how often a
 * prompt was seen. The rating tests call Begin before showing a dialog, while the survey test
 * starts the whole game.
 */
using Pelmora.Engine.Input;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Engagement.Ratings;

public sealed class RatingTests
{
    /// <summary>
    /// Must match the links set in Open: the address, then "?id=" and the store id.
    /// </summary>
    private const string Store = "open https://store.example.org/?id=pelmora";

    private StandInPage _page = null!;
    private HeadlessGame _game = null!;

    private static DeviceSaveFile Device => Managers.SaveManager.DeviceSave;

    [SetUp]
    public void Open()
    {
        (_game, _page) = (new(), new());
        ServiceSettings.Current.Links =
            new() { StoreAddress = "https://store.example.org/", StoreId = "pelmora", Survey = "https://example.org/survey" };
    }

    [TearDown]
    public void Close() => _game.Dispose();

    /// <summary>
    /// Three stars keep the dialog open, and the prompt is counted only when it is closed. Four
    /// stars close it and count at once.
    /// </summary>
    [TestCase(3, "Contact", 0)]
    [TestCase(4, "", 1)]
    public void ManyStarsLeadToTheStoreAndFewToTheForm(int stars, string topic, int timesSeen)
    {
        Begin("WidthLocked", "Dialog");
        Managers.DialogManager.ShowAsync<RatingDialog_Ctrl>("RatingFilterDialog", "WidthLocked",
            dialog => dialog.SetRatingModule(_page, null));
        _game.Step(3);
        // Puts the pointer on the star without tapping it, so the tint checked below is a preview
        // and no rating yet.
        InputState.Current.FeedPointer(Fingers.PlaceOf(HeadlessGame.Find($"Star{stars}")!));
        _game.Step();
        var dialog = Managers.DialogManager.GetDialog<RatingDialog_Ctrl>("RatingFilterDialog")!;
        Assert.That(dialog.Stars.Count(star => star.Color != Color.White), Is.EqualTo(stars));

        _game.Tap($"Star{stars}");
        _game.Step();
        Assert.That((_page.Topic, Device.TimesSeenRatePrompt, Managers.DialogManager.IsActiveUI("RatingFilterDialog")),
            Is.EqualTo((topic, timesSeen, stars < 4)));
        if (stars < 4)
        {
            Assert.That(HeadlessGame.Find("LowRatingText")!.IsActive);
            // With the pointer gone the preview ends, so the stars that are still tinted must come
            // from the rating itself.
            InputState.Current.FeedPointer(default);
            _game.Step();
            Assert.That(dialog.Stars.Count(star => star.Color != Color.White), Is.EqualTo(stars), "what was given stays");
            _game.Tap("RatingFilterDialog/Panel/Close");
            _game.Step();
            Assert.That(Device.TimesSeenRatePrompt, Is.EqualTo(1));
        }
        else
        {
            // Nothing may be opened before the gate is answered.
            Assert.That(_game.Device.Requests, Is.Empty);
            _game.AnswerGate();
            Assert.That(_game.Device.Requests, Is.EqualTo(new[] { Store }));
        }
    }

    [Test]
    public void AStarIsShownWithAllThatComeBeforeIt()
    {
        Begin("WidthLocked", "Dialog");
        Managers.DialogManager.ShowAsync<RateApp_Ctrl>("RateAppDialog", "WidthLocked");
        _game.Step(3);
        var dialog = Managers.DialogManager.GetDialog<RateApp_Ctrl>("RateAppDialog")!;
        _game.Tap("Star2");
        // Stars count from zero in this dialog, so Star2 lights three. Lit stars are white here,
        // whereas in the filter dialog the lit ones are those that are not white.
        Assert.That(dialog.StarImages.Select(star => star.Color == Color.White),
            Is.EqualTo(new[] { true, true, true, false, false }));
        // A failed gate opens no store, yet the prompt counts as seen.
        _game.AnswerGate(passes: false);
        Assert.That((_game.Device.Requests.Count, Device.TimesSeenRatePrompt), Is.EqualTo((0, 1)));
    }

    [Test]
    public void QuestionsAreAskedBehindTheGate()
    {
        _game.Start("SurveyScreen");
        _game.Until(() => HeadlessGame.Find("Continue") is { IsActive: true });
        _game.Advance(1);
        Assert.That(Device.SurveySeenCount, Is.EqualTo(1));
        // The failed round comes first: the check at the top of the second round then proves that
        // it opened nothing, and that Continue can still be tapped.
        foreach (var passes in new[] { false, true })
        {
            Assert.That(_game.Device.Requests, Is.Empty);
            _game.Tap("Continue");
            _game.AnswerGate(passes);
        }

        Assert.That((_game.Device.Requests.Single(), Device.SurveySeenCount), Is.EqualTo(("open https://example.org/survey", 2)));
        // The game waits with its slides, and then goes on.
        _game.Until(() => Launch.IsShowing("IntroScreen") && Launch.IsIdle);
        // Each slide gets a second to change before Next is tapped again. After the fourth, the
        // title must follow.
        for (var slide = 0; slide < 4; slide++)
        {
            _game.Tap("IntroSlideshow/Next");
            _game.Advance(1);
        }

        _game.Until(() => Launch.IsShowing("TitleSplash"));
    }

    /// <summary>
    /// Prepares just the canvases, texts and save that a dialog needs. `Device` can be read only
    /// after this or after a full start.
    /// </summary>
    private void Begin(params string[] canvases)
    {
        _game.AddDialogs(canvases);
        _game.Add<LocalizationManager>();
        _game.Add<SaveManager>();
    }

    /// <summary>
    /// Records the chosen topic in place of a real page. It begins empty, so an empty topic after
    /// four stars shows that no form was chosen.
    /// </summary>
    private sealed class StandInPage : IParentPage
    {
        public string Topic { get; private set; } = "";

        public void SelectTopic(string topic) => Topic = topic;
    }
}
