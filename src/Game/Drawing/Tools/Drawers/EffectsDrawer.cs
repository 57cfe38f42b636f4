/*
 * Offers the effects of the inventory in one scroll and remembers the chosen one. Activate fills
 * the scroll and finds the first choice; HandleOpen then passes that choice to the effect surface
 * and starts to listen, so later choices arrive through HandleEffectSelect.
 */
namespace Pelmora.Drawing.Tools.Drawers;

/// <summary>What the wand can conjure up.</summary>
public sealed class EffectsDrawer : ColoringDrawer
{
    public required InfiniteScroll Scroll { get; set; }
    public EffectItem? Selected { get; private set; }

    protected override InfiniteScroll? MainScroll => Scroll;

    protected override void Activate()
    {
        var inventory = Managers.Inventory;
        var effects = inventory.GetItemList<EffectItem>(InvType.Effect);
        // An id given to Open goes before the effect that the HUD holds; Selected stays null when
        // neither leads to an item.
        Selected = inventory.GetItem<EffectItem>(InvType.Effect, SelectedId.Length > 0 ? SelectedId : Hud?.SelectedEffect ?? "");
        // All fit, so the row stands still.
        if (effects.Length < (Managers.Game.ScreenType == ScreenAspectType.Tablet ? 10 : 12))
            Scroll.Width = effects.Length;
        Scroll.HorzSpacing = 130;
        Scroll.SetItems(effects, ToolBox, InvType.Effect, "EffectSwatch", Selected);
        Scroll.SetSelected(Selected);
    }

    protected override void HandleOpen()
    {
        if (Selected != null)
            Surface?.EffectSurface?.HandleEffectChange(Selected);
        Listen(SignalType.SelectEffect, HandleEffectSelect);
        base.HandleOpen();
    }

    private void HandleEffectSelect(EffectItem effect)
    {
        Selected = effect;
        ToolBox.SetSelected(effect.Id);
    }
}
