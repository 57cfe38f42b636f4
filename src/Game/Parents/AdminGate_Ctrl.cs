/*
 * Takes digits from a key pad, compares them with PIN when the last slot is filled, and runs an
 * action if they match. OnInitialize connects the keys to OnButtonClick, which fills the slot at
 * _inputPointer and ends in Succeed or Fail. Both flash the digits first; then success removes the
 * dialog and failure clears the slots. SetUp supplies the action to run.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Parents;

/// <summary>A lock with a code, for what only those who run the game may open.</summary>
public sealed class AdminGate_Ctrl : DialogController
{
    private const string Normal = "#5aed59";

    /// <summary>
    /// Index of the slot that the next digit goes to. It stays on the last slot once that is
    /// filled.
    /// </summary>
    private int _inputPointer;
    private Action? _successAction;

    /// <summary>The keys of the pad.</summary>
    public required IReadOnlyList<AgeGateNumButton_Module> Buttons { get; set; }

    /// <summary>The slots for the digits, in their order.</summary>
    public required IReadOnlyList<Text> InputFields { get; set; }

    /// <summary>What each slot must hold. Nothing passes until as many digits are set as there are slots.</summary>
    public IReadOnlyList<string> PIN { get; set; } = [];

    public void SetUp(Action successAction) => _successAction = successAction;

    public void OnButtonClick(int digit)
    {
        if (_inputPointer < 0 || _inputPointer >= InputFields.Count)
            ResetFields();
        InputFields[_inputPointer].Content = $"{digit}";
        if (_inputPointer < InputFields.Count - 1)
            _inputPointer++;
        else if (VerifyFields())
            Succeed();
        else
            Fail();
    }

    public void OnDeleteClick()
    {
        if (_inputPointer <= 0)
            return;
        // The pointer stands one past the last typed digit, so it steps back before clearing:
        // after two digits it goes from 2 to 1 and empties slot 1.
        _inputPointer = Math.Min(_inputPointer, InputFields.Count - 1) - 1;
        InputFields[_inputPointer].Content = "";
    }

    public void Cancel() => Managers.DialogManager.Remove(Name);

    public void ResetFields()
    {
        foreach (var field in InputFields)
            field.Content = "";
        _inputPointer = 0;
        SetInputColor(Normal);
    }

    public void SetInputColor(string color)
    {
        foreach (var field in InputFields)
            field.Color = Color.Hex(color);
    }

    /// <summary>
    /// A slot beyond the end of PIN is compared with null and fails, so a PIN shorter than the row
    /// of slots matches nothing.
    /// </summary>
    public bool VerifyFields() =>
        InputFields.Index().All(slot => slot.Item.Content.Length > 0 && PIN.ElementAtOrDefault(slot.Index) == slot.Item.Content);

    protected override void OnInitialize()
    {
        foreach (var button in Buttons)
            button.OnClick += OnButtonClick;
    }

    protected override void OnEnter()
    {
        ResetFields();
        Entered();
    }

    private void Succeed()
    {
        Log.Message("Passed Admin Gate.");
        Flash(["#bdffbd", Normal, "#bdffbd", Normal], () =>
        {
            Managers.DialogManager.Remove(Name);
            _successAction?.Invoke();
        });
    }

    private void Fail()
    {
        Log.Message("Failed Admin Gate.");
        Flash(["#da3b55", "#f38178", "#da3b55"], ResetFields);
    }

    private void Flash(IReadOnlyList<string> colors, Action end)
    {
        var set = Tween.CreateSet("success");
        var track = set.AddTrack(0);
        // Each wait sets its colour when it ends. The three colours of a failure appear after 0.1,
        // 0.35 and 0.6 seconds, and the end action follows at 0.85.
        foreach (var (index, color) in colors.Index())
            track.AddWait(index == 0 ? 0.1f : 0.25f, () => SetInputColor(color));
        track.AddWait(0.25f, end);
        set.Play();
    }
}
