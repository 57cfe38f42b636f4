namespace Pelmora.Engine.Drawing;

/// <summary>What a shader is drawn on and for; the same text is compiled once for each that is needed.</summary>
[Flags]
internal enum ShaderVariant
{
    /// <summary>Corners that already stand in the world: sprites, letters, ribbons.</summary>
    Flat = 0,
    Mesh = 1,
    Skinned = 2,

    /// <summary>Only the shape counts, for masks; what is half clear is left out.</summary>
    Shape = 4,

    /// <summary>The light is reckoned for corners instead of pixels.</summary>
    LightPerVertex = 8,

    /// <summary>Only the distance is drawn, and no colour.</summary>
    Depth = 16,

    /// <summary>There is more light than that of sun and sky.</summary>
    Lamps = 32,

    /// <summary>Its colours end on each other in lines.</summary>
    Edged = 64,

    /// <summary>It is drawn through a <see cref="SoftMask"/>.</summary>
    SoftMasked = 128,

    /// <summary>It has the first of its textures; the next flags stand for the others.</summary>
    FirstTexture = 256,
}
