using Pelmora.Engine.Running;

namespace Pelmora.Testing.Watching;

/// <summary>Who plays a game to its end gets its dust. Who leaves before that is due gets none.</summary>
public sealed class GamesPay : Rule
{
    private const float LongestWait = 40;

    /// <summary>They end when the child leaves, and pay before it is gone.</summary>
    private static readonly string[] OpenEnded =
        ["Coloring", "CosmicPizza", "FreeDraw", "FreeDrawGlow", "GlowColoring", "PetDance", "PixelColoring", "SimonDanceGame"];

    /// <summary>They pay for the time, on leaving, unless it was short; or not at all.</summary>
    private static readonly string[] Others = ["Crafting", "Gardening", "MatchingGame", "RainbowRush"];

    private string _game = "";
    private LocationController? _place;
    private double _doneAt;

    public GamesPay()
    {
        Signal.AddListener(SignalType.ActivityComplete, Expect);
        Signal.AddListener(SignalType.CreativityAwarded, Settle);
    }

    public override string? FindBreach()
    {
        if (_game.Length == 0 || Managers.LocationManager is not { IsReady: true, CurrentLocation: var place })
            return null;
        var hasLeft = place != _place;
        var isDue = OpenEnded.Contains(_game) ? hasLeft : !hasLeft && App.Current.Clock.Seconds - _doneAt > LongestWait;
        if (!isDue && !hasLeft)
            return null;
        var game = _game;
        _game = "";
        return isDue ? $"{game} was played to its end and pays nothing" : null;
    }

    private void Expect(string game)
    {
        if (TutorialManager.ForcedTutorialComplete && Managers.LocationManager.CurrentLocation is { } place
            && !Others.Contains(game) && place.IsExiting == OpenEnded.Contains(game))
            (_game, _place, _doneAt) = (game, place, App.Current.Clock.Seconds);
    }

    private void Settle(float amount) => _game = "";
}
