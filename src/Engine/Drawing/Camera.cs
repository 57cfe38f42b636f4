using System.Numerics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// Looks along its node's forward axis, into the window or into a texture. Screen places are in reference pixels
/// (1536 high) from the lower left, viewport places go from 0 to 1.
/// </summary>
public sealed class Camera : Component
{
    public bool IsOrthographic { get; set; }

    /// <summary>Half the visible height of an orthographic camera.</summary>
    public float Size { get; set; } = 5;

    /// <summary>In degrees, from the lower to the upper edge.</summary>
    public float FieldOfView { get; set; } = 60;
    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 1000;
    public int LayerMask { get; set; } = Layers.All;

    /// <summary>Cameras draw in this order, each over those before.</summary>
    public int Depth { get; set; }

    /// <summary>None leaves what other cameras have drawn, and clears only the depth.</summary>
    public Color? Background { get; set; } = Color.Black;

    /// <summary>The part of the window or target that it fills.</summary>
    public Rect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>Nothing draws into the window.</summary>
    public RenderTarget? Target { get; set; }

    /// <summary>Width by height; 0 follows the window or the target.</summary>
    public float Aspect { get; set; }

    /// <summary>The first running camera tagged "MainCamera", or the first that draws into the window.</summary>
    public static Camera? Main => throw new NotImplementedException();

    public Matrix4x4 ViewMatrix => throw new NotImplementedException();
    public Matrix4x4 ProjectionMatrix => throw new NotImplementedException();

    /// <summary>Draws once now into its target, also when the component is switched off.</summary>
    public void Render() => throw new NotImplementedException();

    /// <summary>z of the answer is the distance along the view.</summary>
    public Vector3 WorldToScreen(Vector3 world) => throw new NotImplementedException();
    public Vector3 ScreenToWorld(Vector3 screen) => throw new NotImplementedException();
    public Vector3 WorldToViewport(Vector3 world) => throw new NotImplementedException();
    public Vector3 ViewportToWorld(Vector3 viewport) => throw new NotImplementedException();
    public (Vector3 Origin, Vector3 Direction) ScreenRay(Vector2 screen) => throw new NotImplementedException();
    public bool Sees(Bounds bounds) => throw new NotImplementedException();
}
