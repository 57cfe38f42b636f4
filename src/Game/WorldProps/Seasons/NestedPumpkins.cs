namespace Pelmora.WorldProps.Seasons;

/// <summary>A stack of pumpkins, which grow again one after the other when all of them have been smashed.</summary>
public sealed class NestedPumpkins : Component
{
    private int _smashedCount;

    public required IReadOnlyList<Pumpkin> Pumpkins { get; set; }
    public float RegrowInterval { get; set; } = 0.4f;

    public void CountSmash()
    {
        if (++_smashedCount == Pumpkins.Count)
            Run(Regrow());
    }

    protected override void OnStart()
    {
        foreach (var pumpkin in Pumpkins)
            pumpkin.NestedPumpkinGroup = this;
    }

    private IEnumerator<Step> Regrow()
    {
        yield return Step.Seconds(Pumpkins[0].GrowDelay);
        _smashedCount = 0;
        foreach (var pumpkin in Pumpkins)
        {
            pumpkin.StartRegrow(pumpkin.GrowAnimationDuration);
            yield return Step.Seconds(RegrowInterval);
        }
    }
}
