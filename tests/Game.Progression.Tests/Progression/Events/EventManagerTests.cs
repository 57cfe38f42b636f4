/*
 * Checks which scheduled events are open at a given moment, how their days are earned and when
 * maps open their dialogs. Each test calls Begin, which writes a small information file and a
 * schedule for a headless game, starts it and sets the clock to the exact second. The tests then
 * drive the shared Managers and SaveUtil state through signals, launches and map visits, so that
 * game has to stay alive until the last check.
 */
using System.Globalization;
using Pelmora.Engine.Files;

namespace Pelmora.Tests.Progression.Events;

public sealed class EventManagerTests
{
    /// <summary>Two days in March, the second with a choice of games, beside an event of the same time.</summary>
    private const string Information = """
        { "Events": [
            { "Id": "Fair", "Dialog": "SpinnerDialog", "DialogCallout": "StillPlayingDialog", "EventRewards": [
                { "Id": "One", "ActivityNames": ["Kite"], "Date": { "Year": 2026, "Month": 3, "Day": 10 } },
                { "Id": "Two", "ActivityNames": ["Boat", "Kite"], "Date": { "Year": 2026, "Month": 3, "Day": 11 } }] },
            { "Id": "Parade", "EventRewards": [
                { "Id": "One", "ActivityNames": ["Kite"], "Date": { "Year": 2026, "Month": 3, "Day": 11 } }] }] }
        """;

    /// <summary>
    /// One entry refers to an event that Information lacks, and Fair is listed twice; the tests
    /// expect the first to be ignored and Fair to appear once. Parade stands before Fair here but
    /// after it in Information, so the expected "Parade Fair" follows the order of the schedule.
    /// </summary>
    private const string Schedule = """
        { "Schedule": [
            { "Reference": "Nothing", "StartYear": 2026, "StartMonth": 3, "StartDay": 1, "EndYear": 2026, "EndMonth": 4, "EndDay": 1 },
            { "Reference": "Parade", "StartYear": 2026, "StartMonth": 3, "StartDay": 9, "EndYear": 2026, "EndMonth": 3, "EndDay": 11, "EndHour": 12 },
            { "Reference": "Fair", "StartYear": 2026, "StartMonth": 3, "StartDay": 9, "EndYear": 2026, "EndMonth": 4, "EndDay": 1 },
            { "Reference": "Fair", "StartYear": 2026, "StartMonth": 3, "StartDay": 9, "EndYear": 2026, "EndMonth": 4, "EndDay": 1 }] }
        """;

    private static EventManager Events => Managers.EventManager;

    /// <summary>
    /// Parade ends at 12:00 on 11 March and is already gone at 12:00:00. Fair is scheduled until 1
    /// April, but its last day is 11 March, so it still counts at 00:00:00 on the 12th and is gone
    /// one second later.
    /// </summary>
    [TestCase("2026-03-08T23:59:59", "", TestName = "Before its time")]
    [TestCase("2026-03-09T00:00:00", "Parade Fair", TestName = "Its days are still to come")]
    [TestCase("2026-03-11T12:00:00", "Fair", TestName = "The time of one is over")]
    [TestCase("2026-03-12T00:00:00", "Fair", TestName = "The last moment of the last day")]
    [TestCase("2026-03-12T00:00:01", "", TestName = "All days are over")]
    public void AnEventTakesPlaceFromItsStartToTheEndOfItsLastDay(string now, string expected)
    {
        using var game = Begin(now);
        Assert.That(string.Join(' ', Events.Events.Select(one => one.Id)), Is.EqualTo(expected));
    }

    /// <summary>
    /// An empty day earns every open day that asks for the activity, a named one just itself. An
    /// earned ID joins event and day: Fair and Two give FairTwo.
    /// </summary>
    [TestCase("", "Kite", "ParadeOne FairOne FairTwo")]
    [TestCase("Two", "Kite", "FairTwo")]
    [TestCase("Two", "Ball", "")]
    public void WhatTheChildWasSentToPlayEarnsTheOpenDaysThatAskForIt(string day, string activity, string earned)
    {
        using var game = Begin("2026-03-11T09:00:00");
        Signal.Send(SignalType.ActivityComplete, activity);
        Assert.That(SaveUtil.Events.EarnedRewardIDs, Is.Empty, "nobody sent it");
        Events.LaunchEventActivity(day);
        Signal.Send(SignalType.ActivityComplete, activity);
        Assert.That(string.Join(' ', SaveUtil.Events.EarnedRewardIDs), Is.EqualTo(earned));

        // Emptying the list makes a second award visible. In the Ball case nothing matched, yet
        // the later Kite earns nothing either, so the first activity uses up the launch.
        SaveUtil.Events.Reset();
        Signal.Send(SignalType.ActivityComplete, "Kite");
        Assert.That(SaveUtil.Events.EarnedRewardIDs, Is.Empty, "one play counts once");
    }

    [Test]
    public void MapsShowTheWayToAnEventAndBringBackWhatWasLeftForAnActivity()
    {
        using var game = Begin("2026-03-11T13:00:00");
        GoTo("LabMap");
        Assert.That(Events.HasCalloutDialogOpen, Is.False, "not before the child has learnt to play");
        FirstDay.Skip();
        GoTo("ColoringMap");
        Assert.That(Events.HasCalloutDialogOpen, Is.True);

        // What is saved for a map takes effect on the next visit, so the child has to leave and
        // return before SpinnerDialog opens in place of the callout.
        Managers.LocationManager.GetLocationStateSave("ColoringMap")
            .SetString(EventManager.StateRecord, EventManager.LaunchDialog, "SpinnerDialog");
        GoTo("ErrorRecovery");
        Assert.That(Events.HasCalloutDialogOpen, Is.False);
        GoTo("ColoringMap");
        Assert.That((Events.HasDialogOpen, Events.HasCalloutDialogOpen), Is.EqualTo((true, false)));
        Managers.DialogManager.Remove("SpinnerDialog");

        game.App.Clock.SetUtc(new(2026, 3, 12, 9, 0, 0, DateTimeKind.Utc));
        GoTo("LabMap");
        Assert.That((Events.HasActiveEvent, Events.HasCalloutDialogOpen), Is.EqualTo((false, false)),
            "a new day has come meanwhile");

        void GoTo(string map) => Visit(game, map);
    }

    [Test]
    public void ASchoolThatSignsInHasNoEvents()
    {
        using var game = Begin("2026-03-10T09:00:00");
        Assert.That(Events.HasActiveEvent);
        Managers.AccountManager.IsCredentialAuthenticated = true;
        Preferences.Current.Set("EDUCATION_ACCOUNT", "TRUE");
        Visit(game, "LabMap");
        Events.DisplayEventDialog("Fair");
        game.Advance(1);
        Assert.That((Events.HasActiveEvent, Managers.DialogManager.IsActiveUI("SpinnerDialog")), Is.EqualTo((false, false)));
    }

    private static void Visit(HeadlessGame game, string map)
    {
        Managers.LocationManager.GoTo(map);
        game.Until(() => Launch.IsShowing(map) && Launch.IsIdle);
    }

    private static HeadlessGame Begin(string localNow)
    {
        var game = new HeadlessGame();
        // The parsed time has no kind. Marking it as UTC keeps its digits, so 09:00 stays 09:00
        // whatever the time zone of the machine.
        var now = DateTime.SpecifyKind(DateTime.Parse(localNow, CultureInfo.InvariantCulture), DateTimeKind.Utc);
        game.App.Clock.SetUtc(now);
        game.Write("EventInformationData.json", Information);
        game.Write("EventScheduleData.json", Schedule);
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
        // To the second, whatever the start has taken.
        game.App.Clock.SetUtc(now);
        // The clock has just been set back to the exact second, so the open events have to be
        // worked out again for it.
        Events.Refresh();
        return game;
    }
}
