namespace Pelmora.Tests.Wild;

/// <summary>
/// The whole game in the hands of a child who touches everything. The snapshot player lets more of them play, and for longer.
/// </summary>
public sealed class WildPlayTests
{
    private const float Seconds = 120;

    [TestCaseSource(typeof(WildLife), nameof(WildLife.Locations))]
    public void NothingBreaksAndNothingIsLost(string location) =>
    new WildLife(location, seed: location.Sum(letter => letter)).Play(Seconds);
}
