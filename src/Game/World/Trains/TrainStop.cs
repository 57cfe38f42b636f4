namespace Pelmora.World.Trains;

/// <summary>The stations of one track.</summary>
public sealed class TrainStop : Component
{
    /// <summary>Where the locomotive begins to brake, measured from the start of the track.</summary>
    public IReadOnlyList<float> Stops { get; set; } = [];
}
