/*
 * Initializes each listed spout with the map at the start, which the spouts rely on because their
 * own OnStart is empty.
 */
namespace Pelmora.WorldProps.Habitats.Spouts;

/// <summary>Hands the air spouts to their map.</summary>
public sealed class JungleSpoutGroup : Component
{
    public required EnvironmentMap Environment { get; set; }
    public IReadOnlyList<JungleSpout> Spouts { get; set; } = [];

    protected override void OnStart()
    {
        foreach (var spout in Spouts)
            spout.Initialize(Environment);
    }
}
