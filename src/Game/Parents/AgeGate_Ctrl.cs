namespace Pelmora.Parents;

/// <summary>Keeps children out of what is for grown-ups.</summary>
public sealed class AgeGate_Ctrl : DialogController
{
    private Action<bool>? _callback;

    /// <summary>Told whether a grown-up has passed.</summary>
    public void SetCallback(Action<bool> callback) => _callback = callback;

    public void Answer(bool hasPassed)
    {
        var callback = _callback;
        _callback = null;
        callback?.Invoke(hasPassed);
        Managers.DialogManager.Remove(Name);
    }
}
