namespace Pelmora.GardenAr;

/// <summary>What two fingers turn, and make larger or smaller.</summary>
public interface IResizable
{
    Node Node { get; }

    float Scale { get; set; }

    /// <summary>In degrees around its upright axis.</summary>
    float Rotation { get; set; }

    /// <summary>How much room it takes from side to side.</summary>
    float Breadth { get; }

    /// <summary>How far to the right of its foot, and above it, a button hides little of it. Grows with it.</summary>
    Vector2 ButtonPlace { get; }
}
