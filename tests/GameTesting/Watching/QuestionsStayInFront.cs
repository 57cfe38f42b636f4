using System.Numerics;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing.Watching;

/// <summary>
/// What waits for an answer, a prize, and a pet that has just come are covered by nothing that comes by itself.
/// </summary>
public sealed class QuestionsStayInFront(TouchDiary diary) : Rule
{
    /// <summary>Some ways that a touch opens begin with a spoken line.</summary>
    private const float SecondsToAnswer = 10;
    private const float SecondsOfATouch = 2;
    private const float SecondsOfAnArrival = 5;

    /// <summary>They wait for nothing.</summary>
    private static readonly string[] NoQuestions =
        ["LoadingScreen", "NavigationDialog", "RewardFillDialog", "ErrorRecoveryDialog", "VoiceOverDialog"];

    /// <summary>As the diary tells them. A short tap may begin and end between two looks.</summary>
    private static readonly string[] Touches = ["finger", "Escape"];

    private DialogController? _front;
    private double _touchedAt;
    private double _arrivedAt = double.NegativeInfinity;
    private int _heard;

    public override int StepsBetweenLooks => 10;

    public override string? FindBreach()
    {
        var now = App.Current.Clock.UnscaledSeconds;
        _touchedAt = InputState.Current.Touches.Count > 0 ? now : Math.Max(_touchedAt, diary.LatestOf(Touches));
        var front = PointerRouter.Current.Find(App.Current.Get<Screen>().Size / 2)?.Node.FindInParents<DialogController>();
        if (front is not { IsEntered: true } || NoQuestions.Contains(front.Name))
            front = null;

        var before = _front;
        _front = front;
        if (HasPetArrived())
            _arrivedAt = now;
        if (front == null || front == before)
            return null;
        if (now - _arrivedAt < SecondsOfAnArrival && now - _touchedAt > SecondsOfATouch)
            return $"{front.Name} lies over a new pet";
        return before is { IsActive: true, IsDestroyed: false } && now - _touchedAt > SecondsToAnswer
            ? $"{front.Name} has come over {before.Name}"
            : null;
    }

    private bool HasPetArrived()
    {
        var heard = App.Current.Get<SoundRecorder>().Heard;
        var hasArrived = false;
        for (_heard = Math.Min(_heard, heard.Count); _heard < heard.Count; _heard++)
            hasArrived |= heard[_heard].Name == "Open_Pet_Spawn";
        return hasArrived;
    }
}
