/*
 * Weighs the device's saved sessions and earlier prompts against remote rules, and answers no
 * without rules; ParentPage_Ctrl asks once the page is laid out.
 */
namespace Pelmora.Parents.Page;

/// <summary>Decides whether the page asks a grown-up for stars by itself.</summary>
public static class RatingOffer
{
    public static bool IsDue()
    {
        if (!StoreRatingPrompt.MayShow || Managers.BackendManager.GetRemoteData<RateAppData>() is not { } rules)
            return false;
        var (device, pause) = (Managers.SaveManager.DeviceSave, TimeSpan.FromHours(Math.Min(rules.HoursBetweenViews, 24)));
        // Days drops the started day: 7 days and 23 hours still pass a limit of 7.
        return rules.TimePeriodInDays >= Since(device.GetSessionTimeAt(rules.SessionsInTimePeriod)).Days
            && device.TimesSeenRatePrompt < rules.MaxTimesDisplayed
            && Waiting.IsOver(device.LastTimeRatePromptShown, pause, Managers.TimeManager.UtcNow);
    }

    private static TimeSpan Since(long ticks) => new(Managers.TimeManager.UtcNow.Ticks - ticks);
}
