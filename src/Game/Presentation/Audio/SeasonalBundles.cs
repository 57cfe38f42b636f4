namespace Pelmora.Presentation.Audio;

/// <summary>The sounds that change with the season, also while the game stays open.</summary>
internal sealed class SeasonalBundles
{
    private string[] _loaded = [];

    /// <summary>For when all sounds are loaded anew.</summary>
    public void Clear() => _loaded = [];

    public bool Has(string[] bundles) => _loaded.SequenceEqual(bundles);

    /// <summary>The sounds of two seasons bear the same names, so those of the last one go first.</summary>
    public IEnumerator<Step> Change([NamesSoundBundle] string[] bundles)
    {
        Array.ForEach(_loaded, Managers.SoundManager.UnloadAudioBundle);
        _loaded = bundles;
        foreach (var bundle in bundles)
            yield return Step.Through(Managers.SoundManager.LoadAudioBundle(bundle));
    }
}
