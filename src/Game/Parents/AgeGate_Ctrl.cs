/*
 * Asks for a four-digit year of birth and reports through a callback whether the age is in range.
 * Pad keys and keyboard strokes both end in OnPressNum or DeleteLastEntry, which change
 * _enteredNums and redraw the slots. The fourth digit starts AnimateResult, and EndResult then
 * either reports the pass or clears the digits for another try. Load builds keys and slots before
 * any of this can run, and Unload takes them down.
 */
using System.Globalization;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Files;
using Pelmora.Engine.Texts;

namespace Pelmora.Parents;

/// <summary>
/// Keeps children out of what is for grown-ups, by asking for a year of birth. <see cref="GrownUpGate"/> puts it up.
/// </summary>
public sealed class AgeGate_Ctrl : DialogController, IGrownUpGate
{
    private const int NumCount = 10;
    private const int DateNumCount = 4;
    private const float DebugTapSeconds = 2;

    private readonly List<AgeGateNumButton_Module> _buttons = [];
    private readonly List<AgeGateNum_Module> _entries = [];
    /// <summary>
    /// The typed digits in order, never more than DateNumCount. The slots are redrawn from this
    /// list.
    /// </summary>
    private readonly List<int> _enteredNums = [];
    private SoundSource? _audioSource;
    private Action<bool>? _callback;
    /// <summary>
    /// True while a result is shown. Typing and deleting are ignored meanwhile, so the judged
    /// digits stay as they are.
    /// </summary>
    private bool _animating;
    private int _debugClickCount;
    /// <summary>
    /// Time of the first click in a run; later clicks do not extend the run.
    /// </summary>
    private double _debugClickTime;

    /// <summary>
    /// The youngest age that passes, itself included.
    /// </summary>
    public int MinAge { get; set; } = 18;

    /// <summary>The first age that nobody believes.</summary>
    public int MaxAge { get; set; } = 105;

    /// <summary>Not in use: a grown-up is asked every time.</summary>
    public float PassTime { get; set; } = 300;

    /// <summary>Of the keys 0 to 9.</summary>
    [OneForEach(nameof(NumCount))] public required IReadOnlyList<Color> Colors { get; set; }
    public required Node Grid { get; set; }
    public required Node Entries { get; set; }
    public Text? DateText { get; set; }
    public Color IncorrectColor { get; set; } = Color.White;
    public Color CorrectColor { get; set; } = Color.White;

    /// <summary>The panel. The close button lies outside of it, so that it works to the end.</summary>
    public required CanvasGroup DialogGrp { get; set; }
    public required Sound ButtonSound { get; set; }

    /// <summary>Heard after any whole year, right or wrong, so that the ear learns nothing.</summary>
    public required Sound IncorrectSound { get; set; }

    /// <summary>Tells a child who cannot read whom this is for.</summary>
    public Sound? Greeting { get; set; }
    public required Node DeleteButton { get; set; }
    public IReadOnlyList<Node> DateSpacers { get; set; } = [];

    /// <summary>Stands before the zero, which belongs under the eight.</summary>
    public Node? KeySpacer { get; set; }
    /// <summary>
    /// One group needs no spacer, two place the first of DateSpacers, and three or more place the
    /// first two.
    /// </summary>
    public int NumberOfDateGroups { get; set; } = 1;

    private int CurrentYear => Clock.LocalNow.Year;

    public void SetCallback(Action<bool> callback)
    {
        _callback = callback;
        ShowPanel(true);
    }

    public void OnPressNum(int digit)
    {
        if (_animating || _enteredNums.Count >= DateNumCount)
            return;
        _enteredNums.Add(digit);
        Play(ButtonSound);
        ShowEntries();
        CheckAge();
    }

    public void DeleteLastEntry()
    {
        if (_animating || _enteredNums.Count == 0)
            return;
        _enteredNums.RemoveAt(_enteredNums.Count - 1);
        Play(ButtonSound);
        ShowEntries();
    }

    /// <summary>
    /// Counts as a refusal: the callback hears false before the dialog is removed.
    /// </summary>
    public void OnPressCloseButton()
    {
        FireCallback(false);
        Close();
    }

    public void Close()
    {
        ShowPanel(false);
        Managers.DialogManager.Remove(GrownUpGate.DialogName);
    }

    public void FireCallback(bool hasPassed) => _callback?.Invoke(hasPassed);

    /// <summary>An earlier pass never counts: the child may have the game back by now.</summary>
    public bool CheckForLastPassedTime() => false;

    public void SetPassedTime() => Preferences.Current.Set("AgeGate", Clock.LocalNow.ToString(CultureInfo.CurrentCulture));

    /// <summary>
    /// The third click opens the summary if Update has not reset the count, which it does once more
    /// than 2 seconds have passed since the first.
    /// </summary>
    public void DebugButton()
    {
        if (_debugClickCount++ == 0)
            _debugClickTime = Clock.Seconds;
        if (_debugClickCount <= 2)
            return;
        Log.Message("Show Debug Summary");
        Managers.DialogManager.ShowAsync("DebugSummaryDialog", "Dialog");
    }

    /// <summary>
    /// Only years are compared, not birthdays. With the default limits a difference of 18 to 104
    /// passes, while 17 and 105 fail. Fewer than four digits give null and fail too.
    /// </summary>
    public bool ValidateFourNumberYear() =>
        Number(0, 4) is { } year && year < CurrentYear && CurrentYear - year >= MinAge && CurrentYear - year < MaxAge;

    // For a date that is typed as month, day and year, two digits each.
    public bool ValidateMonth() => Number(0, 2) is >= 1 and <= 12;
    /// <summary>
    /// Reads the third and fourth digits: 0, 4, 3, 1 gives 31. While one is missing the number is
    /// null, which does not match the range.
    /// </summary>
    public bool ValidateDay() => Number(2, 2) is >= 1 and <= 31;
    public bool ValidateYear() =>
        Number(4, 2) is { } year && CultureInfo.CurrentCulture.Calendar.ToFourDigitYear(year) <= CurrentYear;

    protected override void OnInitialize()
    {
        // Its own: any other source of the scene may be far away, turned down or gone in a moment.
        _audioSource = Find<SoundSource>();
        Load();
    }

    protected override void OnEnter()
    {
        Play(Greeting);
        Entered();
    }

    protected override void OnTerminate() => Unload();

    protected override void Update()
    {
        if (_debugClickCount > 0 && Clock.Seconds - _debugClickTime > DebugTapSeconds)
            (_debugClickCount, _debugClickTime) = (0, 0);
        var strokes = InputState.Current.Strokes;
        // The conditions are checked again before each stroke, because one stroke may complete the
        // year and lock the panel. Keys of the number pad lose their prefix, so "Keypad 7" is
        // typed as "7".
        for (var i = 0; i < strokes.Count && DialogGrp.IsInteractable && !TextField.TakesKeys; i++)
            Type(strokes[i].Key.Replace("Keypad ", ""));
    }

    /// <summary>
    /// The pattern takes a key name of exactly one character, so a name such as "F1" does not count
    /// as a digit.
    /// </summary>
    private void Type(string key)
    {
        if (key == "Backspace")
            DeleteLastEntry();
        else if (key is [>= '0' and <= '9' and var digit])
            OnPressNum(digit - '0');
    }

    private void Load()
    {
        for (var digit = 0; digit < NumCount; digit++)
        {
            var key = AddModule<AgeGateNumButton_Module>(nameof(AgeGateNumButton_Module), Grid)!;
            (key.ButtonFill.Color, key.NumText.Content, key.Num, key.Node.Name) =
                (Colors[digit], $"{digit}", digit, $"Key{digit}");
            key.OnClick += OnPressNum;
            _buttons.Add(key);
        }

        // Each of these goes to the end in turn, so the grid reads 1 to 9, spacer, 0, delete.
        KeySpacer?.SiblingIndex = Grid.Children.Count - 1;
        _buttons[0].Node.SiblingIndex = Grid.Children.Count - 1;
        DeleteButton.SiblingIndex = Grid.Children.Count - 1;
        while (_entries.Count < DateNumCount)
            _entries.Add(AddModule<AgeGateNum_Module>(nameof(AgeGateNum_Module), Entries)!);
        // The list of spacers is empty by default, so it must be filled before more than one group
        // is asked for: one spacer for two groups, two for three.
        if (NumberOfDateGroups > 1)
            DateSpacers[0].SiblingIndex = 3;
        if (NumberOfDateGroups > 2)
            DateSpacers[1].SiblingIndex = 5;
        ShowEntries();
    }

    /// <summary>
    /// Undoes Load. The animation is stopped as well, since its steps and its end work on the slots
    /// that are gone by then.
    /// </summary>
    private void Unload()
    {
        _buttons.ForEach(key => key.OnClick -= OnPressNum);
        _buttons.ForEach(DestroyModule);
        _entries.ForEach(DestroyModule);
        _buttons.Clear();
        _entries.Clear();
        StopAnimating();
    }

    private void ShowPanel(bool isShown) =>
        (DialogGrp.IsInteractable, DialogGrp.BlocksPointers, DialogGrp.Alpha) = (isShown, isShown, isShown ? 1 : 0);

    /// <summary>
    /// The slot after the last digit is marked as next: with two digits typed, slots 0 and 1 are
    /// filled and slot 2 is selected. With four, none is selected.
    /// </summary>
    private void ShowEntries()
    {
        for (var slot = 0; slot < _entries.Count; slot++)
        {
            _entries[slot].NumText.Content = slot < _enteredNums.Count ? $"{_enteredNums[slot]}" : "";
            _entries[slot].ToggleSelect(slot == _enteredNums.Count);
        }
    }

    /// <summary>Some of the typed digits as a number; none while any of them is missing.</summary>
    private int? Number(int first, int count) =>
        _enteredNums.Count < first + count
            ? null
            : _enteredNums.GetRange(first, count).Aggregate((number, digit) => number * 10 + digit);

    private void CheckAge()
    {
        if (_enteredNums.Count == DateNumCount)
            AnimateResult(ValidateFourNumberYear());
    }

    /// <summary>
    /// Tints the digits to the result colour and back, half a second each way, with the sound
    /// between. A pass locks the panel at once; after a wrong year it stays open for another try,
    /// and _animating holds back input until the end.
    /// </summary>
    private void AnimateResult(bool hasPassed)
    {
        StopAnimating();
        DialogGrp.IsInteractable = !hasPassed;
        _animating = true;
        var (normal, result) = (_entries[0].TextNormalColor, hasPassed ? CorrectColor : IncorrectColor);
        var set = Tween.CreateSet("AnimateEntries", () => EndResult(hasPassed));
        var track = set.AddTrack(0);
        track.AddStepFunction(share => Tint(normal, result, share), 0.5f, EaseType.EaseInBack);
        track.AddWait(0, () => Play(IncorrectSound));
        track.AddStepFunction(share => Tint(result, normal, share), 0.5f, EaseType.EaseOutBack);
        set.Play();
    }

    /// <summary>
    /// The "back" easings run past their ends, so the share is clamped to keep the colour between
    /// the two given.
    /// </summary>
    private void Tint(Color from, Color to, float share)
    {
        foreach (var entry in _entries)
            entry.NumText.Color = Color.Lerp(from, to, Math.Clamp(share, 0, 1));
    }

    /// <summary>
    /// After a pass the digits stay and the panel remains locked; the dialog is not closed here.
    /// After a failure the empty list makes the first slot the next one again.
    /// </summary>
    private void EndResult(bool hasPassed)
    {
        _animating = false;
        if (hasPassed)
        {
            Log.Message("Passed Age gate.");
            FireCallback(true);
            SetPassedTime();
        }
        else
        {
            _enteredNums.Clear();
            ShowEntries();
        }
    }

    private void StopAnimating()
    {
        Tween.Kill("AnimateEntries");
        _animating = false;
    }

    /// <summary>
    /// Silent without a sound, without a source, or when sound effects are switched off.
    /// </summary>
    private void Play(Sound? sound)
    {
        if (sound != null && Managers.SoundManager.SFXOn)
            _audioSource?.PlayOnce(sound);
    }
}
