using System.Numerics;
using System.Runtime.InteropServices;

namespace Pelmora.Engine.Drawing;

/// <summary>A corner of flat pictures, letters, particles and ribbons.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct Vertex(Vector3 Position, Vector2 Uv, uint Color, Vector4 Extra = default);
