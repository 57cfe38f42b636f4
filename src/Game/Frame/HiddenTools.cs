namespace Pelmora.Frame;

/// <summary>
/// Whether the tools of those who work on the game are open. Children hit every key, also where the game was built on their own
/// computer, so only the code that the game was started with opens them, until it ends.
/// </summary>
public sealed class HiddenTools
{
    private bool _areOpen;

    public static bool AreOpen
    {
        get => App.Current.Get<HiddenTools>()._areOpen;
        set => App.Current.Get<HiddenTools>()._areOpen = value;
    }
}
