namespace Pelmora.World;

/// <summary>The location "World", where the child is at home. All ways out of the activities lead here.</summary>
public sealed class WorldLocation : LocationController
{
    public required WorldEnvironment Environment { get; set; }

    public override bool BeginsJourneys => true;
    public override bool ShowBars => false;
    public override string Parent => "TitleSplash";

    /// <summary>The sounds of a district come and go with its scene.</summary>
    public override IReadOnlyList<string> SoundBundles =>
        [.. WorldEnvironment.SoundBundles, .. District.All.Select(district => district.AudioBundle)];

    /// <summary>The scenery goes behind the closed curtain, and is gone before the next location comes.</summary>
    public override void Terminate()
    {
        Environment.Unload();
        Managers.Inventory.UnloadType(InvType.PetPart);
        Managers.Inventory.UnloadType(InvType.PetActivity);
        Managers.PetBuilder.UnloadAccessories();
        base.Terminate();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        // Pets and train are heard as soon as they are there, so none of the sounds may come later.
        yield return Step.AfterAll([
            Run(Managers.Inventory.LoadType(InvType.PetPart)),
            Run(Managers.Inventory.LoadType(InvType.PetActivity)),
            .. WorldEnvironment.SoundBundles.Select(bundle => Run(Managers.SoundManager.LoadAudioBundle(bundle))),
        ]);
        yield return Step.Through(Environment.Initialize());
    }

    protected override void Enter() => Environment.Enter(() => Entered());

    protected override void Exit(bool back) => Environment.Exit(() =>
    {
        Environment.Terminate();
        Exited();
    });
}
