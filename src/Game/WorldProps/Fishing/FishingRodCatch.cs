namespace Pelmora.WorldProps.Fishing;

/// <summary>Something that the fishing rod can bring up.</summary>
public sealed class FishingRodCatch : Component
{
    /// <summary>Its height from the hook; below it is less than 0.</summary>
    public float HookOffset { get; set; }
}
