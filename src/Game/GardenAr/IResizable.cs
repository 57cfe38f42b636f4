namespace Pelmora.GardenAr;

/// <summary>What two fingers turn, and make larger or smaller.</summary>
public interface IResizable
{
    float Scale { get; set; }

    /// <summary>In degrees around its upright axis.</summary>
    float Rotation { get; set; }
}
