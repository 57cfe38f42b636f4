/*
 * Shows a news panel in one of two states, counting down or open, by the days left until the first
 * reward day of an event. OnCreated works out the number once and sets texts, button and door from
 * it. PlayAudio, which the base class calls when the button has popped in, picks the spoken line
 * by the same number.
 */
using System.Globalization;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Texts;

namespace Pelmora.Engagement.News;

/// <summary>Counts the days until the Rared Ivera opens, and leads there from then on.</summary>
public sealed class RaredIveraNews : NewsFeaturePrefab
{
    [NamesLocation] private const string Location = "RaredIvera";

    private int _days;

    public required IText TopText { get; set; }

    /// <summary>Shows the number of days, or that it is open.</summary>
    public required IText DateText { get; set; }
    public required IText BottomText { get; set; }
    public required Node OpenDoor { get; set; }
    public required Sound ComeBackSoon { get; set; }
    public required Sound ComeBackTomorrow { get; set; }

    public override void PlayAudio()
    {
        // Replaces the greeting of the base class; when it is open and OverrideSound is null, the
        // panel stays silent.
        if ((_days switch { >= 2 => ComeBackSoon, 1 => ComeBackTomorrow, _ => OverrideSound }) is { } line)
            Say(line);
    }

    protected override void OnCreated()
    {
        // A started day counts as a whole one: 30 hours are 1.25 days and give 2, 18 hours give 1.
        // An unknown event, or one without rewards, gives 0 and so counts as open.
        _days = DaysLeft();
        var isOpen = _days < 1;
        var texts = Managers.LocalizationManager;
        TopText.Content = texts.GetText(isOpen ? "rared-ivera-now" : "rared-ivera-opens-in");
        DateText.Content = isOpen ? texts.GetText("rared-ivera-open") : _days.ToString(CultureInfo.InvariantCulture);
        BottomText.Content = texts.GetText(isOpen ? "rared-ivera-lets-go" : "rared-ivera-days");
        ActionButton.Node.IsSwitchedOn = OpenDoor.IsSwitchedOn = isOpen;
        if (isOpen)
            Listen(ActionButton.Clicked, () => Managers.LocationManager.GoTo(Location));
    }

    /// <summary>It opens on the first day of its event.</summary>
    private static int DaysLeft() =>
        Managers.DataHub.GetData<EventInformationData>()?.Events.Find(one => one.Id == RaredIveraLocation.EventId)
            is { EventRewards: [var first, ..] }
            ? (int)Math.Ceiling((first.Date.Time - Managers.TimeManager.LocalNow).TotalDays)
            : 0;
}
