using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Arcade.Critters;

/// <summary>
/// The arrow of a critter that is wanted: above it while it is in view, and otherwise at the edge of the screen.
/// </summary>
public sealed partial class SnakePowerUp
{
    private const float WideScreenInset = 1.85f;
    private const float IndicatorReach = 0.65f;
    private const float FarthestAside = 3;

    public required Node Indicator { get; set; }
    public required Sprite IndicatorColor { get; set; }

    /// <summary>Tells what the arrow leads to.</summary>
    public required Sprite IndicatorSign { get; set; }

    /// <summary>The shell, for each colour.</summary>
    [OneForEach(typeof(SnakeEnvironment), nameof(SnakeEnvironment.ColorSounds))]
    public required IReadOnlyList<Picture> Signs { get; set; }
    public bool ShowIndicator { get; set; }
    public Camera? Camera { get; set; }

    /// <summary>
    /// Where the line from the first point to the second crosses that from the third to the fourth. Parallel ones never do.
    /// </summary>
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

    /// <summary>
    /// A child is asked to tap the arrows, and a tap on one that lies under the way back would leave the game: such an arrow
    /// comes nearer to the middle of the view.
    /// </summary>
    private void PutIndicator(Vector2 place, float angle)
    {
        var inward = Heading.Direction(Heading.Of((Camera?.Node.Position.AsVector2() ?? default) - place));
        var aslant = new Vector2(-inward.Y, inward.X);
        for (var aside = 0f; aside < FarthestAside; aside += 0.05f)
        {
            var free = place + aside * inward;
            if (IsUnderControl(free) || IsUnderControl(free - IndicatorReach * inward)
                || IsUnderControl(free + IndicatorReach * aslant) || IsUnderControl(free - IndicatorReach * aslant))
                continue;
            if (aside > 0)
                (place, angle) = (free, Heading.Of(Node.Position.AsVector2() - free));
            break;
        }

        (Indicator.Position, Indicator.WorldAngles) = (new(place, 0), new(0, 0, angle));
    }

    private bool IsUnderControl(Vector2 place) =>
        Camera != null && PointerRouter.Current.Find(Camera.WorldToScreen(new(place, 0)).AsVector2()) is { IsInterface: true };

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
