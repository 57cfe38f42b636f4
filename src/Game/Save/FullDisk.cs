using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;

namespace Pelmora.Save;

/// <summary>
/// What a child has made and the disk does not take stays in memory. This tells the child, so that it fetches a grown-up, writes
/// it as soon as there is room, and asks before the game is closed without it.
/// </summary>
public sealed class FullDisk : Component
{
    private const float SecondsBetweenTries = 5;

    [NamesText] private const string NoRoom = "no-room";
    [NamesText] private const string ClosingQuestion = "no-room-closing";

    private int _heldBefore;
    private float _waited;
    private LocationController? _toldIn;

    protected override void OnEnabled()
    {
        Listen(Lifecycle.Current.Questions, AskBeforeClosing);
        Listen(Lifecycle.Current.Closing, SafeFile.WriteHeld);
    }

    protected override void Update()
    {
        var held = SafeFile.HeldCount;
        if (held == 0)
        {
            (_heldBefore, _waited) = (0, 0);
            return;
        }

        _waited += Clock.DeltaSeconds;
        if (_waited >= SecondsBetweenTries)
        {
            _waited = 0;
            SafeFile.WriteHeld();
        }

        // Behind the curtain nobody would see it.
        if (held <= _heldBefore || Managers.LocationManager is not { IsReady: true, CurrentLocation: { } here })
            return;
        _heldBefore = held;
        // One thing may consist of many files.
        if (here != _toldIn)
            Tell();
        _toldIn = here;
    }

    private static void Tell()
    {
        Managers.SoundManager.PlaySound("General_NoRoom");
        GenericMessage_Ctrl.Show("Sorry!", Managers.LocalizationManager.GetText(NoRoom));
    }

    private static bool AskBeforeClosing()
    {
        // Whoever closes the window a second time does not want to be asked.
        if (SafeFile.HeldCount == 0 || Managers.DialogManager.GetActiveDialog<ConfirmMessage_Ctrl>("NotSavedDialog") != null)
            return false;
        Managers.DialogManager.ShowAsync<ConfirmMessage_Ctrl>("NotSavedDialog", "Dialog", question => question.SetUp(
            "Sorry!", Managers.LocalizationManager.GetText(ClosingQuestion), Answer, "General_NoRoom"));
        return true;
    }

    private static void Answer(bool mayClose)
    {
        if (mayClose)
            Lifecycle.Current.Close();
    }
}
