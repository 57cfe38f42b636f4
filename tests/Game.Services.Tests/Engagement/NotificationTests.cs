/*
 * Follows reminders from being scheduled, through the hand-over to the platform and the file that
 * outlives the program, to the tap that leads back into the game. Most of it turns on the window's
 * focus: when it is lost, queued notifications go to the platform, and when it returns, the mode
 * decides what is taken back. Manager holds the game's side, HandedOver the platform's. Small
 * tests add only the NotificationManager, while Reach starts a whole game and Go and Follow move
 * about in it. Mode and event handlers are set before the manager is added, and StartProgram can
 * be called again to play a second run on the same folder.
 */
using Pelmora.Engine.Notifications;
using Pelmora.Engine.Platform;

namespace Pelmora.Tests.Engagement;

public sealed class NotificationTests
{
    private static readonly DateTime Start = new(2027, 3, 1, 15, 0, 0);

    private HeadlessGame _game = null!;
    private string _folder = "";

    private static NotificationManager Manager => Managers.NotificationManager;
    /// <summary>
    /// What the platform holds. Pending, below, is what the manager itself tracks; depending on the
    /// mode a notification is in one, in both or in neither.
    /// </summary>
    private static IReadOnlyList<SentNotification> HandedOver => NotificationCenter.Current.Scheduled;
    private static IEnumerable<IGameNotification> Pending => Manager.PendingNotifications.Select(pending => pending.Notification);
    private DateTime Now => _game.App.Clock.LocalNow;

    [SetUp]
    public void Open()
    {
        _folder = Directory.CreateTempSubdirectory("pelmora-reminders-").FullName;
        StartProgram();
    }

    [TearDown]
    public void Close()
    {
        _game.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// The numbers are what the platform holds at once, what it holds after the return, and what
    /// the manager then tracks. Only NoQueue hands over at once; the others wait until the focus is
    /// lost. On return, QueueClearAndReschedule takes the notification back and keeps it,
    /// QueueAndClear drops it, and Queue leaves it with the platform.
    /// </summary>
    [TestCase(OperatingMode.QueueClearAndReschedule, 0, 0, 1)]
    [TestCase(OperatingMode.QueueAndClear, 0, 0, 0)]
    [TestCase(OperatingMode.Queue, 0, 1, 1)]
    [TestCase(OperatingMode.NoQueue, 1, 1, 1)]
    public void TheModeSaysWhoHoldsANotification(
        OperatingMode mode, int handedOverAtOnce, int handedOverAfterReturn, int trackedAfterReturn)
    {
        Manager.Mode = mode;
        _game.Add<NotificationManager>().SendNotification("Hello", "", Now.AddDays(1), reschedule: true);
        var id = Pending.Single().Id;
        Assert.That(HandedOver, Has.Count.EqualTo(handedOverAtOnce));
        Lifecycle.Current.Focus(false);
        Assert.That(HandedOver.Single().Id, Is.EqualTo(id));
        Lifecycle.Current.Focus(true);
        Assert.That(HandedOver, Has.Count.EqualTo(handedOverAfterReturn));
        Assert.That(Pending.Select(notification => notification.Id), Is.EqualTo(Enumerable.Repeat(id, trackedAfterReturn)));
        // A second loss of focus hands over again what is still tracked. A notification that the
        // platform already has must not be doubled by this.
        Lifecycle.Current.Focus(false);
        Assert.That(HandedOver, Has.Count.EqualTo(trackedAfterReturn), "never twice");
    }

    [Test]
    public void BadgesAreNumberedByDateAndWhatIsAlmostDueIsDropped()
    {
        _game.Add<NotificationManager>();
        // The order is mixed on purpose: badges go by delivery time, so 3, 500 and 9000 seconds
        // get 1, 2 and 3. The one due in 1 second is too close to be handed over and uses up no
        // number.
        foreach (var seconds in new[] { 9000, 1, 3, 500 })
            Manager.ScheduleNotificationInformation(
                new AndroidGameNotification { Title = $"{seconds}", BadgeNumber = null, DeliveryTime = Now.AddSeconds(seconds) });
        Lifecycle.Current.Focus(false);

        Assert.That(HandedOver.Select(sent => (sent.Record.Title, sent.Record.Number)),
            Is.EquivalentTo(new[] { ("3", 1), ("500", 2), ("9000", 3) }));
        // The numbers exist only in what was handed over. The tracked notifications have none
        // again, so the next loss of focus can number them afresh.
        Assert.That(Pending.Select(notification => notification.BadgeNumber), Is.All.Null);
    }

    /// <summary>
    /// With the focus on the game nothing is shown: a notification still in the queue expires, and
    /// one that the platform already has is reported as delivered. Behind other windows it is shown
    /// without an event, but only with permission. In each case nothing is left pending.
    /// </summary>
    [TestCase(OperatingMode.QueueClearAndReschedule, true, true, "expired", 0)]
    [TestCase(OperatingMode.NoQueue, true, true, "delivered", 0)]
    [TestCase(OperatingMode.QueueClearAndReschedule, false, true, "", 1)]
    [TestCase(OperatingMode.QueueClearAndReschedule, false, false, "", 0)]
    public void OnlyBehindOtherWindowsAndWithPermissionIsAnythingShown(
        OperatingMode mode, bool hasFocus, bool isAllowed, string heard, int shown)
    {
        var events = "";
        Manager.Mode = mode;
        Manager.LocalNotificationExpired += _ => events += "expired";
        Manager.LocalNotificationDelivered += _ => events += "delivered";
        if (isAllowed)
            Allow();
        _game.Add<NotificationManager>().SendNotification("Hello", "", Now.AddSeconds(3), reschedule: true);
        Lifecycle.Current.Focus(hasFocus);
        _game.Advance(4);
        Lifecycle.Current.Focus(true);

        Assert.That((events, _game.Notifications.Shown.Count, Pending.Count()), Is.EqualTo((heard, shown, 0)));
    }

    [Test]
    public void WhatFellDueWhileTheComputerSleptForDaysIsNotShown()
    {
        Allow();
        _game.Add<NotificationManager>();
        // After the jump of 61 hours these are 60, 21 and 1 hours late. The first is too old to be
        // shown, while the other two still are.
        foreach (var hours in new[] { 1, 40, 60 })
            Manager.SendNotification($"{hours}", "", Now.AddHours(hours), reschedule: true);
        Lifecycle.Current.Focus(false);
        _game.App.Clock.SetUtc(_game.App.Clock.UtcNow.AddHours(61));
        _game.Advance(1);
        Assert.That(_game.Notifications.Shown.Select(sent => sent.Record.Title), Is.EquivalentTo(new[] { "40", "60" }));
    }

    /// <summary>
    /// The visit to the hatchery on 1 March gives a reminder 60 days later, on 30 April.
    /// BookBrowser and TracingBrowser share one reminder, so the visit of 3 March replaces that of
    /// 1 March and the date becomes 12 April, 40 days on. The titles are German because the
    /// language was changed before the program closed.
    /// </summary>
    [Test]
    public void RemindersAreReplacedTranslatedAndOutliveTheProgram()
    {
        Reach("Hatchery");
        Go("BookBrowser");
        _game.App.Clock.SetUtc(Start.AddDays(2));
        // The game plays on behind another window.
        Lifecycle.Current.Focus(false);
        Go("TracingBrowser");
        Lifecycle.Current.Focus(true);
        Managers.LocalizationManager.SetLocale("de");
        Lifecycle.Current.Close();
        _game.Dispose();

        // The second run starts on 1 March again and adds only the NotificationManager, so what is
        // pending can come only from the file in the shared folder.
        StartProgram();
        _game.Add<NotificationManager>();
        Assert.That(Pending.Select(notification =>
            $"{notification.DeliveryTime:MM-dd HH:mm} {notification.Title} {notification.Data}"), Is.EquivalentTo(new[]
            {
                """04-30 09:00 Wer steckt im Ei? {"InformationId":"HatcheryActivityReminder","DestinationLocation":"Hatchery"}""",
                """04-12 09:00 Die Stifte sind bereit! {"InformationId":"ArtActivityReminder","DestinationLocation":"BookBrowser"}""",
            }));
    }

    [Test]
    public void AFileThatCannotBeWrittenCostsOneLine()
    {
        _game.Add<NotificationManager>();
        // A directory with the file's name makes writing fail when the focus is lost. Five steps
        // give a repeated attempt the chance to show itself as a second error.
        Directory.CreateDirectory(Path.Combine(_game.DataFolder, "notifications.bin"));
        Lifecycle.Current.Focus(false);
        _game.Step(5);
        _game.ExpectError("notifications.bin could not be written");
    }

    /// <summary>
    /// Today is 1 March 2027, so 14 February has passed and the next one is in 2028, while 29
    /// February has to wait for the leap year 2028. If the end comes before the next day, the
    /// notification already set for 2 March stays as it is. If the end itself has passed, that one
    /// is cancelled too.
    /// </summary>
    [TestCase("2026-06-01", "2030-01-01", "2027-06-01", TestName = "Still to come this year")]
    [TestCase("2026-02-14", "2030-01-01", "2028-02-14", TestName = "Next year")]
    [TestCase("2024-02-29", "2030-01-01", "2028-02-29", TestName = "A leap day")]
    [TestCase("2026-02-14", "2027-12-01", "2027-03-02", TestName = "The end comes first, and nothing new is sent")]
    [TestCase("2026-02-14", "2027-01-01", "", TestName = "Past its end, it is cancelled")]
    public void ADatedEntryIsSentForItsNextDay(DateTime start, DateTime end, string sentFor)
    {
        _game.Write("NotificationScheduleData.json", $$"""
            { "Schedule": [{ "Id": "Valentine", "StartYear": {{start.Year}}, "StartMonth": {{start.Month}}, "StartDay": {{start.Day}},
              "EndYear": {{end.Year}}, "EndMonth": {{end.Month}}, "EndDay": {{end.Day}} }] }
            """);
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        // A notification for tomorrow is set first, so that HandleNotifications has something to
        // replace, to keep or to cancel.
        _game.Add<NotificationManager>().ScheduleNotificationInformation("Valentine", Now.AddDays(1));
        Manager.HandleNotifications();
        Assert.That(string.Concat(Pending.Select(notification => $"{notification.DeliveryTime:yyyy-MM-dd}")),
            Is.EqualTo(sentFor));
    }

    [Test]
    public void WrongCallsSaySo()
    {
        // The manager can be reached before it is added, but it refuses to work until then.
        Assert.That(() => Manager.CancelNotification("HeadStart"),
            Throws.InvalidOperationException.With.Message.EqualTo("Must call Initialize() first."));
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        // An unknown id does not throw. It costs two errors, one for the missing information and
        // one for the missing schedule entry, and nothing is left pending.
        _game.Add<NotificationManager>().ScheduleNotificationInformation("Nothing", Now.AddDays(1));
        _game.ExpectError("defined with id: Nothing");
        _game.ExpectError("with identifier: Nothing");
        Assert.That(Pending, Is.Empty);
    }

    /// <summary>
    /// A WorldFocusPoint wins over a destination. The hatchery needs an egg: with 1 the tap leads
    /// there, with 0 it leads to the world, as does Main. News are held back when the tap ends in
    /// the world, and also when the data has only an InformationId. Data that is empty or no object
    /// changes nothing.
    /// </summary>
    [TestCase("""{"InformationId":"A","DestinationLocation":"BookBrowser"}""", 3, "BookBrowser", false)]
    [TestCase("""{"DestinationLocation":"BookBrowser","WorldFocusPoint":"Hatchery"}""", 3, "World", true)]
    [TestCase("""{"DestinationLocation":"Hatchery"}""", 1, "Hatchery", false)]
    [TestCase("""{"DestinationLocation":"Hatchery"}""", 0, "World", true)]
    [TestCase("""{"DestinationLocation":"Main"}""", 3, "World", true)]
    [TestCase("""{"InformationId":"A"}""", 3, "TitleSplash", true)]
    [TestCase("[1]", 3, "TitleSplash", false)]
    [TestCase("", 3, "TitleSplash", false)]
    public void ATapLeadsWhereItNamesOnce(string data, int eggs, string location, bool holdsNewsBack)
    {
        Allow();
        Reach("TitleSplash");
        _game.Until(() => HeadlessGame.Find("Play")!.IsActive);
        SaveUtil.Rewards.Eggs = eggs;
        Manager.ScheduleNotificationInformation(new AndroidGameNotification { Data = data, DeliveryTime = Now.AddHours(1) });
        // The focus must go before the clock is moved. With the window in front the notification
        // would expire in the queue and there would be nothing to tap.
        Lifecycle.Current.Focus(false);
        _game.App.Clock.SetUtc(Now.AddHours(1));
        _game.Step(2);
        _game.Notifications.Tap(_game.Notifications.Shown.Single());
        _game.Step();
        Lifecycle.Current.Focus(true);
        _game.Until(() => Launch.IsIdle);

        Assert.That((Managers.LocationManager.CurrentLocationName, Manager.SuppressNewsDueToNotification),
            Is.EqualTo((location, holdsNewsBack)));
        // Another change of focus must not follow the same tap again, and the tapped notification
        // must be gone from the screen.
        Lifecycle.Current.Focus(false);
        Lifecycle.Current.Focus(true);
        Assert.That((Managers.LocationManager.IsReady, _game.Notifications.Shown.Count), Is.EqualTo((true, 0)));
    }

    [Test]
    public void AFocusPointWinsOverTheSignThatTheChildLeftTheWorldBy()
    {
        Reach("World");
        // Leaving the world by an activity makes it remember a place to return to. The focus point
        // must replace that place, so only its own scene may be loaded.
        Managers.ActivityLauncher.LaunchActivity(new(ActivityLauncherType.ColoringBooks));
        _game.Until(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        Follow("""{"WorldFocusPoint":"Space"}""");
        Assert.That(WorldEnvironment.S_World_Environment!.LoadedScenes, Is.EqualTo(["WorldSpace"]));
    }

    [TestCase("World", "CanvasSelectionDialog")]
    [TestCase("ArcadeMap", "PetSelectionDialog")]
    [TestCase("FreeDrawBrowser", "DeletePageConfirmDialog")]
    public void AQuestionDoesNotComeAlongToWhereATapLeads(string location, string question)
    {
        Reach(location);
        Managers.DialogManager.ShowAsync(question);
        // The question has to be up before the tap is followed; otherwise it would not be tested
        // whether the trip takes it away.
        _game.Until(() => Launch.IsShowing(question));
        Follow("""{"DestinationLocation":"BookBrowser"}""");
        _game.Advance(1);
        Assert.That((Launch.IsShowing("BookBrowser"), Launch.IsShowing(question)), Is.EqualTo((true, false)));
    }

    /// <summary>
    /// The question is considered on each arrival in the world, so the test keeps going there while
    /// it changes one condition at a time: sessions and tutorial, whether the platform has
    /// notifications, and the two weeks after a no.
    /// </summary>
    [Test]
    public void TheQuestionComesInTheWorldAndAfterANoOnlyTwoWeeksLater()
    {
        const string Question = "LocalNotificationPermissionDialog";
        Reach("World");
        Manager.EligibleToShowPermissionPrompt(out var reasons);
        Assert.That((reasons, Launch.IsShowing(Question)),
            Is.EqualTo(("not enough sessions, ftue tutorial not complete", false)));
        Managers.SaveManager.DeviceSave.SessionCount = 3;
        Managers.SaveManager.SaveFile!.SeenTutorials.Add("PixelArtMoveWorldTutorial");
        Go("FreeDrawBrowser");
        // The child now qualifies, so the missing platform support is what keeps the question
        // away.
        _game.Notifications.IsAvailable = false;
        Go("World");
        Assert.That(Launch.IsShowing(Question), Is.False);

        _game.Notifications.IsAvailable = true;
        // Go would wait until the game is idle. Here the moment at which the question appears
        // matters, because the location must be ready by then.
        Managers.LocationManager.GoTo("World");
        _game.Until(() => Launch.IsShowing(Question));
        Assert.That(Managers.LocationManager.IsReady, "it does not lie over the curtain");
        _game.Advance(1);
        _game.Tap(Question + "/Panel/No");
        Go("World");
        Manager.EligibleToShowPermissionPrompt(out reasons);
        // A little game time has passed since the no, so the 14 days have already shrunk to just
        // under that.
        Assert.That((reasons, Launch.IsShowing(Question)),
            Is.EqualTo(("can't ask again until 13 days, 23 hours, 59 minutes from now", false)));

        _game.App.Clock.SetUtc(Now.AddDays(14));
        Go("World");
        Assert.That(WorldEnvironment.S_World_Environment!.IsDialogShowing);
        // The question may already have been spoken once. Only sounds after this count, within 40
        // seconds, prove that it is asked again.
        var heard = _game.Sounds.Count();
        _game.Advance(40);
        Assert.That(_game.Sounds.Skip(heard), Has.Some.StartsWith("Notification_Question"), "it asks again");
        _game.Tap(Question + "/Panel/Yes");
        Assert.That((Manager.LocalNotificationPermissionGranted, WorldEnvironment.S_World_Environment.IsDialogShowing),
            Is.EqualTo((true, false)));
        Assert.That(Manager.TryGetPendingNotification("HeadStart", out var first)
            && Manager.TryGetPendingNotification("ContinuePet", out _));
        // The yes was given on 15 March, 14 days after the start, and the first reminder is set
        // for nine the next morning.
        Assert.That(first!.Notification.DeliveryTime, Is.EqualTo(new DateTime(2027, 3, 16, 9, 0, 0)));
        Assert.That(Pending.Select(notification => notification.Id), Is.Unique);
    }

    /// <summary>
    /// Sets the clock back to Start on each call, also for a second run in the same folder.
    /// </summary>
    private void StartProgram()
    {
        _game = new(dataFolder: _folder);
        _game.App.Clock.SetUtc(Start);
    }

    /// <summary>
    /// Enters the permission as already granted, so no question has to be answered first.
    /// </summary>
    private void Allow() => _game.Permissions.Known[AndroidPermissions.PostNotifications] = PermissionAnswer.Granted;

    private void Reach(string location)
    {
        _game.Start(location);
        _game.Until(() => Launch.IsIdle);
    }

    /// <summary>
    /// Hands the data straight to the manager, as if a notification had been tapped. None was on
    /// show, so there is none to dismiss.
    /// </summary>
    private void Follow(string data)
    {
        Manager.HandleActionedNotification(new AndroidGameNotification { Data = data }, dismiss: false);
        _game.Until(() => Launch.IsIdle);
    }

    /// <summary>
    /// Needs a game that Reach has started. It returns when the trip is over and whatever the
    /// arrival sets off has come to rest.
    /// </summary>
    private void Go(string location)
    {
        Managers.LocationManager.GoTo(location);
        _game.Until(() => Launch.IsIdle);
    }
}
