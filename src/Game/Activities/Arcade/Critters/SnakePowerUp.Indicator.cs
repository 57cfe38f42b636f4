namespace Pelmora.Activities.Arcade.Critters;

/// <summary>The arrow of a critter that is wanted: above it while it is in view, and otherwise at the edge of the screen.</summary>
public sealed partial class SnakePowerUp
{
    private const float WideScreenInset = 1.85f;

    public required Node Indicator { get; set; }
    public required Sprite IndicatorColor { get; set; }
    public bool ShowIndicator { get; set; }
    public Camera? Camera { get; set; }

    /// <summary>Where the line from the first point to the second crosses that from the third to the fourth. Parallel ones never do.</summary>
    public static bool LineSegmentsIntersection(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4, out Vector2 point)
    {
        point = default;
        var (one, other, between) = (p2 - p1, p4 - p3, p3 - p1);
        var cross = Vector2.Cross(one, other);
        if (cross == 0)
            return false;
        var along = Vector2.Cross(between, other) / cross;
        point = p1 + one * along;
        return along is >= 0 and <= 1 && Vector2.Cross(between, one) / cross is >= 0 and <= 1;
    }

    /// <summary>Just inside a point on the edge of the view, pointing out.</summary>
    public void PlaceIndicator(Vector2 point)
    {
        var angle = Heading.Of(point - (Camera?.Node.Position.AsVector2() ?? default));
        PutIndicator(point - 0.5f * Heading.Direction(angle), angle);
    }

    private void PutIndicator(Vector2 place, float angle) => (Indicator.Position, Indicator.WorldAngles) = (new(place, 0), new(0, 0, angle));

    private void UpdateIndicator()
    {
        Indicator.IsSwitchedOn = Camera != null && ShowIndicator && !Collected && Initialized;
        if (Camera == null || !Indicator.IsSwitchedOn)
            return;
        var (eye, place) = (Camera.Node.Position.AsVector2(), Node.Position.AsVector2());
        var (x, y) = (Camera.Size * SnakeEnvironment.Aspect - (SnakeEnvironment.IsWideScreen ? WideScreenInset : 0), Camera.Size);
        ReadOnlySpan<Vector2> corners = [new(-x, -y), new(x, -y), new(x, y), new(-x, y)];
        for (var i = 0; i < corners.Length; i++)
        {
            if (!LineSegmentsIntersection(eye, place, eye + corners[i], eye + corners[(i + 1) % corners.Length], out var hit))
                continue;
            PlaceIndicator(hit);
            return;
        }

        PutIndicator(place + Vector2.UnitY, -90);
    }
}
