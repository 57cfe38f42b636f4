namespace Pelmora.World.Persistence;

/// <summary>A thing that turns into the next of its variants when it is touched, and stays so.</summary>
public sealed class Swappable : PersistentWorldAttribute
{
    public IReadOnlyList<Node> Objects { get; set; } = [];

    /// <summary>One for each variant; after the last the first comes again.</summary>
    public IReadOnlyList<SoundId> SwapSounds { get; set; } = [];
    public Template? Effect { get; set; }
    public int Current { get; set; }

    public void OnSwap()
    {
        if (Objects.Count == 0)
            return;
        Current = (Current + 1) % Objects.Count;
        WorldSaveFile?.UpdateWorldIntEntry(Id, Current);
        if (SwapSounds.Count > 0)
            Managers.SoundManager.PlaySound(SwapSounds[Current % SwapSounds.Count]);
        ShowCurrent();
        if (Effect != null)
            ShowEffect(Effect, new(0, 0.5f, 0));
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (WorldSaveFile == null)
            return;
        Current = RestoreChoice(Current, Objects.Count);
        ShowCurrent();
    }

    private void ShowCurrent()
    {
        for (var i = 0; i < Objects.Count; i++)
            Objects[i].IsSwitchedOn = i == Current;
    }
}
