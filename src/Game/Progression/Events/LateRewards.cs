namespace Pelmora.Progression.Events;

/// <summary>Gives the child what it has earned at an event and did not look at before the end.</summary>
public sealed class LateRewards : Component
{
    /// <summary>Events whose gifts stay with the child, and whose sticker takes all of their days.</summary>
    [NamesEntry<EventInformationData>(nameof(EventInformationData.Events))] public IReadOnlyList<string> Events { get; set; } =
    [];

    protected override void OnStart() => Listen(SignalType.LocationEnterFinishing, (_, _) => HandOut());

    private void HandOut()
    {
        // The first title comes up while the data files are still being read.
        foreach (var one in Managers.DataHub.Files.OfType<EventInformationData>().FirstOrDefault()?.Events ?? [])
        {
            if (Events.Contains(one.Id) && one.EventRewards.TrueForAll(day => day.Date.HasPassedRange(TimeSpan.FromDays(1))))
                HandOut(one);
        }
    }

    private static void HandOut(EventInformation over)
    {
        var events = SaveUtil.Events;
        var unseen = over.EventRewards.FindAll(day => events.UnawardedRewardIDs.Contains(day.KeyIn(over.Id)));
        foreach (var day in unseen)
        {
            day.Unlock();
            events.ReceiveReward(day.KeyIn(over.Id));
        }

        if (unseen.Count > 0)
            EventManager.Save();
        // A day without activities has only kept the event open.
        var days = over.EventRewards.FindAll(day => day.ActivityNames.Count > 0);
        if (days.Count > 0 && days.TrueForAll(day => day.IsComplete(over.Id)))
            EventManager.EarnSticker(over.Id);
    }
}
