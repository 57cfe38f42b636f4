using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>What one camera or canvas is about to draw.</summary>
public sealed class DrawList
{
    /// <summary>From the world to the screen, -1 to 1.</summary>
    public Matrix4x4 View { get; internal set; }

    /// <summary>Flat triangles in the given space; neighbours with the same material and texture become one call.</summary>
    public void Triangles(Material material, Texture texture, ReadOnlySpan<Vertex> vertices, ReadOnlySpan<int> indices, in Matrix4x4 world) =>
        throw new NotImplementedException();

    public void Mesh(Mesh mesh, int part, Material material, in Matrix4x4 world, ReadOnlySpan<Matrix4x4> bones = default) =>
        throw new NotImplementedException();

    /// <summary>Shows only what lies in a rectangle of the given space, until <see cref="PopClip"/>; clips inside clips meet.</summary>
    public void PushClip(Rect rect, in Matrix4x4 world) => throw new NotImplementedException();
    public void PopClip() => throw new NotImplementedException();

    /// <summary>What is drawn up to <see cref="EndMask"/> becomes a stencil; then only what falls on it shows, until <see cref="PopMask"/>.</summary>
    public void BeginMask() => throw new NotImplementedException();
    public void EndMask() => throw new NotImplementedException();
    public void PopMask() => throw new NotImplementedException();
}
