/*
 * Splits flight in two: Fly chooses where to go and how long to stay, and Update glides there a
 * little each frame through the shared damped place. A tap starts Fly anew, and since that begins
 * with free flight, a sitting butterfly leaves its flower.
 */
namespace Pelmora.World.Meadow;

/// <summary>Flutters from flower to flower, and up and away from fingers.</summary>
public sealed class Butterfly : Touchable
{
    private readonly DampenedVector3 _place = new(smoothTime: 0.9f, maxSpeed: 2.2f);
    private FrameTask? _resting;

    /// <summary>Where it likes to sit.</summary>
    public IReadOnlyList<Node> Flowers { get; set; } = [];
    public float HeightOfFlowers { get; set; } = 0.42f;

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        base.Activate(position, hitPoint, type);
        // Two routines at once would pull the target to and fro.
        _resting?.Stop();
        _resting = Run(Fly());
    }

    protected override void OnEnabled()
    {
        // Both values start at the node, so it doesn't dart off from an old place.
        _place.CurrentValue = _place.TargetValue = Node.Position;
        _resting = Run(Fly());
    }

    protected override void Update()
    {
        var before = Node.Position;
        // The jerk shrinks with speed, so it sits still on a flower. It is added to the node alone
        // and never builds up in the damped place.
        var speed = _place.Velocity.Length();
        // Small wings carry in jerks.
        var jerk = new Vector3(0, MathF.Sin((float)Clock.Seconds * 9) * 0.02f * Math.Min(speed, 1), 0);
        Node.Position = _place.Update() + jerk;
        var way = (Node.Position - before) with { Y = 0 };
        if (way.Length() > 0.002f)
            Node.Rotation = Quaternion.Slerp(Node.Rotation, Quaternion.CreateFromYawPitchRoll(MathF.Atan2(way.X, way.Z), 0, 0), 0.1f);
    }

    private IEnumerator<Step> Fly()
    {
        var chance = Chance;
        while (true)
        {
            for (var turns = chance.Range(1, 4); turns > 0; turns--)
            {
                _place.TargetValue = new(chance.Range(-6f, 6f), chance.Range(1.2f, 2.8f), chance.Range(-1.5f, 1.5f));
                yield return Step.Seconds(chance.Range(1f, 2f));
            }

            // Going round again is no endless loop within one frame, since the flight above has
            // waited at least once.
            if (Flowers.Count == 0)
                continue;
            _place.TargetValue = chance.Pick(Flowers).Position + new Vector3(0, HeightOfFlowers, 0);
            yield return Step.Seconds(chance.Range(4f, 7f));
        }
    }
}
