using Pelmora.Engine.Animation;

namespace Pelmora.Presentation.Audio;

/// <summary>Shows who speaks while a line is spoken, and then takes itself away.</summary>
public sealed class VoiceOverDialog : DialogController
{
    private const float LingerSeconds = 0.5f;
    private const float LeaveSeconds = 0.5f;
    private const float ClimbEase = 0.2f;

    private FrameTask? _hideCoroutine;

    /// <summary>Knows the triggers "Show" and "Exit".</summary>
    public required Animator Animator { get; set; }

    /// <summary>Stands where each <see cref="SpeakerStool"/> wants it.</summary>
    public required Node Footing { get; set; }
    public required Node BlueCrayon { get; set; }
    public required Node PinkCrayon { get; set; }

    /// <summary>They hop by turns as long as somebody is there.</summary>
    public IReadOnlyList<Node> Dots { get; set; } = [];
    public float Frequency { get; set; } = 7;
    public float Amplitude { get; set; } = 24;

    public void AnimateIn(TutorialCharacter character, float seconds)
    {
        Signal.Send(SignalType.VODialogStateChange, true);
        _hideCoroutine?.Stop();
        _hideCoroutine = Run(HideAfter(seconds));
        Animator.ResetTrigger("Exit");
        Animator.SetTrigger("Show");
        BlueCrayon.IsSwitchedOn = character == TutorialCharacter.BLUE;
        PinkCrayon.IsSwitchedOn = character == TutorialCharacter.PINK;
        Node.FindInChildren<SpeakingMouth>()?.Speak(seconds);
    }

    public void AnimateOut()
    {
        Animator.ResetTrigger("Show");
        Animator.SetTrigger("Exit");
    }

    /// <summary>Lets whoever works on the farewell see it in three seconds.</summary>
    public IEnumerator<Step> TestExit()
    {
        yield return Step.Seconds(3);
        AnimateOut();
    }

    protected override void Update()
    {
        Footing.LocalPosition = Vector3.Lerp(Footing.LocalPosition, SpeakerStool.Place, ClimbEase);
        var turn = (float)Clock.Seconds * Frequency;
        for (var i = 0; i < Dots.Count; i++)
            Dots[i].LocalPosition = Dots[i].LocalPosition with { Y = Math.Max(0, Amplitude * MathF.Sin(turn + i)) };
    }

    private IEnumerator<Step> HideAfter(float seconds)
    {
        yield return Step.Seconds(seconds + LingerSeconds);
        AnimateOut();
        yield return Step.Seconds(LeaveSeconds);
        Signal.Send(SignalType.VODialogStateChange, false);
        Managers.DialogManager.Remove("VoiceOverDialog");
    }
}
