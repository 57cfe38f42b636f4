/*
 * Remembers the selected item apart from the view that shows it, so the mark can be set again when
 * the item returns in another view. SelectModule calls the view's Select, while SetSelected and
 * Renew only mark it. Focus is kept separately: EvaluateFocus looks for a slot near the middle,
 * and FocusMiddle goes by the scroll's own middle slot.
 */
namespace Pelmora.Presentation.Carousels;

/// <summary>Which item of a carousel is selected, and which has come to its middle.</summary>
public sealed class RowChoice(InfiniteScroll scroll)
{
    private InfiniteScrollModule? _selectedModule;
    private InfiniteScrollModule? _focusedModule;
    private BaseInventoryData? _selectedItem;

    public InfiniteScrollModule? FocusedModule => _focusedModule.Exists() ? _focusedModule : null;

    /// <summary>Chooses what a view shows, as a tap does.</summary>
    public void SelectModule(InfiniteScrollModule? module, bool allowSlide)
    {
        // Compares items, not views, so choosing the selected item again calls Select without an
        // Unselect before it.
        if (_selectedModule.Exists() && module?.Id != _selectedItem?.Id)
            _selectedModule.Unselect();
        if (module == null)
            return;
        if (scroll.UnfocusUponSelection)
            UnfocusAll();
        (_selectedModule, _selectedItem) = (module, module.BaseData);
        module.Select();
        if (allowSlide && scroll.CenterWhenSelected && scroll.ScrollingIsEnabled
            && scroll.Slots.FirstOrDefault(slot => slot.Module == module) is { } slot)
        {
            scroll.CenterOn(slot);
        }
    }

    /// <summary>Shows an item as selected without choosing it.</summary>
    public void SetSelected(BaseInventoryData? item)
    {
        if (item == null)
        {
            Log.Message("No color was selected.");
            return;
        }

        if (_selectedModule.Exists() && _selectedModule.Id != item.Id)
            _selectedModule.Unselect();
        // Stored before the search, so an item without an active view is still marked by Renew
        // once it comes in.
        _selectedItem = item;
        if (scroll.FindActiveModuleWithId(item.Id) is not { } module)
            return;
        module.MarkSelected();
        _selectedModule = module;
    }

    /// <summary>A view has come in again with another item.</summary>
    public void Renew(InfiniteScrollModule? module)
    {
        // Comes first because the view may still look selected from the item it showed before.
        module?.Unselect();
        if (module == null || module.Id != _selectedItem?.Id)
            return;
        module.MarkSelected();
        _selectedModule = module;
    }

    public void UnfocusAll()
    {
        for (var i = 0; i < scroll.Slots.Count; i++)
            scroll.Slots[i].Module?.Unfocus();
    }

    public void FocusMiddle()
    {
        var middle = scroll.Middle?.Module;
        // Without a middle module every view is unfocused; _focusedModule stays as it was.
        foreach (var module in scroll.Slots.Select(slot => slot.Module))
        {
            if (module == middle)
                module?.Focus();
            else
                module?.Unfocus();
        }
    }

    public void SelectMiddle()
    {
        if (!scroll.SelectCentered)
            return;
        if (scroll.Slots.FirstOrDefault(slot => MathF.Abs(scroll.Offset(slot)) <= 10) is { Module: { } module })
            SelectModule(module, allowSlide: false);
    }

    public void EvaluateFocus()
    {
        for (var i = 0; i < scroll.Slots.Count; i++)
        {
            var slot = scroll.Slots[i];
            // With a spacing of 200, an offset of 90 counts and 100 does not, so halfway between
            // two slots the earlier focus stays.
            if (MathF.Abs(scroll.Offset(slot)) < scroll.HorzSpacing / 2 && slot.Module is { } module
                && module.Id != FocusedModule?.Id)
                FocusModule(module);
        }
    }

    private void FocusModule(InfiniteScrollModule module)
    {
        if (scroll.FocusCentered && !scroll.OnlyFocusUponSettling)
        {
            FocusedModule?.Unfocus();
            module.Focus();
        }

        // Recorded even when the settings hold back the Focus call, so FocusedModule follows the
        // middle either way.
        _focusedModule = module;
    }
}
