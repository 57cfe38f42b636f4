using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Testing;

/// <summary>
/// A child's fingers, which take their time as real ones do. Places are in reference pixels from the lower left.
/// </summary>
public sealed class Fingers(HeadlessApp app)
{
    private const int StepsOfATap = 5;

    /// <summary>The middle of a node on the screen. Throws when no finger could touch it.</summary>
    public static Vector2 PlaceOf(Node node)
    {
        if (!node.IsActive)
            throw new PlayException($"{node.Path} is switched off");
        var place = Project(node);
        return IsOnScreen(place)
            ? place
            : throw new PlayException($"{node.Path} is not on the screen but at {place.X:0} {place.Y:0}");
    }

    public static bool IsOnScreen(Node node) => node.IsActive && IsOnScreen(Project(node));

    /// <summary>One finger comes down, moves or leaves, and the game goes on.</summary>
    /// <param name="steps">0 where another finger does something at the same moment</param>
    public void Touch(TouchPhase phase, Vector2 at, int finger = 0, int steps = 1)
    {
        InputState.Current.Feed(finger, phase, at);
        app.Step(steps);
    }

    public void Tap(Vector2 at)
    {
        Touch(TouchPhase.Began, at, steps: StepsOfATap + 1);
        Touch(TouchPhase.Ended, at);
    }

    /// <summary>Goes from point to point at an even pace.</summary>
    public void Drag(IReadOnlyList<Vector2> points, float seconds = 0.5f)
    {
        Touch(TouchPhase.Began, points[0]);
        var length = 0f;
        for (var i = 1; i < points.Count; i++)
            length += Vector2.Distance(points[i - 1], points[i]);

        var steps = Math.Max(1, (int)MathF.Round(seconds * 60));
        for (var step = 1; step <= steps; step++)
            Touch(TouchPhase.Moved, Along(points, length * step / steps));
        Touch(TouchPhase.Ended, points[^1]);
    }

    /// <summary>
    /// Two fingers around a point get further apart by a factor, and turn. The second comes down a moment after the first.
    /// </summary>
    public void Pinch(Vector2 center, float factor, float turnDegrees = 0)
    {
        const float LeastReach = 120;
        const int Steps = 30;
        var reach = factor < 1 ? LeastReach / factor : LeastReach;
        Touch(TouchPhase.Began, center + new Vector2(reach, 0));
        Touch(TouchPhase.Began, center - new Vector2(reach, 0), finger: 1);
        var offset = Vector2.Zero;
        for (var step = 1; step <= Steps; step++)
        {
            var share = (float)step / Steps;
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(turnDegrees * share));
            offset = new Vector2(cos, sin) * reach * float.Lerp(1, factor, share);
            PutTwo(TouchPhase.Moved, center, offset);
        }

        PutTwo(TouchPhase.Ended, center, offset);
    }

    private static bool IsOnScreen(Vector2 place) =>
        new Rect(0, 0, App.Current.Get<Screen>().Width, Screen.Height).Contains(place);

    private static Vector2 Project(Node node)
    {
        if (node.Box is { } box && node.FindInParents<Canvas>() is { } canvas)
            return canvas.ScreenPoint(node, box.Rect.Center);

        var camera = Camera.Main ?? throw new InvalidOperationException($"No camera shows {node.Path}.");
        var middle = node.FindInChildren<Drawable>() is { } drawable ? drawable.Bounds.Center : node.Position;
        var place = camera.WorldToScreen(middle);
        return new(place.X, place.Y);
    }

    private static Vector2 Along(IReadOnlyList<Vector2> points, float distance)
    {
        for (var i = 1; i < points.Count; i++)
        {
            var part = Vector2.Distance(points[i - 1], points[i]);
            if (distance <= part && part > 0)
                return Vector2.Lerp(points[i - 1], points[i], distance / part);
            distance -= part;
        }

        return points[^1];
    }

    private void PutTwo(TouchPhase phase, Vector2 center, Vector2 offset)
    {
        Touch(phase, center + offset, steps: 0);
        Touch(phase, center - offset, finger: 1);
    }
}
