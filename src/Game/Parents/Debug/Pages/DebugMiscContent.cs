/*
 * Binds a row of switches to settings held by the managers: Initialize shows the present value of
 * each, and a touch logs and runs its handler. The three world switches share one text in the
 * admin record, ForceOpenWorld. It is empty without an override, and otherwise "false", "true" or
 * "timer". ToggleWorldOverride, ToggleWorld and ToggleTimer write it, and the last two may flip
 * each other's switch to keep the pair in step.
 */
using Pelmora.Parents.Debug.Overlays;

namespace Pelmora.Parents.Debug.Pages;

/// <summary>Switches for what is heard and shown, and for who may go to the world.</summary>
public sealed class DebugMiscContent : DebugContent_Controller
{
    // What the admin document says of the world; empty leaves it to the backend.
    private const string Closed = "false";
    private const string Open = "true";
    private const string Timed = "timer";

    public required DebugToggleButton SoundFxToggle { get; set; }
    public required DebugToggleButton MusicToggle { get; set; }
    public required DebugToggleButton NavigationToggle { get; set; }
    public required DebugToggleButton MeterToggle { get; set; }
    public required DebugToggleButton TouchesToggle { get; set; }
    public required DebugToggleButton MultitouchToggle { get; set; }
    public required DebugToggleButton ProfilingToggle { get; set; }
    public required DebugToggleButton OverrideWorldAbTestToggle { get; set; }
    public required DebugToggleButton WorldEnabledToggle { get; set; }
    public required DebugToggleButton TimerEnabledToggle { get; set; }
    public required DebugToggleButton LocalizationKeysToggle { get; set; }

    private static DialogManager Dialogs => Managers.DialogManager;

    private static string ForceOpenWorld
    {
        get => Managers.SaveManager.Admin.ForceOpenWorld;
        set
        {
            // Each write also starts a save of the admin record, so a touch that flips two
            // switches can start more than one.
            Managers.SaveManager.Admin.ForceOpenWorld = value;
            Managers.SaveManager.Run(Managers.SaveManager.SaveAdminData(force: true));
        }
    }

    protected override void Initialize()
    {
        var (game, input) = (Managers.Game, Managers.InputManager);
        SetUp(SoundFxToggle, "Sound FX", Managers.SoundManager.SFXOn, "Toggle Sound Effects: ",
            isOn => Managers.SoundManager.SFXOn = isOn);
        SetUp(MusicToggle, "Music", Managers.MusicManager.MusicOn, "Toggle Music: ", Managers.MusicManager.ToggleMusic);
        SetUp(NavigationToggle, "Navigation", game.ShowNavigation, "Toggle Navigation: ", ToggleNavigation);
        SetUp(MeterToggle, "Creativity Meter", game.ShowMeter, "Toggle Reward Meter: ", ToggleMeter);
        SetUp(TouchesToggle, "Debug Touches", input.DebugShowTouches, "Toggle Show Touches: ", ToggleTouches);
        SetUp(MultitouchToggle, "Multitouch", input.MultiActive, "Toggle Multitouch: ", input.SetMultiTouchActive);
        SetUp(ProfilingToggle, "Profiling Tools", PerformanceMonitor.IsShown, "Toggle Profiling: ",
            isOn => PerformanceMonitor.IsShown = isOn);

        // Read once for all three switches. "timer" turns all of them on, "true" the first two,
        // "false" only the override, and an empty text none.
        var world = ForceOpenWorld;
        SetUp(OverrideWorldAbTestToggle, "Override World AB test", world.Length > 0,
            "Toggle Override World AbTest: ", ToggleWorldOverride);
        SetUp(WorldEnabledToggle, "World Enabled", world is Open or Timed, "Toggle World enabled: ", ToggleWorld);
        SetUp(TimerEnabledToggle, "Timer Enabled", world == Timed, "Toggle World enabled: ", ToggleTimer);
        // The two lower switches mean something only under an override, so they are hidden without
        // one.
        ShowWorldSwitches(world.Length > 0);
        LocalizationKeysToggle.Initialize(ToggleLocalizationKeys, Managers.LocalizationManager.ShowIdsOnly, "Localization Keys");
    }

    /// <summary>
    /// Wraps the handler so that each touch is logged before it takes effect. The starting state is
    /// only passed on for display here; the handler is not called with it.
    /// </summary>
    private static void SetUp(DebugToggleButton toggle, string caption, bool isOn, string logPrefix, Action<bool> action) =>
        toggle.Initialize(
            turnsOn =>
            {
                Log.Message($"{logPrefix}{turnsOn}");
                action(turnsOn);
            }, isOn, caption);

    private static void ToggleNavigation(bool isOn)
    {
        Managers.Game.ShowNavigation = isOn;
        // Either dialog may be closed; the null checks skip it, while the setting above is kept
        // regardless.
        Dialogs.GetActiveDialog<NavigationDialog_Ctrl>("NavigationDialog")?.ToggleVisibility(isOn);
        Dialogs.GetActiveDialog<QuickNav_Ctrl>("QuickNavDialog")?.ToggleVisibility(isOn);
    }

    private static void ToggleMeter(bool isOn)
    {
        Managers.Game.ShowMeter = isOn;
        if (isOn)
            Dialogs.ShowAsync("RewardFillDialog", "Perspective");
        else
            Dialogs.Hide("RewardFillDialog");
    }

    private static void ToggleTouches(bool isOn)
    {
        Managers.InputManager.DebugShowTouches = isOn;
        if (isOn)
            Dialogs.ShowAsync("DebugTouchesDialog", "Dialog");
        else
            Dialogs.Remove("DebugTouchesDialog");
    }

    private static void ToggleLocalizationKeys(bool isOn)
    {
        var texts = Managers.LocalizationManager;
        texts.ShowIdsOnly = isOn;
        // Sets the locale that is already in use, to have the new flag applied without a change of
        // language.
        texts.SetLocale(texts.GetLocale());
    }

    private void ToggleWorldOverride(bool isOn)
    {
        // An override starts with the world closed; taking it away empties the text, which hands
        // the choice back to the backend.
        ShowWorldSwitches(isOn);
        ForceOpenWorld = isOn ? Closed : "";
    }

    // A world with a timer is open, so each of the two switches takes the other along.
    private void ToggleWorld(bool isOn)
    {
        // Flips the timer only on the way off, while ToggleTimer flips this switch only on the way
        // on, so the two cannot call each other without end. The write below comes last and
        // settles the value: from "timer", switching the world off ends at "false".
        if (!isOn && ForceOpenWorld == Timed)
            TimerEnabledToggle.Toggle();
        ForceOpenWorld = isOn ? Open : Closed;
    }

    private void ToggleTimer(bool isOn)
    {
        // The pattern covers both the empty and the closed state, so isOn is needed for either.
        // From "false", switching the timer on also flips the world switch, and the write below
        // then makes the value "timer".
        if (isOn && ForceOpenWorld is "" or Closed)
            WorldEnabledToggle.Toggle();
        // Without its timer the world stays open; only the world switch closes it.
        ForceOpenWorld = isOn ? Timed : Open;
    }

    private void ShowWorldSwitches(bool areShown) =>
        WorldEnabledToggle.Node.IsSwitchedOn = TimerEnabledToggle.Node.IsSwitchedOn = areShown;
}
