namespace Pelmora.Engagement.Ratings;

/// <summary>What the dialogs that ask grown-ups for stars have in common. Only one that was closed counts as seen.</summary>
public abstract class RatingPrompt : DialogController
{
    public void Close()
    {
        var device = Managers.SaveManager.DeviceSave;
        device.TimesSeenRatePrompt++;
        device.LastTimeRatePromptShown = Managers.TimeManager.UtcNow.Ticks;
        Managers.SaveManager.SaveDeviceData();
        Managers.DialogManager.Remove(Name);
    }

    protected static void RateInStore(string source)
    {
        Managers.AnalyticsManager.LogEvent("rate_app", new() { ["source"] = source });
        StoreRatingPrompt.Show();
    }
}
