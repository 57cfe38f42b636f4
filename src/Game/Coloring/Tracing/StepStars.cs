namespace Pelmora.Coloring.Tracing;

/// <summary>A tube with a place for a star for each step. It tells how far it is to the end.</summary>
public sealed class StepStars : Component
{
    private const float Spacing = 116;
    private const float RoomAtEnds = 50;

    private readonly List<Node> _stars = [];

    /// <summary>An empty place. Its last child is the star, which is switched off.</summary>
    public required Template Place { get; set; }

    public void SetCount(int count)
    {
        var tube = Node.UseBox();
        tube.Size = tube.Size with { X = count * Spacing + RoomAtEnds };
        for (var i = 0; i < count; i++)
        {
            var place = Place.Spawn(Node);
            place.UseBox().Place = new((i - (count - 1) / 2f) * Spacing, 0);
            _stars.Add(place.Children[^1]);
        }
    }

    public void Fill(int count)
    {
        for (var i = 0; i < _stars.Count; i++)
            _stars[i].IsSwitchedOn = i < count;
    }
}
