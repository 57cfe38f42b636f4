/*
 * Shows one day of the event as locked, available or complete, and passes taps on to the room.
 * Initialize has to come first: it stores the day's data and the location, and sets colours, icons
 * and text from the state. OnTap then either hands that same data to the location or, for a locked
 * day, has the location speak and shakes the button.
 */
using System.Globalization;
using Pelmora.Engine.Texts;

namespace Pelmora.Progression.Events.RaredIvera;

/// <summary>
/// The numbers 0 to 2 pick the entries of Backgrounds, StateBackgroundColors and StateTextColors,
/// so a change of order here needs the same change in those lists.
/// </summary>
public enum RaredIveraButtonState
{
    Locked,
    Available,
    Complete,
}

/// <summary>What a day button shows.</summary>
public sealed class RaredIveraButtonData
{
    /// <summary>1 for the first day.</summary>
    public int DayNumber;
    public RaredIveraButtonState State;
}

/// <summary>Begins the task of one day.</summary>
public sealed class RaredIveraButton : Component
{
    [NamesText] private const string Day = "camping-day";

    /// <summary>
    /// Way is a multiple of ShakeIntensity, relative to the step before: with 0.02 the button
    /// stands at -0.02, 0.01, -0.006 and 0.002 from its place.
    /// </summary>
    private static readonly (float Way, float Seconds, EaseType Ease)[] Shakes =
    [
        (-1, 0.07f, EaseType.EaseOutCubic), (1.5f, 0.1f, EaseType.EaseInOutCubic), (-0.8f, 0.08f, EaseType.EaseInOutCubic),
        (0.4f, 0.05f, EaseType.EaseInOutCubic),
    ];

    private RaredIveraLocation? _location;
    private RaredIveraButtonData _buttonData = new();
    private bool _isAnimating;

    // One for each state.
    public required IReadOnlyList<Node> Backgrounds { get; set; }
    [OneForEach(nameof(Backgrounds))] public required IReadOnlyList<Color> StateBackgroundColors { get; set; }
    [OneForEach(nameof(Backgrounds))] public required IReadOnlyList<Color> StateTextColors { get; set; }
    public required SpaceText DayText { get; set; }
    public required Sprite ButtonBackgroundSprite { get; set; }
    public required Node CheckMark { get; set; }
    public required Node PlayButton { get; set; }
    public required Node ActivityIcon { get; set; }

    /// <summary>Shows the child what comes next.</summary>
    public required Node Invitation { get; set; }
    public required PopIn PopIn { get; set; }

    /// <summary>How far a locked one shakes, in units of its surroundings.</summary>
    public float ShakeIntensity { get; set; } = 0.02f;

    public void Initialize(RaredIveraButtonData data, RaredIveraLocation location)
    {
        (_buttonData, _location) = (data, location);
        var state = (int)data.State;
        ButtonBackgroundSprite.Color = StateBackgroundColors[state];
        DayText.Color = StateTextColors[state];
        for (var i = 0; i < Backgrounds.Count; i++)
            Backgrounds[i].IsSwitchedOn = i == state;
        ActivityIcon.IsSwitchedOn = data.State != RaredIveraButtonState.Locked;
        CheckMark.IsSwitchedOn = data.State == RaredIveraButtonState.Complete;
        PlayButton.IsSwitchedOn = data.State != RaredIveraButtonState.Locked;
        DayText.Content = string.Format(CultureInfo.InvariantCulture, Managers.LocalizationManager.GetText(Day), data.DayNumber)
            .ToUpperInvariant();
    }

    public void OnTap()
    {
        // A completed day passes as well, so a tap on it reaches the location too.
        if (_buttonData.State != RaredIveraButtonState.Locked)
        {
            PopIn.Pop();
            Managers.SoundManager.PlaySound("General_Button_Press");
            _location?.ActivateActivityButton(_buttonData);
            return;
        }

        _location?.SayLocked();
        Shake();
    }

    public void Shake()
    {
        // A second shake in the middle of one would take the shifted position for the place of
        // rest and leave the button there.
        if (_isAnimating)
            return;
        _isAnimating = true;
        var rest = Node.LocalPosition;
        var shake = Tween.CreateSet("shake", () => _isAnimating = false);
        var track = shake.AddTrack(0);
        foreach (var (way, seconds, ease) in Shakes)
            track.AddLocalMoveBy(Node, new(way * ShakeIntensity, 0, 0), seconds, ease);
        // The moves add up to 0.1 and not to 0, so the last one goes back to the exact starting
        // point.
        track.AddLocalMoveTo(Node, rest, 0.05f, EaseType.EaseInOutCubic);
        shake.Play();
    }
}
