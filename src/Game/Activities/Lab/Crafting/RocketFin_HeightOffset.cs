namespace Pelmora.Activities.Lab.Crafting;

/// <summary>Lifts a rocket so far that the fins it starts with stand on the ground.</summary>
public sealed class RocketFin_HeightOffset : Component
{
    public IReadOnlyList<Node> FinGroup { get; set; } = [];

    /// <summary>One for each of the fins.</summary>
    [OneForEach(nameof(FinGroup))] public IReadOnlyList<float> HeightOffsets { get; set; } = [];

    protected override void OnStart()
    {
        if (FinGroup.Zip(HeightOffsets).FirstOrDefault(fins => fins.First.IsSwitchedOn) is (not null, var height))
            Node.LocalPosition = new(0, height, 0);
    }
}
