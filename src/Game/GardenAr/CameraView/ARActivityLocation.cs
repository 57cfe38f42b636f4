using Pelmora.Activities;

namespace Pelmora.GardenAr.CameraView;

/// <summary>A room into which the child puts its plants, where its pets turn up, and of which it takes photos.</summary>
public sealed class ARActivityLocation : ActivityLocation
{
    private bool _pressed;

    public required ARPetController PetController { get; set; }
    public required ARWorldMapController WorldMapController { get; set; }

    /// <summary>Seconds of play from which there is dust, and for which there is all of it.</summary>
    public Vector2 RewardTimeLimits { get; set; } = new(15, 120);

    public override IReadOnlyList<string> SoundBundles => ["audio/lab", "audio/petselfie"];

    // The parts of the pets stay, for wherever the child goes next.
    protected override IReadOnlyList<InvType> ItemKinds => [InvType.Color];

    protected override IEnumerator<Step> InitializeAsync()
    {
        var start = Clock.UnscaledSeconds;
        yield return Step.AfterAll([Run(LoadContent()), Run(Managers.Inventory.LoadType(InvType.PetPart))]);
        PetController.Initialize();
        WorldMapController.Initialize();
        Listen(Managers.InputManager.Downs, OnDown);
        Managers.DialogManager.Remove("PillarBoxDialog");
        Log.Message($"{Name}: loading started at {start:0.00}");
        Log.Message($"{Name}: loading ended at {Clock.UnscaledSeconds:0.00}, after {Clock.UnscaledSeconds - start:0.00} s");
    }

    protected override void Enter()
    {
        Managers.DialogManager.Remove("ColorSelectionDialog");
        _pressed = false;
        Entered();
    }

    protected override void Exit(bool back)
    {
        if (_pressed)
            this.PlayOwnSound("Coloring_Finished");
        Run(WorldMapController.Save(() => Exited()));
    }

    protected override void SumUp()
    {
        if (SecondsHere > RewardTimeLimits.X)
            OweDustForTime(SecondsHere, RewardTimeLimits.Y);
    }

    private void OnDown(Vector2 position) => _pressed = true;
}
