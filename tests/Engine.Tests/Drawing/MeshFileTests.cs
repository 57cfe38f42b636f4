/*
 * Checks the mesh file format by writing one small mesh to bytes and reading it back. Values that
 * may lose precision are compared within a tolerance, the rest exactly. Files cut short must fail
 * with one definite exception.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;

namespace Pelmora.Engine.Tests.Drawing;

public sealed class MeshFileTests
{
    /// <summary>
    /// The lists from Positions to BoneWeights have one entry for each of the three corners. Parts
    /// are a start and a count in Indices, together all six; a bone names its parent by index, -1
    /// for none. Bounds are centre and size: x from -1 to 2 gives 0.5 and 3.
    /// </summary>
    private static readonly Mesh Leaf = new()
    {
        Name = "Leaf",
        Positions = [new(-1, 0, 0), new(2, 5, 0), new(2, 0, -3)],
        Normals = [Vector3.UnitY, -Vector3.UnitZ, Vector3.Normalize(new(1, 2, 3))],
        Edges = [-0.25f, 1, 0],
        Surface = [new(1, 0.5f, 0, 1), default, default],
        BoneIndices = [new(1, 0, 0, 0), new(0, 1, 0, 0), default],
        BoneWeights = [Vector4.UnitX, new(0.25f, 0.75f, 0, 0), Vector4.UnitX],
        Indices = [2, 0, 1, 0, 2, 1],
        Parts = [new("front", 0, 3), new("back", 3, 3, "Leaf-back")],
        Bones = [new("stem", -1, Matrix4x4.Identity), new("tip", 0, Matrix4x4.CreateTranslation(0, 5, 0))],
        Bounds = new(new(0.5f, 2.5f, -1.5f), new(3, 5, 3)),
    };

    [Test]
    public void AModelComesBackAsItWas()
    {
        var read = Mesh.Read(new("model", "Leaf", "Leaf.clay", Leaf.Write()));

        Assert.That(read.Positions.Zip(Leaf.Positions, Vector3.Distance), Is.All.LessThan(0.0005f));
        Assert.That(read.Normals.Zip(Leaf.Normals, Vector3.Distance), Is.All.LessThan(0.004f));
        Assert.That(read.BoneWeights.Zip(Leaf.BoneWeights, Vector4.Distance), Is.All.LessThan(0.01f));
        Assert.That((read.Edges, read.Indices, read.Parts, read.Bones, read.Bounds, read.BoneIndices[1].Y),
            Is.EqualTo((Leaf.Edges, Leaf.Indices, Leaf.Parts, Leaf.Bones, Leaf.Bounds, 1f)));
    }

    [Test]
    public void ADamagedModelIsSaidToBeOne()
    {
        var bytes = Leaf.Write();
        // Tries lengths 0, 7, 14 and so on, all shorter than the whole. TypeOf wants exactly this
        // exception, so one from reading past the end would fail the test.
        for (var length = 0; length < bytes.Length; length += 7)
            Assert.That(() => Mesh.Read(new("model", "Leaf", "Leaf.clay", bytes.AsMemory(0, length))),
                Throws.TypeOf<InvalidDataException>());
    }
}
