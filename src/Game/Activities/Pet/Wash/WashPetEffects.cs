namespace Pelmora.Activities.Pet.Wash;

/// <summary>A place on the pet where suds cling, from the touch of a soap until that of the water.</summary>
public sealed class WashPetEffects : Component
{
    /// <summary>Of the world's pull: suds are light.</summary>
    private const float FallGravity = 0.15f;
    private static readonly Vector3 FallDrift = new(0, 0, 0.5f);

    private readonly SudsMix _primaryMix = new();
    private readonly SudsMix _secondaryMix = new();

    public List<Particles> PrimarySuds { get; set; } = [];
    public List<Particles> SecondarySuds { get; set; } = [];

    /// <summary>Those that are sliding off do not count.</summary>
    public bool SudsActive() =>
        PrimarySuds.Exists(static suds => suds.IsEmitting) || SecondarySuds.Exists(static suds => suds.IsEmitting);

    public void ClearSuds()
    {
        foreach (var suds in PrimarySuds.Concat(SecondarySuds))
        {
            suds.Stop();
            suds.Clear();
        }
    }

    public void SetSudsColors(Color primary, Color secondary)
    {
        Lather(PrimarySuds, _primaryMix, primary);
        Lather(SecondarySuds, _secondaryMix, secondary);
    }

    /// <summary>Lets them slide off. The next soap begins a new mix.</summary>
    public void StopEmittingSuds()
    {
        PrimarySuds.ForEach(StopEmittingSuds);
        SecondarySuds.ForEach(StopEmittingSuds);
        _primaryMix.ClearMixColor();
        _secondaryMix.ClearMixColor();
    }

    protected override void OnStart() => ClearSuds();

    private static void Lather(List<Particles> systems, SudsMix mix, Color color)
    {
        mix.AddMixColor(color);
        foreach (var suds in systems)
            SetSudsColor(suds, mix.GetMixColor());
    }

    private static void SetSudsColor(Particles suds, Color color)
    {
        (suds.Color, suds.Gravity, suds.Drift) = (color, Vector3.Zero, Vector3.Zero);
        suds.Clear();
        suds.Play();
    }

    private static void StopEmittingSuds(Particles suds)
    {
        (suds.Gravity, suds.Drift) = (PhysicsWorld.Current.Gravity * FallGravity, FallDrift);
        foreach (ref var bubble in suds.Living)
            bubble.SecondsLeft = Chance.Range(0.25f, 0.5f);
        suds.Stop();
    }
}
