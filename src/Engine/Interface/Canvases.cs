/*
 * Holds the canvases that are enabled and fits them to their cameras at set stages of each step
 * and when the window changes. A search for a finger turns the screen point into a ray for each
 * canvas, walks its nodes from the top down and keeps the hit of the highest canvas. The same
 * rules for groups, clips and graphics serve AddCovered, which collects rectangles of the screen
 * instead of testing one point. Canvases enter and leave the list through their own OnEnabled and
 * OnDisabled.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface;

/// <summary>All running canvases: keeps them in front of their cameras, and finds what lies under a finger.</summary>
public sealed class Canvases
{
    /// <summary>
    /// In the order of enabling, which Find relies on: of two hit canvases with equal depth and
    /// order, the later one wins.
    /// </summary>
    private readonly List<Canvas> _running = [];

    public Canvases()
    {
        // Fitted twice, since a camera may move between the stages. A canvas whose view has not
        // changed returns early from its Fit.
        App.Current.During(Stage.Input, Fit);
        App.Current.During(Stage.LateUpdate, Fit);
        // Before anybody lays things out on them for the new window.
        App.Current.Get<Screen>().Resized.Add(Fit);
    }

    public IReadOnlyList<Canvas> Running => _running;

    internal void Add(Canvas canvas)
    {
        App.Current.Get<PointerRouter>();
        _running.Add(canvas);
    }

    internal void Remove(Canvas canvas) => _running.Remove(canvas);

    /// <summary>The topmost graphic under a point of the screen that catches fingers.</summary>
    internal PointerHit? Find(Vector2 screen)
    {
        Canvas? top = null;
        PointerHit? found = null;
        for (var i = 0; i < _running.Count; i++)
        {
            var canvas = _running[i];
            // The camera is checked first because IsAbove needs one on both sides. A canvas
            // becomes top only once it is hit, so an empty one never hides those below it.
            if (canvas.ShownBy is not { IsRunning: true, Target: null } camera || top != null && IsAbove(top, canvas))
                continue;
            var (origin, direction) = camera.ScreenRay(screen);
            if (Find(canvas.Node, origin, direction) is not { } hit)
                continue;
            (top, found) =
                (canvas, new(hit.Node, camera.Depth, Vector3.Distance(origin, hit.Point), hit.Point, IsInterface: true));
        }

        return found;
    }

    /// <summary>Adds the parts of the screen where something on a higher canvas catches the fingers meant for this one.</summary>
    public void AddCovered(Canvas canvas, List<Rect> parts)
    {
        // Parts are only appended, may overlap, and are not cleared first. The given canvas must
        // have a camera, as IsAbove reads its depth.
        var screen = Rect.Between(Vector2.Zero, App.Current.Get<Screen>().Size);
        for (var i = 0; i < _running.Count; i++)
        {
            if (_running[i].ShownBy is { IsRunning: true, Target: null } && IsAbove(_running[i], canvas))
                AddCatching(_running[i], _running[i].Node, screen, parts);
        }
    }

    private static void AddCatching(Canvas canvas, Node node, Rect seen, List<Rect> parts)
    {
        // Decided only after the loop, because a clip further on in the list may still narrow what
        // is seen of the graphic.
        var catches = false;
        for (var i = 0; i < node.Components.Count; i++)
        {
            switch (node.Components[i])
            {
                case CanvasGroup { IsRunning: true, BlocksPointers: false }:
                    return;
                case IClip { IsRunning: true } clip:
                    seen = seen.Common(canvas.ScreenPart(node, clip.Part));
                    break;
                case Graphic { IsRunning: true, CatchesPointers: true }:
                    catches = true;
                    break;
            }
        }

        // With 200 to 600 left by a clip, a graphic from 500 to 900 adds only 500 to 600. For a
        // turned node the part is the upright rectangle around it, so it is larger than the node.
        if (catches && seen.Common(canvas.ScreenPart(node, node.Box!.Rect)) is { Width: > 0, Height: > 0 } part)
            parts.Add(part);
        for (var i = 0; i < node.Children.Count; i++)
        {
            if (node.Children[i].IsActive)
                AddCatching(canvas, node.Children[i], seen, parts);
        }
    }

    /// <summary>
    /// The depth of the camera outweighs the order: depth 1 with order 0 lies above depth 0 with
    /// order 50. Equal canvases are not above each other.
    /// </summary>
    private static bool IsAbove(Canvas one, Canvas other) => one.ShownBy!.Depth != other.ShownBy!.Depth
        ? one.ShownBy.Depth > other.ShownBy.Depth
        : one.Order > other.Order;

    /// <summary>Looks from the topmost node down, against the order of drawing.</summary>
    private static (Node Node, Vector3 Point)? Find(Node node, Vector3 origin, Vector3 direction)
    {
        var graphic = (Graphic?)null;
        for (var i = 0; i < node.Components.Count; i++)
        {
            switch (node.Components[i])
            {
                case CanvasGroup { IsRunning: true, BlocksPointers: false }:
                // The condition belongs to the clip alone. Either case ends the search for the
                // whole branch, so children outside a mask cannot be hit even where they reach
                // beyond it.
                case IClip { IsRunning: true } clip when Meet(node, origin, direction) is not { } point
                    || !clip.Shows(point.Local):
                    return null;
                case Graphic { IsRunning: true, CatchesPointers: true } own:
                    graphic = own;
                    break;
            }
        }

        // Children are drawn after their parent and later ones over earlier ones, so the last
        // child is asked first and the node's own graphic at the end.
        for (var i = node.Children.Count - 1; i >= 0; i--)
        {
            if (node.Children[i].IsActive && Find(node.Children[i], origin, direction) is { } found)
                return found;
        }

        if (graphic == null || Meet(node, origin, direction) is not { } here || !node.Box!.Rect.Contains(here.Local)
            || !graphic.Covers(here.Local))
            return null;
        return (node, here.World);
    }

    /// <summary>Where a line meets the plane of a node. A node that has shrunk to nothing is never met.</summary>
    internal static (Vector2 Local, Vector3 World)? Meet(Node node, Vector3 origin, Vector3 direction)
    {
        // Fails for a matrix without an inverse, such as that of a node scaled to zero.
        if (!Matrix4x4.Invert(node.WorldMatrix, out var toLocal))
            return null;
        var start = Vector3.Transform(origin, toLocal);
        var along = Vector3.TransformNormal(direction, toLocal);
        // In local space the plane is Z = 0: from Z -100 with 2 along Z for each step, it is met
        // after 50 steps. A line parallel to the plane divides by zero and gives infinity or NaN,
        // and a negative count means that the plane lies behind the origin.
        var steps = -start.Z / along.Z;
        if (!float.IsFinite(steps) || steps < 0)
            return null;
        // The count of steps holds in both spaces, because the direction was transformed without
        // being normalized.
        return (new(start.X + along.X * steps, start.Y + along.Y * steps), origin + direction * steps);
    }

    private void Fit()
    {
        for (var i = 0; i < _running.Count; i++)
            _running[i].Fit();
    }
}
