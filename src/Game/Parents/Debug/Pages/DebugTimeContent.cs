/*
 * Shifts the game's clock by days, hours and minutes that are set on three sliders. Moving a
 * slider changes nothing but the indicator's colour until ApplyOffset hands the sum to the time
 * manager and to Clock.Ahead. Initialize builds the fields and sliders, and Update waits for that
 * before it watches the sliders and rewrites the times once a second.
 */
using System.Globalization;

namespace Pelmora.Parents.Debug.Pages;

/// <summary>Leads the game to another day. The computer's own clock is shown beside it.</summary>
public sealed class DebugTimeContent : DebugContent_Controller
{
    private const float FieldStep = 70;

    private bool _contentInitialized;
    private float _ticker;

    public required Node TimeContainer { get; set; }
    public required Node DaysContainer { get; set; }
    public required Node HoursContainer { get; set; }
    public required Node MinutesContainer { get; set; }

    /// <summary>Tells by its colour whether the sliders hold what is set.</summary>
    public required Image ApplyIndicator { get; set; }
    public Color OffsetApplied { get; set; } = Color.White;
    public Color OffsetChanged { get; set; } = Color.White;
    public DebugNumberSlider Days { get; private set; } = null!;
    public DebugNumberSlider Hours { get; private set; } = null!;
    public DebugNumberSlider Minutes { get; private set; } = null!;

    public void ApplyOffset()
    {
        // The parts are added up and may differ in sign: 1 day and -2 hours make 22 hours.
        var offset = new TimeSpan(Days.Value, Hours.Value, Minutes.Value, 0);
        Managers.TimeManager.SetTimeOffset(offset);
        Clock.Ahead = offset;
        ApplyIndicator.Color = OffsetApplied;
        Days.Apply();
        Hours.Apply();
        Minutes.Apply();
    }

    public void ResetOffset() => SetSliders(Managers.TimeManager.TimeOffset);

    public void ClearOffsest()
    {
        // ApplyOffset reads the sliders, so they must be at zero first.
        SetSliders(TimeSpan.Zero);
        ApplyOffset();
    }

    protected override void Initialize()
    {
        SetUpTimeFields();
        SetUpSliders();
        ApplyIndicator.Color = OffsetApplied;
        _contentInitialized = true;
    }

    protected override void Update()
    {
        // The sliders are null until Initialize has made them.
        if (!_contentInitialized)
            return;
        if (Days.Dirty || Hours.Dirty || Minutes.Dirty)
            ApplyIndicator.Color = OffsetChanged;
        _ticker += Clock.DeltaSeconds;
        if (_ticker < 1)
            return;
        // Only the full second is taken off, so the rest counts on: 1.2 leaves 0.2, and the
        // updates don't drift.
        _ticker--;
        UpdateTime();
    }

    private static string Write(DateTime time) => string.Format(CultureInfo.CurrentCulture, "{0:F}", time);

    private void SetUpTimeFields()
    {
        AddField("utctime", "UTC Time", "", TimeContainer, 0);
        AddField("localtime", "Local Time", "", TimeContainer, -FieldStep);
        UpdateTime();
    }

    private void SetUpSliders()
    {
        var offset = Managers.TimeManager.TimeOffset;
        // TimeSpan splits the offset into parts of one sign: 30 hours become 1 day and 6 hours,
        // -30 hours become -1 and -6. Seconds are left out.
        Days = AddSlider(DaysContainer, "Days", offset.Days, 365, 40);
        Hours = AddSlider(HoursContainer, "Hours", offset.Hours, 23, 40);
        Minutes = AddSlider(MinutesContainer, "Minutes", offset.Minutes, 59, 60);
    }

    private DebugNumberSlider AddSlider(Node container, string caption, int start, int most, float scale)
    {
        var slider = AddModule<DebugNumberSlider>("NumberSliderModule", container)!;
        // The range reaches as far back as forward, for days from -365 to 365.
        slider.SetUp(caption, start, most, -most, scale, null);
        return slider;
    }

    private void SetSliders(TimeSpan offset)
    {
        Days.SetValue(offset.Days);
        Hours.SetValue(offset.Hours);
        Minutes.SetValue(offset.Minutes);
        ApplyIndicator.Color = OffsetApplied;
    }

    private void UpdateTime()
    {
        UpdateField("utctime", Write(Clock.UtcNow));
        // What ApplyOffset put ahead is taken off again here.
        UpdateField("localtime", Write(Clock.LocalNow - Clock.Ahead));
    }
}
