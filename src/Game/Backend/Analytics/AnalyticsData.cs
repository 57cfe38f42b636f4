namespace Pelmora.Backend.Analytics;

/// <summary>Thins out events that come very often.</summary>
public sealed class AnalyticsData : DataFile
{
    public List<AnalyticsThrottleData> AnalyticsThrottle = [];

    /// <summary>Draws the lot for one event; one without an entry always passes.</summary>
    public bool DoLog(string id) =>
        AnalyticsThrottle.Find(entry => entry.Id == id) is not { } throttle || App.Current.Get<Chance>().Value < throttle.Percent;
}

/// <summary>Its id is the name of an event.</summary>
public sealed class AnalyticsThrottleData : BaseData
{
    /// <summary>The share that is sent, from 0 to 1.</summary>
    public float Percent;
}
