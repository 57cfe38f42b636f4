using System.Numerics;

namespace Pelmora.Engine.Drawing;

/// <summary>All that a <see cref="Mesh"/> knows of its corners, and the triangles between them.</summary>
internal sealed class MeshCorners
{
    public Vector3[] Positions { get; set; } = [];
    public Vector3[] Normals { get; set; } = [];
    public Vector2[] Uvs { get; set; } = [];
    public uint[] Colors { get; set; } = [];
    public float[] Edges { get; set; } = [];
    public Vector4[] Surface { get; set; } = [];
    public Vector4[] BoneIndices { get; set; } = [];
    public Vector4[] BoneWeights { get; set; } = [];
    public int[] Indices { get; set; } = [];
}
