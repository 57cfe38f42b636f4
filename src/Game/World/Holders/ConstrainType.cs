namespace Pelmora.World.Holders;

/// <summary>What a holder takes, and what a thing is: it is held when the two share a flag.</summary>
[Flags]
public enum ConstrainType
{
    None = 0,
    Pet = 1,
    Object = 2,
    Logs = 4,
    Projectile = 8,
    PixelArt = 16,
    Crystal = 32,
}
