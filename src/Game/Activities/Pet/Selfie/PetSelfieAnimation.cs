using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet.Selfie;

/// <summary>A pose for a photo.</summary>
public sealed record PetSelfieAnimation
{
    [NamesState] public string Animation { get; set; } = "";

    /// <summary>Seconds from its beginning to the moment when it looks best.</summary>
    public float Delay { get; set; }
}
