/*
 * Decides which craftable is built and brings it on stage. ChooseCraftable turns the selector from
 * the location's state into _craftableData and a save suffix; LoadCraftable then needs that data
 * to pick the background and load the prefab, and PutOnStage spawns the toy and connects its
 * callbacks. If no data was found, loading ends at once and no toy appears.
 */
namespace Pelmora.Activities.Lab.Crafting;

// What is built this time, and where.
public sealed partial class CraftingLocation
{
    /// <summary>A child can keep three of these.</summary>
    private const string Spaceship = "Spaceship";
    private const int SpaceshipSlots = 3;

    private void ChooseCraftable()
    {
        var selector = LocationStateInfo.Get(DestinationKey.SelectorData);
        if (Managers.DataHub.GetData<CraftingData>() is not { Craftables: [var first, ..] } data)
            return;
        // Whoever comes without a wish builds the first one.
        if (selector.Length == 0)
            selector = first.Id;
        // The bare name gets a slot number, such as "Spaceship2". If the craftable found for it
        // has the Id "Spaceship", cutting that out below leaves "2" as the save suffix. A selector
        // equal to the Id leaves an empty suffix.
        if (selector == Spaceship)
            selector += FindSlot();
        _craftableData = data.GetCraftable(selector);
        if (_craftableData is { Id: var id })
            _additionalSaveId = selector.Replace(id, "", StringComparison.Ordinal);
        else
            Log.Error($"There is no craftable '{selector}'.");
    }

    /// <summary>The first that is free; when all are taken, one of them is built anew.</summary>
    private static int FindSlot()
    {
        for (var slot = 1; slot <= SpaceshipSlots; slot++)
        {
            // A slot is free when nothing is saved under its name, so with only "Spaceship1" saved
            // the answer is 2.
            if (SaveUtil.Crafting.GetCraftableData($"{Spaceship}{slot}") == null)
                return slot;
        }

        return Chance.Range(1, SpaceshipSlots + 1);
    }

    private IEnumerator<Step> LoadCraftable()
    {
        if (_craftableData is not { } data)
            yield break;
        foreach (var (nodes, name) in new[] { (Clouds, "Clouds"), (Ferns, "Ferns"), (Space, "Space") })
        {
            // Each group is switched on or off, so a name that matches none of the three leaves
            // them all hidden.
            foreach (var node in nodes)
                node.IsSwitchedOn = data.BackgroundName == name;
        }

        yield return Step.Through(Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<Template>(data.PrefabName, false, PutOnStage));
    }

    private void PutOnStage(Template? template)
    {
        // A prefab that failed to load leaves _craftable as it was.
        if (template == null || _craftableData is not { } data)
            return;
        _craftable = template.Spawn<Craftable>(CraftableAttachPoint);
        (_craftable.Node.LocalPosition, _craftable.Node.LocalScale) = (data.Offset, data.Scale);
        // Rotation goes to the attach point while offset and scale go to the toy, so the toy's
        // offset is turned along with its parent.
        CraftableAttachPoint.LocalAngles = data.Rotation;
        (_craftable.OnSelectPartCallback, _craftable.OnDragCallback) = (SetPartColor, RotateCraftable);
        (_craftable.IsRotating, _craftable.CanRotate, _craftable.IsInWorld) = (true, true, false);
        _craftable.AdditionalSaveId = _additionalSaveId;
    }
}
