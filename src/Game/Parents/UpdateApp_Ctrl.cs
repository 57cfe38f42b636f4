namespace Pelmora.Parents;

/// <summary>Asks for a newer version of the game. When this one is stopped, there is no way past it.</summary>
public sealed class UpdateApp_Ctrl : DialogController
{
    /// <summary>As long as the title says its welcome.</summary>
    private const float SecondsOfWelcome = 2;

    public Node? CloseButton { get; set; }
    public required Node UpdateButton { get; set; }

    /// <summary>One of the two is shown.</summary>
    public required Node UpdateWords { get; set; }
    public required Node KillWords { get; set; }

    private static string StorePage => ServiceSettings.Current.Links.StorePage;

    public void OnUpdateApp() =>
        Managers.DialogManager.ShowAsync<AgeGate_Ctrl>("AgeGateDialog", "Dialog", gate => gate.SetCallback(hasPassed =>
        {
            if (hasPassed)
                GrownUpGate.OpenAtOnce(StorePage);
            Close();
            Managers.DialogManager.Remove("AgeGateDialog");
        }));

    public void Close()
    {
        if (!Managers.KillSwitchManager.ShouldKill())
            Managers.DialogManager.Remove(Name);
    }

    protected override void OnEnter()
    {
        var isStopped = Managers.KillSwitchManager.ShouldKill();
        CloseButton?.IsSwitchedOn = !isStopped;
        UpdateWords.IsSwitchedOn = !isStopped;
        KillWords.IsSwitchedOn = isStopped;
        UpdateButton.IsSwitchedOn = StorePage.Length > 0;
        this.DelayPlaySound(SecondsOfWelcome, "AgeGate_AskAGrownUp");
        Entered();
    }
}
