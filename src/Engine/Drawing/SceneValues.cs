/*
 * Carries view, light and haze of one drawing to the shaders as a single block, where the order
 * and types of the fields are the layout; change them only together with "Scene" in the shaders.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Pelmora.Engine.Drawing;

/// <summary>What the shaders know as "Scene", in the layout of the card.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct SceneValues
{
    public Matrix4x4 View;
    public Matrix4x4 ShadowView;
    public Vector4 Eye;
    public Vector4 Pixel;
    public Vector4 Sun;
    public Vector4 SunColor;
    public Vector4 Fill;
    public Vector4 FillColor;
    public Vector4 SkyColor;
    public Vector4 GroundColor;
    public Vector4 Haze;
    public Vector4 HazeReach;
    public SpotValues Spots;

    /// <summary>
    /// Three vectors for each lamp, so the third lamp starts at index 6.
    /// </summary>
    [InlineArray(Count * 3)]
    public struct SpotValues
    {
        public const int Count = 4;
        private Vector4 _first;
    }
}
