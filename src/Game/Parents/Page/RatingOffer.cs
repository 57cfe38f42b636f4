namespace Pelmora.Parents.Page;

/// <summary>Decides whether the page asks a grown-up for stars by itself.</summary>
public static class RatingOffer
{
    public static bool IsDue()
    {
        if (!StoreRatingPrompt.MayShow || Managers.BackendManager.GetRemoteData<RateAppData>() is not { } rules)
            return false;
        var device = Managers.SaveManager.DeviceSave;
        return rules.TimePeriodInDays >= Since(device.GetSessionTimeAt(rules.SessionsInTimePeriod)).Days
            && device.TimesSeenRatePrompt < rules.MaxTimesDisplayed
            && Since(device.LastTimeRatePromptShown) is var pause && (pause.Days > 0 || pause.Hours >= rules.HoursBetweenViews);
    }

    private static TimeSpan Since(long ticks) => new(Managers.TimeManager.UtcNow.Ticks - ticks);
}
