/*
 * Gives the Glimmerfoal panel its entrance, voice and tap; NewsDialog_Ctrl spawns it, starts the
 * entrance, and hears the same click that opens the quest here.
 */
using Pelmora.Engine.Audio;

namespace Pelmora.Engagement.News;

/// <summary>Tells of the quest for the Glimmerfoal, and opens it.</summary>
public sealed class GlimmerfoalQuestNewsPrefab : NewsFeaturePrefab
{
    private const string Quest = "Glimmerfoal2023";

    public required Sound VoiceClip { get; set; }

    public override void AnimateIn(Action? end = null)
    {
        // The set carries the callback, so the caller's end belongs to the whole entrance.
        var entrance = Tween.CreateSet("gflBtnAnim", end);
        PopInButton(entrance.AddTrack(0));
        entrance.Play();
    }

    public override void PlayAudio() => Say(VoiceClip);

    protected override void OnCreated() => Listen(ActionButton.Clicked, () => Managers.QuestManager.DisplayQuestDialog(Quest));
}
