using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface;

/// <summary>What a canvas keeps fixed when the window has another shape.</summary>
public enum CanvasMatch
{
    Height,
    Width,
}

/// <summary>
/// Draws the graphics below its node, each over those before it in the tree. It fills the view of its camera, or stands
/// in the world like any other thing. Its order is that among all flat things that the camera shows.
/// </summary>
public sealed class Canvas : Drawable
{
    private (Vector3 Position, Quaternion Rotation, Vector2 ViewSize, Vector2 ReferenceSize, CanvasMatch Match) _fitted;

    /// <summary>Without one, the canvas lies over the whole scene.</summary>
    public Camera? Camera { get; set; }

    /// <summary>Leaves place and size alone; every camera sees it.</summary>
    public bool StandsInWorld
    {
        get;
        set
        {
            field = value;
            // What stands on it is drawn in another way now.
            SceneTree.Current.Changes++;
        }
    }

    /// <summary>The size for which its content is laid out; one side of it is kept in every window.</summary>
    public Vector2 ReferenceSize { get; set; } = new(2048, 1536);
    public CanvasMatch Match { get; set; }

    /// <summary>From the camera. Only what stands out of the plane looks different for it.</summary>
    public float Distance { get; set; } = 100;

    /// <summary>The camera that shows it: its own, or the one for everything that lies over the scene.</summary>
    public Camera? ShownBy => StandsInWorld ? Camera ?? Drawing.Camera.Main : Camera ?? App.Current.Get<ScreenCamera>().Camera;

    public Vector2 Size => Node.Box?.Size ?? default;

    /// <summary>Reference pixels of the screen for one unit of the canvas.</summary>
    public float ScaleFactor =>
        Match == CanvasMatch.Height || StandsInWorld ? Screen.Height / ReferenceSize.Y : Screen.Height / Size.Y;

    public override Bounds Bounds
    {
        get
        {
            var rect = Node.UseBox().Rect;
            return new Bounds(new(rect.Center, 0), new(rect.Size, 0)).Transformed(Node.WorldMatrix);
        }
    }

    /// <summary>
    /// A point of the screen on the plane of a node, in the node's own space; none when its camera cannot look there.
    /// </summary>
    public Vector2? PointOn(Node node, Vector2 screen)
    {
        if (ShownBy is not { } camera)
            return null;
        var (origin, direction) = camera.ScreenRay(screen);
        return Canvases.Meet(node, origin, direction)?.Local;
    }

    /// <summary>Where a point in the space of a node is on the screen.</summary>
    public Vector2 ScreenPoint(Node node, Vector2 point = default)
    {
        var screen = ShownBy?.WorldToScreen(node.ToWorld(new(point, 0))) ?? default;
        return new(screen.X, screen.Y);
    }

    /// <summary>The upright rectangle of the screen around one in the space of a node.</summary>
    public Rect ScreenPart(Node node, Rect rect)
    {
        var (one, two) = (ScreenPoint(node, rect.Min), ScreenPoint(node, rect.Max));
        var (three, four) = (ScreenPoint(node, new(rect.X, rect.Max.Y)), ScreenPoint(node, new(rect.Max.X, rect.Y)));
        return Rect.Between(Vector2.Min(Vector2.Min(one, two), Vector2.Min(three, four)),
            Vector2.Max(Vector2.Max(one, two), Vector2.Max(three, four)));
    }

    protected internal override void OnEnabled()
    {
        Node.UseBox();
        Fit();
        App.Current.Get<Canvases>().Add(this);
    }

    protected internal override void OnDisabled() => App.Current.Get<Canvases>().Remove(this);

    protected internal override bool ShowsTo(Camera camera) => StandsInWorld && Camera == null || ShownBy == camera;

    protected internal override void Draw(DrawList list)
    {
        // What stands in front of a lower canvas must not stick out of this one.
        if (!StandsInWorld)
            list.StartLayer();
        new CanvasPainter(list, App.Current.Get<CanvasThings>(), StandsInWorld).Draw(Node, Color.A);
    }

    /// <summary>Fills the view of its camera, wherever that looks now.</summary>
    internal void Fit()
    {
        if (StandsInWorld || ShownBy is not { } camera)
            return;
        var projection = camera.ProjectionMatrix;
        var viewHeight = 2 / projection.M22 * (camera.IsOrthographic ? 1 : Distance);
        var viewSize = new Vector2(viewHeight * projection.M22 / MathF.Abs(projection.M11), viewHeight);
        var (position, rotation) = (camera.Node.Position + camera.Node.Forward * Distance, camera.Node.Rotation);
        if (_fitted == (position, rotation, viewSize, ReferenceSize, Match))
            return;

        _fitted = (position, rotation, viewSize, ReferenceSize, Match);
        var scale = Match == CanvasMatch.Height ? viewSize.Y / ReferenceSize.Y : viewSize.X / ReferenceSize.X;
        Node.UseBox().Size = viewSize / scale;
        Node.Position = position;
        Node.Rotation = rotation;
        Node.WorldScale = new(scale);
    }
}
