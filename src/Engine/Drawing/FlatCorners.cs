/*
 * Keeps one vertex array with a buffer of corners and one of indices on the card. The constructor
 * records the layout of a corner once; each fill then replaces the contents of both buffers, so
 * draws must follow the fill whose indices they mean.
 */
using System.Runtime.InteropServices;
using Pelmora.Engine.Platform;
using Silk.NET.OpenGL;

namespace Pelmora.Engine.Drawing;

/// <summary>Corners of flat triangles on the card, filled anew for each list.</summary>
internal sealed unsafe class FlatCorners
{
    private readonly GraphicsDevice _device;
    private readonly GL _gl;
    private readonly uint _id;
    private readonly uint _corners;
    private readonly uint _indices;

    public FlatCorners(GraphicsDevice device)
    {
        _device = device;
        var gl = _gl = device.Gl;
        (_id, _corners, _indices) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        gl.BindVertexArray(_id);
        // The attributes described below remember the buffer bound here, so this comes first.
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _corners);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indices);
        Describe(0, 3, VertexAttribPointerType.Float, nameof(Vertex.Position));
        Describe(1, 2, VertexAttribPointerType.Float, nameof(Vertex.Uv));
        // As a share, a byte of 255 reaches the shader as 1.
        Describe(2, 4, VertexAttribPointerType.UnsignedByte, nameof(Vertex.Color), isShare: true);
        Describe(3, 4, VertexAttribPointerType.Float, nameof(Vertex.Extra));
    }

    public void Fill(ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> indices)
    {
        // The index buffer's binding belongs to the bound vertex array; without this line, filling
        // would change another one's.
        _gl.BindVertexArray(_id);
        Fill(BufferTargetARB.ArrayBuffer, _corners, corners);
        Fill(BufferTargetARB.ElementArrayBuffer, _indices, indices);
    }

    public void Draw(int firstIndex, int count)
    {
        _gl.BindVertexArray(_id);
        _device.DrawTriangles(firstIndex, count);
    }

    private void Fill<T>(BufferTargetARB target, uint buffer, ReadOnlySpan<T> values) where T : unmanaged
    {
        _gl.BindBuffer(target, buffer);
        // An empty span gives a null pointer and size 0, which leaves the buffer empty.
        fixed (T* start = values)
            _gl.BufferData(target, (nuint)(values.Length * sizeof(T)), start, BufferUsageARB.StreamDraw);
    }

    private void Describe(uint place, int count, VertexAttribPointerType type, string field, bool isShare = false)
    {
        // Looks up the hidden field behind an auto-property; with a hand-written property this
        // throws.
        var offset = Marshal.OffsetOf<Vertex>($"<{field}>k__BackingField");
        _gl.EnableVertexAttribArray(place);
        _gl.VertexAttribPointer(place, count, type, isShare, (uint)sizeof(Vertex), (void*)offset);
    }
}
