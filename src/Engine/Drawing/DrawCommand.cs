using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>One call to the card.</summary>
internal record struct DrawCommand
{
    public Material Material;
    public Texture? Texture;
    public Mesh? Mesh;
    public int Part;

    /// <summary>The indices that it draws.</summary>
    public int First;
    public int Count;

    /// <summary>The first of the matrices of a mesh: where it stands, or one for each bone.</summary>
    public int Place;
    public int Bones;
    public Color Color;
    public bool CastsShadow;

    /// <summary>A solid thing that can be seen through for now.</summary>
    public bool IsFading;

    /// <summary>The part of the screen that it may touch, -1 to 1.</summary>
    public Vector2 ClipMin;
    public Vector2 ClipMax;
    public Stencil Stencil;
    public SoftMask? SoftMask;

    /// <summary>Only what is more opaque than this becomes part of a mask.</summary>
    public float MaskCutoff;

    /// <summary>Flat triangles of both may go in the same call.</summary>
    public readonly bool IsLike(in DrawCommand other) =>
        Material == other.Material && Texture == other.Texture && Mesh == null && other.Mesh == null && Stencil == other.Stencil
        && SoftMask == other.SoftMask
        && ClipMin == other.ClipMin && ClipMax == other.ClipMax && MaskCutoff == other.MaskCutoff;
}

/// <summary>Each mask has a bit of its own on the screen.</summary>
/// <param name="Tested">The bits that count, which must be as in <paramref name="Wanted"/>.</param>
/// <param name="Written">The bits that it sets instead of being seen.</param>
/// <param name="IsCleared">Draws nothing, but takes these bits away everywhere.</param>
internal readonly record struct Stencil(byte Tested, byte Wanted, byte Written, bool IsCleared = false);

/// <summary>Where a layer ends: each layer covers those before, whatever their depth.</summary>
internal readonly record struct DrawLayer(int SolidEnd, int CommandEnd);
