/*
 * Shows the current day of the week, speaks its lines and leads to its activity. Setup calls
 * ShowToday, which matches the event's days to Days by id and picks the entry of Voices at the
 * same position, so both lists must keep the same order. LaunchActivity goes either to a spot in
 * the world or to a location of its own. Leaving by any way sets _isLeaving, which blocks further
 * taps until a launch reports back.
 */
using System.Globalization;
using Pelmora.Engine.Texts;

namespace Pelmora.Progression.Events.CreativityWeek;

/// <summary>A studio in which something else is made on each day of a week.</summary>
public sealed class CreativityWeekDialog : EventDialog
{
    internal const string AnalyticsType = "creativity_week";
    [NamesDialog] private const string Callout = "CreativityWeekCalloutDialog";
    private const float PanSeconds = 2;

    /// <summary>What is said on each day.</summary>
    private static readonly SoundId[][] Voices =
    [
        ["Creativity_Week_General", "Creativity_Week_Cosmic_Pizza"], ["Creativity_Week_Dance_Off"],
        ["Creativity_Week_Planet_Craftable"],
        ["Creativity_Week_Line_Art"], ["Creativity_Week_Coloring_Pages"], ["Creativity_Week_Music_Mix_Up"],
        ["Creativity_Week_Color_Camera"],
    ];

    /// <summary>Small hands tap in bursts, and one way is enough.</summary>
    private bool _isLeaving;

    [OneForEach(nameof(Voices))] public required IReadOnlyList<CreativityDay> Days { get; set; }
    public required Text DayText { get; set; }

    protected override string EventName => "CreativityWeek2024";

    public void LaunchActivity(string dayId)
    {
        // An unknown id returns before the flag is set, so the dialog stays usable.
        if (_isLeaving || Days.FirstOrDefault(day => day.ID == dayId) is not { } day)
            return;
        _isLeaving = true;
        LogEvent("event_activity_launch", ("activity_id", day.Activity));
        if (day.IsInWorld)
            GoToWorld(day);
        else
            Launch(day);
    }

    public void Close()
    {
        if (_isLeaving)
            return;
        _isLeaving = true;
        LogEvent("event_close");
        CloseBehindCurtain();
    }

    protected override void Setup()
    {
        LogEvent("event_view");
        if (EventInfo != null)
            ShowToday(EventInfo);
        EventSteps.EndOpening();
    }

    /// <summary>
    /// Brings the callout back before the dialog goes, so the maps keep a way into the event.
    /// </summary>
    protected override void OnClose()
    {
        ShowCallout();
        Managers.DialogManager.Remove(Name);
    }

    private static void LogEvent(string name, params ReadOnlySpan<(string Key, object Value)> more)
    {
        // The type goes in first, so a pair with the same key would replace it.
        var parameters = new Dictionary<string, object> { ["type"] = AnalyticsType };
        foreach (var (key, value) in more)
            parameters[key] = value;
        Managers.AnalyticsManager.LogEvent(name, parameters, AnalyticsFlags.ALL);
    }

    private static void ShowCallout()
    {
        // Avoids a second callout when one is already up.
        if (!Managers.DialogManager.IsActiveUI(Callout))
            Managers.DialogManager.ShowAsync(Callout, "Standard");
    }

    private void ShowToday(EventInformation week)
    {
        // Counts from one, and zero means that no day has begun.
        var today = 0;
        foreach (var day in week.EventRewards)
        {
            var index = Days.ToList().FindIndex(entry => entry.ID == day.Id);
            if (index < 0)
                continue;
            var hasBegun = day.Date.IsCurrent;
            Days[index].SetActive(hasBegun);
            if (!hasBegun)
                continue;
            today = index + 1;
            DayText.Content = today.ToString(CultureInfo.InvariantCulture);
            // Each day that has begun hides the one before it, so the latest image remains if the
            // event lists its days in order. With three begun, the third image stays and the text
            // reads "3".
            if (index > 0)
                Days[index - 1].SetActive(false);
        }

        var speech = Tween.CreateSet("playAudio");
        speech.SetDelay(0.5f);
        var track = speech.AddTrack(0);
        // With no day begun, the track stays empty and nothing is said.
        if (today >= 1 && today <= Voices.Length)
            track.AddWait(0.1f, () => Say(Voices[today - 1]));
        speech.Play();
    }

    private void Say(SoundId[] voices)
    {
        // A single line is played directly; the first day has two, which go out as a sequence.
        if (voices is [var voice])
            PlayVO(voice);
        else
            PlayVOSequence(voices);
    }

    private void GoToWorld(CreativityDay day)
    {
        // When the world is already loaded there is no trip to make: the dialog closes and the
        // camera pans over to the spot.
        if (Managers.LocationManager.SceneLoaded(day.Activity) && WorldEnvironment.S_World_Environment is { } world)
        {
            CloseBehindCurtain();
            world.PanCamera(day.CameraPosition, PanSeconds, restartZoomHold: true, remember: true);
            return;
        }

        // Given before the trip starts, so that the world can open at this spot.
        WorldEnvironment.BeginAt(day.CameraPosition);
        Managers.LocationManager.GoTo("World", _ => Managers.DialogManager.Remove(Name));
    }

    private void Launch(CreativityDay day)
    {
        var info = new ActivityLaunchInfo(day.Activity)
        {
            LocationChangeCallback = hasArrived =>
            {
                // Cleared on failure too, or the dialog would ignore every later tap.
                _isLeaving = false;
                if (!hasArrived)
                    return;
                Managers.DialogManager.Remove(Name);
                Managers.DialogManager.Remove(Callout);
            },
        };
        if (day.DestinationData.Length > 0)
            info.DestinationData[DestinationKey.SelectorData] = day.DestinationData;
        // Written after DestinationData, so a LocationKey that names the selector data wins over
        // it. Without a matching key nothing is added.
        if (DestinationKey.Find(day.LocationKey) is { } key)
            info.DestinationData[key] = day.LocationValue;
        Managers.ActivityLauncher.LaunchActivity(info);
    }

    private void CloseBehindCurtain()
    {
        ShowCallout();
        EventSteps.Close(Name);
    }
}
