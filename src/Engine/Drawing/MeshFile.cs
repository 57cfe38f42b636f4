using System.IO.Compression;
using System.Numerics;
using Pelmora.Engine.Content;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// The built form of a mesh: places in 65,535 steps of its box, shares in one byte, everything packed. Lists that a mesh
/// does not have take no room.
/// </summary>
internal static class MeshFile
{
    private const byte Version = 1;

    public static byte[] Write(Mesh mesh)
    {
        var packed = new MemoryStream();
        using (var output = new BinaryWriter(new BrotliStream(packed, CompressionLevel.Optimal)))
        {
            output.Write(Version);
            Put(output, mesh.Bounds.Center);
            Put(output, mesh.Bounds.Size);
            output.Write7BitEncodedInt(mesh.Bones.Count);
            foreach (var bone in mesh.Bones)
                Put(output, bone);
            output.Write7BitEncodedInt(mesh.Parts.Count);
            foreach (var part in mesh.Parts)
            {
                output.Write(part.Slot);
                output.Write7BitEncodedInt(part.FirstIndex);
                output.Write7BitEncodedInt(part.IndexCount);
                output.Write(part.Material);
            }

            var (min, size) = BoxOf(mesh.Positions);
            Put(output, min);
            Put(output, size);
            PutAll(output, mesh.Positions, place => PutSteps(output, (place - min) / size));
            PutAll(output, mesh.Normals, normal => PutSteps(output, normal / 2 + new Vector3(0.5f)));
            PutAll(output, mesh.Uvs, uv =>
            {
                output.Write((Half)uv.X);
                output.Write((Half)uv.Y);
            });
            PutAll(output, mesh.Colors, output.Write);
            PutAll(output, mesh.Edges, edge => output.Write((Half)edge));
            PutAll(output, mesh.Surface, surface => PutBytes(output, surface * 255));
            PutAll(output, mesh.BoneIndices, indices => PutBytes(output, indices));
            PutAll(output, mesh.BoneWeights, weights => PutBytes(output, weights * 255));
            var last = 0;
            PutAll(output, mesh.Indices, index =>
            {
                // Neighbours are close in number, so their differences are small, and an even number says which way.
                var step = index - last;
                output.Write7BitEncodedInt(step << 1 ^ step >> 31);
                last = index;
            });
        }

        return packed.ToArray();
    }

    public static Mesh Read(AssetFile file)
    {
        try
        {
            using var packed = new MemoryStream(file.Bytes.ToArray());
            using var plain = new MemoryStream(file.Bytes.Length * 3);
            using (var unpacking = new BrotliStream(packed, CompressionMode.Decompress))
                unpacking.CopyTo(plain);
            plain.Position = 0;
            using var input = new BinaryReader(plain);
            return Read(input, file.Name);
        }
        catch (Exception exception) when (exception is EndOfStreamException or InvalidOperationException or FormatException or OverflowException)
        {
            throw new InvalidDataException($"model '{file.Name}' is damaged.", exception);
        }
    }

    private static Mesh Read(BinaryReader input, string name)
    {
        if (input.ReadByte() != Version)
            throw new InvalidDataException($"model '{name}' was built by another version.");
        var mesh = new Mesh
        {
            Name = name,
            Bounds = new(GetVector(input), GetVector(input)),
            Bones = GetAll(input, () => GetBone(input)),
            Parts = GetAll(input, () => new SubMesh(input.ReadString(), input.Read7BitEncodedInt(), input.Read7BitEncodedInt(), input.ReadString())),
        };

        var (min, size) = (GetVector(input), GetVector(input));
        mesh.Positions = GetAll(input, () => GetSteps(input) * size + min);
        mesh.Normals = GetAll(input, () => GetSteps(input) * 2 - Vector3.One);
        mesh.Uvs = GetAll(input, () => new Vector2((float)input.ReadHalf(), (float)input.ReadHalf()));
        mesh.Colors = GetAll(input, input.ReadUInt32);
        mesh.Edges = GetAll(input, () => (float)input.ReadHalf());
        mesh.Surface = GetAll(input, () => GetBytes(input) / 255);
        mesh.BoneIndices = GetAll(input, () => GetBytes(input));
        mesh.BoneWeights = GetAll(input, () => GetBytes(input) is var weights && weights == Vector4.Zero ? Vector4.UnitX : weights / Vector4.Sum(weights));
        var last = 0;
        mesh.Indices = GetAll(input, () =>
        {
            var step = input.Read7BitEncodedInt();
            last += (int)((uint)step >> 1) ^ -(step & 1);
            return (uint)last < mesh.Positions.Length ? last : throw new FormatException($"there is no corner {last}");
        });
        return mesh;
    }

    private static (Vector3 Min, Vector3 Size) BoxOf(Vector3[] positions)
    {
        if (positions.Length == 0)
            return (Vector3.Zero, Vector3.One);
        var (min, max) = (positions[0], positions[0]);
        foreach (var position in positions)
            (min, max) = (Vector3.Min(min, position), Vector3.Max(max, position));
        return (min, Vector3.Max(max - min, new Vector3(1e-6f)));
    }

    private static void PutAll<T>(BinaryWriter output, T[] items, Action<T> put)
    {
        output.Write7BitEncodedInt(items.Length);
        Array.ForEach(items, put);
    }

    private static T[] GetAll<T>(BinaryReader input, Func<T> get)
    {
        var count = input.Read7BitEncodedInt();
        // A damaged count must not ask for more memory than there are bytes to fill it.
        if (count < 0 || count > input.BaseStream.Length - input.BaseStream.Position)
            throw new FormatException($"{count} items do not fit");
        var items = new T[count];
        for (var i = 0; i < count; i++)
            items[i] = get();
        return items;
    }

    private static void Put(BinaryWriter output, Bone bone)
    {
        output.Write(bone.Name);
        output.Write7BitEncodedInt(bone.Parent + 1);
        for (var i = 0; i < 16; i++)
            output.Write(bone.RestPlace[i / 4, i % 4]);
    }

    private static Bone GetBone(BinaryReader input)
    {
        var (name, parent, place) = (input.ReadString(), input.Read7BitEncodedInt() - 1, default(Matrix4x4));
        for (var i = 0; i < 16; i++)
            place[i / 4, i % 4] = input.ReadSingle();
        return new(name, parent, place);
    }

    private static void Put(BinaryWriter output, Vector3 vector)
    {
        output.Write(vector.X);
        output.Write(vector.Y);
        output.Write(vector.Z);
    }

    private static Vector3 GetVector(BinaryReader input) => new(input.ReadSingle(), input.ReadSingle(), input.ReadSingle());

    /// <summary>Each part from 0 to 1, in two bytes.</summary>
    private static void PutSteps(BinaryWriter output, Vector3 shares)
    {
        for (var i = 0; i < 3; i++)
            output.Write((ushort)MathF.Round(Math.Clamp(shares[i], 0, 1) * ushort.MaxValue));
    }

    private static Vector3 GetSteps(BinaryReader input) =>
        new Vector3(input.ReadUInt16(), input.ReadUInt16(), input.ReadUInt16()) / ushort.MaxValue;

    private static void PutBytes(BinaryWriter output, Vector4 parts)
    {
        for (var i = 0; i < 4; i++)
            output.Write((byte)MathF.Round(Math.Clamp(parts[i], 0, 255)));
    }

    private static Vector4 GetBytes(BinaryReader input) => new(input.ReadByte(), input.ReadByte(), input.ReadByte(), input.ReadByte());
}
