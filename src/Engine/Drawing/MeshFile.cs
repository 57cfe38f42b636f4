/*
 * Packs a mesh into a Brotli stream and reads it back. Write and Read pass through the same fields
 * in the same order, and nothing in the bytes names a field, so a change on one side needs its
 * counterpart on the other. An outline of bounds, size, bones and parts comes first, so that Read
 * can stop there when the corners are not wanted; otherwise ReadCorners goes on where ReadOutline
 * left the reader.
 */
using System.Buffers;
using System.IO.Compression;
using System.Numerics;
using System.Runtime.InteropServices;
using Pelmora.Engine.Content;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// The built form of a mesh. Its lists hold whole steps, first all x, then all y, each as the difference to the corner before,
/// which is mostly its neighbour; then everything is packed. Lists that a mesh does not have take no room.
/// </summary>
internal static class MeshFile
{
    /// <summary>
    /// Read refuses any other number, so it must change with the order of fields or a count of
    /// steps, or older files would be misread.
    /// </summary>
    private const byte Version = 2;

    // Steps for a unit of each list; the unit of places is their box.
    private const float PlaceSteps = 8192;
    private const float NormalSteps = 256;
    private const float UvSteps = 2048;
    /// <summary>
    /// An edge below half a step, 1/131072, comes back as 0, which MeshOnCard counts as edged.
    /// </summary>
    private const float EdgeSteps = 65536;
    private const float ShareSteps = 255;

    public static byte[] Write(Mesh mesh)
    {
        var packed = new MemoryStream();
        // The block must end before the bytes are taken: only closing the writer empties the
        // buffer and writes the end of the Brotli stream.
        using (var output =
            new BinaryWriter(new BufferedStream(new BrotliStream(packed, new BrotliCompressionOptions { Quality = 5 }), 1 << 16)))
        {
            output.Write(Version);
            Put(output, mesh.Bounds.Center);
            Put(output, mesh.Bounds.Size);
            output.Write(mesh.ToySize);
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
            // In a box from x = -1 to 3, a corner at x = 1 becomes 0.5 and is kept as 4096; a step
            // is 4/8192 of a unit there.
            PutSteps(output, Array.ConvertAll(mesh.Positions, place => (place - min) / size), PlaceSteps);
            PutSteps(output, mesh.Normals, NormalSteps);
            PutSteps(output, mesh.Uvs, UvSteps);
            PutAll(output, mesh.Colors, output.Write);
            PutSteps(output, mesh.Edges, EdgeSteps);
            PutSteps(output, mesh.Surface, ShareSteps);
            PutSteps(output, mesh.BoneIndices, 1);
            PutSteps(output, mesh.BoneWeights, ShareSteps);
            // A triangle mostly has the next new corner, or one shortly before it.
            var next = 0;
            // The corners 0, 1, 2, 2, 1, 3 are written as 0, 0, 0, 1, 2, 0: a new one costs 0, an
            // earlier one its distance back from next.
            PutAll(output, mesh.Indices, index =>
            {
                PutSigned(output, next - index);
                next = Math.Max(next, index + 1);
            });
        }

        return packed.ToArray();
    }

    /// <param name="hasCorners">or only what comes before them, which is little</param>
    public static Mesh Read(AssetFile file, bool hasCorners)
    {
        try
        {
            using var packed = new MemoryStream(file.Bytes.ToArray());
            using var unpacking = new BrotliStream(packed, CompressionMode.Decompress);
            // GetCount needs a length and a position, which a Brotli stream cannot give, so the
            // bytes are unpacked into memory first. The capacity is only a guess; the stream
            // grows.
            using var plain = new MemoryStream(hasCorners ? file.Bytes.Length * 3 : 0);
            if (hasCorners)
                unpacking.CopyTo(plain);
            else
                CopyOutline(unpacking, plain);
            plain.Position = 0;
            using var input = new BinaryReader(plain);
            var mesh = ReadOutline(input, file.Name);
            if (hasCorners)
                ReadCorners(input, mesh);
            return mesh;
        }
        catch (Exception exception) when (exception is EndOfStreamException or InvalidOperationException
            or FormatException or OverflowException)
        {
            // Cut-off or garbled bytes end here. The exception for another version is not of the
            // kinds caught and goes out as it is.
            throw new InvalidDataException($"model '{file.Name}' is damaged.", exception);
        }
    }

    private static void CopyOutline(BrotliStream unpacking, MemoryStream plain)
    {
        // More than the bones and parts of any toy take.
        var bytes = ArrayPool<byte>.Shared.Rent(1 << 15);
        plain.Write(bytes, 0, unpacking.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false));
        ArrayPool<byte>.Shared.Return(bytes);
    }

    private static Mesh ReadOutline(BinaryReader input, string name)
    {
        if (input.ReadByte() != Version)
            throw new InvalidDataException($"model '{name}' was built by another version.");
        // Initialisers and arguments run in the order they are written, so their order here is the
        // order of the bytes.
        return new()
        {
            Name = name,
            Bounds = new(GetVector(input), GetVector(input)),
            ToySize = input.ReadSingle(),
            Bones = GetAll(input, () => GetBone(input)),
            Parts = GetAll(input, () =>
                new SubMesh(input.ReadString(), input.Read7BitEncodedInt(), input.Read7BitEncodedInt(), input.ReadString())),
        };
    }

    private static void ReadCorners(BinaryReader input, Mesh mesh)
    {
        var (min, size) = (GetVector(input), GetVector(input));
        mesh.Positions = GetSteps<Vector3>(input, PlaceSteps);
        foreach (ref var place in mesh.Positions.AsSpan())
            place = place * size + min;
        mesh.Normals = GetSteps<Vector3>(input, NormalSteps);
        mesh.Uvs = GetSteps<Vector2>(input, UvSteps);
        mesh.Colors = GetAll(input, input.ReadUInt32);
        mesh.Edges = GetSteps<float>(input, EdgeSteps);
        mesh.Surface = GetSteps<Vector4>(input, ShareSteps);
        mesh.BoneIndices = GetSteps<Vector4>(input, 1);
        mesh.BoneWeights = GetSteps<Vector4>(input, ShareSteps);
        // Rounding leaves sums a little off 1: two weights of 0.5 come back as 128/255 each, and
        // dividing by their sum makes them halves again. A corner without weights would divide by
        // zero, so it goes wholly to the first of its bones.
        foreach (ref var weights in mesh.BoneWeights.AsSpan())
            weights = weights == Vector4.Zero ? Vector4.UnitX : weights / Vector4.Sum(weights);
        var next = 0;
        mesh.Indices = GetAll(input, () =>
        {
            // Next must move just as it does in Write. Positions are already read here, and a
            // negative index is huge as a uint, so one comparison refuses both ends.
            var index = next - GetSigned(input);
            next = Math.Max(next, index + 1);
            return (uint)index < mesh.Positions.Length ? index : throw new FormatException($"there is no corner {index}");
        });
    }

    private static (Vector3 Min, Vector3 Size) BoxOf(Vector3[] positions)
    {
        if (positions.Length == 0)
            return (Vector3.Zero, Vector3.One);
        var (min, max) = (positions[0], positions[0]);
        foreach (var position in positions)
            (min, max) = (Vector3.Min(min, position), Vector3.Max(max, position));
        // A flat mesh has no size along one axis; this least size keeps Write from dividing 0 by
        // 0.
        return (min, Vector3.Max(max - min, new Vector3(1e-6f)));
    }

    private static void PutAll<T>(BinaryWriter output, T[] items, Action<T> put)
    {
        output.Write7BitEncodedInt(items.Length);
        Array.ForEach(items, put);
    }

    private static T[] GetAll<T>(BinaryReader input, Func<T> get)
    {
        var items = new T[GetCount(input)];
        for (var i = 0; i < items.Length; i++)
            items[i] = get();
        return items;
    }

    private static int GetCount(BinaryReader input)
    {
        var count = input.Read7BitEncodedInt();
        // A damaged count must not ask for more memory than there are bytes to fill it.
        return count >= 0 && count <= input.BaseStream.Length - input.BaseStream.Position
            ? count
            : throw new FormatException($"{count} items do not fit");
    }

    private static void Put(BinaryWriter output, Bone bone)
    {
        output.Write(bone.Name);
        // A bone without a parent has -1, which would take five bytes in this form; shifted by one
        // it is a single 0.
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

    /// <typeparam name="T">a number, or a vector of some</typeparam>
    private static void PutSteps<T>(BinaryWriter output, T[] items, float steps) where T : unmanaged
    {
        output.Write7BitEncodedInt(items.Length);
        var numbers = MemoryMarshal.Cast<T, float>(items.AsSpan());
        // The floats in one item, such as 3 for a Vector3. An empty list gets 0, so the loops do
        // not run.
        var width = numbers.Length / Math.Max(items.Length, 1);
        for (var part = 0; part < width; part++)
        {
            for (var (i, last) = (part, 0); i < numbers.Length; i += width)
            {
                // Rounds the value and not the difference, so errors do not add up along the list.
                // With 2048 steps, 0.5 and 0.75 become 1024 and 1536, written as 1024 and 512.
                var number = (int)MathF.Round(numbers[i] * steps);
                PutSigned(output, number - last);
                last = number;
            }
        }
    }

    private static T[] GetSteps<T>(BinaryReader input, float steps) where T : unmanaged
    {
        var items = new T[GetCount(input)];
        var numbers = MemoryMarshal.Cast<T, float>(items.AsSpan());
        var width = numbers.Length / Math.Max(items.Length, 1);
        for (var part = 0; part < width; part++)
        {
            // Sums whole numbers and divides only the sum, so a long list drifts no further than a
            // short one.
            for (var (i, last) = (part, 0); i < numbers.Length; i += width)
                numbers[i] = (last += GetSigned(input)) / steps;
        }

        return items;
    }

    /// <summary>A small number takes one byte, whatever its sign.</summary>
    private static void PutSigned(BinaryWriter output, int number) => output.Write7BitEncodedInt(number << 1 ^ number >> 31);

    private static int GetSigned(BinaryReader input)
    {
        var folded = input.Read7BitEncodedInt();
        // Undoes the fold of PutSigned, where 0, -1, 1, -2 became 0, 1, 2, 3. For 5, the half is
        // 2, and the odd bit flips all its bits, which gives -3. The unsigned shift keeps a set
        // top bit from counting as a sign.
        return (int)((uint)folded >> 1) ^ -(folded & 1);
    }
}
