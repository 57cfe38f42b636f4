namespace Pelmora.Frame.Dialogs;

/// <summary>What the dialog of the gate offers to those who put it up.</summary>
public interface IGrownUpGate
{
    /// <summary>Told true when a grown-up has passed, who then removes the gate; false when it is closed.</summary>
    void SetCallback(Action<bool> callback);
}

/// <summary>The way to everything that a child should not reach alone.</summary>
public static class GrownUpGate
{
    public const string DialogName = "AgeGateDialog";

    /// <summary>Puts the gate up. When a grown-up has passed it is removed and the action runs; else nothing happens.</summary>
    /// <param name="loaded">runs as soon as the gate covers the screen</param>
    public static void Ask(Action whenPassed, Action? loaded = null) =>
        Managers.DialogManager.ShowAsync<DialogController>(DialogName, "Dialog",
            gate => ((IGrownUpGate)gate).SetCallback(hasPassed =>
            {
                if (!hasPassed)
                    return;
                Managers.DialogManager.Remove(DialogName);
                whenPassed();
            }), loaded: _ => loaded?.Invoke());

    /// <summary>Opens an address in the system's browser, for a grown-up.</summary>
    public static void OpenAddress(string address) => Ask(() => OpenAtOnce(address));

    /// <summary>For a grown-up who has passed already. Where no browser opens, the address can at least be read.</summary>
    public static void OpenAtOnce(string address)
    {
        if (Engine.Platform.Device.Current.OpenAddress(address))
            return;
        var texts = Managers.LocalizationManager;
        GenericMessage_Ctrl.Show(texts.GetText("age-gate-title"), $"{texts.GetText("link-not-opened")}\n{address}");
    }
}
