/*
 * Runs a small dialog from which the game can be rated. OnInitialize hides the rate button unless
 * StoreRatingPrompt.MayShow allows it, and OnEnter reports the visit to analytics. Close runs the
 * callback that SetCallback has stored, if there is one.
 */
namespace Pelmora.Parents.Page;

/// <summary>A small way into the grown-ups' area, with a button to rate the game.</summary>
public sealed class ParentPortal_Ctrl : DialogController
{
    private Action? _callback;

    public required Node RateButton { get; set; }

    public void SetCallback(Action callback) => _callback = callback;

    public void Close()
    {
        _callback?.Invoke();
        Managers.DialogManager.Remove(ParentPage_Ctrl.DialogName);
    }

    public void RateApp()
    {
        Managers.AnalyticsManager.LogEvent("rate_app", new() { ["source"] = "parent_portal" });
        StoreRatingPrompt.Show();
    }

    protected override void OnInitialize()
    {
        RateButton.IsSwitchedOn = StoreRatingPrompt.MayShow;
        if (!StoreRatingPrompt.MayShow)
            Log.Warning("Conditions are not met for showing RateApp Prompt.", isRoutine: true);
    }

    protected override void OnEnter()
    {
        const string Event = "PARENTPORTAL_Entered";
        Managers.AnalyticsManager.LogEvent(Event);
        Managers.AnalyticsManager.LogAppsFlyerEvent(Event, []);
        // Nothing has to load first, unlike on ParentPage_Ctrl, so it counts as entered at once.
        Entered();
    }
}
