namespace Pelmora.SaveTorture;

/// <summary>Which trouble each trial brings. Where no kind is named at all, all kinds take turns.</summary>
public sealed record Plan(int Trials)
{
    public Harm[] Harms { get; init; } = [];
    public Hindrance[] Hindrances { get; init; } = [];
    public int Seed { get; init; }

    /// <summary>A folder on a disk that may be filled.</summary>
    public string? SmallDisk { get; init; }

    public bool CanTry(Hindrance hindrance) => hindrance switch
    {
        Hindrance.FullDisk => SmallDisk != null,
        Hindrance.ReadOnly or Hindrance.Closed => Life.CanBeDenied,
        _ => true,
    };

    internal (Harm, Hindrance) TroubleOf(int trial)
    {
        var isOpen = Harms.Length + Hindrances.Length == 0;
        Harm[] harms = isOpen ? Enum.GetValues<Harm>() : [.. Harms.DefaultIfEmpty()];
        // Every other game is free to save.
        Hindrance[] hindrances = isOpen
            ? [.. Enum.GetValues<Hindrance>().Skip(1).Where(CanTry).SelectMany(hindrance => new[] { Hindrance.Free, hindrance })]
            : [.. Hindrances.DefaultIfEmpty()];

        // Each round begins one hindrance further on, so that in time every harm meets every hindrance.
        var (round, turn) = Math.DivRem(trial, harms.Length);
        return (harms[turn], hindrances[(round + turn) % hindrances.Length]);
    }
}
