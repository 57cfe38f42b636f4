namespace Pelmora.Activities.Pet.DanceClub;

/// <summary>One of the four pads of the dance-off.</summary>
public sealed class DanceOffPad : Component
{
    /// <summary>Is switched on only while the pad is lit.</summary>
    public required Node Light { get; set; }
    public required Particles CorrectParticles { get; set; }
    public required Particles WrongParticles { get; set; }
}
