namespace Pelmora.Activities.Pet.Feed;

/// <summary>
/// The jar full of treats, which jumps when one is ordered. Between two jolts the heap is frozen, and costs no time.
/// </summary>
public sealed class TreatDispenser : Component
{
    private const int Layers = 10;
    private const int TreatsPerLayer = 3;

    private readonly List<PetTreat> _treats = [];
    private KivTween.Set? _fill;
    private Vector3 _floorReset;
    private bool _ready = true;

    /// <summary>What is seen of the jar.</summary>
    public required Node Container { get; set; }

    /// <summary>Where the treats of the heap appear; at least three.</summary>
    public required List<Node> SpawnTargets { get; set; }
    public required Node Floor { get; set; }

    /// <summary>None, with a warning, when there is no such treat.</summary>
    public static PetTreat? MakeTreat(string treatId, Node parent)
    {
        if (Managers.Inventory.GetItem<PetTreatItem>(InvType.PetTreat, treatId)?.TreatPrefab is { } template)
            return template.Spawn<PetTreat>(parent);
        Log.Warning($"No inventory item or TreatPrefab found for treat, id = {treatId}!");
        return null;
    }

    /// <summary>Lets a heap of these kinds trickle in, slower and slower.</summary>
    public void SpawnContainerTreats(IReadOnlyList<string> treatIds)
    {
        _fill?.Kill();
        _fill = Tween.CreateSet("fill");
        for (var layer = 0; layer < Layers; layer++)
        {
            _fill.AddTrack(0).AddWait(layer * 0.05f, () =>
            {
                for (var place = 0; place < TreatsPerLayer; place++)
                    SpawnTreat(Chance.Pick(treatIds), place);
            });
        }

        _fill.AddTrack(1).AddWait(3, DeactivatePhysics);
        _fill.Play();
        EndJolt();
    }

    /// <summary>A heap that is still being filled stays as small as it is.</summary>
    public void ShuffleTreats()
    {
        if (!_ready)
            return;
        _fill?.Kill();
        _ready = false;
        SetFrozen(false);

        _fill = Tween.CreateSet("settle");
        _fill.AddTrack(0).AddLocalMoveBy(Floor, Vector3.UnitY, 0.15f, EaseType.EaseInQuad, EndJolt);
        _fill.AddTrack(1).AddWait(2, DeactivatePhysics);
        var wobble = _fill.AddTrack(2);
        wobble.AddScaleTo(Container, new Vector3(1.03f, 0.95f, 1), 0.1f, EaseType.EaseOutQuad);
        wobble.AddScaleTo(Container, new Vector3(0.97f, 1.05f, 1), 0.1f, EaseType.EaseInOutQuad);
        wobble.AddScaleTo(Container, Vector3.One, 0.05f, EaseType.EaseInQuad);
        _fill.Play();
    }

    protected override void OnCreated() => _floorReset = Floor.LocalPosition;

    private void SpawnTreat(string treatId, int place)
    {
        if (MakeTreat(treatId, SpawnTargets[place]) is not { } treat)
            return;
        // No finger reaches through the glass.
        treat.Node.Layer = 0;
        _treats.Add(treat);
    }

    private void EndJolt() => (_ready, Floor.LocalPosition) = (true, _floorReset);
    private void DeactivatePhysics() => SetFrozen(true);

    private void SetFrozen(bool isFrozen)
    {
        foreach (var treat in _treats)
            treat.Body?.IsKinematic = isFrozen;
    }
}
