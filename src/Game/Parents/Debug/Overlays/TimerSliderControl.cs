/*
 * Splits a length of time over three sliders and puts it together again from their values.
 * Initialize must run first: it joins each slider to the dialog under a name of its own and gives
 * all three the same change callback. Time is computed anew at each read, so it follows the
 * sliders.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug.Overlays;

/// <summary>Sets a length of time by three sliders.</summary>
public sealed class TimerSliderControl : Component
{
    public required DebugNumberSlider Hours { get; set; }
    public required DebugNumberSlider Minutes { get; set; }
    public required DebugNumberSlider Seconds { get; set; }
    public required Text Title { get; set; }
    public required Text DescriptionText { get; set; }
    public required Node Description { get; set; }
    public TimeSpan Time => new(Hours.Value, Minutes.Value, Seconds.Value);

    public void Initialize(DialogController dialog, string title, string description, long ticks,
        Action<DebugNumberSlider>? onChange)
    {
        // Only the hour, minute and second parts are used, so whole days and fractions of a second
        // drop out. 54,000,000,000 ticks are 5400 seconds and give 1, 30 and 0.
        var start = new TimeSpan(ticks);
        SetUp(Hours, "HoursSlider", "Hours", start.Hours, 12, TimeIncrement.Hour);
        SetUp(Minutes, "MinSlider", "Minutes", start.Minutes, 59, TimeIncrement.Minute);
        SetUp(Seconds, "SecSlider", "Seconds", start.Seconds, 59, TimeIncrement.Second);
        (Title.Content, DescriptionText.Content) = (title, description);

        void SetUp(DebugNumberSlider slider, string name, string caption, int value, int max, TimeIncrement unit)
        {
            slider.Join(dialog, name);
            slider.SetUp(caption, value, max, 0, 50, onChange);
            slider.TimeType = unit;
        }
    }

    public void ShowDescription() => Description.IsSwitchedOn = true;
    public void HideDescription() => Description.IsSwitchedOn = false;
}
