/*
 * Checks dates, event windows and the Scheduler against a clock that the tests set. Date and
 * ScheduleData answer directly, and a time offset may be stored in the save data under a key.
 * Scheduler works through routines, which Play runs on the TimeManager until they finish,
 * collecting in _told what the callbacks report. Both managers are added before each test.
 */
using Pelmora.Engine.Running;

namespace Pelmora.Tests.Presentation;

public sealed class CalendarTests
{
    private readonly List<string> _told = [];
    private HeadlessGame _game = null!;

    [SetUp]
    public void Begin()
    {
        _game = new();
        _game.Add<TimeManager>();
        _game.Add<SaveManager>();
    }

    [TearDown]
    public void End() => _game.Dispose();

    /// <summary>
    /// A day counts only after its midnight, not at it. The leap day must answer false, since an
    /// impossible day would be long past and answer true. Three zeros mean no day and also answer
    /// true.
    /// </summary>
    [TestCase("2024-03-10T00:00", 2024, 3, 10, false, TestName = "A day has not come at its very midnight")]
    [TestCase("2024-03-10T00:01", 2024, 3, 10, true, TestName = "A minute later it has")]
    [TestCase("2024-02-28T12:00", 2024, 2, 29, false, TestName = "A leap day is a day")]
    [TestCase("2024-03-10T12:00", 0, 0, 0, true, TestName = "No day at all is long past")]
    public void DaysCome(string now, int year, int month, int day, bool isCurrent)
    {
        SetClock(now);
        Assert.That(new Date(year, month, day).IsCurrent, Is.EqualTo(isCurrent));
    }

    /// <summary>
    /// An impossible day still gives an answer, the same as for a past day, and logs an error that
    /// names the wrong part.
    /// </summary>
    [TestCase(2023, 2, 29, "Invalid Day: 29 For Month: 2")]
    [TestCase(2023, 13, 1, "Invalid Month: 13")]
    public void ImpossibleDaysAreLongPast(int year, int month, int day, string error)
    {
        Assert.That(new Date(year, month, day).IsCurrent, Is.True);
        _game.ExpectError(error);
    }

    /// <summary>
    /// The first look inside the window stores a shift that puts the child five minutes into the
    /// event: 1 December minus 10 December 12:00 is -9.12:00, plus 00:05 gives -9.11:55. The end,
    /// 25 December, thereby moves to 3 January 11:55.
    /// </summary>
    [Test]
    public void ALateChildHasTheWholeEvent()
    {
        var advent = Window("2022-12-01", "2022-12-25", "advent");
        SetClock("2022-11-30T12:00");
        // Asking before the start must store nothing, or the shift would be taken from the wrong
        // moment.
        Assert.That((advent.IsCurrent, SaveUtil.Misc.DataSet.GetValue("advent")), Is.EqualTo((false, (string?)null)));

        SetClock("2022-12-10T12:00");
        Assert.That(advent.IsCurrent, Is.True);
        Assert.That(SaveUtil.Misc.DataSet.GetValue("advent"), Is.EqualTo("-9.11:55:00"));
        SetClock("2023-01-03T11:54");
        // IsPastEndDate goes by the real end, so it is already true while the shifted window is
        // still open.
        Assert.That((advent.IsCurrent, advent.IsPastEndDate), Is.EqualTo((true, true)));
        SetClock("2023-01-03T11:55");
        Assert.That(advent.IsCurrent, Is.False);

        // Whatever shares the key shares the time that was stored first.
        Assert.That(new Date(2022, 12, 24) { TimeOffsetKey = "advent" }.IsCurrent, Is.True);
        // By the real clock this window is open, but the shared shift sets the time back to 25
        // December, before its start.
        Assert.That(Window("2023-01-03", "2023-01-10", "advent").IsCurrent, Is.False);
    }

    /// <summary>
    /// Unlike a single Date without a day, which is past, a window without days is closed and logs
    /// an error.
    /// </summary>
    [Test]
    public void AWindowWithoutDaysIsNeverOpen()
    {
        Assert.That(new ScheduleData().IsCurrent, Is.False);
        Assert.That(_game.ExpectError("Invalid Start Date"), Is.EqualTo("Invalid Start Date"));
    }

    /// <summary>
    /// At noon on the 10th, the 9th plus one day has gone by and the 10th plus one has not. Adding
    /// a day to 31 December 9999 would leave the range of DateTime, so that case needs its own
    /// answer.
    /// </summary>
    [TestCase(2024, 3, 9, true)]
    [TestCase(2024, 3, 10, false)]
    [TestCase(9999, 12, 31, false, TestName = "A day that is to last for ever is never over")]
    public void DaysPass(int year, int month, int day, bool isOver)
    {
        SetClock("2024-03-10T12:00");
        Assert.That(new Date(year, month, day).HasPassedRange(TimeSpan.FromDays(1)), Is.EqualTo(isOver));
    }

    /// <summary>
    /// The years of the data are replaced by those of the latest start that is not after now. On 2
    /// January that start lies in the previous year, and in June the result is a window already
    /// over, not the next one.
    /// </summary>
    [TestCase("2024-12-25T00:00", "2024-12-20", "2025-01-05", TestName = "Before the new year")]
    [TestCase("2025-01-02T00:00", "2024-12-20", "2025-01-05", TestName = "After the new year")]
    [TestCase("2025-06-01T00:00", "2024-12-20", "2025-01-05", TestName = "In summer the last one is over")]
    public void AYearlyWindowIsTheOneThatBeganLast(string now, string start, string end)
    {
        SetClock(now);
        var window = Window("2019-12-20", "2020-01-05");
        window.IsAnnual = true;
        var schedule = new Schedule(window);
        Assert.That((schedule.Start, schedule.End), Is.EqualTo((DateTime.Parse(start), DateTime.Parse(end))));
    }

    /// <summary>
    /// "new" marks a change from what was known before. A window that was never open is reported
    /// closed without it, a repeated Evaluate reports nothing, and a fresh Scheduler still knows
    /// the earlier state. The end is exclusive: on 1 June "may" is over.
    /// </summary>
    [Test]
    public void ChangesAreToldOnceAndRemembered()
    {
        var calendar = new SchedulesData { Tag = "feasts",
            Schedule = [Window("2024-05-01", "2024-06-01"), Window("2024-05-20", "2024-05-30")] };
        (calendar.Schedule[0].Id, calendar.Schedule[1].Id) = ("may", "fair");

        SetClock("2024-05-10T00:00");
        Assert.That(Load(calendar, out var scheduler), Is.EqualTo("+may new, -fair"));
        SetClock("2024-05-25T00:00");
        Assert.That(Evaluate(scheduler) + "|" + Evaluate(scheduler), Is.EqualTo("+fair new|"));
        Assert.That(Load(calendar, out _), Is.EqualTo("+may, +fair"), "the next start knows them already");
        SetClock("2024-06-01T00:00");
        Assert.That(Load(calendar, out _), Is.EqualTo("-may new, -fair new"));
        Assert.That(Load(calendar, out _), Is.EqualTo("-may, -fair"));
    }

    private static ScheduleData Window(string start, string end, string offsetKey = "")
    {
        var (from, to) = (DateTime.Parse(start), DateTime.Parse(end));
        return new()
        {
            StartYear = from.Year, StartMonth = from.Month, StartDay = from.Day,
            EndYear = to.Year, EndMonth = to.Month, EndDay = to.Day, TimeOffsetKey = offsetKey,
        };
    }

    private IEnumerator<Step> Tell(string sign, Schedule schedule, bool isNew)
    {
        // Reporting a frame late proves that the scheduler waits for its callbacks. If it did not,
        // Play could return before the word is added.
        yield return Step.NextFrame;
        _told.Add($"{sign}{schedule.Id}{(isNew ? " new" : "")}");
    }

    private string Load(SchedulesData calendar, out Scheduler scheduler)
    {
        scheduler = new();
        return Play(scheduler.LoadSchedule(calendar, (schedule, isNew) => Tell("+", schedule, isNew),
            (schedule, isNew) => Tell("-", schedule, isNew)));
    }

    private string Evaluate(Scheduler scheduler) => Play(scheduler.Evaluate());

    private string Play(IEnumerator<Step> steps)
    {
        _told.Clear();
        var task = Managers.TimeManager.Run(steps);
        _game.Until(() => !task.Running);
        return string.Join(", ", _told);
    }

    /// <summary>
    /// The text names no time zone, so Parse does not convert it and the clock gets the time as
    /// written.
    /// </summary>
    private void SetClock(string now) => _game.App.Clock.SetUtc(DateTime.Parse(now));
}
