using System.Numerics;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Interface.Controls;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Texts;
using Pelmora.Engine.Values;
using Pelmora.Parents.Page;
using Pelmora.Parents.Page.Modules;
using Pelmora.Tests.Content;

namespace Pelmora.Tests.Parents;

/// <summary>The page for grown-ups, in the whole game.</summary>
public sealed class ParentPageTests
{
    private const string Email = "mum@example.org";
    private const string Password = "tiger-lily7!";

    private HeadlessGame _game = null!;

    /// <summary>
    /// Null while the page is not up, in spite of the mark that says otherwise; tests wait for
    /// "Page == null" to see it close.
    /// </summary>
    private static ParentPage_Ctrl Page => Managers.DialogManager.GetDialog<ParentPage_Ctrl>("ParentPageDialog")!;

    [TearDown]
    public void Close() => _game.Dispose();

    /// <summary>
    /// The last argument is a set of words: "services" connects cloud and backend and fills in the
    /// links, and "account" also signs in. More buttons and rows appear with each, and so more
    /// words that need room.
    /// </summary>
    [TestCase(1024, 768, "")]
    [TestCase(1680, 720, "")]
    [TestCase(1680, 720, "services")]
    [TestCase(1024, 768, "services account")]
    public void InEveryLanguageAllWordsHaveTheirRoom(int width, int height, string has)
    {
        using var cloud = new StandInCloud();
        using var backend = new StandInBackend();
        _game = new(width, height);
        // Services are connected between making the game and starting it, as in the other tests
        // that start with them.
        if (has.Length > 0)
            ConnectAll(cloud, backend);
        _game.Start();
        if (has.Contains("account"))
            SignIn();
        // Somebody who is signed in enters by another button than somebody who is not.
        Visit(has.Contains("account") ? "GrownUps" : "GrownUpsBeside", hasStarted: true);
        _game.Advance(1.1f);
        var faults = new List<string>();
        // Folded first and then unfolded, with every language in both states, because open answers
        // move everything below them.
        foreach (var isUnfolded in new[] { false, true })
        {
            if (isUnfolded)
                Unfold();
            foreach (var locale in Managers.LocalizationManager.SupportedLocals)
            {
                Managers.LocalizationManager.SetLocale(locale);
                // A change of language needs a few frames until the words are laid out anew.
                _game.Step(4);
                // Faults are gathered and not asserted one by one, so a single run names them for
                // all languages.
                faults.AddRange(FaultsOfWords().Select(fault => $"{locale}{(isUnfolded ? ", unfolded" : "")}: {fault}"));
            }
        }

        Assert.That(faults.Distinct(), Is.Empty, () => string.Join('\n', faults.Distinct()));
    }

    [Test]
    public void TheTitleMarksNewCardsUntilAGrownUpHasSeenThem()
    {
        // Looked up at each call, so it tells what the title shows at that moment.
        bool IsMarked() => HeadlessGame.Find("GrownUpsBeside/Face/AlertMark")!.Get<Image>().Enabled;
        _game = new();
        _game.Start();
        _game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        _game.Advance(1);
        Assert.That(IsMarked(), Is.True);

        Visit(hasStarted: true);
        Page.CloseDialog();
        _game.Advance(1);
        Assert.That(IsMarked(), Is.False);
    }

    [Test]
    public void TopicsLeadToTheirRowsAndTheLastOneToTheEnd()
    {
        Open();
        var places = Page.TopicContainer.FindAll<ParentTopicButton>().Select(button =>
        {
            // The projection runs when ToArray asks for it, so each topic is tapped, awaited and
            // measured before the next one.
            _game.Tap(button.Node);
            // The page is on its way, and another wish is not heard.
            Page.SelectTopic("welcome");
            _game.Advance(1.6f);
            Assert.That(Page.ScrollMarkers.Count(marker => marker.MarkerObject.IsActive), Is.EqualTo(1));
            return Page.Content.UseBox().Place.Y;
        }).ToArray();
        // Each topic must lead further down than the one before it, and no two to the same place.
        Assert.That(places, Is.Ordered.And.Unique);
        // Zero is the lower end of the scroll, where the last topic must arrive.
        Assert.That(Page.Scroll.Position.Y, Is.Zero.Within(0.001f));

        _game.Press("Home");
        // The wheel needs a pointer over the page, so one is placed there first. A notch down from
        // the top moves the content by one WheelStep.
        InputState.Current.FeedPointer(new(600, 300));
        InputState.Current.FeedWheel(new(0, -1));
        _game.Step();
        Assert.That(Page.Content.UseBox().Place.Y, Is.EqualTo(Page.Scroll.WheelStep).Within(1));
        _game.Press("Escape");
        _game.Until(() => Page == null, 1);
    }

    [Test]
    public void AWideWindowShowsAsMuchAsANarrowerOne()
    {
        Open();
        // Same height, different widths: the visible part of the content must have the same height
        // in the units of the page, or a wide window would show less.
        var rows = new[] { 1680, 1152 }.Select(width =>
        {
            _game.App.Get<Engine.Drawing.Screen>().Resize(width, 720);
            _game.Step(4);
            return Page.Content.Parent!.UseBox().Size.Y;
        }).ToArray();
        Assert.That(rows[0], Is.EqualTo(rows[1]).Within(1));
    }

    [Test]
    public void AnUnfoldedAnswerMovesWhatStandsBelow()
    {
        Open();
        var question = Page.Node.FindAll<ParentExpandableModule>()[0];
        // Height of the row and length of the page are taken while the answer is folded, to
        // compare with later.
        var (row, length) = (question.Node.FindInParents<ParentPanelModule>()!, Page.Content.UseBox().Size.Y);
        var height = row.Height;
        Assert.That(question.Node.UseBox().Size.Y, Is.EqualTo(50));
        question.ToggleOpen();
        _game.Step();
        // The row must grow by exactly what the answer gained over its folded 50. If the answer
        // took 250, the row would be 200 higher.
        Assert.That(row.Height - height, Is.EqualTo(question.Node.UseBox().Size.Y - 50).Within(0.1f).And.GreaterThan(100));
        question.ToggleOpen();
        _game.Step();
        Assert.That(Page.Content.UseBox().Size.Y, Is.EqualTo(length).Within(0.1f));
    }

    [Test]
    public void TheLanguageStaysUnderTheFingerThatChangesIt()
    {
        Open();
        var places = new List<float>();
        // Scrolled to once and not again, since scrolling to it in each round would hide the very
        // shift that is looked for. The texts above change their length with each language, and
        // the arrow still has to stay put.
        var arrow = Reveal("LanguageAfter");
        foreach (var _ in Managers.LocalizationManager.SupportedLocals)
        {
            places.Add(arrow.Position.Y);
            _game.Tap(arrow);
            _game.Advance(0.5f);
        }

        Assert.That(places, Is.All.EqualTo(places[0]).Within(0.01f));
    }

    [Test]
    public void SettingsWorkAtOnceAndAfterARestart()
    {
        // A data folder of its own, given to both games, so that the second finds what the first
        // has saved.
        var folder = Directory.CreateTempSubdirectory("pelmora-parents-").FullName;
        Open(folder);
        _game.Tap(Reveal("Music/Switch"));
        _game.Tap(Reveal("Sounds/Switch"));
        _game.Tap(Reveal("LanguageAfter"));
        _game.Advance(1);
        // Both switches have gone off, and one step forward from the first language leads to
        // Spanish.
        Assert.That(Describe(), Is.EqualTo("False False es"));
        Assert.That(Page.TopicContainer.FindInChildren<Text>()!.Content, Is.EqualTo("BIENVENIDA"));
        _game.Dispose();

        Open(folder);
        Assert.That(Describe(), Is.EqualTo("False False es"));
        // After the restart the page itself must show the saved state too, not just the managers
        // behind it.
        var settings = Page.Node.FindAll<ParentModuleSettingsCtrl>().Single();
        Assert.That((settings.MusicOff.IsActive, settings.SoundOff.IsActive, settings.LanguageDropdown.Label!.Content),
            Is.EqualTo((true, true, "Español")));

        // Asks the managers and not the page, so a switch that merely looks right does not pass.
        static string Describe() =>
            $"{Managers.MusicManager.MusicOn} {Managers.SoundManager.SFXOn} {Managers.LocalizationManager.GetLocale()}";
    }

    [TestCase(true)]
    [TestCase(false)]
    public void RemindersAreOfferedWhereTheyCanBeShown(bool canBeShown)
    {
        _game = new();
        // Set before the visit, because the page decides about the button when it is shown.
        _game.Notifications.IsAvailable = canBeShown;
        Visit();
        Assert.That(Page.Node.FindAll<ParentModuleSettingsCtrl>().Single().NotificationsButton.IsActive, Is.EqualTo(canBeShown));
    }

    [Test]
    public void WhoeverHasAllowedRemindersCanTakeThatBack()
    {
        _game = new();
        (_game.Notifications.IsAvailable, _game.Permissions.HasSettings) = (true, false);
        Visit();
        // Each answer starts from the one before. Escape after "Yes" must change nothing, "No"
        // takes the permission back, and the last "Yes" shows that this is not final.
        foreach (var (answer, isAllowed) in new[] { ("Yes", true), ("Escape", true), ("No", false), ("Yes", true) })
        {
            _game.Tap(Reveal("Notifications"));
            _game.Advance(1);
            if (answer == "Escape")
                _game.Press(answer);
            else
                _game.Tap("LocalNotificationPermissionDialog/Panel/" + answer);
            _game.Advance(1);
            Assert.That(Engine.Notifications.NotificationCenter.Current.IsEnabled(), Is.EqualTo(isAllowed));
        }
    }

    /// <summary>
    /// One text breaks off in the middle, and the other can be read but holds no sections; both
    /// must count as damaged.
    /// </summary>
    [TestCase("{ \"Sections\": [ {")]
    [TestCase("{ }")]
    public void ADamagedPageIsReplacedByTheOneInTheProgram(string text)
    {
        _game = new();
        // Written before the game starts, so that the title and the page both meet it.
        _game.Write("ParentPageData.json", text);
        Visit();
        Assert.That(Page.ParentModules.Select(module => module.Name), Does.Contain("Contact"));
        // The title has looked into it too, for its marks.
        Assert.That(_game.TakeComplaints(), Is.Not.Empty.And.All.Contain("ParentPageData is left out"));
    }

    /// <summary>
    /// The third argument is what the backend replies, empty when it must not be asked at all. The
    /// fourth is what the form shows: the marked fields, "failed" or "thanks".
    /// </summary>
    [TestCase("", "", "", "email message", TestName = "Nothing is filled in")]
    [TestCase("mum@example.org", "", "", "message", TestName = "There is no message")]
    [TestCase("mum@example.org", "Hello!", "no", "failed", TestName = "The letter is refused")]
    [TestCase("mum@example.org", "Hello!", "yes", "thanks", TestName = "The letter is sent")]
    public void ALetterIsSentOrStaysInTheForm(string email, string message, string answer, string outcome)
    {
        using var backend = new StandInBackend();
        string? sent = null;
        // Keeps what arrived, so the test can tell a refused letter from one that never left the
        // form.
        backend.Functions["sendSupportEmail"] = letter =>
        {
            sent = $"{letter["emailSubject"]}|{letter["emailAddress"]}|{letter["emailBody"]}";
            return answer == "yes";
        };
        _game = new();
        backend.Connect();
        Visit();
        var form = Page.Node.FindAll<ParentModuleContactCtrl>().Single();
        form.EmailInput.Content = email;
        form.BodyInput.Content = message;
        // Sent twice on purpose: a second try with empty fields must not put a second star on a
        // hint. After a success the button is gone, and the second round taps nothing.
        foreach (var _ in new[] { 1, 2 })
        {
            if (form.SendButton.IsActive)
                _game.Tap(Reveal(form.SendButton));
            // Goes on when the button is back, after a refusal, or when the thanks are shown.
            _game.Until(() => form.SendButton.IsActive || form.SuccessPanel.IsActive, 2);
        }

        Assert.That(Outcome(), Is.EqualTo(outcome));
        // What was written stays in the form, whatever came of it, so a refused letter need not be
        // typed again.
        Assert.That(form.BodyInput.Content, Is.EqualTo(message));
        Assert.That(sent, Is.EqualTo(answer.Length == 0 ? null : "Support request: mum@example.org|mum@example.org|"
            + "Hello!\nEmail: mum@example.org\nUser Id: user1\nDevice: Test\nOperating System: Test 1.0\nApplication Version: "
            + _game.App.Settings.Version));
        if (outcome != "thanks")
            return;
        // Another letter keeps the address and empties the message.
        _game.Tap(Reveal("Again"));
        Assert.That((form.EmailInput.Content, form.BodyInput.Content, form.SendButton.IsActive), Is.EqualTo((email, "", true)));

        string Outcome()
        {
            if (form.SuccessPanel.IsActive)
                return "thanks";
            // A field counts as marked when its hint ends in one star; a doubled star makes it
            // count as not marked, and the test fails.
            var marked = new[] { (form.EmailHintTextField, "email"), (form.BodyHintTextField, "message") }
                .Where(hint => hint.Item1.Content.EndsWith(" *</color>") && !hint.Item1.Content.Contains("* *"))
                .Select(hint => hint.Item2);
            return string.Join(' ', marked) is { Length: > 0 } fields ? fields : form.Status.Content.Contains("failed") ? "failed"
                : "";
        }
    }

    [TestCase(false)]
    [TestCase(true)]
    public void AnAccountIsLeftOnlyWhenSupportKnowsThatItIsToGo(bool isSent)
    {
        using var cloud = new StandInCloud();
        using var backend = new StandInBackend();
        backend.Functions["sendSupportEmail"] = _ => isSent;
        _game = new();
        // Three devices are known to the account before the game starts, none of them with a name.
        // The game adds its own as the fourth.
        ConnectAll(cloud, backend).Store["DeviceData"] = """{"devices":[{"id":"nameless"},{"id":"old"},{"id":"lost"}]}""";
        _game.Start();
        SignIn();
        Visit("GrownUps", hasStarted: true);
        _game.Advance(1.1f);
        var account = Page.Node.FindAll<ParentModuleAccountCtrl>().Single();
        // Name and button are joined to one word: "True" is a nameless device that can be removed,
        // and "PlayroomFalse" is the one in use, which cannot remove itself.
        Assert.That(account.DeviceViews.Where(view => view.Node.IsActive)
            .Select(view => view.FriendlyName.Content + view.RemoveButton.IsActive),
            Is.EqualTo(["True", "True", "True", "PlayroomFalse"]));

        // Two names are given because the row may stand under either of them.
        _game.Tap(Reveal("ParentModuleAccount/Delete", "Account/SignedIn/Delete"));
        _game.Step(2);
        _game.Tap("Popup/Yes");
        _game.Until(() => Managers.DialogManager.IsActiveUI("GenericMessageDialog"), 3);
        _game.Advance(1);
        // The answer may have sent the game back to loading, so it is left to settle before the
        // account is read.
        _game.Until(() => Managers.LocationManager.IsReady && Launch.IsIdle);
        // Had support not taken the letter, leaving the account would lose the wish to delete it.
        // So a refusal keeps the player signed in, and a success shows the panel for signing in.
        Assert.That((Managers.AccountManager.IsCredentialAuthenticated, account.SignInPanel.IsActive),
            Is.EqualTo((!isSent, isSent)));
        Assert.That(Managers.DialogManager.GetDialog<GenericMessage_Ctrl>("GenericMessageDialog")!.Title.Content,
            Is.EqualTo("DELETE ACCOUNT"), "it says what has happened");
    }

    [Test]
    public void AnAccountHasNoButtonsWithoutTheirServices()
    {
        using var cloud = new StandInCloud();
        _game = new();
        cloud.Connect();
        // Without a site there is nothing to manage, and without a backend no letter can ask for
        // the deletion, so both buttons must stay away while the account itself is shown.
        ServiceSettings.Current.Cloud.AccountSite = "";
        cloud.Add(Email, Password);
        _game.Start();
        SignIn();
        Visit("GrownUps", hasStarted: true);
        _game.Advance(1.1f);
        var account = Page.Node.FindAll<ParentModuleAccountCtrl>().Single();
        Assert.That((account.InfoPanel.IsActive, account.ManageButton.IsActive, account.DeleteButton.IsActive),
            Is.EqualTo((true, false, false)));
    }

    /// <summary>
    /// The first case is just enough, and the others show where it ends: 5 sessions are too few
    /// where 6 do, 97 hours too long ago where 71 are not, three times asked is too often, and 0.9
    /// hours since the last time is too soon.
    /// </summary>
    [TestCase(6, 71, 0, 1, true, TestName = "Often played, never asked")]
    [TestCase(5, 71, 0, 1, false, TestName = "Played too seldom")]
    [TestCase(6, 97, 0, 1, false, TestName = "Played too long ago")]
    [TestCase(6, 71, 3, 1, false, TestName = "Asked often enough")]
    [TestCase(6, 71, 1, 0.9, false, TestName = "Asked just now")]
    public void StarsAreAskedForNowAndThen(int sessions, double oldestHours, int timesSeen, double hoursSinceAsked, bool isDue)
    {
        _game = new();
        // The question needs a store to lead to, so one is set before the start.
        ServiceSettings.Current.Links = new() { StoreAddress = "https://store.example.org", StoreId = "pelmora" };
        _game.Start();
        _game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        var (device, now) = (Managers.SaveManager.DeviceSave, _game.App.Clock.UtcNow);
        // All sessions get the same age, so the hours of the case hold for each of them. Times are
        // counted from the clock of the game, not from that of the machine.
        device.SessionTimestamps = [.. Enumerable.Repeat(now.AddHours(-oldestHours).Ticks, sessions)];
        (device.TimesSeenRatePrompt, device.LastTimeRatePromptShown) = (timesSeen, now.AddHours(-hoursSinceAsked).Ticks);
        Visit(hasStarted: true);
        Assert.That(Managers.DialogManager.IsActiveUI("RatingFilterDialog"), Is.EqualTo(isDue));
        if (!isDue)
            return;
        // Two stars lead to the form for letters instead of the store.
        _game.Tap("Star2");
        _game.Advance(1.6f);
        Assert.That(Page.Scroll.Position.Y, Is.Zero.Within(0.001f), "the form for letters is in view");
        _game.Tap("RatingFilterDialog/Panel/Close");
        _game.Until(() => !Managers.DialogManager.IsActiveUI("RatingFilterDialog"), 1);
        // Closing the question counts as having seen it.
        Assert.That(device.TimesSeenRatePrompt, Is.EqualTo(timesSeen + 1));
    }

    [Test]
    public void LinksOpenOnlyBehindTheGate()
    {
        _game = new();
        // One address leads to the web and one to a file on the machine.
        ServiceSettings.Current.Links = new() { PrivacyPolicy = "https://example.org/privacy", Terms = "file:///etc/passwd" };
        Visit();
        // The same link is tried with a wrong and a right answer at the gate, and the file with a
        // right one.
        foreach (var (link, passes) in new[] { ("End/Privacy", false), ("End/Privacy", true), ("End/Terms", true) })
        {
            _game.Tap(Reveal(link));
            _game.AnswerGate(passes);
        }

        // Three taps, one request: the wrong answer opens nothing, and the address of the file is
        // not opened even behind the gate.
        Assert.That(_game.Device.Requests, Is.EqualTo(new[] { "open https://example.org/privacy" }));
    }

    [Test]
    public void WithoutABrowserAGrownUpCanReadWhereALinkLeads()
    {
        _game = new();
        _game.Device.HasBrowser = false;
        ServiceSettings.Current.Links = new() { PrivacyPolicy = "https://example.org/privacy" };
        Visit();
        _game.Tap(Reveal("End/Privacy"));
        _game.AnswerGate();
        _game.Until(() => Managers.DialogManager.IsActiveUI("GenericMessageDialog"), 3);
        // The address stands on a line of its own at the end, where it can be read and typed
        // elsewhere.
        Assert.That(Managers.DialogManager.GetDialog<GenericMessage_Ctrl>("GenericMessageDialog")!.Message.Content,
            Does.EndWith("\nhttps://example.org/privacy"));
    }

    [Test]
    public void EscapeEndsTheTypingThenClosesTheGateAndOnlyThenThePage()
    {
        using var backend = new StandInBackend();
        _game = new();
        backend.Connect();
        ServiceSettings.Current.Links = new() { Questions = "https://example.org/questions" };
        Visit();
        _game.Tap(Reveal("ParentModuleContact/Letter/Email", "Contact/Letter/Email"));
        _game.Type("a");
        // Tab moves on from the address to the message, where the clipboard is then pasted.
        _game.Press("Tab");
        _game.Device.Clipboard = "From another program";
        // Ctrl is held down by hand around the V and let go afterwards, or the keys that follow
        // would be pressed together with it.
        InputState.Current.FeedKey("Left Ctrl", true);
        _game.Press("V");
        InputState.Current.FeedKey("Left Ctrl", false);
        _game.Press("Escape");
        var form = Page.Node.FindAll<ParentModuleContactCtrl>().Single();
        // The first Escape ends the typing and nothing else: both fields keep their words, and the
        // page stays.
        Assert.That((form.EmailInput.Content, form.BodyInput.Content, Page.IsActive),
            Is.EqualTo(("a", "From another program", true)));

        _game.Tap(Reveal("Questions/AccountLink", "Footer/Questions"));
        _game.Step(2);
        // Now the gate is on top and takes the key; the page gets the next one.
        _game.Press("Escape");
        _game.Advance(1);
        Assert.That((Managers.DialogManager.IsActiveUI("AgeGateDialog"), Page.IsActive), Is.EqualTo((false, true)));
        _game.Press("Escape");
        _game.Until(() => Page == null, 1);
    }

    [Test]
    public void EscapeClosesTheListOfLanguagesAlone()
    {
        _game = new();
        Visit();
        _game.Tap(Reveal("Languages"));
        _game.Advance(0.5f);
        var list = Page.Node.FindAll<ParentModuleSettingsCtrl>().Single().LanguageDropdown;
        Assert.That(list.IsOpen);
        _game.Press("Escape");
        _game.Advance(1);
        // The question mark lets a page that has closed by mistake fail the comparison instead of
        // throwing.
        Assert.That((list.IsOpen, Page?.IsActive), Is.EqualTo((false, true)));
    }

    [TestCase("LocalNotificationPermissionDialog")]
    [TestCase("StillPlayingDialog")]
    [TestCase("UpdateAppDialog")]
    public void EscapeClosesAQuestionAndLeavesThePageUnderIt(string question)
    {
        _game = new();
        Visit();
        Managers.DialogManager.ShowAsync(question, "Dialog");
        // Escape is pressed once the question has fully come in, not while it is still on its way.
        _game.Until(() => Managers.DialogManager.GetDialog(question) is { IsEntered: true });
        _game.Press("Escape");
        _game.Advance(1);
        Assert.That((Managers.DialogManager.IsActiveUI(question), Page?.IsActive), Is.EqualTo((false, true)));
    }

    [Test]
    public void TheNewestPicturesOfTheChildTurnInACircle()
    {
        _game = new();
        // A picture has to be drawn and the title shown again before the visit, so that the page
        // finds it among the works of the child.
        _game.Start("FreeDrawBrowser");
        _game.DrawFreely();
        _game.Until(() => Launch.IsIdle);
        Managers.Game.ReturnToTitleSplash();
        _game.Until(() => Launch.IsShowing("TitleSplash"));
        Visit(hasStarted: true);
        var pictures = Page.Node.FindAll<ParentModuleWelcomeCtrl>().Single();
        // One picture was drawn, so exactly one of the images may come from the child's own works.
        Assert.That(pictures.Images.Count(image => Managers.ArtOrganizer.GetArtWorkInfo()
            .Exists(art => art.Thumb == image.Picture)), Is.EqualTo(1));

        var seen = new List<int>();
        // Six turns on five pages, so the circle closes: page 4 is followed by 0, and the last
        // turn ends on 1.
        for (var i = 0; i < 6; i++)
        {
            _game.Tap("Next");
            // A second touch in the middle of it changes nothing.
            _game.Tap("Next");
            _game.Advance(0.5f);
            // The page shown is the one whose dot is fully opaque. Single also makes sure that
            // there are not two of them.
            seen.Add(pictures.Pages.Index().Single(dot => dot.Item.Color.A == 1).Index);
        }

        Assert.That(seen, Is.EqualTo(new[] { 1, 2, 3, 4, 0, 1 }));
        // Left alone for that long, the pictures turn by themselves, from page 1 to page 2.
        _game.Advance(pictures.AutoAdvanceSpeed);
        Assert.That(pictures.Pages[2].Color.A, Is.EqualTo(1));
    }

    [Test]
    public void WithoutAConnectionAllContentStays()
    {
        _game = new();
        _game.Start();
        _game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        // No content host is started in this test, so asking this address fails. It is set after
        // the start, which therefore runs as usual.
        Managers.AssetBundleHelperManager.RemoteURL = "http://127.0.0.1:9";
        Visit(hasStarted: true);
        _game.Tap(Reveal("RefreshBundles"));
        _game.Step(2);
        // The page stays up and a message tells of the failure, instead of the content being
        // dropped first.
        Assert.That((Page.IsActive, Managers.DialogManager.IsActiveUI("GenericMessageDialog")), Is.EqualTo((true, true)));
    }

    [Test]
    public void NewerContentIsThereWhenTheTitleComesBack()
    {
        using var host = new ContentHost();
        host.Publish("2");
        _game = new();
        _game.Device.IsOnline = true;
        _game.Start();
        _game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        // Set when the title is already up, so the newer content can come only through the button
        // on the page.
        Managers.AssetBundleHelperManager.RemoteURL = host.Address;
        Visit(hasStarted: true);
        _game.Tap(Reveal("RefreshBundles"));
        // First waits for the title to go away; without that, the next line would be content with
        // the old title, and the tag would be read too early.
        _game.Until(() => Page == null && HeadlessGame.Find("Play") is not { IsActive: true });
        _game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        Assert.That(Managers.DataHub.GetData<GameConfigData>()!.Tag, Is.EqualTo("2"));
    }

    [TestCase("", "Nothing.", "")]
    [TestCase("backend", "The game can send", "Letter")]
    [TestCase("cloud", "The game can send", "Account")]
    public void ThePageTellsOnlyOfServicesThatAreThere(string service, string sent, string question)
    {
        using var cloud = new StandInCloud();
        using var backend = new StandInBackend();
        _game = new();
        if (service == "backend")
            backend.Connect();
        else if (service == "cloud")
            cloud.Connect();
        Visit();
        Unfold();
        var answers = Page.Node.FindAll<Text>().Select(text => text.Content);
        // Exactly one of the two answers may be there: either nothing is sent, or the page says
        // what the game can send.
        Assert.That(answers.Count(answer => answer.StartsWith("Nothing.") || answer.StartsWith("The game can send")),
            Is.EqualTo(1));
        Assert.That(answers, Has.Some.StartsWith(sent));
        // Without a service the expected text is empty, and dropping empty entries turns it into a
        // list of none.
        Assert.That(new[] { "Letter", "Account" }.Where(name => HeadlessGame.Find($"FAQ/{name}") is { IsActive: true }),
            Is.EqualTo(question.Split(' ', StringSplitOptions.RemoveEmptyEntries)));
    }

    [TestCase("", false)]
    [TestCase("https://store.example.org", true)]
    public void TheSmallWayInAsksForStarsWhereThereIsAStoreAndClosesThePage(string store, bool canRate)
    {
        _game = new();
        // A small dialog with nothing but the button for stars takes the place of the usual one,
        // so the test depends on no other part of it.
        _game.Write("ParentPortalDialog.xml", """<Node><ParentPortal_Ctrl rateButton="#Stars" /><Node name="Stars" /></Node>""");
        ServiceSettings.Current.Links = new() { StoreAddress = store };
        Visit();
        Managers.DialogManager.ShowAsync<ParentPortal_Ctrl>("ParentPortalDialog", "Dialog");
        _game.Until(() => Managers.DialogManager.GetDialog("ParentPortalDialog") is { IsEntered: true }, 1);
        var portal = Managers.DialogManager.GetDialog<ParentPortal_Ctrl>("ParentPortalDialog")!;
        Assert.That(portal.RateButton.IsActive, Is.EqualTo(canRate));
        var isTold = false;
        portal.SetCallback(() => isTold = true);
        // Closing the small dialog has to close the page under it and tell the callback as well.
        portal.Close();
        _game.Until(() => Page == null, 1);
        Assert.That(isTold);
    }

    [Test]
    public void AFilmPlaysOverThePage()
    {
        Open();
        _game.Tap(Reveal("Films/Honey"));
        // Waits until the film is running, not just until its dialog is up.
        _game.Until(
            () => Managers.DialogManager.GetDialog<SingleVideoDialog>("SingleVideoDialog") is { VideoPlayer.IsPlaying: true }, 2);
        _game.Press("Escape");
        _game.Until(() => !Managers.DialogManager.IsActiveUI("SingleVideoDialog"), 1);
        Assert.That(Page.IsActive);
    }

    [Test]
    public void TheFilmThatFillsTheScreenLeadsBackToThePage()
    {
        Open();
        _game.Tap(Reveal("PurposeVideo"));
        _game.Until(() => Managers.DialogManager.IsActiveUI("GenericVideoDialog"));
        _game.Advance(1);
        _game.Press("Escape");
        // This film takes the place of the whole title, which has to be shown again first. The
        // page then comes back without another visit to the gate.
        _game.Until(() => Launch.IsShowing("TitleSplash"));
        _game.Until(() => Page is { IsEntered: true }, 1);
        _game.Advance(3);
        Assert.That(Fingers.IsOnScreen(HeadlessGame.Find("PurposeVideo")!), "where it was left");
    }

    /// <summary>
    /// The day is that of the game, and the text is the first entry expected. On 16 February the
    /// week that has begun comes first, on the 13th the feast of the next day does, and in 2029
    /// nothing is left, so there is no entry at all.
    /// </summary>
    [TestCase("2027-02-16", "Creativity week\nEnds:    2/21", TestName = "One goes on")]
    [TestCase("2027-02-16", "Creativity week\nEnds:    21/2", "en-GB", TestName = "Only Americans put the month first")]
    [TestCase("2027-02-13", "Valentine’s Day\nEnds:    2/14", TestName = "One will come")]
    [TestCase("2029-01-01", null, TestName = "Nothing is planned any more")]
    public void TheCalendarBeginsToday(string day, string? first, string locale = "en-US")
    {
        _game = new();
        // Noon in UTC, and read as such: left to itself, the parser would turn it into the local
        // time of the machine.
        _game.App.Clock.SetUtc(DateTime.Parse(day + "T12:00:00Z", null, System.Globalization.DateTimeStyles.AdjustToUniversal));
        Visit();
        // Changed while the page is open, so the entries have to be written anew in the order of
        // that country.
        Managers.LocalizationManager.SetLocale(locale);
        _game.Step();
        var calendar = Page.ParentModules.OfType<ParentModuleCalendarCtrl>().Single();
        var entries = calendar.Container.Children.Select(entry => entry.Get<Text>().Content).ToArray();
        Assert.That((calendar.Node.IsActive, entries.FirstOrDefault()), Is.EqualTo((first != null, first)));
        // A calendar without entries is hidden and its row takes no height, so that no gap is left
        // on the page.
        Assert.That(calendar.Node.FindInParents<ParentPanelModule>()!.Height, first == null ? Is.Zero : Is.GreaterThan(300));
        // Every second entry is an empty one that separates two events: the events stand at 0, 2,
        // 4 and the gaps at 1, 3, 5.
        Assert.That(entries.Where((_, place) => place % 2 == 1), Has.All.Empty);
    }

    /// <summary>
    /// Is called when the game has been made but not started. The account is returned so that a
    /// test can put data into its store before anybody signs in.
    /// </summary>
    private static StandInCloud.Account ConnectAll(StandInCloud cloud, StandInBackend backend)
    {
        cloud.Connect();
        backend.Connect();
        const string Site = "https://example.org";
        // All four links are filled in, so that each row and button depending on one is there.
        ServiceSettings.Current.Links = new() { StoreAddress = Site, PrivacyPolicy = Site, Terms = Site, Questions = Site };
        return cloud.Add(Email, Password);
    }

    private void SignIn()
    {
        // The game first signs its user in by itself; the login with a password comes after that.
        _game.Until(() => Managers.AccountManager.IsUserAuthenticated);
        // The task is not awaited, because it goes on only while the game is stepped, which the
        // next line does.
        _ = Managers.AccountManager.LoginWithUserCredentials(Email, Password);
        _game.Until(() => Managers.AccountManager.IsCredentialAuthenticated);
    }

    /// <summary>
    /// Toggles and does not set, so a second call would fold everything again.
    /// </summary>
    private static void Unfold()
    {
        foreach (var question in Page.Node.FindAll<ParentExpandableModule>())
            question.ToggleOpen();
        // The sections of the FAQ are opened by their index and not through the loop above.
        var answers = Page.Node.FindAll<ParentModuleFAQCtrl>().Single();
        for (var i = 0; i < answers.Sections.Count; i++)
            answers.OpenCloseSection(i);
    }

    /// <summary>Words that are cut, cannot be seen, stand on others, or hang out of their column.</summary>
    private static IEnumerable<string> FaultsOfWords()
    {
        // Empty texts take no room and are left out. Areas are turned into world coordinates once,
        // so that texts from different nodes can be compared.
        var texts = Page.Node.FindAll<Text>().Where(text => text.Characters.Length > 0)
            .Select(text => (Text: text, Area: AreaOf(text.Node, text.WordArea))).ToArray();
        foreach (var (text, area) in texts)
        {
            // The column is the panel around the text, else the topic button it belongs to, and
            // for anything else the content of the page.
            var column = text.Node.FindInParents<ParentPanelModule>()?.PanelRect
                ?? text.Node.FindInParents<ParentTopicButton>()?.Node ?? Page.Content;
            if (!Holds(AreaOf(column, column.UseBox().Rect), area))
                yield return $"'{text.Characters}' hangs out of its column";
            // Red and green above 0.9 mean white or a pale yellow. Words on a control are excused,
            // as they stand on its own colour.
            if (text.Color is { R: > 0.9f, G: > 0.9f } && text.Node.FindInParents<Control>() == null)
                yield return $"'{text.Characters}' is pale on a pale page";
            // Only words that may not wrap can be too long; one unit is allowed for rounding.
            if (!text.Wraps && text.WordArea.Width > text.Node.UseBox().Size.X + 1)
                yield return $"'{text.Characters}' is too long for its line";
            // Concerns words that have a smallest size, so those that are still too high for their
            // place.
            if (text.SmallestSize > 0 && text.WordArea.Height > text.Node.UseBox().Size.Y + 1)
                yield return $"'{text.Characters}' is too high for its place";
            foreach (var (other, otherArea) in texts)
            {
                // The order of the paths makes each pair count once and not twice. Equal paths are
                // let through, or two texts of the same path would never be compared.
                if (text != other && string.CompareOrdinal(text.Node.Path, other.Node.Path) <= 0 && Overlap(area, otherArea))
                    yield return $"'{text.Characters}' and '{other.Characters}' stand on each other";
            }
        }
    }

    /// <summary>
    /// Made from two opposite corners, which is enough as long as the node is not turned.
    /// </summary>
    private static Rect AreaOf(Node node, Rect rect)
    {
        var (low, high) = (node.ToWorld(new(rect.Min, 0)), node.ToWorld(new(rect.Max, 0)));
        return Rect.Between(new(low.X, low.Y), new(high.X, high.Y));
    }

    /// <summary>
    /// Gives way by one unit on each side, so that rounding is not taken for a fault.
    /// </summary>
    private static bool Holds(Rect outer, Rect inner) =>
        inner.Min.X >= outer.Min.X - 1 && inner.Max.X <= outer.Max.X + 1 && inner.Min.Y >= outer.Min.Y - 1
        && inner.Max.Y <= outer.Max.Y + 1;

    private static bool Overlap(Rect one, Rect other)
    {
        // The smaller of the upper corners less the larger of the lower ones is the size of what
        // is shared, and it is negative where they are apart. If one ends at 100 and the other
        // begins at 97, they share 3, which is over the 2 that are allowed.
        var size = Vector2.Min(one.Max, other.Max) - Vector2.Max(one.Min, other.Min);
        return size is { X: > 2, Y: > 2 };
    }

    /// <summary>Scrolls until it can be touched.</summary>
    private Node Reveal(string name, string other = "") => Reveal(HeadlessGame.Find(name) ?? HeadlessGame.Find(other)!);

    private Node Reveal(Node node)
    {
        var view = AreaOf(Page.Scroll.Node, Page.Scroll.Node.UseBox().Rect);
        // How far the node is from the middle of the view. With the middle at 0 and the node at
        // -300, the content is moved up by 300. The ends of the page are not looked at here.
        var off = (view.Min.Y + view.Max.Y) / 2 - node.Position.Y;
        Page.Content.Position += new Vector3(0, off, 0);
        // Before it was seen, a tap would still be meant for what was there.
        _game.Advance(1);
        // Handed back so that the call can stand inside a tap.
        return node;
    }

    private void Open(string dataFolder = "")
    {
        _game = new(1280, 800, dataFolder);
        Visit();
    }

    /// <summary>
    /// A test that had to do something between the start and the visit starts the game itself and
    /// says so, since it must not be started twice.
    /// </summary>
    private void Visit(string button = "GrownUpsBeside", bool hasStarted = false)
    {
        if (!hasStarted)
            _game.Start();
        // The title counts as ready when its Play button is active. The second after it lets
        // things come to rest before the tap.
        _game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        _game.Advance(1);
        _game.Tap(button);
        _game.AnswerGate();
        // Waits until the page has come in completely; taps and measures would otherwise meet it
        // while it moves.
        _game.Until(() => Page is { IsEntered: true }, 1);
    }
}
