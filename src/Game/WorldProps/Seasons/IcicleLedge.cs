/*
 * Runs a ledge in a cycle of two tasks. Enabling it calls GrowStart, which picks icicles at random
 * and starts Grow, and Grow ends by enabling the collider. DropStart runs Drop, which disables the
 * collider, lets the same icicles fall in turn and calls GrowStart again. Both tasks read
 * _icicleSequence, so a new pick before Drop has gone through the old one would leave icicles
 * hanging.
 */
namespace Pelmora.WorldProps.Seasons;

/// <summary>A snowy ledge whose icicles grow in any order, each no larger than the one before, and break off at a tap.</summary>
public sealed class IcicleLedge : Touchable
{
    private Icicle[] _icicleSequence = [];
    private FrameTask? _growing;
    private FrameTask? _dropping;

    public required Particles Snowdrop { get; set; }
    public required IReadOnlyList<Icicle> Icicles { get; set; }
    public int IcicleCountMin { get; set; } = 3;

    // All in seconds.
    public float TimeToNextDropMin { get; set; }
    public float TimeToNextDropMax { get; set; }
    public float GrowDelayMin { get; set; } = 0.5f;
    public float GrowDelayMax { get; set; } = 3.5f;
    public float TimeToNextGrowthMin { get; set; }
    public float TimeToNextGrowthMax { get; set; }
    public float MandatoryWait { get; set; } = 2;

    // The share that an icicle has of the one before it.
    public float ThicknessScaleMin { get; set; } = 0.5f;
    public float ThicknessScaleMax { get; set; } = 1;
    public float LengthScaleMin { get; set; } = 0.5f;
    public float LengthScaleMax { get; set; } = 1;

    private Collider IcicleLedgeCollider => field ??= Node.Get<Collider>();

    public void DropStart()
    {
        Managers.SoundManager.PlaySound("Icicle_Breaking");
        _dropping?.Stop();
        _dropping = Run(Drop());
    }

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var icicle in Icicles)
            icicle.Node.Rotation = Quaternion.Identity;
    }

    protected override void OnEnabled() => GrowStart();

    private void GrowStart()
    {
        Icicle[] order = [.. Icicles];
        Chance.Shuffle(order);
        // Takes the front of the shuffled array. The upper bound is exclusive, so 5 icicles and a
        // least count of 3 give 3, 4 or 5. Math.Min keeps the range valid on a short ledge: 2
        // icicles give 2.
        _icicleSequence = order[..Chance.Range(Math.Min(IcicleCountMin, order.Length), order.Length + 1)];
        _growing?.Stop();
        _growing = Run(Grow());
    }

    private IEnumerator<Step> Grow()
    {
        // Particles that wake after the ledge would forget the first icicle.
        yield return Step.EndOfFrame;
        var (thickness, length) = (1f, 1f);
        for (var i = 0; i < _icicleSequence.Length; i++)
        {
            if (i > 0)
            {
                yield return Step.Seconds(Chance.Range(TimeToNextGrowthMin, TimeToNextGrowthMax));
                // The shares multiply up: 0.5 and then 0.8 leave the third icicle a scale of 0.4.
                // Its own Grow multiplies that by a base size it draws for itself.
                thickness *= Chance.Range(ThicknessScaleMin, ThicknessScaleMax);
                length *= Chance.Range(LengthScaleMin, LengthScaleMax);
            }

            _icicleSequence[i].Grow(thickness, length);
        }

        // Icicle.Grow does not wait for the ice, so this counts from the start of the last
        // icicle's growth, not from its end.
        yield return Step.Seconds(MandatoryWait);
        IcicleLedgeCollider.Enabled = true;
    }

    private IEnumerator<Step> Drop()
    {
        IcicleLedgeCollider.Enabled = false;
        Snowdrop.Play();
        for (var i = 0; i < _icicleSequence.Length; i++)
        {
            if (i > 0)
                yield return Step.Seconds(Chance.Range(TimeToNextDropMin, TimeToNextDropMax));
            _icicleSequence[i].Drop();
        }

        yield return Step.Seconds(Chance.Range(GrowDelayMin, GrowDelayMax));
        Managers.SoundManager.PlaySound("Icicle_Growing_Back");
        GrowStart();
    }
}
