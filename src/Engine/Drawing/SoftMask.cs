using System.Numerics;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// A picture in the world that lets through what is drawn behind it as far as it is opaque, so its edge is soft.
/// </summary>
internal sealed class SoftMask
{
    public Texture Texture { get; set; } = Texture.White;

    /// <summary>From a place in the world to the place on the texture.</summary>
    public Matrix4x4 Place { get; set; }

    /// <summary>The lower left and the upper right corner of the picture on the texture.</summary>
    public Vector4 Area { get; set; }
}
