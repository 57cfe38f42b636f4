namespace Pelmora.WorldProps.Habitats.Jungle;

/// <summary>A shy flower: it closes at a touch, and opens again by itself.</summary>
public sealed class JungleFlower : EnvObject
{
    private const float kCloseTime = 4;

    private bool _open;
    private float _timer;

    public required SkeletonUtil FlowerSpine { get; set; }

    public void HandleTouch(Touchable touchable) => Turn(open: !_open);

    protected override void Update()
    {
        if (!_open && (_timer += Clock.UnscaledDeltaSeconds) >= kCloseTime)
            Turn(open: true);
    }

    private void Turn(bool open)
    {
        (_open, _timer) = (open, 0);
        FlowerSpine.PlayAnimation(open ? "open" : "closed", loop: false);
    }
}
