namespace Pelmora.WorldProps.Habitats.Cave;

/// <summary>The small mine cart: it leans with its track, and its lamp flickers. Unturned, it looks to the left.</summary>
public sealed class Cart : Component
{
    private const float DimSeconds = 0.15f;

    private Vector3 _lastPos;
    private float _secondsLeft;
    private bool _on = true;

    public required Drawable Light { get; set; }
    public required Node CartContainer { get; set; }
    public required Node Jewels { get; set; }

    protected override void OnStart() => (_lastPos, _secondsLeft) = (Node.Position, Chance.Range(0.25f, 0.7f));

    protected override void Update()
    {
        Lean();
        Flicker();
    }

    private void Lean()
    {
        var way = Node.Position - _lastPos;
        var heading = float.RadiansToDegrees(MathF.Atan2(way.Y, way.X));
        var turn = heading >= 0 ? heading - 180 : heading + 180;
        (Node.LocalAngles, _lastPos) = (new(0, 0, turn), Node.Position);

        // Turned that far it would hang from its wheels, also on a level stretch.
        CartContainer.LocalScale = new(1, MathF.Abs(turn) > 90 ? -1 : 1, 1);
    }

    private void Flicker()
    {
        if ((_secondsLeft -= Clock.DeltaSeconds) > 0)
            return;

        _on = !_on;
        Light.SetAlpha(_on ? 1 : Chance.Range(0.2f, 0.75f));
        _secondsLeft = _on ? Chance.Range(0.25f, 0.75f) : DimSeconds;
    }
}
