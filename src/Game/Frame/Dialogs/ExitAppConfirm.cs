using Pelmora.Engine.Platform;

namespace Pelmora.Frame.Dialogs;

/// <summary>Asks before the escape key ends the game, which it does only where it has no way back to take.</summary>
public sealed class ExitAppConfirm : Component
{
    private bool _confirming;

    protected override void Update()
    {
        if (_confirming || EscapeKey.Current is not { AwaitsAnswer: true, Buttons: [] } || Managers.DialogManager.ShowingDialog)
            return;
        // It ends the game where nothing leads back.
        if (Managers.LocationManager.CurrentLocation is
            {
                OnlyWaits: false, NavigationStyle: not NavigationButtonType.None, Parent: not ("" or LocationController.Root),
            } location)
        {
            // A way back that is hidden for the moment waits, too. Where it is never shown, the key alone takes it.
            if (location is { DisableNavigation: true, IsActive: true })
                Managers.LocationManager.GoBack();
            return;
        }

        // A tutorial lets nothing else be touched, so nobody could answer.
        if (Managers.TutorialManager.TutorialRunning)
            return;
        // Where something would be lost by leaving, another question is asked, which says so.
        if (Lifecycle.Current.AskFirst())
            return;
        Managers.DialogManager.ShowAsync<ConfirmMessage_Ctrl>(
            "ConfirmMessageDialog", "Dialog",
            dialog => dialog.SetUp(GetText("confirm-exit"), GetText("confirm-exit-question"), Answer, "Exit_Question"),
            isShown => _confirming = isShown);
    }

    private static string GetText(string key) => Managers.LocalizationManager.GetText(key);

    private void Answer(bool isYes)
    {
        _confirming = false;
        if (isYes)
            Lifecycle.Current.Close();
    }
}
