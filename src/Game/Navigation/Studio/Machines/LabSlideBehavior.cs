namespace Pelmora.Navigation.Studio.Machines;

/// <summary>A marble run that winds around a pillar. A new marble sets out every three seconds.</summary>
public sealed class LabSlideBehavior : Component
{
    private const int FrontOrder = 210;
    private const int BackOrder = 204;

    private static readonly Stretch[] Stretches =
    [
        new(2, EaseType.EaseOutQuad, Bow: 0.5f, BowSeconds: 1),
        new(2, EaseType.EaseInQuad, Bow: -0.5f, BowSeconds: 1),
        new(1.2f, EaseType.EaseOutQuad, Bow: 0.5f, BowSeconds: 0.6f, OrderAfter: BackOrder),
        new(1.2f, EaseType.EaseInQuad, Bow: -0.5f, BowSeconds: 0.6f),
        new(3, EaseType.EaseOutQuad, Bow: 0.3f, BowSeconds: 1.6f, OrderAfter: FrontOrder),
        new(2.4f, EaseType.EaseInQuad, Bow: -0.5f, BowSeconds: 1.2f),
        new(3.2f, EaseType.Linear),
        new(5, EaseType.Linear),
    ];

    /// <summary>The marble.</summary>
    public required Template Obj1 { get; set; }

    /// <summary>The nine places that it passes, children of the run: marbles move with it when it is touched.</summary>
    public required IReadOnlyList<Node> Points { get; set; }

    protected override void OnStart() => Roll();

    private void Roll()
    {
        var marble = Obj1.Spawn(Node);
        marble.LocalPosition = Points[0].LocalPosition;
        var sprite = marble.FindInChildren<Sprite>();
        sprite?.Order = FrontOrder;

        var set = Tween.CreateSet("slide", marble.Destroy);
        var (way, bows) = (set.AddTrack(0), set.AddTrack(1));
        foreach (var (i, stretch) in Stretches.Index())
        {
            way.AddLocalMoveTo(marble, Points[i + 1].LocalPosition, stretch.Seconds, stretch.Ease,
                () => sprite?.Order = stretch.OrderAfter ?? sprite.Order);
            if (stretch.Bow == 0)
                continue;
            var lift = Vector3.UnitY * stretch.Bow * (Points[i].Position.Y - Points[i + 1].Position.Y);
            bows.AddMoveToModifier(marble, lift, stretch.BowSeconds, EaseType.EaseOutQuad);
            bows.AddMoveToModifier(marble, -lift, stretch.Seconds - stretch.BowSeconds, EaseType.EaseInQuad);
        }

        set.Play();
        Tween.Wait(3, Roll, "slideCreate");
    }

    /// <param name="Bow">how far it leaves the straight line, as a share of its drop</param>
    /// <param name="BowSeconds">when it is farthest from that line</param>
    private readonly record struct Stretch(
        float Seconds, EaseType Ease, float Bow = 0, float BowSeconds = 0, int? OrderAfter = null);
}
