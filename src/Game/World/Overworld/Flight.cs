namespace Pelmora.World.Overworld;

/// <summary>How the camera flies on by itself to the next district, once a drag has brought it to the edge of this one.</summary>
/// <param name="To">the scene of that district</param>
/// <param name="EdgeAt">the height of that edge at an x; none where no way leads on</param>
/// <param name="Departure">
/// the way until the next district is there, given the x half way between the two ends of the flight
/// </param>
/// <param name="Arrival">the way from then on</param>
/// <param name="LandingSeconds">
/// for the way to the nearest place that the world knows there; none if the flight ends before
/// </param>
public sealed record Flight(
    [NamesAsset<SceneContent>] string To, Func<WorldEnvironment, float, float?> EdgeAt,
    Func<WorldEnvironment, float, Leg[]> Departure, Leg[] Arrival, float? LandingSeconds);

/// <summary>A straight part of a flight.</summary>
public sealed record Leg(Vector3 To, float Seconds);
