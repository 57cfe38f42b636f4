namespace Pelmora.Progression.Events.RaredIvera;

/// <summary>The way from the maps to the cloakroom. Its badge says that there is something to do or to see.</summary>
public sealed class RaredIveraCalloutDialog : DialogController
{
    [NamesEntry<NewsInformationData>(nameof(NewsInformationData.News))] private const string Announcement = "RaredIveraFeature";

    public required Node Badge { get; set; }

    public void CheckBadge() => Badge.IsSwitchedOn = SaveUtil.Events.UnawardedRewardIDs.Count > 0
        || Managers.EventManager.Events.Any(one => one.EventRewards.Exists(day => day.Date.IsCurrent && !day.IsComplete(one.Id)));

    public void OnClicked() => Attention.OnArrival(() =>
    {
        if (Attention.IsTaken)
            return;
        Managers.SoundManager.PlaySound("RaredIvera_RaredIvera");
        // Until its first day, there is only news of it.
        if (Managers.EventManager.Find(RaredIveraLocation.EventId) is { EventRewards: [{ Date.IsCurrent: false }, ..] })
        {
            Managers.NewsManager.Run(Managers.NewsManager.ForceShowNews(Announcement));
            return;
        }

        EventSteps.HandOver(() => Managers.LocationManager.GoTo("RaredIvera"), seconds: 1.3f);
    });

    protected override void OnEnter()
    {
        CheckBadge();
        EventSteps.SlideIn(this, "RaredIveraCallout", Badge);
        Entered();
    }
}
