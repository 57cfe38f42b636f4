using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>One call to the card.</summary>
internal record struct DrawCommand
{
    public Material Material;
    public Texture? Texture;
    public Mesh? Mesh;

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

    /// <summary>The number of masks that it lies behind.</summary>
    public int Masks;

    /// <summary>It is drawn into a mask, not to be seen.</summary>
    public bool IsMask;
    public bool IsMaskStart;

    /// <summary>Draws the next flat triangles in the same call, when nothing else differs.</summary>
    public bool TryTake(in DrawCommand next)
    {
        if (Material != next.Material || Texture != next.Texture || First + Count != next.First || Mesh != null || IsMaskStart
            || ClipMin != next.ClipMin || ClipMax != next.ClipMax || Masks != next.Masks || IsMask != next.IsMask)
            return false;
        Count += next.Count;
        return true;
    }
}

/// <summary>Where a layer ends: each layer covers those before, whatever their depth.</summary>
internal readonly record struct DrawLayer(int SolidEnd, int CommandEnd);
