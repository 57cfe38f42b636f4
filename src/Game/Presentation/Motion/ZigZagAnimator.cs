namespace Pelmora.Presentation.Motion;

/// <summary>Copies of one picture side by side, which move as a band without end.</summary>
public sealed class ZigZagAnimator : Component
{
    private readonly List<Box> _zigzags = [];

    public required Template Prefab { get; set; }

    /// <summary>From one copy to the next.</summary>
    public float IntervalDistance { get; set; }
    public int Duplicates { get; set; }

    /// <summary>In units per second.</summary>
    public Vector2 Velocity { get; set; }

    private float Length => IntervalDistance * Duplicates;

    protected override void OnStart()
    {
        for (var i = 0; i < Duplicates; i++)
        {
            var zigzag = Prefab.Spawn(Node).UseBox();
            zigzag.Place = new(-Length / 2 + i * IntervalDistance, 0);
            _zigzags.Add(zigzag);
        }
    }

    protected override void Update()
    {
        foreach (var zigzag in _zigzags)
        {
            var place = zigzag.Place + Velocity * Clock.DeltaSeconds;
            if (Velocity.X > 0 && place.X > Length / 2)
                place.X -= Length;
            else if (Velocity.X <= 0 && place.X < -Length / 2)
                place.X += Length;
            zigzag.Place = place;
        }
    }
}
