using Pelmora.Engine.Audio;

namespace Pelmora.Engagement.Permissions;

/// <summary>Asks whether the game may send reminders.</summary>
public sealed class NotificationMessage_Ctrl : DialogController
{
    private Action<bool>? _callback;

    /// <summary>Says the question.</summary>
    public Sound? AudioClip { get; set; }

    public void SetUp(Action<bool> callback) => _callback = callback;
    public void OnAgree() => Answer(true);
    public void OnClose() => Answer(false);

    protected override void OnEnter()
    {
        if (AudioClip != null)
            Managers.SoundManager.PlaySoundClip(AudioClip);
        Entered();
    }

    private void Answer(bool agrees)
    {
        _callback?.Invoke(agrees);
        Managers.DialogManager.Remove(Name);
    }
}
