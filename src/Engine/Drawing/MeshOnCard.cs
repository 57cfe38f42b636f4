/*
 * Copies a mesh to the graphics card once, when it is constructed. The separate lists are joined
 * into one Corner for each position, uploaded together with the indices, and described to a vertex
 * array, so that binding Id is enough to draw from them. Which parts are edged is worked out then
 * too, so that drawing need not search the corners again.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Pelmora.Engine.Platform;
using Silk.NET.OpenGL;

namespace Pelmora.Engine.Drawing;

/// <summary>The copy of a mesh that the graphics card draws from.</summary>
internal sealed unsafe class MeshOnCard
{
    private readonly CardResource[] _resources;
    private readonly bool[] _edged;

    public MeshOnCard(GraphicsDevice device, MeshCorners mesh, IReadOnlyList<SubMesh> parts)
    {
        Device = device;
        var gl = device.Gl;
        var (array, corners, indices) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        _resources =
            [new(CardResourceKind.VertexArray, array), new(CardResourceKind.Buffer, corners),
                new(CardResourceKind.Buffer, indices)];
        Id = array;
        _edged = [.. parts.Select(part => IsEdged(mesh, part))];
        // The vertex array records the index buffer and the fields set while it is bound, so it
        // comes first. Describe refers to the buffer bound as ArrayBuffer, so the corners must be
        // bound before it.
        gl.BindVertexArray(array);
        Fill(BufferTargetARB.ArrayBuffer, corners, Corners(mesh));
        Fill(BufferTargetARB.ElementArrayBuffer, indices, mesh.Indices);
        Describe(0, 3, VertexAttribPointerType.Float, nameof(Corner.Place));
        Describe(1, 3, VertexAttribPointerType.Float, nameof(Corner.Normal));
        Describe(2, 2, VertexAttribPointerType.Float, nameof(Corner.Uv));
        Describe(3, 4, VertexAttribPointerType.UnsignedByte, nameof(Corner.Color), isShare: true);
        Describe(4, 1, VertexAttribPointerType.Float, nameof(Corner.Edge));
        Describe(5, 4, VertexAttribPointerType.UnsignedByte, nameof(Corner.Surface), isShare: true);
        // Not a share: bone 7 reaches the shader as 7, while a weight of 255 arrives as 1.
        Describe(6, 4, VertexAttribPointerType.UnsignedByte, nameof(Corner.Bones));
        Describe(7, 4, VertexAttribPointerType.UnsignedByte, nameof(Corner.Weights), isShare: true);
    }

    /// <summary>
    /// Finalizers run on a thread of the runtime and not on the one that draws, so the device takes
    /// the names instead of OpenGL being called here.
    /// </summary>
    ~MeshOnCard() => Array.ForEach(_resources, Device.Release);

    public GraphicsDevice Device { get; }
    public uint Id { get; }

    /// <summary>Whether the colour of a part ends in lines on other parts.</summary>
    public bool IsEdged(int part) => _edged[part];

    private static bool IsEdged(MeshCorners mesh, SubMesh part)
    {
        for (var i = part.FirstIndex; i < part.FirstIndex + part.IndexCount; i++)
        {
            // A corner without an edge value counts as 1, so a mesh without edges has no edged
            // part.
            if (At(mesh.Edges, mesh.Indices[i], 1) <= 0)
                return true;
        }

        return false;
    }

    private static Corner[] Corners(MeshCorners mesh)
    {
        var corners = new Corner[mesh.Positions.Length];
        for (var i = 0; i < corners.Length; i++)
        {
            // What a list lacks is filled in: a white colour, an edge of 1, and the whole weight
            // on bone 0.
            corners[i] = new()
            {
                Place = mesh.Positions[i],
                Normal = At(mesh.Normals, i, -Vector3.UnitZ),
                Uv = At(mesh.Uvs, i, default),
                Color = At(mesh.Colors, i, uint.MaxValue),
                Edge = At(mesh.Edges, i, 1),
                Surface = Bytes(At(mesh.Surface, i, new(1, 1, 0, 1)) * 255),
                Bones = Bytes(At(mesh.BoneIndices, i, default)),
                Weights = Bytes(At(mesh.BoneWeights, i, Vector4.UnitX) * 255),
            };
        }

        return corners;
    }

    private static T At<T>(T[] items, int index, T otherwise) => index < items.Length ? items[index] : otherwise;

    private static uint Bytes(Vector4 parts)
    {
        static uint Byte(float part) => (uint)MathF.Round(Math.Clamp(part, 0, 255));
        // X goes into the lowest byte, which little-endian memory puts first, so the card reads it
        // as x. The surface (1, 1, 0, 1) times 255 becomes 0xFF00FFFF.
        return Byte(parts.X) | Byte(parts.Y) << 8 | Byte(parts.Z) << 16 | Byte(parts.W) << 24;
    }

    private void Fill<T>(BufferTargetARB target, uint buffer, T[] values) where T : unmanaged
    {
        Device.Gl.BindBuffer(target, buffer);
        fixed (T* start = values)
            Device.Gl.BufferData(target, (nuint)(values.Length * sizeof(T)), start, BufferUsageARB.StaticDraw);
    }

    private void Describe(uint place, int count, VertexAttribPointerType type, string field, bool isShare = false)
    {
        Device.Gl.EnableVertexAttribArray(place);
        Device.Gl.VertexAttribPointer(place, count, type, isShare, (uint)sizeof(Corner), (void*)Marshal.OffsetOf<Corner>(field));
    }

    /// <summary>
    /// The fields follow one another without gaps, 52 bytes in all, with Normal at 12 and Uv at 24.
    /// Describe takes the stride from sizeof and the offsets from Marshal, which agree as long as
    /// the fields are plain numbers.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Corner
    {
        public Vector3 Place;
        public Vector3 Normal;
        public Vector2 Uv;
        public uint Color;
        public float Edge;
        public uint Surface;
        public uint Bones;
        public uint Weights;
    }
}
