using Pelmora.Engine.Audio;

namespace Pelmora.Pets.Accessories;

/// <summary>One piece of something to wear: a hat, or one of two shoes. Its models hang with it on a socket of the pet.</summary>
public sealed class PetAccessory : Component
{
    /// <summary>Without a socket it stands where the pet stands.</summary>
    public PetSocket TargetSocket { get; set; }

    /// <summary>What grows there and would stick out.</summary>
    public IReadOnlyList<PetPartType> PartsToHide { get; set; } = [];

    /// <summary>What cannot be worn with it.</summary>
    public IReadOnlyList<AccessoryType> InterferesWithAccessories { get; set; } = [];

    /// <summary>A picture that lies on the skin while the piece is worn, such as the stripes of a pyjama.</summary>
    public Texture? TextureOverlay { get; set; }
    public PetMaterialType TextureOverlayType { get; set; }
    public IReadOnlyList<PetPartType> TextureOverlayExludeParts { get; set; } = [];

    /// <summary>It would get in the way of the steps that children copy.</summary>
    public bool RemoveForDanceOff { get; set; }
    public Sound? OnWearSFX { get; set; }
    public float Volume { get; set; } = 1;
    public IReadOnlyList<Node> DisableOnSelfie { get; set; } = [];

    /// <summary>What the piece belongs to.</summary>
    public string AccessoryId { get; set; } = "";
    public AccessoryType AccessoryType { get; set; }

    protected override void OnEnabled()
    {
        switch (Managers.LocationManager.CurrentLocationName)
        {
            case "PetDressUp" when OnWearSFX != null:
                Managers.SoundManager.PlaySoundClip(OnWearSFX, Volume);
                break;
            case "PetSelfie":
                foreach (var thing in DisableOnSelfie)
                    thing.IsSwitchedOn = false;
                break;
        }
    }
}
