using Pelmora.Engine.Audio;
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Engagement.Permissions;

/// <summary>Asks whether the game may send reminders.</summary>
public sealed class NotificationMessage_Ctrl : DialogController
{
    /// <summary>A child who cannot read may be alone with it.</summary>
    private const float SecondsUntilItAsksAgain = 25;

    private Action<bool>? _callback;

    /// <summary>Says the question.</summary>
    public Sound? AudioClip { get; set; }

    public void SetUp(Action<bool> callback) => _callback = callback;
    public void OnAgree() => Answer(true);

    public void OnClose()
    {
        // Who had allowed them and leaves by the key has only looked. A tap on the cross takes it back.
        if (InputState.Current.WasPressed("Escape") && Managers.NotificationManager.LocalNotificationPermissionGranted)
            Managers.DialogManager.Remove(Name);
        else
            Answer(false);
    }

    protected override void OnEnter()
    {
        this.CoverWorld(toggleAudio: true);
        if (AudioClip != null)
            Run(Ask(AudioClip));
        Entered();
    }

    private static IEnumerator<Step> Ask(Sound question)
    {
        while (true)
        {
            Managers.SoundManager.PlaySoundClip(question);
            yield return Step.Seconds((float)question.Seconds + SecondsUntilItAsksAgain);
        }
    }

    private void Answer(bool agrees)
    {
        _callback?.Invoke(agrees);
        Managers.DialogManager.Remove(Name);
    }
}
