using Pelmora.Coloring;
using Pelmora.Engine.Input;

namespace Pelmora.Testing.Watching;

/// <summary>A child who sits before a game and has learnt nothing of it yet is told or shown again what to do.</summary>
public sealed class HelpComesAgain : Rule
{
    private const int LongestSilence = 60;

    /// <summary>Some lines last less than a second.</summary>
    private const int LooksInASecond = 4;
    private const int StepsInASecond = 60;

    /// <summary>Whoever takes pictures takes its time, and the rainbow slide goes down by itself.</summary>
    private static readonly string[] WithoutTask = ["ARActivityScene", "CreateAPage", "RainbowRush"];

    private LocationController? _place;
    private int _silentLooks;
    private int _steps;

    /// <summary>A tap is over within a few.</summary>
    public override int StepsBetweenLooks => 1;

    public override string? FindBreach()
    {
        // Who touches something is busy with it.
        if (InputState.Current.Touches.Count > 0)
            _silentLooks = 0;
        if (++_steps % (StepsInASecond / LooksInASecond) != 0)
            return null;
        var place = Managers.GetManager<LocationManager>()?.CurrentLocation;
        var isAlone = place == _place && IsGame(place) && Launch.IsIdle && Hands.Shown == null
            && !Managers.SoundManager.IsSpeaking
            && InputState.Current.Touches.Count == 0 && !Managers.OnboardingManager.KnowsLocation;
        _place = place;
        _silentLooks = isAlone ? _silentLooks + 1 : 0;
        return _silentLooks == LongestSilence * LooksInASecond + 1
            ? $"{place!.Name} neither says nor shows what to do for {LongestSilence} s"
            : null;
    }

    private static bool IsGame(LocationController? place) =>
        place is { IsActive: true } and not TableLocation && place.Find<MiniGameAnalytics>() != null
        && !WithoutTask.Contains(place.Name);
}
