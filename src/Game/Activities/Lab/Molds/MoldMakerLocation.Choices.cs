namespace Pelmora.Activities.Lab.Molds;

/// <summary>Puts what the child has earned on the two belts, and takes it away again.</summary>
public sealed partial class MoldMakerLocation
{
    private readonly List<MoldMakerModifier> _modifiers = [];
    private readonly List<MoldMakerMold> _molds = [];

    public required Template MoldPrefab { get; set; }
    public required MoldMakerBelt MoldsBelt { get; set; }

    private IEnumerator<Step> LoadModifers()
    {
        if (_modifiers.Count > 0)
            yield break;
        UnloadModifiers();
        yield return Step.After(Run(Managers.Inventory.LoadType(InvType.MoldModifier)));
        foreach (var item in Managers.Inventory.GetUnlockedItemList<MoldModifierItem>(InvType.MoldModifier))
        {
            if (item.ItemPrefab?.Spawn() is not { } node)
                continue;
            if (node.Find<MoldMakerModifier>() is not { } modifier)
            {
                node.Destroy();
                continue;
            }

            ModifiersBelt.AddItem(node);
            (modifier.Id, modifier.ModifierItem) = (item.Id, item);
            modifier.SetColor(Tank.CurrentColor);
            modifier.Setup();
            _modifiers.Add(modifier);
            // No jar has a mark of its own, so what leads here is done with it once they have come by.
            Managers.UnlocksManager.UseUnlockable(InvType.MoldModifier, item.Id);
            yield return Step.NextFrame;
        }

        var first = _modifiers.FindLastIndex(modifier => modifier.Id == Managers.AssetManager.MoldsData?.DefaultMoldModifier);
        ArriveAt(ModifiersBelt, first, _modifiers.Count);
        ModifiersBelt.AnimateIn();
        DelaySFX("MoldMaker_Modifiers_Enter", ModifiersBelt.BeltAnimateInDelayTime);
        ShowOnboardingStepIfDue(MoldMakerOnboardingStep.DragDropModifier, ModifiersBelt.BeltAnimateInDelayTime + ModifiersBelt.BeltAnimateInTime);
        _dialog?.DoneButton.IsInteractable = true;
    }

    private IEnumerator<Step> LoadMolds()
    {
        if (_molds.Count > 0)
            yield break;
        UnloadMolds();
        yield return Step.After(Run(Managers.Inventory.LoadType(InvType.Mold)));
        var usual = Managers.AssetManager.MoldsData?.DefaultMold ?? "";
        var items = Managers.Inventory.GetUnlockedItemList<MoldItem>(InvType.Mold);
        // What has been mixed must find its way out, even before the first mould is earned.
        if (items.Length == 0 && Managers.Inventory.GetItem<MoldItem>(InvType.Mold, usual) is { } only)
            items = [only];
        foreach (var item in items.OrderBy(item => item.Id, StringComparer.CurrentCulture))
        {
            var mold = MoldPrefab.Spawn<MoldMakerMold>();
            MoldsBelt.AddItem(mold.Node);
            (mold.Icon.Picture, mold.Id) = (item.Icon, item.Id);
            mold.Setup(_molds.Count);
            mold.ColliderRef.Enabled = true;
            _molds.Add(mold);
        }

        ArriveAt(MoldsBelt, _molds.FindLastIndex(mold => mold.Id == usual), _molds.Count);
        ToggleNozzle(isPressed: false);
    }

    /// <param name="index">-1 when the usual one is not among them</param>
    private static void ArriveAt(MoldMakerBelt belt, int index, int count)
    {
        // Half a place more, for a quotient may fall just short of its number.
        if (index >= 0)
            belt.AnimateToPercOnStart = (index + 0.5f) / count;
    }

    private void UnloadModifiers()
    {
        foreach (var modifier in _modifiers.Where(modifier => modifier.Exists()))
        {
            if (ModifiersBelt.Exists())
                ModifiersBelt.RemoveItem(modifier.Node);
            modifier.Node.Destroy();
        }

        _modifiers.Clear();
        Managers.Inventory.UnloadType(InvType.MoldModifier);
        DestroyAllEffects();
    }

    private void UnloadMolds()
    {
        foreach (var mold in _molds.Where(mold => mold.Exists()))
        {
            if (MoldsBelt.Exists())
                MoldsBelt.RemoveItem(mold.Node);
            mold.Node.Destroy();
        }

        _molds.Clear();
        Managers.Inventory.UnloadType(InvType.Mold);
    }
}
