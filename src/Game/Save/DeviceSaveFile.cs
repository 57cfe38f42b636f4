using Pelmora.Engine.Files;

namespace Pelmora.Save;

/// <summary>
/// What is remembered about this computer, whoever plays on it. Whoever changes something calls
/// <see cref="SaveManager.SaveDeviceData"/>. Times are in ticks of 100 ns, UTC.
/// </summary>
public sealed class DeviceSaveFile
{
    private const int TimestampsKept = 10;

    /// <summary>In local time, like <see cref="LastAlert"/>: both are compared with the child's own days.</summary>
    [Ticks] public long LastNewsEval;
    [Ticks] public long LastAlert;
    public int AlertsToday;
    public int SurveySeenCount;
    public int SessionCount;

    /// <summary>True while a location loads, so that the next start knows when it never came up.</summary>
    public bool LastLoadUnsuccessful;
    [Ticks] public long SurveyLastSeenTimestamp;
    public bool HasSeenNotificationPermission;
    public ViewedData Viewed = new();
    public int CurrentChallengeViewCount;
    public List<SavedSchedule> ActiveSchedules = [];
    public List<string> ViewedParentAlerts = [];
    public bool MusicDisabled;
    public bool SoundDisabled;
    public bool ICloudDisabled;

    /// <summary>When play began and was put away, the newest first.</summary>
    public List<long> SessionTimestamps = [0];
    public int TimesSeenRatePrompt;
    [Ticks] public long LastTimeRatePromptShown;
    public string VersionPromptSeen = "";
    public List<string> VisitedWorlds = [];
    public List<string> RecentPets = [];
    public bool IsLowEndDevice;
    [Ticks] public long LastRequestToEnableLocalNotificationPermissionsTimestamp;

    public HashSet<string> GetSavedSchedulesWithTag(string tag) =>
        [.. ActiveSchedules.Where(schedule => schedule.Tag == tag).Select(schedule => schedule.ScheduleId)];

    public void RemoveScheduleFromActive(string tag, string scheduleId) =>
        ActiveSchedules.RemoveAll(schedule => schedule.Tag == tag && schedule.ScheduleId == scheduleId);

    /// <summary>Also saves the document.</summary>
    public void AddSessionTimestamp(long ticks)
    {
        SessionTimestamps.Insert(0, ticks);
        if (SessionTimestamps.Count > TimestampsKept)
            SessionTimestamps.RemoveAt(SessionTimestamps.Count - 1);
        Managers.SaveManager.SaveDeviceData();
    }

    /// <param name="position">1 for the newest. Beyond the oldest it gives 0.</param>
    public long GetSessionTimeAt(int position) => SessionTimestamps.ElementAtOrDefault(position - 1);

    /// <summary>Which news the child has seen, and when.</summary>
    public sealed class ViewedData
    {
        public List<ViewData> Data = [];

        public ViewedData() { }

        public ViewedData(ViewedData other) => Data = [.. other.Data];

        public int Count => Data.Count;

        public ViewData this[int place] { get => Data[place]; set => Data[place] = value; }

        /// <summary>Only replaces what is there.</summary>
        public ViewData? this[string reference]
        {
            get => Data.Find(view => view.Reference == reference);
            set
            {
                if (value != null && PlaceOf(reference) is var place and >= 0)
                    Data[place] = value;
            }
        }

        public void Add(ViewData view)
        {
            if (PlaceOf(view.Reference) is var place and >= 0)
                Data[place] = view;
            else
                Data.Add(view);
        }

        public void Add(string reference, long viewedTime, int session) => Add(new(reference, viewedTime, session));
        public void Remove(string reference) => Data.RemoveAll(view => view.Reference == reference);
        public bool Contains(string reference) => PlaceOf(reference) >= 0;

        private int PlaceOf(string reference) => Data.FindIndex(view => view.Reference == reference);

        public sealed class ViewData
        {
            public string Reference = "";

            /// <summary>In local time.</summary>
            [Ticks] public long ViewedTimeStamp;
            public int SessionViewed;

            public ViewData() { }

            public ViewData(string reference, long viewedTime, int session) =>
                (Reference, ViewedTimeStamp, SessionViewed) = (reference, viewedTime, session);

            public TimeSpan TimeSinceLastViewed => new(App.Current.Clock.LocalNow.Ticks - ViewedTimeStamp);
            public int SessionsSinceLastViewed => Managers.SaveManager.DeviceSave.SessionCount - SessionViewed;
        }
    }
}
