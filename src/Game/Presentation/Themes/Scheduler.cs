namespace Pelmora.Presentation.Themes;

/// <summary>Told that a window has opened, or closed.</summary>
/// <param name="isNew">false when this computer knew it already</param>
public delegate IEnumerator<Step> ScheduleChangeDelegate(Schedule schedule, bool isNew);

/// <summary>
/// Tells its owner which windows of a calendar open and close, in the calendar's order, and one only when the owner has done
/// with the one before.
/// </summary>
public sealed class Scheduler
{
    private readonly List<Schedule> _schedule = [];
    private readonly HashSet<string> _active = [];
    private ScheduleChangeDelegate? _onEventStart;
    private ScheduleChangeDelegate? _onEventEnd;
    private SchedulesData _calendar = new();
    private DateTime _readOn;

    private static DateTime Today => App.Current.Clock.UtcNow.Date;

    /// <summary>Takes a calendar and tells of all its windows once.</summary>
    public IEnumerator<Step> LoadSchedule(SchedulesData set, ScheduleChangeDelegate? onStart, ScheduleChangeDelegate? onEnd)
    {
        (_onEventStart, _onEventEnd, _calendar) = (onStart, onEnd, set);
        Read();
        _active.Clear();
        _active.UnionWith(_schedule.Where(schedule => schedule.IsActive).Select(schedule => schedule.Id));
        return ProcessInitialActives();
    }

    /// <summary>Tells what has changed since the last look.</summary>
    public IEnumerator<Step> Evaluate()
    {
        // An annual window is the latest that has begun, and on the morning of the next one that is another.
        if (_readOn != Today)
            Read();
        foreach (var schedule in _schedule)
        {
            if (schedule.IsActive == _active.Contains(schedule.Id))
                continue;
            if (_active.Add(schedule.Id))
            {
                yield return Tell(_onEventStart, schedule, true);
                Remember(schedule);
            }
            else
            {
                _active.Remove(schedule.Id);
                yield return Tell(_onEventEnd, schedule, true);
                Forget(schedule);
            }
        }

        Managers.SaveManager.SaveDeviceData();
    }

    private static Step Tell(ScheduleChangeDelegate? change, Schedule schedule, bool isNew) =>
        Step.Through(change?.Invoke(schedule, isNew) ?? Nothing());

    private static IEnumerator<Step> Nothing()
    {
        yield break;
    }

    private void Read()
    {
        _readOn = Today;
        _schedule.Clear();
        foreach (var data in _calendar.Schedule)
        {
            try
            {
                _schedule.Add(new(data));
            }
            catch (ArgumentOutOfRangeException)
            {
                Log.Error($"'{data.Id}' of the calendar '{_calendar.Tag}' begins or ends on no real day, so it is left out.");
            }
        }
    }

    private IEnumerator<Step> ProcessInitialActives()
    {
        var remembered = Managers.SaveManager.DeviceSave.GetSavedSchedulesWithTag(_calendar.Tag);
        foreach (var schedule in _schedule)
        {
            var isActive = _active.Contains(schedule.Id);
            var isNew = isActive != remembered.Contains(schedule.Id);
            if ((isActive ? _onEventStart : _onEventEnd) is not { } change)
                continue;
            yield return Tell(change, schedule, isNew);
            if (isNew && isActive)
                Remember(schedule);
            else if (isNew)
                Forget(schedule);
        }

        Managers.SaveManager.SaveDeviceData();
    }

    private void Remember(Schedule schedule) =>
        Managers.SaveManager.DeviceSave.ActiveSchedules.Add(new(_calendar.Tag, schedule.Id));
    private void Forget(Schedule schedule) =>
        Managers.SaveManager.DeviceSave.RemoveScheduleFromActive(_calendar.Tag, schedule.Id);
}
