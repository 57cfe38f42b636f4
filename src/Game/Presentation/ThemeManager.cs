namespace Pelmora.Presentation;

/// <summary>Knows the season that the game is dressed for.</summary>
public sealed class ThemeManager : ManagerBase
{
    /// <summary>Empty outside all seasons.</summary>
    public string CurrentTheme { get; private set; } = "";

    /// <summary>Judges by the calendar which season it is.</summary>
    public IEnumerator<Step> EvaluateCurrent()
    {
        yield break;
    }

    /// <summary>What the season adds to the location that is shown now.</summary>
    public Template? GetDressingForCurrentLocation() => null;
}
