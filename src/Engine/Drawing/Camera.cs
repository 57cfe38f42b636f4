using System.Numerics;
using Pelmora.Engine.Running;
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

    /// <summary>With one, it sees only this and what is below it.</summary>
    public Node? Subject { get; set; }

    /// <summary>Cameras draw in this order, each over those before.</summary>
    public int Depth { get; set; }

    /// <summary>Without one, the camera draws over what others have drawn, and clears only the depth.</summary>
    public Color? Background { get; set; } = Color.Black;

    /// <summary>The part of the window or target that it fills.</summary>
    public Rect Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>Without one, the camera draws into the window.</summary>
    public RenderTarget? Target { get; set; }

    /// <summary>For a target that is only looked at: it is drawn as often as the window, and not in every step.</summary>
    public bool DrawsWithWindow { get; set; }

    /// <summary>It sees everything in the usual morning light, whatever hour or lamps the scenes have.</summary>
    public bool IgnoresLamps { get; set; }

    /// <summary>What it shows fills the whole window, so the cameras below it need not be drawn.</summary>
    public bool CoversAll { get; set; }

    /// <summary>Width by height; 0 follows the window or the target.</summary>
    public float Aspect { get; set; }

    /// <summary>Left and right change places in the picture.</summary>
    public bool IsMirrored { get; set; }

    /// <summary>The first running camera tagged "MainCamera", or the first that draws into the window.</summary>
    public static Camera? Main => Renderer.Current.FindMainCamera();

    protected internal override void OnEnabled() => Renderer.Current.Running.Add(this);
    protected internal override void OnDisabled() => Renderer.Current.Running.Remove(this);

    public Matrix4x4 ViewMatrix
    {
        get
        {
            var place = Matrix4x4.CreateFromQuaternion(Node.Rotation);
            place.Translation = Node.Position;
            Matrix4x4.Invert(place, out var view);
            return view;
        }
    }

    public Matrix4x4 ProjectionMatrix
    {
        get
        {
            var depth = Far - Near;
            var matrix = IsOrthographic
                ? new Matrix4x4
                {
                    M22 = 1 / Size,
                    M33 = 2 / depth,
                    M43 = -(Far + Near) / depth,
                    M44 = 1,
                }
                : new Matrix4x4
                {
                    M22 = 1 / MathF.Tan(FieldOfView * MathF.PI / 360),
                    M33 = (Far + Near) / depth,
                    M34 = 1,
                    M43 = -2 * Far * Near / depth,
                };
            matrix.M11 = matrix.M22 / CurrentAspect * (IsMirrored ? -1 : 1);
            return matrix;
        }
    }

    /// <summary>The size of what it draws on: pixels of its target, or reference pixels of the window.</summary>
    private Vector2 ScreenSize => Target == null ? App.Current.Get<Screen>().Size : new(Target.Width, Target.Height);
    private float CurrentAspect => Aspect > 0 ? Aspect : ScreenSize.X * Viewport.Width / (ScreenSize.Y * Viewport.Height);

    /// <summary>Draws once now into its target, also when the component is switched off.</summary>
    public void Render() => Renderer.Current.Draw(this);

    /// <summary>z of the answer is the distance along the view.</summary>
    public Vector3 WorldToScreen(Vector3 world) => ViewportToScreen(WorldToViewport(world));
    public Vector3 ScreenToWorld(Vector3 screen) => ViewportToWorld(ScreenToViewport(screen));

    public Vector3 WorldToViewport(Vector3 world)
    {
        var seen = Vector3.Transform(world, ViewMatrix);
        var onScreen = Vector4.Transform(seen, ProjectionMatrix);
        var distance = MathF.Abs(onScreen.W) < 1e-6f ? 1e-6f : onScreen.W;
        return new(onScreen.X / distance / 2 + 0.5f, onScreen.Y / distance / 2 + 0.5f, seen.Z);
    }

    public Vector3 ViewportToWorld(Vector3 viewport)
    {
        var projection = ProjectionMatrix;
        var reach = IsOrthographic ? 1 : viewport.Z;
        var seen = new Vector3(
            (viewport.X * 2 - 1) * reach / projection.M11, (viewport.Y * 2 - 1) * reach / projection.M22, viewport.Z);
        return Node.Position + Vector3.Transform(seen, Node.Rotation);
    }

    /// <summary>The ray begins at the near plane.</summary>
    public (Vector3 Origin, Vector3 Direction) ScreenRay(Vector2 screen)
    {
        var origin = ScreenToWorld(new(screen, Near));
        return (origin, Vector3.Normalize(ScreenToWorld(new(screen, Near + 1)) - origin));
    }

    public bool Sees(Bounds bounds) => new ViewVolume(ViewMatrix * ProjectionMatrix).Touches(bounds);

    private Vector3 ViewportToScreen(Vector3 viewport) =>
        new((Viewport.Min + new Vector2(viewport.X, viewport.Y) * Viewport.Size) * ScreenSize, viewport.Z);

    private Vector3 ScreenToViewport(Vector3 screen) =>
        new((new Vector2(screen.X, screen.Y) / ScreenSize - Viewport.Min) / Viewport.Size, screen.Z);
}
