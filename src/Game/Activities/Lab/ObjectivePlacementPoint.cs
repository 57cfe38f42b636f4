namespace Pelmora.Activities.Lab;

/// <summary>Marks a place in a room of the lab.</summary>
public sealed class ObjectivePlacementPoint : Component
{
    private bool _filled;

    public int PlacemetnIndex { get; set; }
    public bool Floating { get; set; }

    public bool Filled
    {
        get => _filled;
        set => _filled = value;
    }
}
